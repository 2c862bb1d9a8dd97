/*
 * Offers the two verdicts of a judging step, the failing one first. Both buttons call the same
 * onPress, with false or true; checking the input and asking for confirmation are left to the
 * page.
 */
import { StyleSheet } from 'react-native';
import { ButtonRow } from '@/ui/buttons/ButtonRow';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { FAILED_COLOR, PASSED_COLOR } from './facilityStates';

/**
 * passed and failed are only the button texts; the verdict itself travels through onPress.
 */
interface Props {
  passed: string;
  failed: string;
  onPress(qualified: boolean): void;
}

/** The two ends of a step that judges. */
export const ResultButtons = ({ passed, failed, onPress }: Props) => (
  <ButtonRow>
    <ButtonView text={failed} style={[styles.button, styles.failed]} onClick={() => onPress(false)} />
    <ButtonView text={passed} style={[styles.button, styles.passed]} onClick={() => onPress(true)} />
  </ButtonRow>
);

const styles = StyleSheet.create({
  button: { paddingHorizontal: 8, boxShadow: 'none' },
  passed: { backgroundColor: PASSED_COLOR },
  failed: { backgroundColor: FAILED_COLOR },
});
