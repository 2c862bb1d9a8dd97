/*
 * Tests the boards of charts, which live in iframes inside the app. The helpers find a chart by
 * its frame's index and its heading, and chartRequests reads from the server's log what the charts
 * asked for. The tests choose periods and units, tap into the charts to reach the lists behind
 * them, and make single requests fail. Counts in the log add up from the start of a test, so the
 * order of its steps decides the numbers expected.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { dayAfter } from './clock';
import { openModule } from './openModule';
import { openPhone } from './phone';

const phone = openPhone();

/** The page with the charts; the one of the other board is hidden. */
const charts = (index = 0) => phone.page.frameLocator(`iframe[title="统计图表"] >> nth=${index}`);
/**
 * In the tests below, index 0 is the quality board, 1 the safety board and 2 the chart that fills
 * the screen.
 */
const card = (title: string, index = 0) =>
  charts(index)
    .locator('.card')
    .filter({ has: phone.page.getByRole('heading', { name: title }) });
const press = (name: string, index = 0) => charts(index).getByRole('button', { name, exact: true }).click();

/**
 * Keeps what follows the last slash, query included: /quality/1001/stats/flawTrend?startDate=…
 * becomes flawTrend?startDate=…. With since, the requests already looked at are skipped.
 */
const chartRequests = async (kind: string, since = 0) =>
  (await phone.log(`/${kind}/1001/stats/`))
    .slice(since)
    .map(({ path }) => path.slice(path.lastIndexOf('/') + 1));

/** Charts are drawn from the form that our own server gives them. */
const ownCharts = { skip: process.env.PLAIN ? 'other servers have forms of their own for charts' : false };

test('a chart whose numbers come in an unknown form says so', async () => {
  const company = { constructionCompanyId: 2, constructionCompanyName: '施工公司甲' };
  // These answers are well-formed lists and come without an error status, so the charts have to
  // notice by the fields that they can't draw them.
  const forms = {
    flawTrend: [{ date: '09-16', count: 2 }],
    flawStatusDistribution: [{ state: '待整改', number: 2 }],
    timelyCompletionRateDistribution: [{ ...company, total: 2, timely: 1, rate: 0.5 }],
  };
  const faults = Object.entries(forms).map(([chart, body]) => ({
    path: `/quality/1001/stats/${chart}`,
    body,
  }));
  await phone.control('faults', faults);
  await openModule(phone, 'owner', '看版');
  for (const title of ['问题趋势', '问题状态', '按时整改完成率'])
    await card(title).getByText('图表数据无法识别').waitFor();
  await phone.shoot('statistics-unknown');
});

test('charts count the bills of a period, and lead to them', ownCharts, async () => {
  await openModule(phone, 'owner', '看版');
  await card('问题趋势').locator('canvas').waitFor();
  await phone.shoot('statistics');
  // Both ends count: from six days ago up to today makes seven days.
  const week = `?startDate=${dayAfter(-6)}&endDate=${dayAfter()}`;
  for (const kind of ['quality', 'safety']) {
    const requests = await chartRequests(kind);
    // Both boards ask for their five charts at the start, though only one of them is in view.
    assert.equal(requests.length, 5);
    assert.ok(requests.every(path => path.endsWith(week)));
  }

  await card('按时整改完成率').scrollIntoViewIfNeeded();
  await phone.shoot('statistics-end');
  await press('待整改 2');
  await phone.see('质检清单');
  await phone.see(/剪力墙水平筋间距偏大/);
  assert.equal(await phone.page.getByText('待整改', { exact: true }).filter({ visible: true }).count(), 2);
  await phone.button('返回').click();

  // One touch opens the list alone, and the tapped bar doesn't cover the red one before it.
  const bars = card('责任单位分布').locator('canvas');
  // A trial click waits until the canvas could be clicked and scrolls it into view, but doesn't
  // click. The box measured next is then where the touch will land.
  await bars.click({ trial: true });
  const { x, y } = (await bars.boundingBox()) ?? assert.fail();
  await phone.page.touchscreen.tap(x + 200, y + 47);
  await phone.see('质检清单');
  await phone.see(/剪力墙水平筋间距偏大/);
  await phone.button('返回').click();
  await phone.see('近7天');
  // Reads one pixel at the height of the tap, but near the left end, where the red bar must still
  // be seen.
  const color = await bars.evaluate((canvas: HTMLCanvasElement) => [
    ...(canvas.getContext('2d')?.getImageData(10, 47, 1, 1).data ?? []),
  ]);
  assert.deepEqual(color, [0xe5, 0x48, 0x4d, 0xff]);

  await card('问题趋势').getByRole('combobox').selectOption({ label: '施工公司甲' });
  // Choosing a unit concerns the trend alone: one request on top of the first five.
  await phone.waitForLog(6, '/quality/1001/stats/');
  await phone.tap('近7天');
  await phone.shoot('statistics-period');
  await phone.tap('近30天');
  // A new period concerns all five charts: 6 + 5 = 11.
  await phone.waitForLog(11, '/quality/1001/stats/');
  // The first five are skipped. Next comes the trend for the unit, still with the week, and then
  // the five for the month.
  const [one, ...all] = await chartRequests('quality', 5);
  assert.equal(one, `flawTrend${week}&constructionCompanyId=2`);
  const month = `?startDate=${dayAfter(-29)}&endDate=${dayAfter()}`;
  // The requests of one period may arrive in any order, so they are sorted before they are
  // compared. The chosen unit stays with the trend only.
  assert.deepEqual(all.sort(), [
    `constructionCompanyDistribution${month}`,
    `flawLevelDistribution${month}`,
    `flawStatusDistribution${month}`,
    `flawTrend${month}&constructionCompanyId=2`,
    `timelyCompletionRateDistribution${month}`,
  ]);
  // The hidden safety board hasn't asked again, whatever was chosen on the other one.
  assert.equal((await chartRequests('safety')).length, 5);

  await phone.tap('安全');
  await card('隐患趋势', 1).locator('canvas').waitFor();
  await phone.shoot('statistics-safety');
  // The first piece of the ring, right of its top, leads there too. A slow touch comes as nothing but a click.
  const ring = card('隐患状态', 1).locator('canvas');
  // Measured inside the frame, because clientX and clientY count from the frame's own edge and not
  // from the page's.
  const place = await ring.evaluate(canvas => canvas.getBoundingClientRect().toJSON());
  await ring.dispatchEvent('click', { clientX: place.x + 105, clientY: place.y + 25 });
  await phone.see('安检清单');
  await phone.shoot('statistics-hazards');
});

