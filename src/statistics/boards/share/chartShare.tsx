import { Toast } from '@/framework/Toast';
import { album } from '@/platform/album';
import { files } from '@/platform/files';
import { platform } from '@/platform/platform';
import { saveBlob } from '@/platform/saveBlob';
import { shareFile } from '@/platform/shareFile';
import { KLVActionSheet } from '@/ui/overlays/KLVActionSheet';
import { ChartSharePanel, type ShareTarget } from './ChartSharePanel';
import { type ChartImage, readChartImage, saveChartImage } from './saveChartImage';

const isWeb = () => platform.os === 'web';

const saveToAlbum = async (image: ChartImage) => {
  // A browser keeps the picture among its downloads, and need not let pages write files.
  if (isWeb()) return saveBlob(new Blob([image.bytes], { type: 'image/png' }), image.name);
  const refusal = await album.save(files.address(await saveChartImage(image)));
  if (refusal) Toast.fail(refusal);
  else Toast.success('已保存至相册');
};

/** The phone asks which app gets the picture. */
const sendToApp = async (image: ChartImage) => shareFile(await saveChartImage(image), image.name);

const TARGETS: ShareTarget[] = [
  { name: '保存至相册', source: 'icon_doc_add_picture', failure: '保存至相册失败', send: saveToAlbum },
  { name: '微信', source: 'icon_share_wechat', failure: '分享图片失败', send: sendToApp },
  { name: 'QQ', source: 'icon_share_qq', failure: '分享图片失败', send: sendToApp },
];

/** From a web page no picture reaches another app. */
const listTargets = () => (isWeb() ? TARGETS.slice(0, 1) : TARGETS);

const run = async ({ send, failure }: ShareTarget, picture: string) => {
  try {
    await send(readChartImage(picture));
  } catch {
    Toast.fail(failure);
  }
};

/** The page's own answer to the tap comes first. */
const DELAY_MS = 100;

/** Offers what can be done with the picture of a chart, given as a data URL. */
export const share = (picture: string): void => {
  setTimeout(() => {
    const close = () => KLVActionSheet.close(sheet);
    const choose = (target: ShareTarget) => {
      close();
      run(target, picture);
    };
    const sheet = KLVActionSheet.show(
      <ChartSharePanel targets={listTargets()} onChoose={choose} onClose={close} />,
    );
  }, DELAY_MS);
};
