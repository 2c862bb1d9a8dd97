/** One part of a multipart body: a file by its path, a file of the browser, or a text. */
export interface MultipartPart {
  name: string;
  filename?: string;
  path?: string;
  file?: Blob;
  data?: string;
}
