import type { PickedFile } from '@/api/attachment';
import type { BillBody, BillFile, BillName, Id, InspectionDetail } from '@/core/billTypes';
import type { RequestError } from '@/core/http';
import { isLocalId } from '@/core/isLocalId';
import type { MeasurementInfo, MeasurementItemRecord } from '@/core/measurementTypes';
import { storage } from '@/core/storage';
import { QC_STATE_Q_EDIT_SAVE, QC_STATE_Q_NEW_SAVE, QC_STATE_STAGED } from '@/framework/constants';
import type { BillOfflineStore } from '@/offline/bills/BillOfflineStore';
import type { SyncTaskRecord } from '@/offline/SyncRecordTable';
import { files as device } from '@/platform/files';
import type { BillService } from '../../bills/billService';
import { measurementBills } from '../../measurementService';
import { sendPhotos } from '../../photos';
import { qualityBills } from '../../qualityService';
import { safetyBills } from '../../safetyService';

/** The words of a measured item. */
export const toValue = (text: string) => ({ designValues: [{ value: text }] });
export const readValue = (item?: MeasurementItemRecord) => item?.designValues?.[0]?.value;

export const SERVICES: Record<BillName, BillService> = {
  quality: qualityBills,
  safety: safetyBills,
  measurement: measurementBills,
};

const DRAFTS = [QC_STATE_STAGED, QC_STATE_Q_NEW_SAVE, QC_STATE_Q_EDIT_SAVE];
const TYPE = 'inspection';
const OWNER = 504;
const DAY_MS = 86_400_000;

export type Outcome = 'done' | 'unknown' | 'refused';

/** What the user has done, and what the app has told him of it. */
export interface Deed {
  kind: 'save' | 'submit' | 'delete';
  text: string;
  photos: string[];
  outcome: Outcome;
}

/** A form that stays open: over all its tries it keeps its key, and the id that it was answered. */
interface Page {
  id?: Id;
  repeatKey: string;
  photos: BillFile[];
  /** The app has died before it knew of its bill. With other words it would be the form of another one. */
  hasComeBack?: boolean;
}

/** A refusal is an answer; after anything else nobody knows what became of the work. */
export const outcomeOf = (error: unknown): Outcome => {
  const { response, message } = error as RequestError;
  if (message === 'killed') return 'unknown';
  const status = response?.status;
  // Who has to sign in anew has learnt nothing.
  if (status !== undefined) return status >= 400 && status < 500 && status !== 401 ? 'refused' : 'unknown';
  // The device's own refusals are told in words.
  return /未缓存|未同步|已提交|重复/.test(message) ? 'refused' : 'unknown';
};

/** What an app that has just died answers is told to nobody. */
export const app = { isDead: () => false };

export const attempt = async (work: () => Promise<unknown>): Promise<Outcome> => {
  try {
    await work();
    return app.isDead() ? 'unknown' : 'done';
  } catch (error) {
    return outcomeOf(error);
  }
};

export const photoOf = async (name: string): Promise<BillFile> => {
  const path = `${device.cacheRoot}/camera/${name}`;
  await device.writeText(path, name);
  return { name, path, length: name.length, md5: name };
};

/** As the forms do it: with a network the photos go first. */
export const sendable = async (photos: BillFile[]): Promise<BillFile[]> => {
  if (!storage.getOfflineState()) return photos;
  return (await sendPhotos(photos as PickedFile[])).map(({ name, objectId }) => ({ name, objectId }));
};

export const namesOf = (photos: BillFile[] | null | undefined): string =>
  (photos ?? [])
    .map(({ name }) => name)
    .sort()
    .join();

let keys = 0;
const newPage = (more: Partial<Page> = {}): Page => {
  keys += 1;
  return { repeatKey: `form ${process.pid} ${keys}`, photos: [], ...more };
};

/** One bill, from its first words to its end. */
export class BillWork {
  readonly deeds: Deed[] = [];
  page: Page | null = newPage();
  /** From the sync list the user has sent refused words once more. */
  isSentAgain = false;
  private versions = 0;

  constructor(
    readonly kind: BillName,
    readonly marker: string,
    readonly projectId: Id,
    readonly username: string,
    /** The first words of the bill, where others begin with the same. */
    readonly firstWords?: string,
  ) {}

  get service(): BillService {
    return SERVICES[this.kind];
  }

  /** The words and the photos of a bill, wherever it was read. */
  read(detail: InspectionDetail | null | undefined): { text: string; photos: string } {
    const info = detail?.inspectionInfo;
    if (this.kind !== 'measurement') return { text: info?.description ?? '', photos: namesOf(info?.files) };
    const { items, elementName }: MeasurementInfo = info ?? {};
    return { text: String(readValue(items?.[0]) ?? elementName ?? ''), photos: namesOf(items?.[0]?.files) };
  }

  /** Nobody can tell it from others any more: it was closed with nothing but the words that they share. */
  get isOneOfMany(): boolean {
    return !!this.firstWords && !this.page && this.deeds.every(({ text }) => text === this.firstWords);
  }

  private bodyOf(text: string, files: BillFile[], isSubmit: boolean): BillBody {
    const id = this.page?.id;
    const result = {
      needRectification: true,
      responsibleUserId: OWNER,
      lastRectificationDate: Math.ceil(Date.now() / DAY_MS) * DAY_MS,
    };
    if (this.kind !== 'measurement')
      return { ...result, inspectionType: TYPE, description: text, files, ...(id && { id, inspectId: id }) };
    const records = text === this.firstWords ? [] : [{ itemId: 1, isOk: false, ...toValue(text), files }];
    const elementName = this.firstWords ?? this.marker;
    const baseInfo = { elementName, items: [{ itemId: 1, itemName: '截面尺寸' }] };
    return { ...(!id && { baseInfo }), records, ...(isSubmit && { stateInfo: { ...result, isOk: false } }) };
  }

