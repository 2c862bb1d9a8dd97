/*
 * Fills the first project with sample hygiene data: disinfections, supply movements, temperature
 * checks, one visitor and one vehicle. The exported function runs three helpers that don't depend
 * on one another and share only the scope. Times are counted back from the moment of seeding, so
 * the samples look recent whenever it runs. No helper looks for rows that already exist.
 */
import type { Records } from '../records';
import { FIRST_PROJECT, TENANT } from './people';
import { seedPhoto } from './photos';

const HOUR_MS = 3_600_000;
const scope = { tenantId: TENANT, projectId: FIRST_PROJECT };

/**
 * The clock is read anew on each call, so callers keep the result in a variable where two fields
 * must agree.
 */
const ago = (hours: number) => Date.now() - hours * HOUR_MS;

const seedDisinfections = (records: Records) => {
  // Stored once; all three records refer to the same photo.
  const files = [seedPhoto(records, scope, '临边防护')];
  const places = [
    ['Domvale_Area_Office', '办公区', '一楼走廊', '喷雾'],
    ['Domvale_Area_Living', '生活区', '宿舍门口', '清洗'],
    ['Domvale_Area_Canteen', '食堂', '餐桌', '高温'],
  ];
  for (const [index, [areaCode, areaName, location, disinfectType]] of places.entries()) {
    // 3, 23 and 43 hours ago, from newest to oldest.
    const time = ago(index * 20 + 3);
    records.of('disinfections').insert(
      {
        areaCode,
        areaName,
        location,
        disinfectType,
        disinfectTime: time,
        updateTime: time,
        description: '',
        files,
        operatorId: '501',
        operatorName: '监理甲',
      },
      scope,
    );
  }
};

const seedSupplies = (records: Records) => {
  const supervisor = { operateDeptId: '501', operateDeptName: '监理甲' };
  const contractor = { operateDeptId: '2', operateDeptName: '施工公司甲' };
  // Amounts are signed. Summed by code they leave 500 - 120 = 380 masks, 40 - 8 = 32 bottles and 6
  // thermometers.
  const operations = [
    { code: 'Domvale_Supply_Mask', name: '口罩', unit: '个', operateCount: 500, ...supervisor },
    { code: 'Domvale_Supply_Disinfectant', name: '消毒液', unit: '瓶', operateCount: 40, ...supervisor },
    { code: 'Domvale_Supply_Thermometer', name: '体温枪', unit: '把', operateCount: 6, ...supervisor },
    { code: 'Domvale_Supply_Mask', name: '口罩', unit: '个', operateCount: -120, ...contractor },
    { code: 'Domvale_Supply_Disinfectant', name: '消毒液', unit: '瓶', operateCount: -8, ...contractor },
  ];
  for (const [index, operation] of operations.entries()) {
    // Earlier entries lie further back, from 45 hours for the first to 9 for the last, so supplies
    // come in before any are taken out.
    const time = ago((operations.length - index) * 9);
    records.of('supplyOperations').insert({ ...operation, operateTime: time, updateTime: time }, scope);
  }
};

const seedPeopleAtTheGate = (records: Records) => {
  const checks = [
    ['502', '施工甲', '36.5'],
    ['503', '施工乙', '37.8'],
    ['501', '监理甲', '36.2'],
  ];
  for (const [index, [userId, userName, temperature]] of checks.entries()) {
    const time = ago(index + 1);
    const place = { placeCode: 'Domvale_Gate_East', placeName: '东门' };
    // The reading is text and is converted for the comparison. 37.3 itself would count; of these
    // three only 37.8 does.
    const alert = Number(temperature) >= 37.3;
    records.of('temperatureChecks').insert(
      {
        userId,
        userName,
        idCardNum: `11010119900101${userId.padStart(4, '0')}`,
        temperature,
        sex: '男',
        ...place,
        symptom: false,
        alert,
        recordTime: time,
        updateTime: time,
      },
      scope,
    );
  }
  const visitDate = ago(5);
  records.of('visitors').insert(
    {
      visitorName: '访客甲',
      phone: '13900000001',
      departurePlace: '上海',
      temperature: '36.4',
      contactHubei: false,
      alert: false,
      visitDate,
      updateTime: visitDate,
    },
    scope,
  );
  records.of('vehicles').insert(
    {
      plateNumber: '沪A12345',
      driverName: '司机甲',
      phone: '13900000002',
      visitDate,
      updateTime: visitDate,
    },
    scope,
  );
};

export const seedAntiEpidemic = (records: Records): void => {
  seedDisinfections(records);
  seedSupplies(records);
  seedPeopleAtTheGate(records);
};
