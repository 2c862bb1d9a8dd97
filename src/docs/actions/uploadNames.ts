import dayjs from 'dayjs';
import type { PickedFile } from '@/api/attachment';
import type { DocPrivileges } from '@/api/documents';
import type { DocFileItem } from '@/services/documents/docsListService';
import { splitName, withFreeNames } from '@/services/documents/freeNames';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { may, rightsOnFile } from './privileges';

type Named = Pick<PickedFile, 'name' | 'takenAt'>;

/** As many browsers and cameras name every photo, or name none. Phones that count theirs give one name to several. */
const SAYS_NOTHING = /^(image|img_\d{4}|[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12})\.\w+$/i;

/** Names a photo by when it was taken, such as "2027-01-01 10.20.33.jpg". */
export const nameByTime = <File extends Named>(photo: File, isNew: boolean): File => {
  if (!isNew && !SAYS_NOTHING.test(photo.name)) return photo;
  const { takenAt = Date.now() } = photo;
  return { ...photo, name: dayjs(takenAt).format('YYYY-MM-DD HH.mm.ss') + splitName(photo.name)[1] };
};

type Answer = 'replace' | 'keep' | null;

const ask = (names: string[], mayReplace: boolean, othersCount: number): Promise<Answer> =>
  new Promise(resolve => {
    const button = (text: string, answer: Answer) => ({ text, onPress: () => resolve(answer) });
    const title = mayReplace ? '文件同名将直接被覆盖，继续操作吗？' : '文件夹中已有同名文件，是否保留两者？';
    const buttons = [button('保留两者', 'keep'), button('覆盖', 'replace'), button('取消', null)];
    const others = othersCount > 0 ? `\n取消后仍会上传其他${othersCount}个文件` : '';
    ActionModal.alert(
      title,
      names.join('、') + others,
      buttons.filter(({ text }) => mayReplace || text !== '覆盖'),
      true,
      () => resolve(null),
    );
  });

interface Folder {
  rights: DocPrivileges;
  present: DocFileItem[];
  /** What is on its way into it. */
  waiting: Named[];
}

/**
 * Two files of one name are two revisions, of which only the newer one is seen. So the user decides before his
 * files go into a folder with others of their names. When he thinks better of it, only those stay behind.
 */
export const settleNames = async <File extends Named>(
  files: File[],
  { rights, present, waiting }: Folder,
): Promise<File[]> => {
  const taken = [...present, ...waiting].map(({ name }) => name);
  const clashing = files.filter(({ name }) => taken.includes(name)).map(({ name }) => name);
  const free = files.filter(({ name }) => !taken.includes(name));
  if (clashing.length === 0) return withFreeNames(files, taken);
  const mayReplace = present
    .filter(({ name }) => clashing.includes(name))
    .every(item => !item.folder && may(rightsOnFile(rights, item), 'update'));
  const answer = await ask([...new Set(clashing)], mayReplace, free.length);
  if (answer === null) return withFreeNames(free, taken);
  if (answer === 'keep') return withFreeNames(files, taken);
  // Of several files of one name the first takes the place of the old one.
  const isFirst = ({ name }: File, index: number) => files.findIndex(other => other.name === name) === index;
  const others = files.filter((file, index) => !isFirst(file, index));
  const first = files.filter(isFirst);
  return [...first, ...withFreeNames(others, [...taken, ...first.map(({ name }) => name)])];
};
