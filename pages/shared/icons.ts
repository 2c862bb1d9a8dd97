/**
 * Builds inline SVG pictures as strings, drawn with strokes on a 24 by 24 grid. They take the text
 * colour around them through `currentColor` and are hidden from screen readers, so a button's
 * `label` has to name its action.
 */
const draw = (paths: string) =>
  `<svg viewBox="0 0 24 24" width="24" height="24" fill="none" stroke="currentColor" stroke-width="1.6" stroke-linecap="round" stroke-linejoin="round" aria-hidden="true">${paths}</svg>`;

/**
 * `makeButton` sets these as `innerHTML`, so they have to stay fixed markup.
 */
export const icons = {
  home: draw('<path d="M4 11.2 12 4l8 7.2V20h-5.4v-5.4H9.4V20H4z"/>'),
  pan: draw(
    '<path d="M12 3v18M3 12h18M9.4 5.6 12 3l2.6 2.6M9.4 18.4 12 21l2.6-2.6M5.6 9.4 3 12l2.6 2.6M18.4 9.4 21 12l-2.6 2.6"/>',
  ),
  measure: draw(
    '<path d="m3.2 16.6 13.4-13.4 4.2 4.2L7.4 20.8z"/><path d="m7 12.8 2 2M10 9.8l3 3M13 6.8l2 2"/>',
  ),
  tree: draw('<path d="M4 4.6h6v4.4H4zM14 10h6v4.4h-6zM14 17.2h6v3.4h-6zM7 9v9.9h7M7 12.2h7"/>'),
  plus: draw('<path d="M12 5v14M5 12h14"/>'),
  minus: draw('<path d="M5 12h14"/>'),
  expand: draw('<path d="M14 4h6v6M20 4l-6.6 6.6M10 20H4v-6M4 20l6.6-6.6"/>'),
  share: draw('<path d="M12 15V4M8 7.6 12 4l4 3.6M6 11H5v9h14v-9h-1"/>'),
  close: draw('<path d="m6 6 12 12M18 6 6 18"/>'),
};