  private async send(kind: 'save' | 'submit', text: string, photos: BillFile[], page: Page): Promise<void> {
    const { service, projectId } = this;
    const body = this.bodyOf(text, await sendable(photos), kind === 'submit');
    const isLocal = /^[_-]/.test(String(page.id ?? ''));
    // A measurement is changed under any id, the others are made anew under that of this device.
    const isEdit = page.id !== undefined && (!isLocal || this.kind === 'measurement');
    if (isEdit) {
      const edit = kind === 'save' ? service.editSaveInspection : service.editSubmitInspection;
      const { data } = await edit(projectId, page.id as Id, TYPE, body);
      if (data.hasOldContent) throw new Error('该单据已提交');
      return;
    }
    const create = kind === 'save' ? service.createSaveInspection : service.createSubmitInspection;
    const { data } = await create(projectId, TYPE, body, page.repeatKey);
    page.id = data.id;
    if (data.hasOldContent) throw new Error('该单据已提交');
  }

  /** The app has died, and its open forms with it. */
  close(): void {
    this.page = null;
  }

  /** It has died, and the form opens again with what was in it. */
  comeBack(): void {
    if (this.page && this.page.id === undefined) this.page.hasComeBack = true;
  }

  /** The user writes something into the open page and sends it; `isRepeated` sends the last words once more. */
  async write(kind: 'save' | 'submit', newPhotos: number, isRepeated = false): Promise<void> {
    const { page } = this;
    if (!page) return;
    const isSame = isRepeated || (!!page.hasComeBack && page.id === undefined);
    const last = this.deeds.at(-1);
    if (!isSame || !last) this.versions += 1;
    const isFirst = this.versions === 1 && this.firstWords;
    const text = isFirst || `${this.marker} ${this.versions}`;
    for (let index = 0; index < newPhotos && !isSame && !isFirst; index += 1)
      page.photos = [...page.photos, await photoOf(`${this.marker}-${this.versions}-${index}.jpg`)];
    const deed: Deed = { kind, text, photos: page.photos.map(({ name = '' }) => name), outcome: 'unknown' };
    this.deeds.push(deed);
    deed.outcome = await attempt(() => this.send(kind, text, page.photos, page));
    if (deed.outcome === 'done' && kind === 'submit') this.page = null;
  }

  /** The user finds the bill in the list. Answers what he sees there, if it is his draft. */
  async open(): Promise<string | null> {
    const { service, projectId, marker } = this;
    const { data } = await service.getAll(projectId, 0, 200);
    for (const { id, qcState = '' } of data.content) {
      const detail = await service.getDetail(projectId, id, TYPE);
      const seen = this.read(detail);
      if (!seen.text.startsWith(`${marker} `)) continue;
      const info = detail?.inspectionInfo as MeasurementInfo;
      const photos = this.kind === 'measurement' ? info.items?.[0].files : info.files;
      const isDraft = DRAFTS.includes(qcState);
      this.page = isDraft ? newPage({ id, photos: photos ?? [] }) : null;
      return isDraft ? seen.text : null;
    }
    return null;
  }

  /** The user opens what could not be sent from the sync list, to correct it. */
  async correct(record: SyncTaskRecord, store: BillOfflineStore): Promise<void> {
    const info = (await store.getDetail(record.id))?.inspectionInfo as MeasurementInfo | undefined;
    if (!info) return;
    storage.setFailItem(record);
    const photos = this.kind === 'measurement' ? info.items?.[0].files : info.files;
    this.page = newPage({ id: record.id, photos: photos ?? [] });
  }

  /** The user gives up what could not be sent. Of a bill that the server has, any earlier words may be left. */
  async giveUp(record: SyncTaskRecord, store: BillOfflineStore): Promise<void> {
    const isMadeHere = isLocalId(record.id);
    const outcome = await attempt(() =>
      isMadeHere ? store.delete(record.id, record) : store.restore(record.id, record),
    );
    this.page = null;
    if (isMadeHere) this.deeds.push({ kind: 'delete', text: '', photos: [], outcome });
    else for (const deed of this.deeds) if (deed.outcome === 'done') deed.outcome = 'unknown';
  }

  async delete(): Promise<void> {
    const id = this.page?.id;
    if (id === undefined) return;
    const deed: Deed = { kind: 'delete', text: '', photos: [], outcome: 'unknown' };
    this.deeds.push(deed);
    deed.outcome = await attempt(() => this.service.createDeleteInspection(this.projectId, TYPE, id));
    if (deed.outcome === 'done') this.page = null;
  }

  /** The deeds of which one must be the last that the server knows. */
  get lastDeeds(): Deed[] {
    const taken = this.deeds.filter(({ outcome }) => this.isSentAgain || outcome !== 'refused');
    const lastDone = taken.findLastIndex(({ outcome }) => outcome === 'done');
    return taken.slice(Math.max(lastDone, 0));
  }

  /** Submitted or deleted: there is nothing more to write. */
  get isOver(): boolean {
    return this.deeds.some(({ kind, outcome }) => kind !== 'save' && outcome === 'done');
  }

  get isCertain(): boolean {
    return this.lastDeeds[0]?.outcome === 'done';
  }
}
