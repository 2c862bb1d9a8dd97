import { connect } from 'react-redux';
import type { Page } from '@/core/storage';
import { transformInfo } from '@/services/transformInfo';
import { RelevantFileView } from './RelevantFileView';

const relevantPage = (isModel: boolean): Page =>
  Object.assign(connect(() => ({ isModel }), { transformInfo })(RelevantFileView), {
    // A swipe turns the model.
    navigationOptions: { title: '', gestureEnabled: false },
  });

export const RelevantModlePage = relevantPage(true);
export const RelevantBlueprintPage = relevantPage(false);
