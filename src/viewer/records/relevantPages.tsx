/*
 * Makes a model page and a drawing page out of the same view, which differ only in the isModel
 * prop. Both are connected to the store, so a new updateIndex reaches the view as a changed prop.
 */
import { connect } from 'react-redux';
import type { Page } from '@/core/storage';
import type { UpdateDataState } from '@/core/updateData';
import { transformInfo } from '@/services/transformInfo';
import { RelevantFileView } from './RelevantFileView';

const relevantPage = (isModel: boolean): Page => {
  const mapState = ({ updateData }: { updateData: UpdateDataState }) => ({
    isModel,
    updateIndex: updateData.updateIndex,
  });
  return Object.assign(connect(mapState, { transformInfo })(RelevantFileView), {
    // A swipe turns the model.
    navigationOptions: { title: '', gestureEnabled: false },
  });
};

export const RelevantModlePage = relevantPage(true);
export const RelevantBlueprintPage = relevantPage(false);
