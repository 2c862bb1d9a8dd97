/*
 * Opens the pages on which a drawing or a model element is picked, and turns each pick into a
 * change of the caller's selection. The picks come back through one shared callback in `storage`.
 * A picked element goes through two rounds: it is put into the selection at once, perhaps along
 * with another building, and its name follows when it has been looked up. If the lookup fails, the
 * element stays chosen and a bar offers to try again.
 */
import { Component } from 'react';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Segment } from '@/core/types';
import { Toast } from '@/framework/Toast';
import type { RelevantBlueprint, RelevantModel } from '@/services/bimPages';
import { findElementName } from '@/services/models/findElementName';
import { RetryBar } from '@/ui/lists/listParts';
import { SelectRow } from '@/ui/rows/SelectRow';
import type { CreateKind, Selection } from './CreateKind';
import type { Draft } from './Draft';
import { chooseModel } from './selection';

interface Props {
  kind: Pick<CreateKind, 'chooseBlueprint' | 'chooseElement'>;
  navigation: Navigation;
  draft: Draft;
  selection: Selection;
  onChange(changes: Partial<Selection>): void;
}

/** Where the bill lies on a drawing, and the element of a model that it is about. */
export class RelatedRows extends Component<Props, { isNameless: boolean }> {
  state = { isNameless: false };

  private chooseBlueprint = () => {
    const { kind, navigation, selection, onChange } = this.props;
    // Both rows use this one slot, so it is set just before the page opens; otherwise the pick
    // could reach the callback of the other row.
    storage.bimFileChooseCallback = pick => onChange({ relevantBlueprint: pick as RelevantBlueprint });
    kind.chooseBlueprint(navigation, selection.relevantBlueprint);
  };

  private chooseElement = () => {
    const { kind, navigation, selection } = this.props;
    const { selectedBuilding, selectedSegment, relevantModel } = selection;
    storage.bimFileChooseCallback = pick => this.onElement(pick as RelevantModel);
    kind.chooseElement(navigation, relevantModel, {
      selectedSegment: selectedSegment as Partial<Segment>,
      buildingId: selectedBuilding.id ?? undefined,
      buildingName: selectedBuilding.name ?? undefined,
    });
  };

  /**
   * A pick without an `elementId` clears the element and leaves the building alone.
   */
  private onElement = async (pick: RelevantModel) => {
    const { draft, selection, onChange } = this.props;
    if (!pick.elementId) return onChange({ relevantModel: {} });
    const changes = chooseModel(selection, pick, draft);
    const { selectedBuilding = selection.selectedBuilding } = changes;
    // The user is told only when a building was already chosen and the changes bring a different
    // object. Going from building 5 to 6 shows the toast; filling in a building where none was
    // chosen does not.
    if (selection.selectedBuilding.id && selectedBuilding !== selection.selectedBuilding) {
      Toast.info('单体已改变');
    }
    // Has to come before the name is loaded: `loadName` adds the name only if the selection holds
    // this very pick by then.
    onChange(changes);
    await this.loadName(pick);
  };

  /**
   * Also run by the retry bar, with the model from the selection, so that the comparison by
   * identity below still holds.
   */
  private loadName = async (pick: RelevantModel) => {
    this.setState({ isNameless: false });
    try {
      const elementName = await findElementName(pick);
      // The user may have chosen another element, or another building, since.
      if (this.props.selection.relevantModel === pick)
        this.props.onChange({ relevantModel: { ...pick, elementName } });
    } catch (error) {
      ConsoleUtil.reportFault(error);
      this.setState({ isNameless: true });
      Toast.info('获取构件信息失败');
    }
  };

  render() {
    // Until its name is known, a chosen element shows a general text, so that it does not look
    // unchosen.
    const { relevantBlueprint, relevantModel } = this.props.selection;
    const { elementId, elementName } = relevantModel;
    return (
      <>
        <SelectRow
          title="关联图纸"
          content={relevantBlueprint.drawingName}
          placeholder="未选择"
          topSeparator="indent"
          bottomSeparator="indent"
          onPress={this.chooseBlueprint}
        />
        <SelectRow
          title="关联模型"
          content={elementName || (elementId ? '已选择构件' : undefined)}
          placeholder="未选择"
          bottomSeparator="none"
          onPress={this.chooseElement}
        />
        {this.state.isNameless && !!elementId && !elementName && (
          <RetryBar onPress={() => this.loadName(relevantModel)} />
        )}
      </>
    );
  }
}
