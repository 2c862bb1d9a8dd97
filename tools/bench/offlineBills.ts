/*
 * Times two operations of the offline bill store, reading a filtered page and saving a bill,
 * against bare SQL on the same database file. The table is first filled with generated bills
 * through the app's own schema. Then the file is opened a second time with better-sqlite3, so that
 * both sides work on the same rows, and compare is given the store's way and the bare way as a
 * pair.
 */
import { readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import type { InventoryFilter } from '@/core/billTypes';
import { toBillRow, toListRow } from '@/offline/bills/BillValue';
import { QualityOfflineStore } from '@/offline/bills/QualityOfflineStore';
import { QUALITY_BILLS } from '@/offline/bills/StoredKind';
import { DbSchema } from '@/offline/DbSchema';
import { enterProject } from '@/offline/testDevice';
import { compare } from './compare';

const BILLS = 100_000;
const PAGE = 20;
const ROUNDS = 200;
const ME = 55;
const STATES = ['staged', 'unrectified', 'unreviewed', 'delayed', 'reviewed'];
const TYPES = ['inspection', 'acceptance', 'practice'];

/**
 * The index alone decides what a bill holds, so the matches for a filter can be worked out. Bill
 * 42 is unreviewed (42 % 5 = 2), an inspection (42 % 3 = 0) and created by ME (42 % 7 = 0), so it
 * passes the filter below. Two in 105 do so, some 1,900 bills, far more than the two pages needed.
 */
const billRow = (index: number) => {
  const inspectionInfo = {
    id: index,
    code: `ZJ-${index}`,
    description: '地下室顶板沿后浇带有贯通裂缝，长约两米，有渗水痕迹。',
    qcState: STATES[index % STATES.length],
    inspectionType: TYPES[index % TYPES.length],
    qualityCheckpointId: index % 50,
    creatorId: index % 7 === 0 ? ME : 501,
    updateTime: 1_600_000_000_000 + index,
    files: [{ name: 'a.jpg', objectId: `object-${index}`, extension: 'jpg', digest: 'd41d8cd98f00b204' }],
  };
  const detail = { data: { inspectionInfo, progressInfos: [] } };
  return toBillRow(QUALITY_BILLS, { item: toListRow(inspectionInfo), detail, submitInfo: null });
};

/**
 * One transaction around the whole loop: a commit for each bill would make the untimed filling
 * very long.
 */
const fill = () =>
  DbSchema.getRealm().transaction(async db => {
    for (let index = 1; index <= BILLS; index += 1)
      await db.updateData(DbSchema.getQualityName(), billRow(index));
  });

const filter: InventoryFilter = {
  inspectionTypes: ['inspection', 'acceptance'],
  qcState: ['unreviewed'],
  sources: ['MINE'],
};

const run = async () => {
  enterProject();
  await fill();
  // Must be the folder in which the store's database lies for this process, hence the process id
  // in its name.
  const folder = join(tmpdir(), `domvale-sqlite-${process.pid}`);
  const bare = new Database(join(folder, readdirSync(folder).find(name => name.endsWith('.db')) as string));
  // As the app has it.
  bare.pragma('synchronous = FULL');
  const table = `"${DbSchema.getQualityName()}"`;
  const entries = `"${DbSchema.getAsyncName()}"`;

  // Skips 20 matches and takes the next 20, which sets rows 21 to 40 against page 1 of queryList.
  // The stored item is parsed too, so that both sides end with objects.
  const readPage = () =>
    bare
      .prepare(
        `SELECT value FROM ${table} WHERE inspectionType IN ('inspection', 'acceptance')
          AND qcState = 'unreviewed' AND (creatorId = '${ME}' OR isRectificationAssignment = 'true')
          ORDER BY updateTime DESC LIMIT ${PAGE} OFFSET ${PAGE}`,
      )
      .all()
      .map(row => JSON.parse((row as { value: string }).value).item);
  await compare(
    `Page of ${PAGE} out of ${BILLS} bills`,
    ROUNDS,
    () => new QualityOfflineStore().queryList(filter, 1, PAGE),
    readPage,
  );

  let saved = 0;
  // Both inserts share one transaction, so a bare save costs a single commit.
  const save = bare.transaction(() => {
    saved += 1;
    const row = billRow(-saved);
    bare
      .prepare(`INSERT OR REPLACE INTO ${entries} (key, value, state, updateTime) VALUES (?, ?, ?, ?)`)
      .run(row.key, '{}', '待同步', '1');
    bare
      .prepare(
        `INSERT OR REPLACE INTO ${table} (key, value, qcState, updateTime, submitState) VALUES (?, ?, ?, ?, ?)`,
      )
      .run(row.key, row.value, row.qcState, String(row.updateTime), 'true');
  });
  await compare(
    'A bill saved',
    ROUNDS,
    () => new QualityOfflineStore().createSaveInspection(42, 'inspection', { description: '裂缝' }),
    save,
  );
  // Both connections close before their folder is removed.
  bare.close();
  DbSchema.close();
  rmSync(folder, { recursive: true });
};

run();
