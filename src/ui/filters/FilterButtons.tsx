/*
 * Draws a button to reset and one to confirm, and leaves to the caller what each of them does.
 */
import { ButtonRow } from '../buttons/ButtonRow';
import { ButtonView } from '../buttons/ButtonView';

interface Props {
  onReset(): void;
  onConfirm(): void;
}

/** The foot of every filter. */
export const FilterButtons = ({ onReset, onConfirm }: Props) => (
  <ButtonRow>
    <ButtonView type="outline" text="重置" onClick={onReset} />
    <ButtonView text="确定" onClick={onConfirm} />
  </ButtonRow>
);