test('a chart fills the screen, becomes a picture, and can be asked for again', ownCharts, async () => {
  await phone.control('faults', {
    method: 'GET',
    path: '/quality/1001/stats/flawTrend',
    status: 500,
    times: 1,
  });
  await openModule(phone, 'owner', '看版');
  await charts().getByText('获取问题趋势失败').waitFor();
  await phone.shoot('statistics-failed');
  await press('刷新');
  await card('问题趋势').locator('canvas').waitFor();
  await press('全屏查看问题趋势');
  await charts(2).getByRole('button', { name: '退出全屏' }).waitFor();
  await card('问题趋势', 2).locator('canvas').waitFor();
  await phone.shoot('statistics-full');
  await press('分享问题趋势', 2);
  await phone.see('保存至相册');
  await phone.shoot('statistics-share');
  // The wait begins before the tap, so that a quick download isn't missed.
  const download = phone.page.waitForEvent('download');
  await phone.tap('保存至相册');
  const picture = await download;
  if (process.env.SHOTS) await picture.saveAs(`${process.env.SHOTS}/statistics-picture.png`);
  await phone.see('已保存至相册');
  await press('退出全屏', 2);
  await phone.see('近7天');
  await press('全屏查看责任单位分布');
  await card('责任单位分布', 2).locator('canvas').waitFor();
  await phone.shoot('statistics-full-rows');
  await press('退出全屏', 2);
  await press('全屏查看问题状态');
  await press('待整改 2', 2);
  await phone.tap(/剪力墙水平筋间距偏大/);
  await phone.button('删除').click();
  await phone.answer('删除');
  await phone.see('质检清单');
  await phone.button('返回').click();
  // The chart has to ask again after the way back: one of the two bills was deleted in the list.
  await charts(2).getByRole('button', { name: '待整改 1' }).waitFor();
  // The board behind it draws the new figures, too.
  await charts().locator('[aria-label*="待整改的数据是1"]').waitFor({ state: 'attached' });
  // The old figures are no picture of a unit whose own haven't come.
  const path = '/quality/1001/stats/flawStatusDistribution';
  await phone.control('faults', { path, status: 500, times: 1 });
  await charts(2).getByRole('combobox').selectOption({ label: '施工公司甲' });
  await charts(2).getByText('获取问题状态分布图失败').waitFor();
  // With the request for this unit failed, there must be nothing to share.
  assert.ok(await charts(2).getByRole('button', { name: '分享问题状态' }).isDisabled());
  // The unit chosen in full screen has to be chosen on the board behind it, too.
  const chosen = charts().locator('[aria-label="问题状态的责任单位"] option:checked');
  await chosen.filter({ hasText: '施工公司甲' }).waitFor({ state: 'attached' });
  await charts(2).getByRole('combobox').selectOption({ label: '施工公司乙' });
  // This unit's request succeeds and has no bills, which must read differently from the failure
  // before.
  await charts(2).getByText('暂无数据').waitFor();
  assert.equal(await charts(2).getByRole('button', { name: '待整改' }).count(), 0);
});

test('the design board counts the work of a phase', async () => {
  await openModule(phone, 'owner', '设计看板');
  const page = phone.page.frameLocator('iframe[title="设计看板"]');
  await page
    .getByText(/^\d+个 {2}\d/)
    .first()
    .waitFor();
  await phone.shoot('design');
  await page.getByText('各部门平均处理时间').scrollIntoViewIfNeeded();
  await phone.shoot('design-end');
  const path = '/model/1001/boards/statistics/questions/efficiencies';
  await phone.control('faults', { path, status: 500, times: 1 });
  await phone.tap('全部阶段');
  await phone.tap('施工图设计');
  await page.getByText('加载失败').waitFor();
  // A failed request mustn't look like a phase without work.
  assert.equal(await page.getByText('暂无数据').count(), 0);
  // Nor does an answer in an unknown form leave the charts waiting.
  await phone.control('faults', { path, body: { total: 1 }, times: 1 });
  await phone.tap('加载失败，点击重试');
  // nth counts from 0, so this waits for a fourth failed chart.
  await page.getByText('加载失败').nth(3).waitFor();
  await phone.tap('全部版本');
  // Other servers have a form of their own for versions.
  if (!process.env.PLAIN) await phone.see(/模型/);
  await phone.shoot('design-versions');
});
