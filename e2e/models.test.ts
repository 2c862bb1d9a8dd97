/*
 * Checks the viewer of models and drawings, which runs in a frame inside the app, together with
 * the forms and bills around it. A pick goes from the viewer to a form through 添加, and a record's
 * dot leads from the viewer to its bill and back. Clicks on the frame's own buttons go through
 * viewer(), while places in a model or drawing are hit by coordinates of the page. These depend on
 * the phone's screen size and on the file being loaded, so waitForFile has to come before them.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { fillSecondStep } from './offlineBill';
import { openModule } from './openModule';
import { openPhone, type Spot } from './phone';

const phone = openPhone();

/** The viewer page of the file on top. */
const viewer = () => phone.page.frameLocator('iframe >> visible=true').last();

/**
 * The button for the whole view is called 全景 or 全图, depending on the kind of file, and serves as
 * the sign that the file is ready.
 */
const waitForFile = () =>
  viewer()
    .getByRole('button', { name: /全景|全图/ })
    .waitFor();

/** Picks what lies in the middle of the model or drawing. */
const pickMiddle = async () => {
  await waitForFile();
  await phone.page.mouse.click(187, 400);
  // This button is there while something is selected, so waiting for it proves that the click hit.
  await viewer().getByRole('button', { name: '取消选择' }).waitFor();
};

const add = async () => {
  await phone.button('添加').click();
};

/**
 * Ends on the first step of the form, where model and drawing can be linked.
 */
const openNewBill = async () => {
  await openModule(phone, 'supervisor', '质量检查');
  await phone.button('新建').click();
  await phone.see('下一步');
};

/** Which records lie on the plan. */
const DOTS = '/quality/1001/qualityInventory/all/drawings/4201/drawingPositions';

test('a place on a model and one on a drawing come back to the form that asked', async () => {
  await openNewBill();
  await phone.tap('关联模型');
  await phone.see('1#楼-建筑.rvt');
  await phone.shoot('models-choose');
  await phone.tap('1#楼-结构.rvt');
  await pickMiddle();
  await phone.shoot('models-pick');
  await add();
  // Building and segment weren't typed in: the form takes them from the picked element.
  await phone.see('1#楼');
  await phone.see('一标段');
  await phone.see(/^混凝土矩形|^现浇楼板/);
  await phone.tap('关联图纸');
  await phone.tap('1#楼一层平面图.dwg');
  await pickMiddle();
  await phone.shoot('models-drawing');
  await add();
  await phone.see('1#楼一层平面图.dwg');
  await phone.shoot('models-form');
  await phone.tap('关联模型');
  // The viewer opens with the earlier pick selected, as nothing has been clicked yet.
  await viewer().getByRole('button', { name: '取消选择' }).waitFor();
  await phone.shoot('models-edit');
  await phone.button('更换文件').click();
  // The form's segment has the first building only.
  await phone.button('筛选').click();
  await phone.page.getByRole('dialog').getByText('1#楼', { exact: true }).click();
  await phone.tap('确定');
  await phone.tap('2#楼-结构.rvt');
  await pickMiddle();
  await add();
  // An element of another building changes the form's building, which the app announces, and the
  // segment follows from 一标段 to 二标段.
  await phone.see('单体已改变');
  await phone.see('2#楼');
  await phone.see('二标段');
  await phone.shoot('models-changed');
});

test('the records on a model lead to their bills, and from there back to their places', async () => {
  await openModule(phone, 'contractor', '质量检查');
  await phone.tap('模型');
  await phone.tap('1#楼-结构.rvt');
  await waitForFile();
  const dots = viewer().getByRole('button', { name: '单据' });
  await dots.first().waitFor();
  // The middle of a dot stands on the place of its record.
  const isAtItsPlace = (dot: HTMLElement) => {
    // Compares the dot's middle with e, the horizontal shift in its transform. A dot 20 wide that
    // is meant for 100 must have its left edge at 90, since 90 + 10 = 100. A dot hung up by its
    // edge would be off by half its width.
    const { x, width } = dot.getBoundingClientRect();
    return Math.abs(x + width / 2 - new DOMMatrix(dot.style.transform).e) < 1;
  };
  assert.ok(await dots.first().evaluate(isAtItsPlace));
  // Reached through 模型 and not from a form, the viewer offers the contractor nothing to add.
  assert.equal(await phone.button('添加').count(), 0);
  await viewer().getByRole('button', { name: '模型树' }).click();
  await phone.tap('楼层');
  await phone.page.getByRole('checkbox', { name: '显示6层' }).click();
  // mixed means that some floors are shown and some aren't, which hiding a single one must bring
  // about.
  await phone.page.locator('[aria-label="显示楼层"][aria-checked="mixed"]').waitFor();
  await phone.shoot('models-tree');
  await phone.tap('房间');
  await phone.tap('1层');
  await phone.tap('客厅');
  await viewer().getByText('客厅').waitFor();
  await viewer().getByRole('button', { name: '取消选择' }).click();
  await dots.first().click();
  await phone.tap('查看详情');
  await phone.see('关联模型：');
  await phone.shoot('models-bill');
  await phone.tap(/^混凝土矩形柱/);
  // The element named in the bill is selected on arrival, without a click.
  await viewer().getByRole('button', { name: '取消选择' }).waitFor();
  await phone.shoot('models-element');
  await phone.button('返回').click();
  await phone.tap('1#楼一层平面图.dwg');
  await waitForFile();
  await phone.shoot('models-position');
});

