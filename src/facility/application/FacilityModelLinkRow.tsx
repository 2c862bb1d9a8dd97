/*
 * Shows which model element a delivery is linked to and lets the user pick another. A press stores
 * a callback and opens the model chooser; the pick is passed to onChange at once, and a second
 * onChange adds the element's name after a lookup. The parent owns the chosen model, so the row
 * itself remembers only that a lookup has failed.
 */
import { Component } from 'react';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { BimFileEntry } from '@/services/BimFileEntry';
import type { RelevantModel } from '@/services/bimPages';
import { findElementName } from '@/services/models/findElementName';
import { RetryBar } from '@/ui/lists/listParts';
import { SelectRow } from '@/ui/rows/SelectRow';

interface Props {
  navigation: Navigation;
  relevantModel: RelevantModel;
  onChange(relevantModel: RelevantModel): void;
}

/** The element of a model for which the delivery is meant. */
export class FacilityModelLinkRow extends Component<Props, { isNameless: boolean }> {
  state = { isNameless: false };

  private choose = () => {
    const { navigation, relevantModel } = this.props;
    const { buildingId, buildingName } = relevantModel;
    storage.bimFileChooseCallback = pick => this.onSelect(pick as RelevantModel);
    BimFileEntry.chooseModelFromFacilityNew(navigation, relevantModel, { buildingId, buildingName });
  };

  private onSelect = (pick: RelevantModel) => {
    // A pick without an elementId clears the link: the parent gets an empty object and no name is
    // looked up.
    if (!pick.elementId) return this.props.onChange({});
    this.props.onChange(pick);
    this.loadName(pick);
  };

  private loadName = async (pick: RelevantModel) => {
    // Hides the retry bar while a new lookup runs, whether it was started by a pick or by the bar
    // itself.
    this.setState({ isNameless: false });
    try {
      // The check after this await compares by identity, so the parent has to keep the very object
      // it got from onChange. If it stored a copy, the name would be dropped.
      const elementName = await findElementName(pick);
      // The user may have chosen another element since.
      if (this.props.relevantModel === pick) this.props.onChange({ ...pick, elementName });
    } catch (error) {
      ConsoleUtil.reportFault(error);
      this.setState({ isNameless: true });
      Toast.info('获取构件信息失败');
    }
  };

  render() {
    const { relevantModel } = this.props;
    const { elementId, elementName } = relevantModel;
    return (
      <>
        <SelectRow
          title="关联模型"
          content={elementName || (elementId ? '已选择构件' : undefined)}
          placeholder="未选择"
          bottomSeparator="indent"
          onPress={this.choose}
        />
        {this.state.isNameless && !!elementId && !elementName && (
          <RetryBar onPress={() => this.loadName(relevantModel)} />
        )}
      </>
    );
  }
}
