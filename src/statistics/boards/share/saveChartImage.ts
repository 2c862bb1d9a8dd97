import { files } from '@/platform/files';

const MARK = 'data:image/png;base64,';

export interface ChartImage {
  name: string;
  bytes: Uint8Array<ArrayBuffer>;
}

/** The picture in a data URL. */
export const readChartImage = (dataURL: string): ChartImage => {
  if (!dataURL.startsWith(MARK)) throw new Error('No PNG picture');
  const bytes = Uint8Array.from(atob(dataURL.slice(MARK.length)), letter => letter.charCodeAt(0));
  return { name: `看板统计分析${Date.now()}.png`, bytes };
};

/** Makes it a file for the phone and its other apps, and answers the path. */
export const saveChartImage = async ({ name, bytes }: ChartImage): Promise<string> => {
  const path = `${files.cacheRoot}/statistics/${name}`;
  const file = await files.openWrite(path);
  await file.write(bytes);
  await file.close();
  return path;
};
