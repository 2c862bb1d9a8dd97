/*
 * Builds a building site from an empty project through the app's own pages, then takes a quality
 * bill, a safety bill and a measurement on it to their closing. The order matters throughout:
 * companies come before their members, and the segment needs both a building and a contractor. The
 * bills in turn rely on the names given here, such as 东区标段 and 赵施工. The single phone passes
 * between the supervisor wang and the contractor zhao, with a fresh start at each change.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { startAnew } from './openModule';
import { openPhone } from './phone';
import { signIn } from './signIn';

const phone = openPhone('full');

const back = () => phone.button('返回').click();

/**
 * Signs in as the owner and ends on the management page of the new project, from which the other
 * setup steps start and to which they return.
 */
const makeProject = async () => {
  await signIn(phone, 'owner');
  await phone.tap('测试地产');
  await phone.see('滨江一期');
  await phone.button('创建项目').click();
  await phone.input('分期编码').fill('JW-1');
  await phone.input('分期名称').fill('江湾一期');
  await phone.input('项目名称').fill('江湾花园');
  await phone.choose('项目业态', '住宅');
  await phone.choose('区域', '华东区域');
  await phone.choose('所属组织', '测试地产');
  await phone.tap('保存');
  await phone.see('新建成功');
  await phone.button('管理江湾一期').click();
  await phone.see('楼栋楼层');
};

/** From the units of the project: a company that nobody knows yet. */
const addCompany = async (name: string, type: string) => {
  await phone.button('添加协作单位').click();
  await phone.see('施工公司乙');
  await phone.button('创建合作单位').click();
  await phone.input('单位名称').fill(name);
  // The first four characters: 江湾监理公司 becomes 江湾监理.
  await phone.input('单位简称').fill(name.slice(0, 4));
  await phone.tap(type);
  await phone.tap('保存');
  // Saving creates the company but doesn't add it to the project; it still has to be picked from
  // the list.
  await phone.tap(name);
  await phone.tap('确定');
  // The type is tapped a second time, now for the company's part in this project.
  await phone.tap(type);
  await phone.tap('保存');
  await phone.see('添加成功');
  await phone.see(name);
};

/** From the members of the project. */
const addPerson = async (company: string, login: string, number: string, name: string, post: string) => {
  await phone.tap(company);
  await phone.button('添加项目成员').click();
  // As keyboards do after a suggested word.
  await phone.input('账号').fill(`${login} `);
  await phone.input('手机').fill(number);
  await phone.input('姓名').fill(name);
  await phone.tap('岗位名称');
  await phone.tap(post);
  // The first 完成 confirms the post, the second one the person. Waiting for the post in between
  // keeps the two taps apart.
  await phone.tap('完成');
  await phone.see(post);
  await phone.tap('完成');
  await phone.see(`账号：${login}`);
  await back();
};

const addBuilding = async () => {
  await phone.tap('楼栋楼层');
  await phone.tap('创建楼栋');
  await phone.input('楼栋编码').fill('A1');
  await phone.input('楼栋名称').fill('甲楼');
  await phone.tap('保存');
  await phone.tap('快速创建楼层');
  await phone.input('地上楼层').fill('3');
  await phone.input('地下楼层').fill('1');
  await phone.tap('确定');
  // One floor below ground was asked for, so its name shows that the floors have been made.
  await phone.see('楼层名称：地下1层');
  await back();
  // The floors lie one page deeper than the buildings, hence two steps back.
  await back();
};

const addSegment = async () => {
  await phone.tap('标段划分');
  await phone.tap('创建标段');
  await phone.input('标段名称').fill('东区标段');
  await phone.input('标段简称').fill('东区');
  await phone.tap('对应楼栋');
  // Offers 甲楼 because addBuilding has run before.
  await phone.page.getByRole('checkbox', { name: '甲楼' }).click();
  await phone.tap('确定');
  // Makes this company the contractor of the segment; the bills made there show it in submit.
  await phone.choose('总包单位', '江湾施工公司');
  await phone.tap('保存');
  await phone.see('标段创建成功');
  await back();
};

const setUpSite = async () => {
  await makeProject();
  await phone.tap('协作单位');
  await phone.see('建设单位甲');
  await addCompany('江湾监理公司', '监理单位');
  await addCompany('江湾施工公司', '施工单位');
  await phone.shoot('site-units');
  await back();
  await phone.tap('项目成员');
  await addPerson('江湾监理公司', 'wang', '13900000001', '王监理', '总监理工程师');
  await addPerson('江湾施工公司', 'zhao', '13900000002', '赵施工', '项目经理');
  await phone.shoot('site-members');
  await back();
  await addBuilding();
  await addSegment();
};

/**
 * Starts the app afresh for the given user, so nothing of the previous one's pages is in the way.
 */
const openBills = async (username: string, module: string) => {
  await startAnew(phone, username);
  await phone.tap(module);
};

