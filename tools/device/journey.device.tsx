/*
 * Runs the app's phone code under Jest, once as Android and once as iOS, against the local server
 * and a simulated device. The first test goes through the whole app from sign-in to a submitted
 * bill; the others take up single parts, such as downloads, photos, messages, storage and
 * unpacking. They share one device object, whose switches the tests set to bring about a stall, a
 * lock or a special album, and put back afterwards. They also share the app's storage, so their
 * order matters.
 */
import { mkdirSync, utimesSync, writeFileSync } from 'node:fs';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import * as ImagePicker from 'expo-image-picker';
import * as MediaLibrary from 'expo-media-library';
import * as ExpoNetwork from 'expo-network';
import { zipSync } from 'fflate';
import type { ComponentProps } from 'react';
import { AppState } from 'react-native';
import { Provider } from 'react-redux';
import { storage } from '@/core/storage';
import { Toast, ToastHost } from '@/framework/Toast';
import { DirManager } from '@/offline/DirManager';
import { album } from '@/platform/album';
import { files } from '@/platform/files';
import { http } from '@/platform/http';
import { network } from '@/platform/network';
import { openFile } from '@/platform/openFile';
import { photoManager } from '@/platform/photoManager';
import { unzip } from '@/platform/unzip';
import { BuildCreatePage } from '@/project/buildings/BuildCreatePage';
import { PackageProgress } from '@/services/models/PackageProgress';
import { App } from '@/start/App';
import { store } from '@/start/store';
import { chooseFiles } from '@/ui/pictures/chooseFiles';
// Here and now: to read all of the app for the first time takes longer than anybody waits for a page.
import '@/start/laterPackages';

// Whether a page fits, a keyboard covers it or the system allows something is not seen here: nothing is drawn.

interface Device {
  /**
   * The tests lay files directly below it, for instance in Library/Caches/ImagePicker, to stand
   * for what the system has left there.
   */
  root: string;
  /**
   * While set, the storage can load but the sign-in stays unread until loadSecrets runs after
   * unlocking.
   */
  isLocked: boolean;
  /** Nothing gets through any more, without a word. */
  isStalled: boolean;
  /** The requests that the system has ended meanwhile. */
  givenUp: string[];
  /** What the album and other apps got. */
  handedOut: string[];
  /** What is special about each photo that the user chooses. */
  album: Partial<ImagePicker.ImagePickerAsset>[];
  /** How many pictures have lain in the memory at once. */
  mostDrawn: number;
  /** The message that started the app. */
  tapped: object | null;
  /** After an update of the app an iPhone has moved its folders. */
  move(): void;
}

/**
 * Both have to be on globalThis before this file is loaded. The device outlives each test, so a
 * switch left on would reach the next one.
 */
const { device, nodeFetch } = globalThis as unknown as { device: Device; nodeFetch: typeof fetch };
/**
 * Half of the 120 seconds that a whole test may take, so that a missing text is reported as such
 * and not as a test that ran out of time.
 */
const LONGEST = { timeout: 60_000 };

/** What was opened last stands last. */
const find = async (text: string | RegExp) => (await screen.findAllByText(text, {}, LONGEST)).at(-1)!;
const press = async (text: string | RegExp) => fireEvent.press(await find(text));
const label = async (name: string) => (await screen.findAllByLabelText(name, {}, LONGEST)).at(-1)!;
const type = async (name: string, text: string) => fireEvent.changeText(await label(name), text);
/** The app takes no second tap at once, so that nobody opens a page twice. */
const rest = () => act(() => new Promise(resolve => setTimeout(resolve, 1000)));

beforeAll(() => {
  // The app works by itself, as on a phone.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
});

interface Sent {
  method: string;
  path: string;
  status: number;
  // biome-ignore lint/suspicious/noExplicitAny: whatever the app sent.
  body: any;
}

/**
 * Reads the server's own log, so what is checked is what arrived and not what the app believes it
 * sent. Entries keep the order of the log, and callers take the first.
 */
