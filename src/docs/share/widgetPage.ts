/*
 * Returns the HTML of a small page with share buttons, ready to be loaded as a string. The
 * addresses and the id come from BASE_CONFIG, and the time is a parameter so that the result can
 * be repeated.
 */
import { BASE_CONFIG } from '@/core/config';

const HOUR_MS = 60 * 60 * 1000;
const TARGETS = ['bds_fbook', 'bds_twi', 'bds_tsina', 'bds_tqq', 'bds_baidu'];

/** A page with the buttons of an outside share service; its script is asked for anew every hour. */
export const widgetPage = (now = Date.now()): string => {
  const { SHARE_WIDGET_URL, SHARE_WIDGET_ID } = BASE_CONFIG;
  // Rounding up keeps the number the same for an hour: 1.2 and 1.9 hours both give 2, so a cached
  // script serves until the hour is over. JSON.stringify makes the address a quoted script
  // literal.
  const script = JSON.stringify(`${SHARE_WIDGET_URL}?cdnversion=${Math.ceil(now / HOUR_MS)}`);
  return `<!DOCTYPE html PUBLIC "-//W3C//DTD XHTML 1.0 Transitional//EN" "http://www.w3.org/TR/xhtml1/DTD/xhtml1-transitional.dtd">
<html xmlns="http://www.w3.org/1999/xhtml">
<head>
<meta http-equiv="Content-Type" content="text/html; charset=utf-8" />
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no" />
</head>
<body>
<form>
<div id="bdshare" class="bdshare_t bds_tools get-codes-bdshare" style="float:right;width:200px">
<span>分享 </span>
${TARGETS.map(name => `<a class="${name}"></a>`).join('\n')}
<span class="bds_more">更多 </span>
</div>
</form>
<script id="bdshare_js" data="type=tools&amp;uid=${encodeURIComponent(SHARE_WIDGET_ID)}"></script>
<script id="bdshell_js"></script>
<script>document.getElementById('bdshell_js').src = ${script.replace(/</g, '\\u003c')};</script>
</body>
</html>`;
};
