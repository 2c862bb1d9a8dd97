/*
 * Describes the detail of a measurement to the shared bill pages and builds its two pages and its
 * reducer from that one description, `measurementDetail`.
 */
import type { Reducer } from 'redux';
import type { FollowedKind } from '@/bills/detail/DetailKind';
import { detailPages } from '@/bills/detail/detailPages';
import { detailReducer } from '@/bills/detail/detailState';
import { describeLoadFailure } from '@/forms/describeLoadFailure';
import { MeasurementDetailView } from './detail/MeasurementDetailView';
import { measurementList } from './measurementList';

export const measurementDetail: FollowedKind = {
  list: measurementList,
  slice: 'measurementInfo',
  typeNames: ['检查单'],
  describeLoadFailure,
  Body: MeasurementDetailView,
  noDeadline: null,
  noAssigneeSeconds: 1,
  headerForm: {
    reviewTitle: '复查单',
    // A function, so the time is read when it is asked for and not when the module loads.
    startDate: () => Date.now(),
    // Null lets the review pass, a text is the objection; spaces alone count as a description.
    checkReview: description => (description ? null : '您还未填写现场情况描述！'),
  },
};

const { DetailPage, StepPage } = detailPages(measurementDetail);

export const measurementDetailFeature = {
  pages: { MeasurementDetailPage: () => DetailPage, MeasurementRectificationCreatePage: () => StepPage },
  reducers: { [measurementDetail.slice]: detailReducer(measurementDetail) as Reducer },
};