const listSent = async (path: string): Promise<Sent[]> => {
  const log: Sent[] = await (await nodeFetch(`${process.env.EXPO_PUBLIC_BASE_URL}/__test/log`)).json();
  return log.filter(entry => entry.method === 'POST' && entry.path.startsWith(path));
};

it('submits a bill with a photo', async () => {
  render(<App />);
  await type('账户名', 'supervisor');
  await type('密码', 'abc123');
  await press('登 录');
  await press('已阅读并同意');
  await press('开始访问');
  await press('测试地产');
  await rest();
  await press('滨江一期');
  await find('质量检查');
  await rest();
  fireEvent.press(await label('新建'));
  await press('质检单');
  await find('下一步');
  await rest();
  await press('标段');
  await press('一标段');
  await type('现场情况描述', '3层东侧楼梯间墙面裂缝');
  // Set before the photo is added, so that its early upload gets stuck. It stays on until the
  // system has ended that request; only then does the network return, and the submit further down
  // has to send the photo itself.
  device.isStalled = true;
  fireEvent.press(await label('添加图片'));
  await press('拍照');
  await label('图片1');
  // Photos go ahead of their bill. One that got stuck is sent with it.
  await waitFor(() => expect(device.givenUp).toHaveLength(1), LONGEST);
  device.isStalled = false;
  await press('质检项目');
  await press('混凝土工程');
  await press('裂缝');
  await find('下一步');
  await rest();
  await press('下一步');
  await find('提交');
  await rest();
  await press('责任人');
  await press('施工甲');
  await press('整改期限');
  await press('确定');
  await rest();
  await press('提交');
  await find('提交成功');
  const [code] = await listSent('/tolvex/attachment/operationCode');
  expect(code.body).toMatchObject({ name: 'IMG_0001.jpg', length: 9 });
  const [bill] = await listSent('/quality/1001/qualityInspection/commit');
  expect(bill).toMatchObject({ status: 200, body: { description: '3层东侧楼梯间墙面裂缝' } });
  // The bill must carry the photo although its first upload came to nothing.
  expect(bill.body.files).toHaveLength(1);
});

it('ends a request that the system has given up', async () => {
  device.isStalled = true;
  // Without the system's ending the request would hang, since a stalled device answers nothing.
  await expect(http.request(`${process.env.EXPO_PUBLIC_BASE_URL}/`, {})).rejects.toThrow('网络请求失败');
  device.isStalled = false;
});

it('gives a download up that brings nothing for two minutes', async () => {
  device.isStalled = true;
  // Before the download starts, so that its timer belongs to the false clock and the two minutes
  // pass at once.
  jest.useFakeTimers();
  const to = `${files.cacheRoot}/a.pdf`;
  // The expectation is attached before the clock moves. Otherwise the rejection could come while
  // nobody handles it, and Node would report it.
  const end = expect(files.download({ url: 'https://x/a.pdf', to, everyPercent: 1 }).promise).rejects;
  jest.advanceTimersByTime(120_000);
  // The real clock is back before the wait, which may need timers of its own.
  jest.useRealTimers();
  await end.toThrow('网络请求失败');
  device.isStalled = false;
});

it('hands pictures and documents out under names that others understand', async () => {
  // Names as the app keeps them: the photo ends in .0, which no other app would take for a
  // picture, and the drawing has only numbers.
  const [photo, drawing] = [`${files.cacheRoot}/9f2c11.0`, `${files.cacheRoot}/4101_3001_2.pdf`];
  for (const path of [photo, drawing]) await files.writeText(path, 'content');
  await album.save(files.address(photo));
  // Fetched long ago, it is still in others' hands when the app starts anew.
  utimesSync(drawing, 1000, 1000);
  await openFile(drawing, '1#楼/布置图.pdf');
  // Nothing is named as needed and nothing as missed, so only the rule for handed-out files can
  // save the old drawing.
  await photoManager.dropOldFiles(
    () => '',
    () => false,
  );
  const names = device.handedOut.map(path => path.slice(path.lastIndexOf('/') + 1));
  // The photo gets a number and .jpg. The slash in the drawing's name turns into an underscore, as
  // it would otherwise mean a folder.
  expect(names).toEqual([expect.stringMatching(/^\d+\.jpg$/), '1#楼_布置图.pdf']);
  expect(await files.exists(device.handedOut[1])).toBe(true);
});

