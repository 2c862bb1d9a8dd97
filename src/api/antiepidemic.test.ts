/*
 * Tests the epidemic records against a test server, from writing to reading them back. It covers
 * disinfections with photos, the sums of the stock, the fever filter and the list of companies.
 * Injected faults show what a caller gets when a part of the work fails.
 */
import { freshServer } from '../../server/testServer';
import * as epidemic from './antiepidemic';

const server = freshServer('supervisor');
const PROJECT = 1001;
/**
 * Taken once, so that records and filters speak of the same day.
 */
const NOW = Date.now();

const record = {
  areaCode: 'Domvale_Area_Site',
  areaName: '施工区',
  location: '大门',
  disinfectTime: NOW,
  disinfectType: '喷雾',
  description: '',
  operatorId: 501,
  operatorName: '监理甲',
};
/**
 * Builds a new object for each call, because a successful upload writes `objectId` into the picked
 * file and deletes its `file`.
 */
const photo = () => ({ name: 'a.png', length: 3, file: new Blob(['abc']) });

it('keeps a disinfection with its photos, and none when a photo fails', async () => {
  const inArea = async () =>
    (
      await epidemic.getDisinfectionSterilizationAll(PROJECT, 0, 20, {
        startDate: NOW,
        endDate: NOW,
        areaCode: record.areaCode,
      })
    ).data.content;
  // The fault strikes once: the first commit loses its photo, and the second one, with the same
  // key, goes through.
  await server.control('faults', { path: '/trell', status: 500, times: 1 });
  await expect(
    epidemic.disinfectionSterilizationCommit(PROJECT, { ...record, files: [photo()] }, 'a'),
  ).rejects.toThrow('添加失败：1');
  // The upload comes before the record, so a failed photo must leave the list empty.
  expect(await inArea()).toEqual([]);
  await epidemic.disinfectionSterilizationCommit(PROJECT, { ...record, files: [photo()] }, 'a');
  expect(await inArea()).toMatchObject([{ location: '大门', files: [{ name: 'a.png', targetId: PROJECT }] }]);
});

it('sums up what came in and what was issued', async () => {
  const rows = (count: string) => [
    { suppliesCode: 'Domvale_Supply_Gloves', suppliesName: '手套', suppliesUnit: '双', count },
  ];
  // Takes a positive count; `suppliesOutStock` makes it negative.
  const issue = (count: string, key: string) =>
    epidemic.suppliesOutStock(
      PROJECT,
      { rows: rows(count), date: NOW, outStockCompany: '施工公司甲', outStockCompanyId: '2' },
      key,
    );
  const stock = async () =>
    (await epidemic.getSupplies(PROJECT, 0, 20, { supplyCode: 'Domvale_Supply_Gloves' })).data;
  await epidemic.suppliesInStock(
    PROJECT,
    { rows: rows('20'), date: NOW, userName: '监理甲', operatorId: 501 },
    'in',
  );
  const { data } = await issue('5', 'out');
  expect(data).toMatchObject([{ operateCount: -5, operateDeptName: '施工公司甲' }]);
  // 20 came in and 5 went out, so 15 are left and an issue of 16 must be refused.
  await expect(issue('16', 'more')).rejects.toMatchObject({ response: { status: 400 } });
  // The refused issue leaves no trace: 20 - 5 = 15, and `consume` stays at -5.
  expect(await stock()).toEqual({
    content: [{ name: '手套', unit: '双', inventory: 15, consume: -5 }],
    last: true,
  });
  const issued = await epidemic.getSuppliesOutStocks(PROJECT, 0, 20, { endDate: NOW });
  expect(issued.data.content[0]).toMatchObject({ name: '手套', operateCount: -5 });
});

it('tells a fever from the others', async () => {
  // The temperature serves as the repeat key too, which works because the two checks differ in it.
  const check = (userName: string, temperature: string) =>
    epidemic.temperatureCheck(
      PROJECT,
      { userName, temperature, placeCode: 'Domvale_Gate_West', placeName: '西门' },
      temperature,
    );
  await check('发热', '38.1');
  await check('正常', '36.6');
  const names = async (alert?: boolean) =>
    (
      await epidemic.temperatureChecks(PROJECT, { page: 0, size: 20, placeCode: 'Domvale_Gate_West', alert })
    ).data.content.map(({ userName }) => userName);
  // The fever was entered first but comes last, since the list is sorted by the latest update.
  expect(await names()).toEqual(['正常', '发热']);
  expect(await names(true)).toEqual(['发热']);
  // `false` must reach the server as a filter of its own; dropped like a missing value, it would
  // bring back both names.
  expect(await names(false)).toEqual(['正常']);
});

it('tells companies that cannot be had from none', async () => {
  expect((await epidemic.getLaborSystemCompany(PROJECT)).data[0]).toMatchObject({
    code: '2',
    name: '施工公司甲',
  });
  await server.control('faults', { path: '/health', status: 500 });
  // The failure has to come through as a rejection, or a form would show an empty choice as if
  // there were no companies.
  await expect(epidemic.getLaborSystemCompany(PROJECT)).rejects.toThrow();
});
