import { getBimFileImageUrl, getBimFileUrlThumbnail } from '@/api/attachment';
import type { BillFile, InspectionDetail } from '@/core/billTypes';
import type { DownloadedBill } from '@/offline/bills/BillKeeper';
import type { BillOfflineStore } from '@/offline/bills/BillOfflineStore';
import { ImageDownloader } from '@/offline/ImageDownloader';

interface Part {
  files?: BillFile[];
  /** The measured items of a bill or a review have photos of their own. */
  items?: Part[];
}

const filesOf = ({ files = [], items = [] }: Part): BillFile[] => [...files, ...items.flatMap(filesOf)];

const findPictures = ({
  inspectionInfo,
  progressInfos,
}: InspectionDetail): Promise<{ url: string; fileId: string }[]> => {
  const ids = [inspectionInfo, ...(progressInfos ?? [])]
    .flatMap(part => filesOf((part ?? {}) as Part))
    .flatMap(({ objectId }) => objectId ?? []);
  return Promise.all(
    ids.map(async fileId => ({ fileId, url: (await getBimFileUrlThumbnail(fileId)) ?? '' })),
  );
};

/** Keeps a bill of the server on this device, with the photos of all its steps. */
export const keepCopy = async (
  store: BillOfflineStore,
  detail: InspectionDetail,
  staged?: Promise<Partial<DownloadedBill>>,
): Promise<void> => {
  const pictures = new ImageDownloader();
  await store.saveDownloaded({ detail, ...(await staged) });
  await pictures.downloadBigImg(await findPictures(detail), getBimFileImageUrl);
};
