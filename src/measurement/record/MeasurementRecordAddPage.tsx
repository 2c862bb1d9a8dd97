/*
 * Leads the user through the items of one work. The store supplies the records and the current
 * index, while the component loads each item's standard into its own state and passes both to the
 * form. Changed records go back through `save` and `next`, and the page moves on when a new
 * `editIndex` arrives. The header's button reaches the form through a ref.
 */
import { Component, createRef } from 'react';
import { connect } from 'react-redux';
import type { MeasurementItemDetail } from '@/api/measurement';
import type { Id } from '@/core/billTypes';
import type { MeasurementItemRecord } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { AppTheme } from '@/framework/AppTheme';
import { getMeasurementItem } from '@/services/measurementService';
import { BarItems } from '@/ui/bars/BarItems';
import { LoadErrorView } from '@/ui/lists/listParts';
import { LoadingView } from '@/ui/states/LoadingView';
import { findWork, type MeasurementState } from '../measurementSlices';
import { MeasurementRecordAddView } from './MeasurementRecordAddView';
import { next, save } from './measurementRecordActions';

interface Route {
  params: { work: string };
}

interface Props {
  navigation: Navigation;
  route: Route;
  records: MeasurementItemRecord[];
  editIndex: number;
  /** Another number after the work was loaded anew. */
  load: number;
  save(navigation: Navigation, key: string, record: MeasurementItemRecord): void;
  next(key: string, record: MeasurementItemRecord): void;
}

interface State {
  /** By the ids of the items; null where one could not be loaded. */
  standards: Record<string, MeasurementItemDetail | null | undefined>;
}

/** One that doesn't say how it is judged can be looked at, and not be saved. At least one point is measured. */
const toStandard = (item?: MeasurementItemDetail | null): MeasurementItemDetail | null =>
  item
    ? {
        ...item,
        judgeType: item.judgeType ?? { code: '', name: '' },
        checkPointCount: Number(item.checkPointCount) || 1,
      }
    : null;

/** The items of a bill, one after the other. */
class MeasurementRecordAddPageView extends Component<Props, State> {
  state: State = { standards: {} };
  private form = createRef<MeasurementRecordAddView>();
  /**
   * Set on unmounting; it stops the remaining requests and keeps a late answer from touching the
   * state.
   */
  private isGone = false;

  componentDidMount() {
    this.showHeader();
    this.loadStandards();
  }

  componentDidUpdate(previous: Props) {
    // The header's title and button are fixed when they are set, so they must be set again for
    // each new index.
    if (previous.editIndex !== this.props.editIndex) this.showHeader();
  }

  componentWillUnmount() {
    this.isGone = true;
  }

  private get record(): MeasurementItemRecord | undefined {
    return this.props.records[this.props.editIndex];
  }

  private get isLast(): boolean {
    return this.props.editIndex >= this.props.records.length - 1;
  }

  /** This item's first, then those of the others: they shall be there when the user comes to them. */
  private async loadStandards() {
    const { records, editIndex } = this.props;
    // With five records and index 2, the order is 2, 3, 4, 0, 1.
    for (const { itemId } of [...records.slice(editIndex), ...records.slice(0, editIndex)]) {
      // One request at a time. A failed one doesn't end the loop, since `loadStandard` turns the
      // failure into null.
      if (!this.isGone) await this.loadStandard(itemId);
    }
  }

  private loadStandard = async (itemId: Id) => {
    const answer = await getMeasurementItem(itemId).catch(() => null);
    // Merging into the latest state matters because a retry can run while the loop is still
    // loading; neither may drop the other's answer.
    if (!this.isGone)
      this.setState(({ standards }) => ({ standards: { ...standards, [itemId]: toStandard(answer?.data) } }));
  };

  private retry = () => {
    const { itemId = '' } = this.record ?? {};
    // Undefined means loading and null means failed, so this swaps the error view for the loading
    // view before the new request starts.
    this.setState(({ standards }) => ({ standards: { ...standards, [itemId]: undefined } }));
    this.loadStandard(itemId);
  };

  private showHeader() {
    const { navigation, records, editIndex } = this.props;
    const { isLast } = this;
    navigation.setOptions({
      title: `${editIndex + 1}/${records.length}`,
      // `isLast` is the value from when the header was set. On the last item the button is greyed
      // and does nothing; while no form is mounted, the empty ref makes a press do nothing too.
      headerRight: () => (
        <BarItems>
          <BarItems.RightBarItem
            text="下一项"
            textStyle={{ color: isLast ? AppTheme.placeholderColor : AppTheme.primaryColor }}
            onPress={() => !isLast && this.form.current?.goNext()}
          />
        </BarItems>
      ),
    });
  }

  render() {
    const { record } = this;
    // A work that isn't found gives an empty list of records, and so an empty page.
    if (!record) return null;
    const item = this.state.standards[record.itemId];
    if (item === null) return <LoadErrorView text="获取细项标准失败" onPress={this.retry} />;
    if (!item) return <LoadingView />;
    // The form's key joins the item's id and `load`, so another item or a reload mounts a new form
    // instead of keeping the old one's state.
    const { navigation, route, load, save: saveItem, next: goNext } = this.props;
    const { work } = route.params;
    return (
      <MeasurementRecordAddView
        // What was typed comes back as a draft.
        key={`${record.itemId} ${load}`}
        ref={this.form}
        item={item}
        record={record}
        isLast={this.isLast}
        onSave={changed => saveItem(navigation, work, changed)}
        onNext={changed => goNext(work, changed)}
      />
    );
  }
}

const mapState = (state: MeasurementState, { route }: { route: Route }) => {
  // The defaults cover a work that isn't in the store.
  const { records = [], editIndex = 0, load = 0 } = findWork(state, route.params.work) ?? {};
  return { records, editIndex, load };
};

/**
 * The title stays empty until `showHeader` sets the position, such as 3/5.
 */
export const MeasurementRecordAddPage = Object.assign(
  connect(mapState, { save, next })(MeasurementRecordAddPageView),
  { navigationOptions: { title: '' } },
);