const chooseDeadline = async () => {
  await phone.tap('整改期限');
  await phone.tap('确定');
  // Checks the shape of the date alone, because the suggested day depends on when the test runs.
  await phone.see(/^\d{4}-\d\d-\d\d$/);
};

/** The only ones who can be made responsible are those of the company. */
const submit = async () => {
  // The company is awaited, not chosen: it is the contractor that addSegment gave to the bill's
  // segment.
  await phone.see('江湾施工公司');
  await phone.choose('责任人', '赵施工');
  await chooseDeadline();
  await phone.shoot('site-submit');
  await phone.tap('提交');
  await phone.see(/^提交成功/);
  // The form must have closed before the next user starts the app anew.
  await phone.isGone('下一步');
};

/**
 * Works for repair and review alike. The button's name also goes into the description, so 复查 is
 * described as 复查好了.
 */
const takeStep = async (name: string, action: string, state: string) => {
  await phone.button(name).click();
  await phone.see('单据详情');
  await phone.input('现场情况描述').fill(`${name}好了`);
  await phone.tap(action);
  await phone.isGone('单据详情');
  await phone.see(state);
};

/**
 * Finds the bill by its description, which therefore has to differ from that of other bills in the
 * same list.
 */
const repairAndClose = async (module: string, bill: string) => {
  await openBills('zhao', module);
  await phone.tap(bill);
  await takeStep('新建整改单', '提交', '待复查');
  await openBills('wang', module);
  await phone.tap(bill);
  await takeStep('复查', '问题关闭', '已关闭');
};

const press = async (...keys: string[]) => {
  for (const key of keys) await phone.button(key).click();
};

const measure = async () => {
  await phone.button('新建').click();
  await phone.tap('主体结构');
  await phone.tap('实测区域');
  // The site has a single building, so the floor is asked for without choosing one first.
  await phone.answer('1层');
  await phone.tap('实测细项');
  await phone.tap('柱与墙');
  await phone.tap('垂直度');
  await phone.tap('确定');
  await phone.see('已选1项');
  await phone.tap('开始测量');
  await phone.button('测量垂直度').click();
  // Two points, 4 and 12; as the texts below show, the bill fails with them and needs a repair.
  await press('4', '下一点', '1', '2', '保存');
  await phone.isGone('标准说明');
  await phone.tap('提交');
  await phone.see('单据不合格，还未设置整改信息');
  await phone.tap('设置整改');
  await phone.see('江湾施工公司');
  await phone.choose('责任人', '赵施工');
  await phone.tap('保存');
  await phone.see('整改日期：');
  await phone.tap('提交');
  await phone.see(/^提交成功/);
};

/**
 * The first entry is the right one, since this site has just one measurement.
 */
const openMeasurement = async (username: string) => {
  await openBills(username, '实测实量');
  await phone.page.getByText('检查单详情').first().click();
  await phone.see('基本信息');
};

test('a site is set up from nothing, and its first bill of each kind is closed', async () => {
  await setUpSite();
  const added = await phone.log('/pmbasic', 'POST');
  // Filters by login because other things may be posted under the same path. The names must match
  // exactly, so a login with the typed space would not be counted.
  assert.equal(added.filter(({ body }) => ['wang', 'zhao'].includes(body.loginName)).length, 2);

  await openBills('wang', '质量检查');
  await phone.button('新建').click();
  await phone.choose('标段', '东区标段');
  // The building comes with the segment, whose only one it is.
  await phone.see('甲楼');
  await phone.input('现场情况描述').fill('外墙裂缝');
  await phone.tap('质检项目');
  await phone.tap('混凝土工程');
  await phone.tap('裂缝');
  await phone.tap('下一步');
  await submit();
  await repairAndClose('质量检查', '外墙裂缝');

  await openBills('wang', '安全隐患');
  await phone.button('新建').click();
  await phone.choose('标段', '东区标段');
  await phone.input('现场情况描述').fill('洞口敞开');
  await phone.choose('地点', '作业区');
  // As in the quality bill, the building is filled in by the segment.
  await phone.see('甲楼');
  await phone.choose('隐患类型', '现场防护');
  await phone.tap('隐患项目');
  await phone.page.getByRole('checkbox', { name: '洞口未覆盖' }).click();
  await phone.tap('确定');
  await phone.see('全部隐患项目');
  await phone.tap('下一步');
  await submit();
  await repairAndClose('安全隐患', '洞口敞开');

  await openBills('wang', '实测实量');
  await measure();
  await openMeasurement('zhao');
  await takeStep('新建整改单', '提交', '待复查');
  await openMeasurement('wang');
  // The review of a measurement asks for new values, so takeStep doesn't fit here.
  await phone.button('复查').click();
  await phone.tap('垂直度');
  await phone.input('记录项2').click();
  // The field still holds 12, so two deletions are needed before the 6; with one, the value would
  // become 16.
  await press('删除一位', '删除一位', '6', '保存');
  await phone.tap('下一步');
  await phone.see('复查结果');
  await phone.tap('提交');
  await phone.see('已关闭');
});
