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

const filesOf = ({ files, items }: Part): BillFile[] => [...(files ?? []), ...(items ?? []).flatMap(filesOf)];

const photoIdsOf = ({ detail, repairInfo, reviewInfo }: DownloadedBill): string[] =>
  [detail.inspectionInfo, ...(detail.progressInfos ?? []), repairInfo?.data, reviewInfo?.data]
    .flatMap(part => filesOf((part ?? {}) as Part))
    .flatMap(({ objectId }) => objectId ?? []);

/** Fetches the photos of all steps of a bill, and answers how many did not come. */
export const keepPictures = (bill: DownloadedBill, pictures = new ImageDownloader()): Promise<number> =>
  pictures.downloadBigImg(photoIdsOf(bill), getBimFileImageUrl, getBimFileUrlThumbnail);

/** Without its photos. */
export const keepText = async (
  store: BillOfflineStore,
  detail: InspectionDetail,
  more?: Promise<Partial<DownloadedBill>> | Partial<DownloadedBill>,
): Promise<DownloadedBill> => {
  const bill = { detail, ...(await more) };
  await store.saveDownloaded(bill);
  return bill;
};

/** Keeps a bill of the server on this device, with the photos of all its steps. Answers how many did not come. */
export const keepCopy = async (
  store: BillOfflineStore,
  detail: InspectionDetail,
  more?: Promise<Partial<DownloadedBill>> | Partial<DownloadedBill>,
  pictures = new ImageDownloader(),
): Promise<number> => keepPictures(await keepText(store, detail, more), pictures);
