/*
 * Draws the button for one action on a bill's card, taking its text, colour and width from a table
 * and handing the action back when pressed.
 */
import { StyleSheet } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import {
  BILL_TYPE_ITEM_DELETE,
  BILL_TYPE_ITEM_QUALIFIED_MANUAL,
  BILL_TYPE_ITEM_SUBMIT,
  toBillTypeColor,
} from '@/framework/billStates';
import { CREATE_TYPE_RECTIFY, CREATE_TYPE_REVIEW, TYPE_NEW_NAME } from '@/framework/constants';
import { StatusActionButton } from '@/ui/buttons/StatusActionButton';
import type { RowAction } from './rowActions';

/**
 * The Record type makes the compiler demand an entry for every RowAction. The colours are worked
 * out once, when the module loads.
 */
const LOOKS: Record<RowAction, { text: string; color: string; minWidth: number }> = {
  submit: { text: BILL_TYPE_ITEM_SUBMIT, color: toBillTypeColor(BILL_TYPE_ITEM_SUBMIT), minWidth: 58 },
  delete: { text: BILL_TYPE_ITEM_DELETE, color: toBillTypeColor(BILL_TYPE_ITEM_DELETE), minWidth: 58 },
  rectify: { text: TYPE_NEW_NAME[CREATE_TYPE_RECTIFY], color: AppTheme.imageTintColor, minWidth: 75 },
  review: { text: TYPE_NEW_NAME[CREATE_TYPE_REVIEW], color: AppTheme.imageTintColor, minWidth: 75 },
  qualify: {
    text: BILL_TYPE_ITEM_QUALIFIED_MANUAL,
    color: toBillTypeColor(BILL_TYPE_ITEM_QUALIFIED_MANUAL),
    minWidth: 75,
  },
};

interface Props {
  action: RowAction;
  onPress(action: RowAction): void;
}

export const CardButton = ({ action, onPress }: Props) => {
  // One colour serves both text and border. The width is only a minimum, 58 or 75, so a longer
  // text can still widen the button.
  const { text, color, minWidth } = LOOKS[action];
  return (
    <StatusActionButton
      text={text}
      color={color}
      noShadow
      style={[styles.button, { minWidth, borderColor: color }]}
      onClick={() => onPress(action)}
    />
  );
};

const styles = StyleSheet.create({
  button: { height: 36 },
});
