import { bringSender } from './bringSender';

const REASON = '手机自带的网页组件过旧，无法显示此内容，请更新手机系统后重试';

/** Runs behind the script of each page, which may not even have been understood. */
if (!('hasStarted' in window)) {
  document.body.innerHTML = `<div class="notice"><p>${REASON}</p></div>`;
  bringSender();
  window.callMessage?.('loadError', REASON);
}
