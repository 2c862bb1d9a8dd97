import { files } from '@/platform/files';

const MARK = 'data:image/png;base64,';

export interface ChartImage {
  name: string;
  path: string;
}

/** Makes the picture in a data URL a file. */
export const saveChartImage = async (dataURL: string): Promise<ChartImage> => {
  if (!dataURL.startsWith(MARK)) throw new Error('No PNG picture');
  const bytes = Uint8Array.from(atob(dataURL.slice(MARK.length)), letter => letter.charCodeAt(0));
  const name = `看板统计分析${Date.now()}.png`;
  const path = `${files.cacheRoot}/statistics/${name}`;
  const file = await files.openWrite(path);
  await file.write(bytes);
  await file.close();
  return { name, path };
};
