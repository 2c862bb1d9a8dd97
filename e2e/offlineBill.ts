/*
 * Holds the steps that offline journeys have in common, from signing in and caching to submitting
 * a bill. The larger helpers are chains of the smaller ones, and each begins on the screen where
 * the one before it ended. Most end by waiting for a text that proves the next screen is ready, so
 * they can be called in a row without pauses.
 */
import type { Phone } from './phone';
import { signIn } from './signIn';

export const PHOTO = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAoAAAAKCAIAAAACUFjqAAAAEklEQVR4nGP4z8CAB+GTG8HSALfKY52fTcuYAAAAAElFTkSuQmCC',
  'base64',
);

export const openOfflineManage = async (phone: Phone): Promise<void> => {
  await phone.tap('我的');
  await phone.tap('离线管理');
  // The button's label depends on the current mode, so either one shows that the page is open.
  await phone.see(/进入离线模式|恢复网络模式/);
};

export const enterOfflineManage = async (phone: Phone): Promise<void> => {
  await signIn(phone, 'supervisor');
  await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await openOfflineManage(phone);
};

/** Signs in, fetches what offline work needs, and goes offline. */
export const goOffline = async (phone: Phone): Promise<void> => {
  await enterOfflineManage(phone);
  await phone.tap('基础数据缓存');
  await phone.tap('开始');
  await phone.see('缓存完成');
  await phone.tap('进入离线模式');
  await phone.see('当前网络不畅，已进入');
};

export const openNewBill = async (phone: Phone): Promise<void> => {
  await phone.button('新建').click();
  await phone.tap('质检单');
  await phone.see('下一步');
};

/** The app tells it once in a run. */
export const closeOfflineNotice = async (phone: Phone): Promise<void> => {
  await phone.see('提示信息');
  await phone.answer('知道了');
};

export const choosePhoto = async (phone: Phone, button = '添加图片'): Promise<void> => {
  // The wait starts before the taps; begun after them, it could miss the event.
  const chooser = phone.page.waitForEvent('filechooser');
  await phone.button(button).click();
  await phone.tap('相册');
  await (await chooser).setFiles({ name: '裂缝.png', mimeType: 'image/png', buffer: PHOTO });
};

export const fillFirstStep = async (phone: Phone, description: string): Promise<void> => {
  await phone.choose('标段', '一标段');
  await phone.see('1#楼');
  const input = phone.input('现场情况描述');
  await input.fill(description);
  await choosePhoto(phone);
  // The photo must be in the form before the journey moves on, or the bill could go without it.
  await phone.button('图片1').waitFor();
  await phone.tap('质检项目');
  await phone.tap('混凝土工程');
  await phone.tap('裂缝');
  await phone.see('下一步');
  await phone.tap('下一步');
  await phone.see('提交');
};

export const fillSecondStep = async (phone: Phone): Promise<void> => {
  await phone.choose('责任人', '施工甲');
  await phone.tap('整改期限');
  // The year shows that the date picker is open; 确定 then takes the date it proposes, whatever the
  // day of the run.
  await phone.see(/^\d{4}年$/);
  await phone.tap('确定');
  await phone.see(/^\d{4}-\d\d-\d\d$/);
};

export const submitSecondStep = async (phone: Phone): Promise<void> => {
  await fillSecondStep(phone);
  await phone.tap('提交');
  // This notice belongs to offline mode, so the helper cannot serve a bill submitted online.
  await phone.see('提交成功 已存本机，恢复网络模式后自动上传');
};

/** The first quality bill since the app started. */
export const submitBill = async (phone: Phone, description: string): Promise<void> => {
  await openNewBill(phone);
  await closeOfflineNotice(phone);
  await fillFirstStep(phone, description);
  await submitSecondStep(phone);
};
