import type { MeasuredElement } from '@/api/measurement';
import type { Id } from '@/core/billTypes';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { Latest } from '@/core/Latest';
import type { MeasurementItemRecord } from '@/core/measurementTypes';
import { storage } from '@/core/storage';
import { AppTheme, readable } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { getElementIdsByModelId, getListByElementIds } from '@/services/measurementService';
import { type AttributeGroup, type MenuData, parseData } from '../bridge/BridgeMessage';
import { viewerCommands } from '../bridge/viewerCommands';
import { PartialPicker, type WorkPart } from './PartialPicker';

/** Blue is for what is picked. */
const QUALIFIED = { text: '合格', color: AppTheme.closedColor };
const UNQUALIFIED = { text: '不合格', color: '#bb0000' };
export const MEASURED_COLORS = [QUALIFIED, UNQUALIFIED];
const OWN_COLORS = '#aaaaaa';
/** Their ids travel in the address of the request. */
const ELEMENTS_AT_ONCE = 20;

/** The newest result of each item, in the order in which the items were first measured. */
export const readResults = ({
  measurementInspectionElementInfos,
}: MeasuredElement): MeasurementItemRecord[] => {
  const items = (measurementInspectionElementInfos ?? []).flatMap(info => info.items ?? []);
  return [...new Map(items.map(item => [item.itemName, item])).values()];
};

/** Elements in the colours of what was measured at them for one part of the works. */
export class MeasuredElements {
  private results = new Map<string, MeasurementItemRecord[]>();
  private latest = new Latest();
  /** Chosen by the user, who is asked as soon as the model shows. */
  selectedPartial?: WorkPart;

  constructor(
    private fileId: Id,
    private send: (command: string) => void,
    private onColored: (isColored: boolean) => void = () => undefined,
  ) {}

  choosePartial = (): void =>
    PartialPicker.show(this.selectedPartial, partial => {
      this.selectedPartial = partial;
      this.send(viewerCommands.setElementsColor(OWN_COLORS, []));
      this.onColored(false);
      this.load();
    });

  /** Also after each change of a measurement, whatever page shows by then: only the model itself asks the user. */
  async load(isQuiet = false): Promise<void> {
    if (!this.selectedPartial) return;
    const isWanted = this.latest.begin();
    const partialId = this.selectedPartial.id;
    const project = storage.loadProject();
    const loadBatch = async (ids: Id[]) => {
      const answer = await getListByElementIds(project, this.fileId, partialId, ids);
      if (isWanted()) this.show(answer?.data ?? []);
    };
    try {
      const ids = (await getElementIdsByModelId(project, this.fileId, partialId))?.data ?? [];
      const starts = Array.from({ length: Math.ceil(ids.length / ELEMENTS_AT_ONCE) }, (_, index) => index);
      await Promise.all(
        starts.map(index => loadBatch(ids.slice(index * ELEMENTS_AT_ONCE, (index + 1) * ELEMENTS_AT_ONCE))),
      );
    } catch (error) {
      ConsoleUtil.reportFault(error);
      if (isWanted() && !isQuiet) Toast.info('加载实测结果失败');
    }
  }

  stop(): void {
    this.latest.end();
  }

  private show(elements: MeasuredElement[]): void {
    for (const element of elements) this.results.set(String(element.elementId), readResults(element));
    const isQualified = ({ elementId }: MeasuredElement) =>
      (this.results.get(String(elementId)) ?? []).every(({ isOk }) => isOk);
    const paint = (color: string, painted: MeasuredElement[]) => {
      const ids = painted.map(({ elementId }) => String(elementId));
      if (ids.length === 0) return;
      this.send(viewerCommands.setElementsColor(color, ids));
      this.onColored(true);
    };
    paint(QUALIFIED.color, elements.filter(isQualified));
    paint(
      UNQUALIFIED.color,
      elements.filter(element => !isQualified(element)),
    );
  }

  /** What was measured at an element stands below its own attributes. */
  getExtraProperties = (menuData: string): AttributeGroup[] => {
    const menu = parseData<MenuData>(menuData);
    const elementId = menu?.action === 'Attribute' ? menu.data?.elementId : undefined;
    const results = this.results.get(String(elementId)) ?? [];
    if (results.length === 0) return [];
    const items = results.map(({ itemName = '', isOk }) => {
      const { text, color } = isOk ? QUALIFIED : UNQUALIFIED;
      return { key: itemName, value: text, valueColor: readable(color) };
    });
    return [{ group: '实测细项', items }];
  };
}