it('opens a message once, however often Android starts the page that it opened', async () => {
  const onMessage = jest.fn();
  // Loading the module anew stands for a new start of the app. What it knows of earlier messages
  // must therefore come from somewhere that outlasts the module.
  const start = (identifier: string, date = 1) =>
    jest.isolateModulesAsync(async () => {
      const request = { identifier, content: { data: { tenantId: '9001' } } };
      device.tapped = { notification: { request, date } };
      require('@/platform/push').push.addListener(onMessage);
      // Lets the promises that are already under way finish before the modules are dropped.
      await new Promise(resolve => setTimeout(resolve));
    });
  // Four starts, but two messages: the second 'first' and the last one repeat what has been
  // opened.
  for (const identifier of ['first', 'first', 'second', 'first']) await start(identifier);
  expect(onMessage).toHaveBeenCalledTimes(2);
  // In the place of the first one.
  await start('first', 2);
  // The same identifier with another date counts as a new message, so identifier and date have to
  // be compared together.
  expect(onMessage).toHaveBeenCalledTimes(3);
});

it('drops what chosen files have left behind a week ago, but what is still needed', async () => {
  const folder = `${device.root}/Library/Caches/ImagePicker`;
  // Eight days, to be clearly past the week. In seconds, as utimesSync takes them.
  const weekAgo = Math.floor(Date.now() / 1000) - 8 * 24 * 60 * 60;
  const times = {
    'old.jpg': weekAgo,
    'kept.jpg': weekAgo,
    'missed.jpg': weekAgo - 60,
    'new.jpg': Date.now() / 1000,
  };
  for (const [name, time] of Object.entries(times)) {
    await files.writeText(`${folder}/${name}`, 'a photo');
    utimesSync(`${folder}/${name}`, time, time);
  }
  // Gets milliseconds. Only missed.jpg, a minute older than the others, lies before the limit;
  // kept.jpg lies exactly on it and is saved by its name alone.
  const isMissed = (time: number) => time < weekAgo * 1000;
  // The first function gives the text in which paths still needed are looked for, here a JSON list
  // with one path.
  await photoManager.dropOldFiles(() => `["${folder}/kept.jpg"]`, isMissed);
  const left = (await files.list(folder)).map(({ name }) => name);
  expect(left).toEqual(expect.arrayContaining(['kept.jpg', 'missed.jpg', 'new.jpg']));
  expect(left).not.toContain('old.jpg');
});

it('shows the days of a building', () => {
  // The page needs no more of the navigation than this. addListener has to return a function,
  // which is called to unsubscribe.
  const navigation = { setOptions: () => undefined, addListener: () => () => undefined };
  // Month and day without their zeros: the page has to show 2026-01-02 for it.
  const params = { projectInfo: { id: 1001 }, item: { id: 5, name: '1#楼', openingTime: '2026-1-2' } };
  const props = { navigation, route: { params } } as unknown as ComponentProps<typeof BuildCreatePage>;
  render(
    <Provider store={store}>
      <BuildCreatePage {...props} />
    </Provider>,
  );
  expect(screen.getByText('2026-01-02')).toBeTruthy();
});

it('knows when a photo of the album was taken', async () => {
  const photos = await photoManager.pickerImages(() => undefined, 1);
  // Months count from 0, so 4 is May. The time is a local one, which holds as the configuration
  // sets the time zone.
  expect(photos).toMatchObject([{ takenAt: new Date(2026, 4, 3, 8, 5, 9).getTime() }]);
});

