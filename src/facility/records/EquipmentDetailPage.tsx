/*
 * Opens an arrival record, or begins a new one, and shows it in a form once loaded. The element
 * picked in a model comes from the Redux store; it goes into the load and also straight to the
 * form, so a later pick reaches the form without another load.
 */
import { Component } from 'react';
import { connect } from 'react-redux';
import type { EquipmentRecord } from '@/api/equipment';
import type { Id } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import { describeLoadFailure } from '@/forms/describeLoadFailure';
import type { RelevantModel } from '@/services/bimPages';
import { resetTransformInfo, type TransformInfoState } from '@/services/transformInfo';
import { Loaded } from '@/ui/states/Loaded';
import { EquipmentForm } from './EquipmentForm';
import { loadRecord } from './loadRecord';

interface Props {
  navigation: Navigation;
  /** Without a record the page begins a new one. */
  route: { name: string; params?: { item?: { id?: Id; value?: EquipmentRecord } } };
  pickedElement: RelevantModel;
  resetTransformInfo(): void;
}

/** The arrival of a batch of material or equipment, to be written down or looked at. */
class EquipmentDetailView extends Component<Props> {
  /**
   * The picked element lives in the store and outlasts the page. Without this reset it would still
   * be there when the next record is opened.
   */
  componentWillUnmount() {
    this.props.resetTransformInfo();
  }

  private fetchData = () => {
    // An id given by itself goes before the id of the passed record. With neither, loadRecord gets
    // undefined, which stands for a new record.
    const { id, value } = this.props.route.params?.item ?? {};
    return loadRecord(id ?? value?.id, this.props.pickedElement);
  };

  render() {
    const { navigation, pickedElement } = this.props;
    return (
      <Loaded
        followsWrites={false}
        fetchData={this.fetchData}
        describeFailure={describeLoadFailure}
        render={loaded => <EquipmentForm {...loaded} navigation={navigation} pickedElement={pickedElement} />}
      />
    );
  }
}

/**
 * The key relevantEquipmentModle has to be spelled just as in the store's state.
 */
const mapState = ({ transformInfo }: { transformInfo: TransformInfoState }) => ({
  pickedElement: transformInfo.relevantEquipmentModle,
});

/**
 * The title is set on the connected component, since that is what the package hands out as the
 * page.
 */
export const EquipmentDetailPage = Object.assign(
  connect(mapState, { resetTransformInfo })(EquipmentDetailView),
  { navigationOptions: { title: '材设进场记录' } },
);
