import { operationCode, uploadFileBlob } from '@/api/attachment';
import type { BillFile } from '@/core/billTypes';
import type { RequestOptions } from '@/core/http';
import { uploadOf } from '@/offline/bills/billPhotos';
import type { SyncTaskRecord } from '@/offline/SyncRecordTable';
import { files } from '@/platform/files';
import { toReference } from '../photos';
import { isUndecided, LocalFailure } from './describeRefusal';

const STALLED_MS = 30_000;

/** A large photo takes its time on a weak signal; one that no longer moves is given up. */
const whileItMoves = <Result>(start: (onProgress: () => void) => Promise<Result>): Promise<Result> =>
  new Promise((resolve, reject) => {
    let timer: ReturnType<typeof setTimeout>;
    const wait = () => {
      clearTimeout(timer);
      timer = setTimeout(() => reject(new Error('The upload has stalled')), STALLED_MS);
    };
    wait();
    start(wait)
      .then(resolve, reject)
      .finally(() => clearTimeout(timer));
  });

/** Ends the work on a change, and tells the user why, unless a later try may do better by itself. */
const failWith = (text: string) => (error: unknown) => {
  throw isUndecided(error) ? error : new LocalFailure(text);
};

const upload = async (photo: BillFile, options: RequestOptions): Promise<BillFile> => {
  const { name = '', length = 0, md5, path = '', randomKey } = photo;
  if (!(await files.exists(path))) throw new LocalFailure('图片上传失败!');
  const { data } = await operationCode(name, length, md5, undefined, options).catch(
    failWith('图片上传失败(无法获取 operation code)!'),
  );
  const uploaded = await whileItMoves(onProgress =>
    uploadFileBlob(randomKey, { name, path }, data.data, onProgress),
  ).catch(failWith('图片上传失败!'));
  if (!uploaded?.objectId) throw new LocalFailure('图片上传失败!');
  return toReference({ ...uploaded, randomKey });
};

interface WithPhotos {
  files?: BillFile[] | null;
  records?: WithPhotos[];
}

export interface PhotoUpload {
  /** What earlier tries have sent. */
  uploads: SyncTaskRecord['uploads'];
  options: RequestOptions;
  /** Called for each photo as soon as it has arrived, so that no later try sends it again. */
  keep(photo: BillFile, uploaded: BillFile): Promise<void>;
}

/** The body with all its photos on the server. They go one by one: a weak signal finishes some of them. */
export const uploadPhotos = async <Body extends WithPhotos>(body: Body, by: PhotoUpload): Promise<Body> => {
  const send = async (photo: BillFile): Promise<BillFile> => {
    if (photo.objectId) return toReference(photo);
    const known = uploadOf(photo, by.uploads);
    if (known) return known;
    const uploaded = await upload(photo, by.options);
    await by.keep(photo, uploaded);
    return uploaded;
  };
  const sent = { ...body };
  if (body.files) {
    sent.files = [];
    for (const photo of body.files) sent.files.push(await send(photo));
  }
  if (body.records) {
    sent.records = [];
    for (const record of body.records) sent.records.push(await uploadPhotos(record, by));
  }
  return sent;
};
