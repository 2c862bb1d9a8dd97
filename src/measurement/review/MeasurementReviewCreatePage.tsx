/*
 * Loads the failed items of a bill into the store, shows a card for each and leads on to the
 * result page. The work stays in the store under a key made from the bill's id; the pages opened
 * from here receive that key and change the same work. The component itself holds the loading
 * state and what is needed to keep the description and rectification typed on the next page. That
 * input is restored once loading ends, and from then on it can be read through the place
 * registered in openInput.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { connect } from 'react-redux';
import type { Id } from '@/core/billTypes';
import { keepOnDisk, keepOnDiskSoon, noteShown } from '@/core/keptInputs';
import type { Navigation } from '@/core/Navigation';
import { type NamedInput, openInput } from '@/core/openInput';
import { storage } from '@/core/storage';
import { KeptInput } from '@/forms/KeptInput';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { BarItems } from '@/ui/bars/BarItems';
import { LoadErrorView } from '@/ui/lists/listParts';
import { ExpandableItemView } from '@/ui/rows/ExpandableItemView';
import { GroupTitle } from '@/ui/rows/GroupTitle';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LoadingView } from '@/ui/states/LoadingView';
import { MeasurementDetailView } from '../detail/MeasurementDetailView';
import { MeasurementItemCard } from '../detail/MeasurementItemCard';
import { resultOf, UNMEASURED } from '../edit/measurementRecords';
import {
  editRecord,
  findWork,
  type MeasurementState,
  patchWork,
  type ReviewState,
  type Work,
  workKey,
} from '../measurementSlices';
import { isUnsaved } from '../record/measurementRecordActions';
import { filterUnqualifiedRecords } from '../work/loadWork';

interface Route {
  params: { item: { value: { id: Id } } };
}

interface Props {
  navigation: Navigation;
  route: Route;
  work?: Work;
  /**
   * Answers the text of a failure, or null when the items have been loaded.
   */
  filterUnqualifiedRecords(id: Id): Promise<string | null>;
  editRecord(key: string, index: number): void;
  patchWork(key: string, fields: Partial<Work>): void;
}

/**
 * The part of the review that the user enters on the result page. It is kept from here, because
 * this page stays mounted beneath that one.
 */
type Decision = Pick<ReviewState, 'description' | 'rectification'>;

interface State {
  isLoading: boolean;
  /** What could not be loaded. */
  failure: string | null;
}

/**
 * The store lookup, the edits and the next pages must all use this key, or they would reach
 * different work.
 */
const keyOf = ({ params }: Route) => workKey(params.item.value.id, true);

/** The failed items of a rectified bill, to be measured again. */
class MeasurementReviewCreateView extends Component<Props, State> {
  state: State = { isLoading: true, failure: null };
  /**
   * Loading may end after the page has gone; its answer must not set state then.
   */
  private isGone = false;
  /**
   * One object for the whole life of the page: it is added, noted as shown and deleted by
   * identity.
   */
  private place = { readInput: () => this.keepDecision() };
  private kept: KeptInput<Decision> | undefined;
  /** Before anything was decided on the next page. */
  private start: Decision | undefined;
  private stopListening: (() => void) | undefined;

  componentDidMount() {
    // Whoever is measuring goes on in the other mode.
    openInput.add(this.place);
    // What was typed into an item may have been given up there.
    this.stopListening = this.props.navigation.addListener('focus', () => this.forceUpdate());
    this.load();
  }

  /**
   * Goes on only when the work or the loading state has changed. Restoring patches the work and so
   * leads back here, but by then isLoading is false before and after, so it isn't restored a
   * second time.
   */
  componentDidUpdate(previous: Props, { isLoading }: State) {
    if (previous.work === this.props.work && isLoading === this.state.isLoading) return;
    this.showHeader();
    if (isLoading && !this.state.isLoading) this.restoreDecision();
    else keepOnDiskSoon();
  }

  componentWillUnmount() {
    this.isGone = true;
    openInput.delete(this.place);
    NetWorkUtil.showOverlay(false);
    keepOnDisk();
    this.stopListening?.();
  }

  private get key(): string {
    return keyOf(this.props.route);
  }

