import { platform } from '@/platform/platform';
import { ClearableInput, type ClearableInputProps } from './ClearableInput';
import { toQuantityText } from './toNumberText';

/** Takes a number and nothing else, whatever is typed. */
export const NumericTextInput = ({ keyboardType = 'decimal-pad', ...props }: ClearableInputProps) => (
  <ClearableInput
    {...props}
    keyboardType={keyboardType || (platform.os === 'web' ? 'numbers-and-punctuation' : 'numeric')}
    format={toQuantityText}
  />
);
