/*
 * Loads the records of one feature on one file, has them drawn as dots and answers a tap on a dot.
 * `load` asks the service, groups the answer by element and sends the dots through `send`;
 * `openDot` later reads that grouping to choose between a list page and a menu of actions. A
 * `versionId` in the place is what makes the file a model here: it decides which request is used,
 * whether boxes are looked up and whether a list may open.
 */
import type { ModelElementProperty } from '@/api/models';
import { askTwice } from '@/core/askTwice';
import type { Id } from '@/core/billTypes';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { Latest } from '@/core/Latest';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { deviceEvents } from '@/platform/deviceEvents';
import type { RecordFeature } from '@/services/bimPages';
import { getModelHistoryElementProperty } from '@/services/models/modelService';
import { showActions } from '@/ui/overlays/showActions';
import { viewerCommands } from '../bridge/viewerCommands';
import { findDotActions } from './findDotActions';
import { drawingDots, placeOnModel, type RecordDot } from './recordDots';
import { recordKinds } from './recordKinds';

interface Place {
  feature: RecordFeature;
  fileId: Id;
  /** Of a model; drawings need no look-up. */
  versionId?: Id;
}

/** The records of a feature on one file. */
export class RecordLayer {
  /**
   * Each `load` takes its own check from here and asks it after waiting, before it groups, draws
   * or complains.
   */
  private latest = new Latest();
  private byElement = new Map<Id, RecordDot[]>();
  /** Elements stay where they are: with each later load their dots would go out until the answers come. */
  private boxes = new Map<Id, ModelElementProperty['boundingBox']>();

  constructor(
    private place: Place,
    private send: (command: string) => void,
  ) {}

  private findBox = async (elementId: Id) => {
    const known = this.boxes.get(elementId);
    if (known) return known;
    const { versionId = '', fileId } = this.place;
    const project = storage.loadProject();
    const ask = () => getModelHistoryElementProperty(project, versionId, fileId, elementId);
    const answer = await askTwice(ask);
    const box = answer?.data?.data?.boundingBox;
    // Only a box that was found is kept, so an element without one is asked for again with the
    // next load.
    if (box) this.boxes.set(elementId, box);
    return box;
  };

  load = async (isQuiet = false): Promise<void> => {
    const { feature, fileId, versionId } = this.place;
    const { getOnModel, getOnDrawing } = recordKinds[feature];
    const request = versionId ? getOnModel : getOnDrawing;
    // Returns before a new turn begins, so a feature without a request for this sort of file
    // leaves everything as it was.
    if (!request) return;
    const isWanted = this.latest.begin();
    // Checks again at the moment of drawing, because the look-up of boxes gives a later load time
    // to begin.
    const show = (dots: RecordDot[]) => {
      if (isWanted()) this.send(viewerCommands.loadCircleItems(dots));
    };
    try {
      const answer = await askTwice(() => request(storage.loadProject(), fileId));
      // Offline there is none for a file that wasn't taken along: what was known stays.
      if (!isWanted() || !answer) return;
      const records = answer.data ?? [];
      this.group(records);
      // An empty answer for a model takes the other branch: there is no box to look up, but the
      // page still gets its command.
      if (versionId && records.length > 0) await placeOnModel(records, this.findBox, show);
      else show(drawingDots(records));
    } catch (error) {
      // Reported even when the load is outdated or quiet; only the toast is held back then.
      ConsoleUtil.reportFault(error);
      if (isWanted() && !isQuiet) Toast.info('加载单据失败');
    }
  };

  /** An open list of one element's records follows. */
  private group(records: RecordDot[]): void {
    this.byElement = new Map();
    for (const record of records) {
      if (!record.elementId) continue;
      // Records on elements A, B, A give A the first and third and B the second, in the order of
      // the answer.
      const known = this.byElement.get(record.elementId) ?? [];
      this.byElement.set(record.elementId, [...known, record]);
    }
    deviceEvents.emit('model_checklist_change', { historyMap: this.byElement });
  }

  /** Answers that are still under way come to nothing. */
  stop(): void {
    this.latest.end();
  }

  async openDot(dot: RecordDot, navigation: Navigation): Promise<void> {
    const { feature, versionId } = this.place;
    const { elementId = '' } = dot;
    const historyList = this.byElement.get(elementId) ?? [];
    const listPage = recordKinds[feature].elementPage;
    // Two records on one element open the list, if the feature has a page for it. A single record,
    // or any dot on a drawing, goes on to the actions.
    if (versionId && historyList.length > 1 && listPage) {
      return storage.pushNext(navigation, listPage, { historyList, elementId });
    }
    const actions = findDotActions(feature, dot);
    if (actions.length === 0) return;
    const chosen = await showActions(actions.map(({ text }) => text));
    // `chosen` is an index into the texts, which were made from `actions` in the same order. Null
    // means that nothing was chosen.
    if (chosen !== null) actions[chosen].open(navigation);
  }
}