  /**
   * Also serves as the retry of the error view, so it clears the old failure first.
   */
  private load = async () => {
    this.setState({ isLoading: true, failure: null });
    const failure = await this.props.filterUnqualifiedRecords(this.props.route.params.item.value.id);
    if (!this.isGone) this.setState({ isLoading: false, failure });
  };

  private restoreDecision() {
    const { work } = this.props;
    if (!work?.review) return;
    // Has to be taken before the kept input is merged in, as keepDecision compares against what
    // was there without it.
    this.start = work.review;
    this.kept = new KeptInput('MeasurementReviewCreatePage', work.id, work.records[0]?.rectificationId);
    // Kept fields win over those of the loaded review; the rest of the review stays.
    if (this.kept.input) this.props.patchWork(this.key, { review: { ...work.review, ...this.kept.input } });
    noteShown(this.place);
  }

  /**
   * Answers nothing while the input is untouched and none was kept before. Once some was kept, it
   * is written again even if the user returns to the initial values, so that the older input
   * doesn't come back. The rectification is compared by reference, which works because a change
   * puts a new object into the store.
   */
  private keepDecision(): NamedInput | undefined {
    const { start, kept } = this;
    const { description, rectification } = this.props.work?.review ?? {};
    const isSame = description === start?.description && rectification === start?.rectification;
    return kept?.input || !isSame ? kept?.keep({ description, rectification } as Decision) : undefined;
  }

  /** The way on opens once something has been measured again. */
  private showHeader() {
    const { navigation, work } = this.props;
    // The header closes over this value, so showHeader has to run again whenever the work changes.
    const isBegun = work?.records.some(({ reviewId }) => reviewId !== undefined);
    navigation.setOptions({
      headerRight: () =>
        isBegun &&
        !this.state.isLoading && (
          <BarItems>
            <BarItems.RightBarItem text="下一步" textStyle={styles.next} onPress={this.goOn} />
          </BarItems>
        ),
    });
  }

  private goOn = () => {
    const { navigation, work } = this.props;
    // The index 0 is a valid hit, hence the comparison with zero below; -1 stands for no unsaved
    // item and for absent work.
    const unsaved = work?.records.findIndex(isUnsaved) ?? -1;
    // An unsaved item is opened instead of going on, the first one in the list if there are
    // several.
    if (unsaved >= 0) return this.editRecord(unsaved);
    // Null means that there is no result yet, unlike false, which is a result and may go on.
    if (resultOf(work?.records ?? []) === null) return Toast.info(UNMEASURED);
    storage.pushNext(navigation, 'MeasurementReviewResultPage', { work: this.key });
  };

  private editRecord = (index: number) => {
    // The index goes into the store before the page opens, since the route carries the key alone.
    this.props.editRecord(this.key, index);
    storage.pushNext(this.props.navigation, 'MeasurementRecordAddPage', { work: this.key });
  };

  render() {
    const { isLoading, failure } = this.state;
    const { work } = this.props;
    // A failure comes first: loading has ended by then, and without a review the loading view
    // would stay for good.
    if (failure) return <LoadErrorView text={failure} onPress={this.load} />;
    if (isLoading || !work?.review) return <LoadingView />;
    return (
      <ScrollView contentContainerStyle={styles.page}>
        <GroupTitle text="实测细项" />
        {work.records.map((record, index) => (
          <MeasurementItemCard
            key={record.itemId}
            record={record}
            hasDraft={isUnsaved(record)}
            onEdit={() => this.editRecord(index)}
          />
        ))}
        <KLVListRow>
          <ExpandableItemView title={<Text style={styles.row}>单据详情</Text>}>
            <MeasurementDetailView detail={work.review.detail} />
          </ExpandableItemView>
        </KLVListRow>
      </ScrollView>
    );
  }
}

const mapState = (state: MeasurementState, { route }: { route: Route }) => ({
  work: findWork(state, keyOf(route)),
});

/**
 * The connected load action hands its promise back through the props, which is what load waits
 * for.
 */
export const MeasurementReviewCreatePage = Object.assign(
  connect(mapState, { filterUnqualifiedRecords, editRecord, patchWork })(MeasurementReviewCreateView),
  { navigationOptions: { title: '新建复查单' } },
);

const styles = StyleSheet.create({
  page: { paddingBottom: 24 },
  next: { fontWeight: '600', color: AppTheme.primaryColor },
  row: { padding: AppTheme.pageMargin, fontSize: 16, color: AppTheme.textColor },
});