it('makes photos that browsers can show, and keeps no more than one in the memory', async () => {
  const large = { width: 4000, height: 3000 };
  // Three need drawing anew, two for their size and one because browsers can't show HEIC. The
  // small JPEG may stay as it was picked.
  device.album = [large, { mimeType: 'image/heic' }, large, { mimeType: 'image/jpeg' }];
  device.mostDrawn = 0;
  const photos = await photoManager.pickerImages(() => undefined, 4);
  // Back to one ordinary photo for the tests that follow.
  device.album = [{}];
  const folders = photos.map(({ path }) => path.split('/').at(-2));
  // The folder tells who wrote the file: ImageManipulator for a redrawn photo, ImagePicker for an
  // untouched one.
  expect(folders).toEqual(['ImageManipulator', 'ImageManipulator', 'ImageManipulator', 'ImagePicker']);
  // The photo, and what is drawn of it.
  expect(device.mostDrawn).toBe(2);
});

it('says in words of its own what the system refuses', async () => {
  const { launchCameraAsync, launchImageLibraryAsync } = ImagePicker;
  // Each refusal holds for one call only, so later tests find the camera and the album open again.
  for (const open of [launchCameraAsync, launchImageLibraryAsync])
    jest.mocked(open).mockRejectedValueOnce(new Error('User rejected permissions'));
  const cover = () => undefined;
  await expect(photoManager.takePhoto(cover)).rejects.toThrow('无法拍照');
  await expect(photoManager.pickerImages(cover, 3)).rejects.toThrow('读取失败');
  // Another text than a refusal, and another advice: here only a new start of the app helps, so
  // the message has to say so.
  const lost = new Error('Attempting to launch an unregistered ActivityResultLauncher with contract Camera');
  jest.mocked(launchCameraAsync).mockRejectedValueOnce(lost);
  await expect(photoManager.takePhoto(cover)).rejects.toThrow('请关闭应用后重新打开');
  const denied = { granted: false } as MediaLibrary.PermissionResponse;
  jest.spyOn(MediaLibrary, 'requestPermissionsAsync').mockResolvedValueOnce(denied);
  // Saving does not throw when it is refused but resolves to the message.
  expect(await album.save('file:///a.jpg')).toMatch('没有相册权限');
});

it('finds the photo that was taken while the app ended', async () => {
  const folder = `${device.root}/Library/Caches/ImagePicker`;
  mkdirSync(folder, { recursive: true });
  // Seconds, while findLostPhoto gets milliseconds: its limits are 2,000 and 5,000 seconds. The
  // file from 1,000 is too early and the one from 9,000 too late. The one from 4,000 fits but is
  // empty, as the camera leaves it when closed without a photo. Only taken.jpg remains.
  const taken = { 'before.jpg': 1000, 'taken.jpg': 3000, 'closed.jpg': 4000, 'of another form.jpg': 9000 };
  for (const [name, time] of Object.entries(taken)) {
    const path = `${folder}/${name}`;
    writeFileSync(path, name === 'closed.jpg' ? '' : 'the photo');
    utimesSync(path, time, time);
  }
  const photos = await photoManager.findLostPhoto(() => undefined, 2_000_000, 5_000_000);
  expect(photos).toMatchObject([{ name: 'taken.jpg', length: 9 }]);
});

it('covers the form again for whoever has stood behind the camera for long', async () => {
  // The host draws the notices; without it there would be no label to find.
  render(<ToastHost />);
  const listen = jest.mocked(AppState.addEventListener);
  const take = jest.spyOn(ImagePicker, 'launchCameraAsync').mockImplementationOnce(async () => {
    // The time of the notice is over by now.
    Toast.hide();
    // Plays the return to the app by calling the listener that was registered last, with the state
    // it would get.
    listen.mock.lastCall?.[1]('active');
    // The cover has to be there again before the camera gives its result, or the form would lie
    // open meanwhile.
    await label('加载中');
    return { canceled: true, assets: null };
  });
  expect(await chooseFiles('camera')).toEqual([]);
  expect(take).toHaveBeenCalled();
  // Cancelling must take the cover away too, or the form would stay blocked.
  await waitFor(() => expect(screen.queryByLabelText('加载中')).toBeNull());
});

