import { Component } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { connect } from 'react-redux';
import type { Id } from '@/core/billTypes';
import type { MeasurementItemRecord } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { measurementDrafts } from '@/offline/bills/measurementDrafts';
import { BarItems } from '@/ui/bars/BarItems';
import { LoadErrorView } from '@/ui/lists/listParts';
import { ExpandableItemView } from '@/ui/rows/ExpandableItemView';
import { GroupTitle } from '@/ui/rows/GroupTitle';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LoadingView } from '@/ui/states/LoadingView';
import { MeasurementDetailView } from '../detail/MeasurementDetailView';
import { MeasurementItemCard } from '../detail/MeasurementItemCard';
import { resultOf, UNMEASURED } from '../edit/measurementRecords';
import { editRecord, type MeasurementState, type ReviewState } from '../measurementSlices';
import { draftOwnerOf } from '../record/measurementRecordActions';
import { filterUnqualifiedRecords } from './measurementReviewActions';

interface Props {
  navigation: Navigation;
  route: { params: { item: { value: { id: Id } } } };
  review: ReviewState;
  records: MeasurementItemRecord[];
  filterUnqualifiedRecords(id: Id): Promise<boolean>;
  editRecord(index: number): void;
}

/** The failed items of a rectified bill, to be measured again. */
class MeasurementReviewCreateView extends Component<Props, { hasFailed: boolean }> {
  state = { hasFailed: false };
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    const { navigation } = this.props;
    // Another bill may have been measured in a page above this one.
    this.stopListening = navigation.addListener('focus', () => this.detail || this.load());
    this.load();
  }

  componentDidUpdate(previous: Props) {
    if (previous.records !== this.props.records) this.showHeader();
  }

  componentWillUnmount() {
    this.stopListening?.();
    this.stopListening = null;
  }

  private get id(): Id {
    return this.props.route.params.item.value.id;
  }

  private get detail(): ReviewState['inspectionDetail'] {
    const { inspectionDetail, openId } = this.props.review;
    return openId === this.id ? inspectionDetail : null;
  }

  private load = async () => {
    this.setState({ hasFailed: false });
    const isLoaded = await this.props.filterUnqualifiedRecords(this.id);
    if (this.stopListening) this.setState({ hasFailed: !isLoaded });
  };

  /** The way on opens once something has been measured again. */
  private showHeader() {
    const isBegun = this.props.records.some(({ reviewId }) => reviewId !== undefined);
    this.props.navigation.setOptions({
      headerRight: () =>
        isBegun && (
          <BarItems>
            <BarItems.RightBarItem text="下一步" textStyle={styles.next} onPress={this.goOn} />
          </BarItems>
        ),
    });
  }

  private goOn = () => {
    const { navigation, records } = this.props;
    if (resultOf(records) === null) return Toast.info(UNMEASURED);
    storage.pushNext(navigation, 'MeasurementReviewResultPage');
  };

  private editRecord = (index: number) => {
    this.props.editRecord(index);
    storage.pushNext(this.props.navigation, 'MeasurementRecordAddPage');
  };

  render() {
    const { detail } = this;
    if (!detail) {
      return this.state.hasFailed ? (
        <LoadErrorView text="获取单据详情失败" onPress={this.load} />
      ) : (
        <LoadingView />
      );
    }
    return (
      <ScrollView contentContainerStyle={styles.page}>
        <GroupTitle text="实测细项" />
        {this.props.records.map((record, index) => (
          <MeasurementItemCard
            key={record.itemId}
            record={record}
            hasDraft={!!measurementDrafts.read(draftOwnerOf(record), record.itemId)}
            onEdit={() => this.editRecord(index)}
          />
        ))}
        <KLVListRow>
          <ExpandableItemView title={<Text style={styles.row}>单据详情</Text>}>
            <MeasurementDetailView detail={detail} />
          </ExpandableItemView>
        </KLVListRow>
      </ScrollView>
    );
  }
}

const mapState = ({ measurementReview, measurementRecord }: MeasurementState) => ({
  review: measurementReview,
  records: measurementRecord.records,
});

export const MeasurementReviewCreatePage = Object.assign(
  connect(mapState, { filterUnqualifiedRecords, editRecord })(MeasurementReviewCreateView),
  { navigationOptions: { title: '新建复查单' } },
);

const styles = StyleSheet.create({
  page: { paddingBottom: 24 },
  next: { fontWeight: '600', color: AppTheme.primaryColor },
  row: { padding: AppTheme.pageMargin, fontSize: 16, color: AppTheme.textColor },
});
