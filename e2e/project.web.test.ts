/*
 * Checks that clipping a project's picture stores exactly the part seen in the window. A picture
 * of three coloured bands is drawn in the browser, chosen as a file, dragged and confirmed, and
 * the picture shown afterwards is read back pixel by pixel. Size and middle colour together tell
 * which part was cut out.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openPhone } from './phone';
import { signIn } from './signIn';

const phone = openPhone('web');

/** Red above, green in the middle, blue below. */
const drawPicture = async (): Promise<Buffer> => {
  const address = await phone.page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 300, height: 600 });
    const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
    for (const [index, colour] of ['#ff0000', '#00ff00', '#0000ff'].entries()) {
      pen.fillStyle = colour;
      pen.fillRect(0, index * 200, 300, 200);
    }
    return canvas.toDataURL('image/png');
  });
  // The data address has its base64 content after the comma.
  return Buffer.from(address.split(',')[1], 'base64');
};

/** The picture of the project as everybody sees it: its size, and the colour in its middle. */
const readPicture = () =>
  phone.page
    .getByRole('img', { name: '项目效果图' })
    .last()
    .evaluate(async element => {
      const picture = (element.matches('img') ? element : element.querySelector('img')) as HTMLImageElement;
      // Loads the file behind the picture, so the size is that of the file and not of the element
      // on the page.
      const copy = await createImageBitmap(await (await fetch(picture.src)).blob());
      const pen = new OffscreenCanvas(copy.width, copy.height).getContext('2d');
      pen?.drawImage(copy, 0, 0);
      const [red, green, blue] = pen?.getImageData(copy.width / 2, copy.height / 2, 1, 1).data ?? [];
      return { width: copy.width, height: copy.height, colour: [red, green, blue] };
    });

test('the picture of a project is what shows in the window', async () => {
  await signIn(phone, 'owner');
  await phone.tap('测试地产');
  await phone.button('管理滨江二期').click();
  await phone.tap('滨江二期');
  await phone.button('查看效果图').click();
  const content = await drawPicture();
  const chooser = phone.page.waitForEvent('filechooser');
  await phone.button('更多').click();
  await phone.tap('从相册选择');
  await (await chooser).setFiles({ name: '效果图.png', mimeType: 'image/png', buffer: content });
  await phone.page.getByRole('img', { name: '待裁剪的图片' }).waitFor();
  // At a width of 375 the picture is 750 high, with bands of 250. A window starting at its centre,
  // 375, is on green; pulling the picture down by 200 moves the centre to 175, on red.
  await phone.page.mouse.move(187, 400);
  await phone.page.mouse.down();
  await phone.page.mouse.move(187, 600, { steps: 4 });
  await phone.page.mouse.up();
  await phone.shoot('project-clip');
  // The first upload fails, and the second 确定 has to send the same clip without another drag.
  await phone.control('faults', { method: 'POST', path: '/pmbasic/projects', status: 500, times: 1 });
  await phone.tap('确定');
  await phone.see('服务器错误');
  await phone.tap('确定');
  await phone.see('更多信息');
  await phone.page.getByRole('img', { name: '项目效果图' }).last().waitFor();
  assert.deepEqual(await readPicture(), { width: 375, height: 211, colour: [255, 0, 0] });
});
