// The charts inside the app read this file too: it stays free of the toolkit.
import {
  QC_STATE_ACCEPTED,
  QC_STATE_CLOSED,
  QC_STATE_DELAYED,
  QC_STATE_INSPECTED,
  QC_STATE_MEASUREMENT_QUALIFIED,
  QC_STATE_PRACTICE_REVIEWED,
  QC_STATE_Q_EDIT_SAVE,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_QUALIFIED,
  QC_STATE_REVIEWED,
  QC_STATE_STAGED,
  QC_STATE_STAGED_PRACTICE,
  QC_STATE_UNQUALIFIED,
  QC_STATE_UNRECTIFIED,
  QC_STATE_UNREVIEWED,
} from './constants';

/** The bright colours of states: for dots, bars and icons. */
export const stateColors = { todo: '#E5484D', review: '#F08C00', closed: '#2E9E5B', draft: '#6F899B' };

/** Done without a network; others wait for it to arrive. */
export const UNSENT = { text: '待同步', color: stateColors.draft };

/** It has arrived, and nobody has asked yet what became of it. */
export const SENT = { text: '已同步', color: stateColors.closed };

/** What was done here, and the server has not taken. */
export const REFUSED = { text: '同步失败', color: stateColors.todo };

/** What a bill's state is called, and its colour. */
export const STATES: Record<string, { text: string; color: string } | undefined> = {
  [QC_STATE_STAGED]: { text: '待提交', color: stateColors.draft },
  [QC_STATE_STAGED_PRACTICE]: { text: '待提交', color: stateColors.draft },
  // Saved without a network it is still a draft: nobody has handed it in.
  [QC_STATE_Q_NEW_SAVE]: { text: '待提交', color: stateColors.draft },
  [QC_STATE_Q_EDIT_SAVE]: { text: '待提交', color: stateColors.draft },
  [QC_STATE_UNRECTIFIED]: { text: '待整改', color: stateColors.todo },
  [QC_STATE_DELAYED]: { text: '已延迟', color: stateColors.todo },
  [QC_STATE_UNREVIEWED]: { text: '待复查', color: stateColors.review },
  [QC_STATE_INSPECTED]: { text: '已检查', color: stateColors.closed },
  [QC_STATE_CLOSED]: { text: '已关闭', color: stateColors.closed },
  [QC_STATE_REVIEWED]: { text: '已关闭', color: stateColors.closed },
  [QC_STATE_PRACTICE_REVIEWED]: { text: '已关闭', color: stateColors.closed },
  [QC_STATE_ACCEPTED]: { text: '已验收', color: stateColors.closed },
  [QC_STATE_QUALIFIED]: { text: '合格', color: stateColors.closed },
  [QC_STATE_UNQUALIFIED]: { text: '不合格', color: stateColors.todo },
  [QC_STATE_MEASUREMENT_QUALIFIED]: UNSENT,
};