test('a finger beside a pipe means it, and not what lies further off', async () => {
  await openModule(phone, 'supervisor', '质量检查');
  await phone.tap('模型');
  await phone.tap('1#楼-机电.rvt');
  await waitForFile();
  // An air duct lies 10 pixels below the pipe.
  await phone.page.mouse.click(200, 347);
  await viewer().getByText('镀锌钢管 DN100').waitFor();
});

test('a new bill begins at a place on a drawing', async () => {
  await openModule(phone, 'supervisor', '质量检查');
  await phone.tap('图纸');
  await phone.shoot('models-drawings');
  await phone.tap('1#楼一层平面图.dwg');
  const dots = viewer().getByRole('button', { name: '单据' });
  await dots.first().waitFor();
  // Remembered for later: nth counts from 0, so nth(count) is the dot that is one more than now.
  // With 3 dots, nth(3) is a fourth.
  const count = await dots.count();
  // Who only looks closer chooses nothing.
  await phone.doubleTap(viewer().locator('.plan'));
  assert.equal(await viewer().getByText('已选位置').isVisible(), false);
  // Undoes the zoom of the double tap, so that the middle is again that of the whole plan.
  await viewer().getByRole('button', { name: '全图' }).click();
  await pickMiddle();
  await phone.shoot('models-plan');
  await add();
  await phone.see('下一步');
  await phone.see('1#楼一层平面图.dwg');
  await phone.see('一标段');
  await phone.shoot('models-new');

  await phone.tap('质检项目');
  await phone.tap('混凝土工程');
  await phone.tap('裂缝');
  await phone.input('现场情况描述').fill('卧室墙面裂缝');
  await phone.tap('下一步');
  await fillSecondStep(phone);
  await phone.tap('保存');
  // The button to delete appears once the draft has been saved, so leaving before it could lose
  // the bill.
  await phone.button('删除').waitFor();
  // Back goes step by step: from the second step to the first, then to the drawing.
  await phone.button('返回').click();
  await phone.see('下一步');
  await phone.button('返回').click();
  await waitForFile();
  // The next bill mustn't get the place of this one.
  await viewer().getByText('已选位置').waitFor({ state: 'hidden' });
  await phone.shoot('models-saved');
  await dots.nth(count).waitFor();
  // Another place, away from the new dot, which lies at 400. This bill is left without input, so
  // no question comes up.
  await phone.page.mouse.click(187, 250);
  await add();
  await phone.see('下一步');
  await phone.button('返回').click();
  await waitForFile();
  // The spot of the draft now holds its dot, so the same click that once chose a place offers the
  // bill.
  await phone.page.mouse.click(187, 400);
  // One's own draft can be gone on with.
  await phone.tap('查看详情');
  await phone.see('卧室墙面裂缝');
  await phone.tap('下一步');
  await phone.tap('删除');
  await phone.answer('删除');
  await waitForFile();
  // The dot has to vanish with the deleted draft, which brings the number back to count.
  await dots.nth(count).waitFor({ state: 'detached' });
  // No form has written anything at this one.
  assert.ok(await viewer().getByText('已选位置').isVisible());
});