it('loses neither work nor sign-in when it starts on a locked phone', async () => {
  // This test signs nobody in. It builds on the sign-in and the chosen project that the first test
  // has stored.
  device.isLocked = true;
  await storage._loadStorageData();
  // Not signed in, yet the choice is known: the locked phone holds back only the secrets, and that
  // must not be taken for signing out.
  expect([storage.isLogin(), storage.hasChoose()]).toEqual([false, true]);
  device.isLocked = false;
  await storage.loadSecrets();
  expect(storage.isLogin()).toBe(true);
});

it('goes on working while a package is unpacked', async () => {
  const archive = `${files.cacheRoot}/pkg.zip`;
  await files.mkdir(files.cacheRoot);
  // Twenty million bytes, so that unpacking takes much longer than one tick of the clock below.
  writeFileSync(archive, zipSync({ pkg: { 'scene.bin': new Uint8Array(20_000_000) } }));
  let ticks = 0;
  // Fires only when the thread is free. Unpacking in one go would leave ticks at 0.
  const clock = setInterval(() => {
    ticks += 1;
  }, 5);
  await unzip(archive, files.cacheRoot, 'pkg');
  clearInterval(clock);
  expect(ticks).toBeGreaterThan(0);
  expect(await files.exists(`${files.cacheRoot}/pkg/scene.bin`)).toBe(true);
});

it('clears the offline data after an update has moved the folders', async () => {
  // The path is worked out and recorded before the move, so afterwards the record names a folder
  // that no longer exists there.
  const folder = new DirManager().getModelPathByVersionIndex(3102, 2);
  const model = { fileId: 4101, versionIndex: 2, name: '1#楼.rvt' };
  await new PackageProgress('model', model, 3102, folder).begin(1, `${folder}/pkg.zip`, 100);
  device.move();
  // New modules, as after a new start, work the folders out again from the moved root. There is no
  // expectation: the test fails if clear rejects.
  await jest.isolateModulesAsync(async () => {
    const { OfflineRecordsReset } = require('@/services/billDownloads/OfflineRecordsReset');
    await new OfflineRecordsReset().clear();
  });
});

it('hears of the network when it has changed, and not each time its strength does', () => {
  // Before subscribe, so that the spy holds the listener, which the loop then calls by hand.
  const listen = jest.spyOn(ExpoNetwork, 'addNetworkStateListener');
  const heard: string[] = [];
  network.subscribe(({ type }) => heard.push(type));
  for (const type of ['CELLULAR', 'CELLULAR', 'CELLULAR', 'NONE', 'CELLULAR', 'WIFI', 'WIFI'])
    listen.mock.lastCall?.[0]({ type: type as ExpoNetwork.NetworkStateType, isConnected: type !== 'NONE' });
  // Seven reports make four changes. The repeated CELLULAR and WIFI are dropped, but CELLULAR
  // after NONE is told again, as only the latest state is compared.
  expect(heard).toEqual(['cellular', 'none', 'cellular', 'wifi']);
});

it('goes on after an error that nobody has caught', () => {
  const end = jest.fn();
  // Stands for the system's handler, which would end the app. It has to be in place before index
  // is loaded, so that index finds it there.
  ErrorUtils.setGlobalHandler(end);
  // Only while index is loaded, which is when it sees a released app; the line after it turns
  // development back on.
  Object.assign(globalThis, { __DEV__: false });
  require('../../index');
  Object.assign(globalThis, { __DEV__: true });
  // Called as React Native does for a fatal error, with true as the second argument. Whatever
  // index has installed must not pass it on to end.
  ErrorUtils.getGlobalHandler()(new Error('In a timer'), true);
  expect(end).not.toHaveBeenCalled();
});
