import { files } from './files';
import type { MultipartPart } from './MultipartPart';

/** The phone's own client reads the files: Android while it sends them, an iPhone all at once. */
export const buildMultipart = async (parts: MultipartPart[]): Promise<FormData> => {
  const form = new FormData();
  for (const { name, filename, path, data } of parts) {
    const file = path && { uri: files.address(path), name: filename, type: 'application/octet-stream' };
    form.append(name, file ? (file as unknown as Blob) : (data ?? ''));
  }
  return form;
};
