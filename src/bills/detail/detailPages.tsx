/*
 * Connects the detail view and the step form to the store for one kind of bill. `detailPages` is
 * called once per kind and closes over it, so the views receive actions that already know their
 * kind. Titles are worked out from the route, because the navigation asks for them before a bill
 * has loaded.
 */
import { connect } from 'react-redux';
import type { BillListRow, Id, InspectionInfo } from '@/core/billTypes';
import type { Page } from '@/core/storage';
import { type UpdateDataState, updateData } from '@/core/updateData';
import type { PickedUser } from '@/ui/userPicker/memberLists';
import { deleteData } from '../list/listActions';
import { BillDetailView } from './BillDetailView';
import type { FollowedKind } from './DetailKind';
import { type DetailState, fetchData } from './detailState';
import { StepFormView, type StepParams } from './StepFormView';
import { isReview, type StepBill, type StepDraft } from './steps';
import { toTypeName } from './timeline';
import { type AssignForm, rectificationAssignment, type StepForm, submit } from './writeStep';

type RootState = Record<string, unknown>;

const detailPage = (kind: FollowedKind): Page => {
  // The slice is looked up by the kind's own key, and its fields are spread into props of the
  // view. `updateIndex` comes from the shared update state, so a change there reaches the page as
  // a new prop.
  const mapState = (state: RootState) => ({
    ...(state[kind.slice] as DetailState),
    updateIndex: (state.updateData as UpdateDataState).updateIndex,
    kind,
  });
  return connect(mapState, {
    fetchData: (id: Id, inspectionType?: string) => fetchData(kind, id, inspectionType),
    updateData,
    deleteInspection: (info: InspectionInfo) => deleteData(kind.list, info as BillListRow),
  })(BillDetailView);
};

interface StepRoute {
  route: { params: StepParams };
}

/**
 * The form reads nothing from the store, as it loads its bill itself. It is connected for its
 * actions and for `kind`.
 */
const stepPage = (kind: FollowedKind): Page =>
  connect(() => ({ kind }), {
    submit: (step: StepDraft, form: StepForm) => submit(kind, step, form),
    rectificationAssignment: (step: StepBill, user: Partial<PickedUser>, form: AssignForm) =>
      rectificationAssignment(kind, step, user, form),
  })(StepFormView);

interface DetailRoute {
  route: { params: { item: { value: { inspectionType?: string } } } };
}

/** The pages on which a kind of bill is followed to its end. */
export const detailPages = (kind: FollowedKind) => ({
  DetailPage: Object.assign(detailPage(kind), {
    navigationOptions: ({ route }: DetailRoute) => ({
      title: toTypeName(kind, route.params.item.value.inspectionType),
    }),
  }),
  StepPage: Object.assign(stepPage(kind), {
    // Only a review can be renamed by a `headerForm`; a rectification has the same title for every
    // kind.
    navigationOptions: ({ route }: StepRoute) => ({
      title: isReview(route.params) ? (kind.headerForm?.reviewTitle ?? '复查') : '整改单',
    }),
  }),
});
