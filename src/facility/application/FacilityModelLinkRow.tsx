import { Component } from 'react';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { BimFileEntry } from '@/services/BimFileEntry';
import type { RelevantModel } from '@/services/bimPages';
import { findElementName } from '@/services/models/findElementName';
import { SelectRow } from '@/ui/rows/SelectRow';

interface Props {
  navigation: Navigation;
  relevantModel: RelevantModel;
  onChange(relevantModel: RelevantModel): void;
}

/** The element of a model for which the delivery is meant. */
export class FacilityModelLinkRow extends Component<Props> {
  componentDidMount() {
    const { relevantModel } = this.props;
    if (relevantModel.elementId && !relevantModel.elementName) this.onSelect(relevantModel);
  }

  private choose = () => {
    const { navigation, relevantModel } = this.props;
    const { buildingId, buildingName } = relevantModel;
    storage.bimFileChooseCallback = pick => this.onSelect(pick as RelevantModel);
    BimFileEntry.chooseModelFromFacilityNew(navigation, relevantModel, { buildingId, buildingName });
  };

  private onSelect = async (pick: RelevantModel) => {
    if (!pick.elementId) return this.props.onChange({});
    this.props.onChange(pick);
    try {
      const elementName = await findElementName(pick);
      // The user may have chosen another element since.
      if (this.props.relevantModel === pick) this.props.onChange({ ...pick, elementName });
    } catch {
      Toast.info('获取构件信息失败');
    }
  };

  render() {
    return (
      <SelectRow
        title="关联模型"
        content={this.props.relevantModel.elementName}
        placeholder="未选择"
        bottomSeparator="indent"
        onPress={this.choose}
      />
    );
  }
}
