/*
 * Shows a measurement from top to bottom as its facts, the first inspection, the rectification if
 * one is needed, the later steps, and the buttons that end it. Inspection and later steps both go
 * through `Step`, so they look alike, and measured items are drawn by `Items` in either case.
 * `MeasurementBody` puts this together from `detail` and passes its props on to `Buttons`, which
 * needs both `onDelete` and the connected `qualifiedData`.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { connect } from 'react-redux';
import { Person, StepContent } from '@/bills/detail/BillProgressItem';
import type { BodyProps, TimelineEntry } from '@/bills/detail/DetailKind';
import { toBillEntry } from '@/bills/list/billEntry';
import { isDeletable } from '@/bills/list/rowActions';
import { StateMark } from '@/bills/StateMark';
import type { BillListRow, Id } from '@/core/billTypes';
import type {
  MeasurementInfo,
  MeasurementItemRecord,
  MeasurementProgressInfo,
} from '@/core/measurementTypes';
import { askToDelete } from '@/forms/askToDelete';
import { AppTheme, readable } from '@/framework/AppTheme';
import {
  BILL_TYPE_ITEM_DELETE,
  BILL_TYPE_ITEM_QUALIFIED_MANUAL,
  toBillTypeColor,
} from '@/framework/billStates';
import { STATUS_CLOSED } from '@/framework/constants';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { ExpandableItemView } from '@/ui/rows/ExpandableItemView';
import { resultOf } from '../edit/measurementRecords';
import { measurementList } from '../measurementList';
import { askToQualify, mayQualify, qualifiedData } from '../measurementRowActions';
import { InfoCard } from './InfoCard';
import { basicInfoRows, partiesOf, rectifyInfoRows } from './infoRows';
import { isItemOk, MeasurementItemCard } from './MeasurementItemCard';
import { ResultMark } from './ResultMark';

interface StepProps {
  entry: TimelineEntry;
  /**
   * Whether the step starts unfolded. Only the first inspection sets it here.
   */
  isOpen?: boolean;
  children?: ReactNode;
}

const Step = ({ entry, isOpen, children }: StepProps) => (
  <ExpandableItemView
    expand={isOpen}
    style={styles.step}
    title={
      <View style={styles.head}>
        <Person {...entry} />
      </View>
    }
  >
    <View style={styles.content}>
      <StepContent entry={entry} deadlineLabel="整改日期：" />
    </View>
    {children}
  </ExpandableItemView>
);

interface ItemsProps {
  title: string;
  /**
   * Missing items give a heading and a result reckoned from an empty list, but no cards.
   */
  items?: MeasurementItemRecord[] | null;
}

/** As they were measured then, whatever a later review has found. */
const Items = ({ title, items }: ItemsProps) => (
  <View style={styles.items}>
    <View style={styles.itemsHead}>
      <Text style={styles.itemsTitle}>{title}</Text>
      <ResultMark isOk={resultOf((items ?? []).map(item => ({ ...item, isOk: isItemOk(item) })))} />
    </View>
    {items?.map(item => (
      <MeasurementItemCard key={item.itemId} record={item} />
    ))}
  </View>
);

/**
 * The first inspection isn't among `progressInfos`, so an entry is made up from the bill itself.
 * Its fixed id stands in for that of a step, and the time falls back to `updateTime` when there is
 * no `commitTime`.
 */
const Inspection = ({ info }: { info: MeasurementInfo }) => (
  <Step
    isOpen
    entry={{
      id: 'inspection',
      billType: '检查',
      handlerName: info.creatorName,
      handlerTitle: info.inspectionUserTitle,
      commitTime: info.commitTime ?? info.updateTime,
    }}
  >
    <Items title="实测细项" items={info.items} />
  </Step>
);

/** Where a review sends nobody back, its status may still call that a return, and the last deadline is named. */
const toEntry = ({ id, needRectification, ...step }: MeasurementProgressInfo): TimelineEntry => {
  const entry = { ...step, id: String(id) };
  // Asked first, so a closed step keeps its status even where `needRectification` is false; only
  // its deadline goes.
  if (step.status === STATUS_CLOSED) return { ...entry, lastRectificationDate: null };
  // Compares with false itself: a step that leaves `needRectification` null or undefined keeps
  // both status and deadline. With false, the status becomes '' and the deadline null.
  return needRectification === false ? { ...entry, status: '', lastRectificationDate: null } : entry;
};

