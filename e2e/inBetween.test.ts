/*
 * Crosses four forms with six interruptions and makes a test of each pair, 24 in all. A form tells
 * how it is opened, filled and sent and how its work is recognised; an event uses just that, so it
 * works with any of them. Every event starts with a filled form that hasn't been sent and ends
 * with the work sent. The loop at the end then checks that the form has closed and that its work
 * doesn't show twice.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { choosePhoto, fillFirstStep, fillSecondStep } from './offlineBill';
import { openMessage } from './openMessage';
import { openModule } from './openModule';
import { openPhone } from './phone';

const phone = openPhone();

/**
 * Comes with a 403 below. The app must not take it for a refusal by its own server, and has to
 * keep the work for another attempt.
 */
const PUBLIC_NETWORK = '<html><body>欢迎使用公共网络，请先登录</body></html>';

interface Form {
  user: string;
  module: string;
  /** From the module's first page. */
  open(): Promise<void>;
  /**
   * Has to end on the step with the button, since events send right afterwards. goOn is needed
   * only when the form was opened again and starts at its first step.
   */
  fill(): Promise<void>;
  /** To the step with the button, where the form has several. */
  goOn?(): Promise<void>;
  button: string;
  /** One of its fields. */
  field: string;
  /** Tells which of its words the server has, by the requests that it took. */
  path: string;
  /** Shows on the page below the form when the work is there. */
  below: string | RegExp;
  /** What is on the disk when all of it is. */
  last: string;
  /**
   * Left out where a form sends no files; the check then compares undefined with undefined.
   */
  photos?: number;
}

const FORMS: Record<string, Form> = {
  'a new bill': {
    user: 'supervisor',
    module: '质量检查',
    async open() {
      await phone.button('新建').click();
      await phone.see('下一步');
    },
    async fill() {
      await fillFirstStep(phone, '楼梯间墙面裂缝');
      await fillSecondStep(phone);
    },
    goOn: () => phone.tap('下一步'),
    button: '提交',
    field: '现场情况描述',
    path: '/quality/1001/qualityInspection/commit',
    below: '楼梯间墙面裂缝',
    last: '"lastRectificationDate":1',
    photos: 1,
  },
  'a rectification': {
    user: 'contractor',
    module: '质量检查',
    async open() {
      await phone.tap('剪力墙水平筋间距偏大，局部达到 250 mm。');
      await phone.see('单据类型：');
      await phone.button('新建整改单').click();
    },
    async fill() {
      await phone.input('现场情况描述').fill('已加密');
      await choosePhoto(phone);
      await phone.button('图片1').waitFor();
    },
    button: '提交',
    field: '现场情况描述',
    path: '/quality/1001/qualityRectification/commit',
    below: '待复查',
    last: '"objectId"',
    photos: 1,
  },
  'a check': {
    user: 'supervisor',
    module: '停止点见证点',
    async open() {
      await phone.tap(/^地下室防水层/);
      await phone.tap('继续检查');
      await phone.see('检查内容');
    },
    async fill() {
      await phone.page.getByRole('checkbox', { name: '穿墙管根部密封' }).filter({ visible: true }).click();
      await phone.input('检查记录').fill('穿墙管根部密封良好');
    },
    button: '提交',
    field: '检查记录',
    path: '/vk-business/1001/inspectionForms/9002/records',
    below: /^提交成功，已完成本道工序检查/,
    last: '密封良好',
  },
  'a vehicle': {
    user: 'owner',
    module: '外来登记',
    async open() {
      await phone.tap('车辆');
      await phone.see('沪A12345');
      await phone.tap('添加');
    },
    async fill() {
      await phone.input('车牌号').fill('沪B54321');
      await phone.input('司机姓名').fill('司机乙');
      await phone.input('联系方式').fill('13900000003');
    },
    button: '确定',
    field: '车牌号',
    path: '/health/1001/antiepidemic/vehicle/registration',
    below: '沪B54321',
    last: '13900000003',
  },
};

/** Taps the form's button, and waits until its work is on the way. */
const send = async ({ button, path }: Form) => {
  // The wait is set up before the click, or a quick request could slip by. endsWith also means
  // that the path must not be followed by a query.
  const isSent = phone.page.waitForRequest(
    request => request.method() === 'POST' && request.url().endsWith(path),
  );
  await phone.button(button).click();
  await isSent;
};

/** Opens the form again, and sends what it held. */
const goOnWith = async ({ module, open, goOn, button }: Form) => {
  await phone.tap(module);
  await open();
  await phone.see('已恢复您上次填写的内容');
  await goOn?.();
  await phone.button(button).click();
};

/** What happens while the form is on its way; in the end its work is there, once. */
const EVENTS: Record<string, (form: Form) => Promise<void>> = {
  async 'a message is opened'(form) {
    const { user, path } = form;
    // Ten minutes of delay keep the work on its way while the message is opened. Clearing the
    // faults lets it through, and the log confirms its arrival before the user goes back.
    await phone.control('faults', { path, method: 'POST', delayMs: 600_000, times: 1 });
    await send(form);
    await openMessage(phone, user);
    await phone.see('待复查');
    await phone.control('faults', []);
    await phone.waitForLog(1, path, 'POST');
    await phone.page.goBack();
  },
  async 'the answer is lost'({ button, path }) {
    // The server has the work although the app sees an error, so the second press repeats
    // something that is already stored.
    await phone.control('faults', { path, method: 'POST', status: 502, afterStore: true, times: 1 });
    await phone.button(button).click();
    await phone.see(/失败|错误/);
    await phone.button(button).click();
  },
  async 'the Wi-Fi answers in place of the server'({ button, path }) {
    const page = { path, method: 'POST', status: 403, body: PUBLIC_NETWORK, afterStore: true, times: 1 };
    await phone.control('faults', page);
    await phone.button(button).click();
    await phone.see(/失败/);
    await phone.button(button).click();
  },
  async 'the app ends'(form) {
    const { path } = form;
    await phone.control('faults', { path, method: 'POST', drop: true, delayMs: 600_000, times: 1 });
    // Returns as soon as the request has left, so the app is killed between the request and its
    // answer.
    await send(form);
    await phone.killApp();
    await phone.control('faults', []);
    await phone.see(/^提交时应用被关闭/);
    await goOnWith(form);
  },
  async 'the app ends behind another one before that'(form) {
    // Nothing was sent yet, so the notice after the restart speaks of closing the app, not of
    // submitting as in the event above.
    await phone.hideApp();
    await phone.killApp();
    await phone.see(/^应用关闭时/);
    await goOnWith(form);
  },
  async 'the app crashes before that'(form) {
    const { path, last, photos } = form;
    // The app gets no sign that it is about to end, so the test first waits until the last piece
    // of the form is on the disk.
    await phone.waitForDisk(last);
    await phone.killApp();
    await goOnWith(form);
    const [{ body }] = await phone.waitForLog(1, path, 'POST');
    // The notice would also come if only the words had been restored; this shows that the photo
    // came back too.
    assert.equal(body.files?.length, photos);
  },
};

for (const [name, form] of Object.entries(FORMS)) {
  for (const [event, happens] of Object.entries(EVENTS)) {
    test(`${name} arrives once when ${event}`, async () => {
      await openModule(phone, form.user, form.module);
      await form.open();
      await form.fill();
      await happens(form);
      await phone.see(form.below);
      // The work's text may also stand in the form itself, so the form must be gone before matches
      // are counted.
      await phone.input(form.field).waitFor({ state: 'hidden' });
      // A notice may have gone.
      assert.ok((await phone.page.getByText(form.below).filter({ visible: true }).count()) < 2);
    });
  }
}
