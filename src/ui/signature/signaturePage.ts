/** A sheet to sign on. The app calls `clean` and `save`, and gives it its size with `resize`. */
export const signaturePage = `<!DOCTYPE html>
<html>
<head>
<meta charset="utf-8">
<title>sxqm</title>
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no">
<meta name="format-detection" content="telephone=no">
<style>html, body { margin: 0; overflow: hidden; background: #fff; } canvas { display: block; touch-action: none; }</style>
</head>
<body>
<canvas></canvas>
<script>
const canvas = document.querySelector('canvas');
const pen = canvas.getContext('2d');
let last = null;
let isDrawing = false;

function resize(width, height) {
  canvas.width = width;
  canvas.height = height;
  Object.assign(pen, { lineWidth: 1, strokeStyle: '#f00', lineJoin: 'round' });
}
function clean() {
  pen.clearRect(0, 0, canvas.width, canvas.height);
}
function save() {
  window.ReactNativeWebView.postMessage(JSON.stringify({ action: 'save', data: canvas.toDataURL('image/png') }));
}

function start() {
  isDrawing = true;
}
function end(event) {
  event.preventDefault();
  isDrawing = false;
  last = null;
}
function move(event) {
  event.preventDefault();
  if (!isDrawing) return;
  const { pageX: x, pageY: y } = event.touches ? event.touches[0] : event;
  if (last) {
    pen.beginPath();
    pen.moveTo(last.x, last.y);
    pen.lineTo(x, y);
    pen.stroke();
  }
  last = { x, y };
}
const listeners = { touchstart: start, mousedown: start, touchmove: move, mousemove: move, touchend: end, mouseup: end };
for (const [name, listener] of Object.entries(listeners)) {
  canvas.addEventListener(name, listener, { passive: false });
}
resize(window.innerWidth, window.innerHeight);
</script>
</body>
</html>`;
