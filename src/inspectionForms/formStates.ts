import type { FormState } from '@/core/inspectionFormTypes';
import { AppTheme } from '@/framework/AppTheme';

const STATES: Record<FormState, { text: string; color: string }> = {
  todo: { text: '未开始', color: AppTheme.draftColor },
  doing: { text: '检查中', color: AppTheme.reviewColor },
  done: { text: '已关闭', color: AppTheme.closedColor },
};

/** Forms and their procedures go through the same states. Without one they have not begun. */
export const describeState = (state: FormState) => STATES[state] ?? STATES.todo;