interface Props extends BodyProps {
  qualifiedData(id: Id): void;
}

const Buttons = ({ detail, onDelete, qualifiedData: qualify }: Props) => {
  const info = detail.inspectionInfo;
  // Without `onDelete` there are no buttons at all, so the one for qualifying disappears too,
  // though it doesn't use it.
  if (!info || !onDelete) return null;
  const { id = '', qcState } = info;
  // A condition that fails leaves false in the list, which the filter drops before drawing. Delete
  // depends on the whole bill, qualifying on its state alone.
  const buttons = [
    isDeletable(measurementList, info) && {
      text: BILL_TYPE_ITEM_DELETE,
      // Both buttons ask first; the write starts in the callback.
      onClick: () => askToDelete(() => onDelete(info)),
    },
    mayQualify(qcState) && {
      text: BILL_TYPE_ITEM_QUALIFIED_MANUAL,
      onClick: () => askToQualify(() => qualify(id)),
    },
  ].filter(button => !!button);
  return (
    <View style={styles.buttons}>
      {buttons.map(({ text, onClick }) => (
        <ButtonView
          key={text}
          type="quiet"
          text={text}
          style={[styles.button, { borderColor: toBillTypeColor(text) }]}
          onClick={onClick}
        />
      ))}
    </View>
  );
};

const MeasurementBody = (props: Props) => {
  const { inspectionInfo, progressInfos } = props.detail;
  // Every part below reads the inspection, so without one nothing is drawn.
  if (!inspectionInfo) return null;
  const info: MeasurementInfo = inspectionInfo;
  // The state, its text and its colour are taken from the same conversion that `toBillEntry` makes
  // for list entries, not from the raw bill.
  const { qcState, qcStateShow, stateColor } = toBillEntry(info as BillListRow).value;
  return (
    <>
      <InfoCard
        title="基本信息"
        rows={[{ label: '实测参与方：', value: partiesOf(info) }, ...basicInfoRows(info)]}
        mark={
          <>
            {info.isManualSet && <Text style={styles.manual}>特批</Text>}
            <StateMark qcState={qcState} text={qcStateShow} color={stateColor} />
          </>
        }
      />
      <Inspection info={info} />
      {info.needRectification && <InfoCard title="整改信息" rows={rectifyInfoRows(info)} />}
      {((progressInfos ?? []) as MeasurementProgressInfo[]).map((step, index) => (
        <Step
          // A step that waits to be sent has no id yet.
          key={step.id || `waiting${index}`}
          entry={toEntry(step)}
        >
          {step.billType === '复查' && <Items title="复查细项" items={step.items} />}
        </Step>
      ))}
      <Buttons {...props} />
    </>
  );
};

/** A measurement with its values and its whole history. */
export const MeasurementDetailView = connect(null, { qualifiedData })(MeasurementBody);

/**
 * `items` reaches one page margin beyond its parent on either side, and `itemsHead` pads by two.
 * With a margin of m the heading therefore starts at -m + 2m, one margin inside the parent; change
 * the two together.
 */
const styles = StyleSheet.create({
  step: {
    marginTop: 10,
    marginHorizontal: AppTheme.pageMargin,
    borderRadius: AppTheme.cardRadius,
    overflow: 'hidden',
    backgroundColor: AppTheme.cardColor,
  },
  head: { paddingVertical: 10, paddingLeft: AppTheme.pageMargin },
  content: { paddingHorizontal: AppTheme.pageMargin, gap: 8 },
  items: { marginHorizontal: -AppTheme.pageMargin, paddingBottom: 4 },
  itemsHead: {
    paddingTop: 8,
    paddingHorizontal: AppTheme.pageMargin * 2,
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignItems: 'center',
  },
  itemsTitle: { fontSize: 15, color: AppTheme.secondTextColor },
  manual: { fontSize: 13, fontWeight: '600', color: readable(AppTheme.closedColor) },
  buttons: { margin: AppTheme.pageMargin, flexDirection: 'row', gap: 12 },
  button: { flex: 1 },
});
