import { make } from '../shared/dom';
import { colors, init } from '../shared/echarts';
import type { Drawing } from './drawings';

const WIDTH = 720;
const HEAD = 110;
const MARGIN = 32;
const SHARPNESS = 2;
const FONT = 'system-ui, "PingFang SC", "Noto Sans CJK SC", sans-serif';

/** The parts of a ring are named beside it, since no list stands next to a picture. */
const nameParts = ({ option, parts }: Drawing) => {
  if (!parts) return option;
  const label = { show: true, fontSize: 18, formatter: '{b}  {c}' };
  const series = (option.series as object[]).map(one => ({ ...one, radius: ['40%', '62%'], label }));
  return { ...option, series };
};

const drawPlot = (drawing: Drawing, height: number) => {
  const size = { width: WIDTH - 2 * MARGIN, height, devicePixelRatio: SHARPNESS };
  const chart = init(make('div'), null, size);
  chart.setOption({ animation: false, ...nameParts(drawing) });
  const plot = chart.renderToCanvas({ pixelRatio: SHARPNESS });
  chart.dispose();
  return plot;
};

/** A chart with its title as a PNG data URL, to be kept or sent. */
export const makePicture = (title: string, note: string, drawing: Drawing): string => {
  const height = drawing.rows ? drawing.rows * 56 + 20 : 400;
  const picture = make('canvas');
  picture.width = WIDTH * SHARPNESS;
  picture.height = (HEAD + height + MARGIN) * SHARPNESS;
  const pen = picture.getContext('2d') as CanvasRenderingContext2D;
  pen.fillStyle = '#fff';
  pen.fillRect(0, 0, picture.width, picture.height);
  pen.scale(SHARPNESS, SHARPNESS);
  pen.fillStyle = colors.text;
  pen.font = `bold 28px ${FONT}`;
  pen.fillText(title, MARGIN, 52);
  pen.fillStyle = colors.second;
  pen.font = `18px ${FONT}`;
  pen.fillText(note, MARGIN, 84);
  pen.drawImage(drawPlot(drawing, height), MARGIN, HEAD, WIDTH - 2 * MARGIN, height);
  return picture.toDataURL('image/png');
};
