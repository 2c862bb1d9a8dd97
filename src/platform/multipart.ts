/*
 * Builds form data in the order of the parts, reading files one at a time.
 */
import { readBlob } from './files';
import type { MultipartPart } from './MultipartPart';

export const buildMultipart = async (parts: MultipartPart[]): Promise<FormData> => {
  const form = new FormData();
  for (const part of parts) {
    // `file` wins over `path`, and both win over `data`.
    const blob = part.file ?? (part.path ? await readBlob(part.path) : undefined);
    if (blob) form.append(part.name, blob, part.filename);
    else form.append(part.name, part.data ?? '');
  }
  return form;
};
