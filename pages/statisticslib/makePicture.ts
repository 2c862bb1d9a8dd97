import type { Drawing } from '../shared/Drawing';
import { make } from '../shared/dom';
import { colors, init } from '../shared/echarts';

const WIDTH = 420;
const MARGIN = 20;
const PLOT_WIDTH = WIDTH - 2 * MARGIN;
const HEAD = 72;
const NOTE_HEIGHT = 20;
const SHARPNESS = 3;
const FONT = 'system-ui, "PingFang SC", "Noto Sans CJK SC", sans-serif';

/** The parts of a ring are named beside it, since no list stands next to a picture. */
const nameParts = ({ option, parts }: Drawing) => {
  if (!parts) return option;
  const label = { show: true, fontSize: 13, formatter: '{b} {c}', overflow: 'none' };
  const labelLine = { length: 8, length2: 6 };
  const series = (option.series as object[]).map(one => ({
    ...one,
    radius: ['42%', '66%'],
    label,
    labelLine,
  }));
  return { ...option, series };
};

const drawPlot = (drawing: Drawing, height: number) => {
  const chart = init(make('div'), null, { width: PLOT_WIDTH, height });
  chart.setOption({ animation: false, ...nameParts(drawing) });
  const plot = chart.renderToCanvas({ pixelRatio: SHARPNESS });
  chart.dispose();
  return plot;
};

/** A chart with its title, and each note on a line, as a PNG data URL, to be kept or sent. */
export const makePicture = (title: string, notes: string[], drawing: Drawing): string => {
  const { rows, legend = [] } = drawing;
  const height = rows ? rows * 56 + 20 : 260;
  const top = HEAD + (notes.length - 1) * NOTE_HEIGHT;
  const picture = make('canvas');
  picture.width = WIDTH * SHARPNESS;
  picture.height = (top + height + MARGIN) * SHARPNESS;
  const pen = picture.getContext('2d') as CanvasRenderingContext2D;
  const write = (text: string, font: string, color: string, x: number, y: number) => {
    pen.font = `${font} ${FONT}`;
    pen.fillStyle = color;
    // A long name gets narrower letters rather than no end.
    pen.fillText(text, x, y, WIDTH - MARGIN - x);
  };
  pen.fillStyle = '#fff';
  pen.fillRect(0, 0, picture.width, picture.height);
  pen.scale(SHARPNESS, SHARPNESS);
  write(title, 'bold 18px', colors.text, MARGIN, 36);
  for (const [index, note] of notes.entries())
    write(note, '13px', colors.second, MARGIN, 58 + index * NOTE_HEIGHT);
  for (const [index, { name, color }] of legend.entries()) {
    write(`● ${name}`, '13px', color, WIDTH - MARGIN - (legend.length - index) * 66, 36);
  }
  pen.drawImage(drawPlot(drawing, height), MARGIN, top, PLOT_WIDTH, height);
  return picture.toDataURL('image/png');
};