test('a drawing follows the fingers, also from a record, and stays as it was left', async () => {
  await openModule(phone, 'contractor', '质量检查');
  await phone.tap('图纸');
  await phone.tap('1#楼一层平面图.dwg');
  const dot = viewer().getByRole('button', { name: '单据' }).last();
  await dot.waitFor();
  const spotOf = async (): Promise<Spot> => {
    // A missing dot gives the corner 0, 0, so the check fails with a distance and not with an
    // error about null.
    const { x, y, width, height } = (await dot.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
    return { x: x + width / 2, y: y + height / 2 };
  };
  const move = ({ x, y }: Spot, right: number, down: number) => ({ x: x + right, y: y + down });
  const isAt = async (wanted: Spot) => {
    const spot = await spotOf();
    const distance = Math.hypot(spot.x - wanted.x, spot.y - wanted.y);
    // Up to 4 px are allowed, for rounding on the way from fingers to plan.
    assert.ok(distance < 4, `${distance} px away`);
  };

  const first = await spotOf();
  const second = move(first, -60, -90);
  // One finger: the dot lies under it and must go along by the full way, 60 left and 90 up.
  await phone.drag([first], [second]);
  await isAt(second);
  const other = move(second, -120, 0);
  // Two fingers that keep their distance move the plan without scaling it, so the dot shifts by 20
  // and 80 as they do.
  await phone.drag([second, other], [move(second, 20, 80), move(other, 20, 80)]);
  const third = move(second, 20, 80);
  await isAt(third);
  // One finger rests on the dot while the other goes from 50 to 200 px away, a fourfold spread.
  // The scaling must leave the point under the resting finger in place.
  await phone.drag([third, move(third, 0, -50)], [third, move(third, 0, -200)]);
  await isAt(third);
  const three = [third, move(third, -60, 0), move(third, -30, -60)];
  const last = move(third, -40, 0);
  // A third finger must not disturb the move: the dot goes 40 left with them.
  await phone.drag(
    three,
    three.map(spot => move(spot, -40, 0)),
  );
  await isAt(last);

  await dot.click();
  await phone.tap('查看详情');
  await phone.see('关联图纸：');
  // Counts the loads of the records before going back. One more means that the dots have been
  // fetched again, and even then the plan must keep its position and scale.
  const { length: loads } = await phone.log(DOTS);
  await phone.button('返回').click();
  await phone.waitForLog(loads + 1, DOTS);
  await isAt(last);
});

test('of records side by side a tap opens the nearer one', async () => {
  await openModule(phone, 'supervisor', '质量检查');
  await phone.tap('图纸');
  await phone.tap('1#楼一层平面图.dwg');
  const dots = viewer().getByRole('button', { name: '单据' });
  await dots.first().waitFor();
  // Zooming out draws the dots together, until their tap areas can compete.
  for (const _ of [1, 2]) await viewer().getByRole('button', { name: '缩小' }).click();
  const middles = await dots.evaluateAll(all =>
    all.map(dot => {
      const { x, y, width, height } = dot.getBoundingClientRect();
      return { x: x + width / 2, y: y + height / 2 };
    }),
  );
  // The dots are measured from the top of the frame, but taps count from the top of the page, so
  // this offset is added to y. x needs none as long as the frame begins at the left edge.
  const top = (await phone.page.locator('iframe >> visible=true').last().boundingBox())?.y ?? 0;
  // The first two dots, in the same order as the texts below.
  const [draft, repaired] = middles;
  const texts = ['楼梯间梁底有细微裂缝，待测量宽度。', '二层板底露筋两处，已凿除修补。'];
  // Both directions are tried, so a dot that wins merely by lying on top would fail one of them.
  for (const [index, [from, to]] of [
    [draft, repaired],
    [repaired, draft],
  ].entries()) {
    // A third of the way is clearly nearer to from: with dots at 100 and 130 the tap is at 110, 10
    // from one and 20 from the other.
    await phone.page.touchscreen.tap(from.x + (to.x - from.x) / 3, top + from.y + (to.y - from.y) / 3);
    await phone.tap('查看详情');
    await phone.see(texts[index]);
    await phone.button('返回').click();
    await waitForFile();
  }
});

test('a measurement that begins on a drawing asks for its part of the works first', async () => {
  await openModule(phone, 'supervisor', '实测实量');
  await phone.tap('图纸');
  await phone.tap('1#楼一层平面图.dwg');
  await pickMiddle();
  await add();
  // The question for the part of the works comes between the drawing and the form; the place
  // picked before must survive it, as the lines below check.
  await phone.tap('主体结构');
  await phone.see('开始测量');
  await phone.see('1#楼一层平面图.dwg');
  await phone.see('1#楼');
});

test('a measurement of no area yet follows the element when its pick is corrected', async () => {
  await openModule(phone, 'supervisor', '实测实量');
  await phone.button('新建').click();
  await phone.tap('主体结构');
  await phone.tap('实测部位');
  await phone.tap('1#楼-结构.rvt');
  await pickMiddle();
  await add();
  // The name of the button holds label and value, with or without space between them, so this
  // waits for the value derived from the pick.
  await phone.button(/^构件类型\s*现浇楼板/).waitFor();
  await phone.tap('实测部位');
  // The slab is still selected; the next click replaces it without cancelling first.
  await viewer().getByRole('button', { name: '取消选择' }).waitFor();
  // The column at the near corner.
  await phone.page.mouse.click(122, 560);
  await viewer()
    .getByText(/^混凝土矩形柱/)
    .waitFor();
  await add();
  // The type follows the corrected pick instead of keeping the slab of the first one.
  await phone.button(/^构件类型\s*混凝土矩形柱/).waitFor();
  await phone.see('已选3项');
});
