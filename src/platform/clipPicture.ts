interface Size {
  width: number;
  height: number;
}

/** Where a picture that fits into its page lies: enlarged around the middle, then moved by so many points. */
export interface Clip {
  zoom: number;
  x: number;
  y: number;
}

export interface ClippedPicture extends Size {
  url: string;
}

const load = async (url: string): Promise<HTMLImageElement> => {
  const picture = new Image();
  picture.src = url;
  await picture.decode();
  return picture;
};

/** What shows of a picture in a window as wide as the page and in its middle. Phones do that in their album. */
export const clipPicture = async (
  url: string,
  page: Size,
  windowHeight: number,
  { zoom, x, y }: Clip,
): Promise<ClippedPicture> => {
  const picture = await load(url);
  const scale = zoom / Math.max(picture.naturalWidth / page.width, picture.naturalHeight / page.height);
  const width = picture.naturalWidth * scale;
  const height = picture.naturalHeight * scale;
  const canvas = Object.assign(document.createElement('canvas'), {
    width: Math.round(page.width),
    height: Math.round(windowHeight),
  });
  const left = (page.width - width) / 2 + x;
  canvas.getContext('2d')?.drawImage(picture, left, (windowHeight - height) / 2 + y, width, height);
  return { url: canvas.toDataURL('image/png'), width: canvas.width, height: canvas.height };
};
