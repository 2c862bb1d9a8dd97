/*
 * Shows a bill and offers its next step in the header. The detail in the props is shared with
 * other pages of this kind, so isOwn compares its id with the route's before anything is shown
 * from it. isStale records that a reload is due; it is carried out at once if the page has focus,
 * and otherwise when focus returns. Loading clears the mark, and a running deletion holds reloads
 * back until its outcome is known.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import type { BillListRow, Id, InspectionInfo } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import { leaveForm } from '@/forms/LeaveGuard';
import { AppTheme } from '@/framework/AppTheme';
import { TYPE_NEW_NAME } from '@/framework/constants';
import { BarItems } from '@/ui/bars/BarItems';
import { LoadErrorView } from '@/ui/lists/listParts';
import { LoadingView } from '@/ui/states/LoadingView';
import { findNextStep } from '../nextStep';
import { BillBody } from './BillBody';
import type { FollowedKind } from './DetailKind';
import type { DetailState } from './detailState';
import { toTypeName } from './timeline';

interface Props extends DetailState {
  kind: FollowedKind;
  navigation: Navigation;
  route: { params: { item: { value: { id: Id; inspectionType?: string } } } };
  updateIndex: number;
  fetchData(id: Id, inspectionType?: string): void;
  updateData(): void;
  deleteInspection(info: InspectionInfo): Promise<boolean>;
}

/** One bill with its history, and the step that the user may take next. */
export class BillDetailView extends Component<Props> {
  private stopListening: (() => void) | null = null;
  private isStale = false;
  /**
   * Set while deleteInspection runs, so that a change of updateIndex in that time does not fetch a
   * bill that is just being removed.
   */
  private isDeleting = false;
  /** The list below has been told that it goes on naming a bill that is gone. */
  private isKnownGone = false;

  componentDidMount() {
    this.stopListening = this.props.navigation.addListener('focus', this.refresh);
    this.load();
  }

  componentDidUpdate(previous: Props) {
    const { navigation, updateIndex, data, error, updateData } = this.props;
    if (data !== previous.data) this.showHeader();
    // An error that cannot be retried is reported once. Without the flag, each later update that
    // still carries the error would call updateData again.
    if (this.isOwn && error && !error.canRetry && !this.isKnownGone) {
      this.isKnownGone = true;
      updateData();
    }
    // A page above this one shows another bill.
    if (previous.id === this.ownId && !this.isOwn) this.isStale = true;
    // The steps above must run on every update, so this return comes after them. A change ignored
    // during a deletion is not lost: onDelete marks the page stale if the deletion fails.
    if (updateIndex === previous.updateIndex || this.isDeleting) return;
    this.isStale = true;
    if (navigation.isFocused()) this.refresh();
  }

  componentWillUnmount() {
    this.stopListening?.();
  }

  private get ownId(): Id {
    return this.props.route.params.item.value.id;
  }

  private get isOwn(): boolean {
    return this.props.id === this.ownId;
  }

  private refresh = () => {
    // The first load has already cleared the mark, so a focus event that follows it does not fetch
    // twice.
    if (this.isStale) this.load();
  };

  private load = () => {
    const { id, inspectionType } = this.props.route.params.item.value;
    this.isStale = false;
    this.props.fetchData(id, inspectionType);
  };

  /** Without the bill, also while it is loaded again, there is no next step. */
  private showHeader() {
    const { kind, navigation, route, data } = this.props;
    const info = this.isOwn ? data?.inspectionInfo : null;
    // Until the bill is there, the id and type come from the route, so the title can be set
    // without it.
    const { id, inspectionType = '' } = info ?? route.params.item.value;
    const step = info ? findNextStep(kind.list, info as BillListRow) : undefined;
    navigation.setOptions({
      title: toTypeName(kind, inspectionType),
      // Compared with undefined and not tested for truth, so a step with the value 0 would get its
      // button too.
      headerRight: () =>
        step !== undefined && (
          <BarItems>
            <BarItems.RightBarItem
              text={TYPE_NEW_NAME[step]}
              textStyle={styles.step}
              onPress={() => kind.list.openStep(null, id as Id, step, inspectionType)}
            />
          </BarItems>
        ),
    });
  }

  private onDelete = async (info: InspectionInfo) => {
    const { navigation, deleteInspection } = this.props;
    this.isDeleting = true;
    const isDeleted = await deleteInspection(info);
    this.isDeleting = false;
    // On success the page closes with isStale untouched, so it does not ask for the deleted bill
    // again.
    if (isDeleted) return leaveForm(navigation);
    this.isStale = true;
    // A message may have opened another bill above.
    if (navigation.isFocused()) this.refresh();
  };

  render() {
    const { kind, data, error } = this.props;
    // The error comes before the loading view, since a failed load may leave no data and would
    // otherwise look endless. Without canRetry the view gets no handler to load again.
    if (this.isOwn && error) {
      return (
        <LoadErrorView error={error} text={error.text} onPress={error.canRetry ? this.load : undefined} />
      );
    }
    // While the props hold another page's bill, this one shows as loading instead of displaying
    // the wrong content.
    if (!this.isOwn || !data) return <LoadingView />;
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        <BillBody kind={kind} detail={data} onDelete={this.onDelete} />
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 24 },
  step: { fontWeight: '600', color: AppTheme.primaryColor },
});
