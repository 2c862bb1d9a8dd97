/*
 * Draws a multiline input inside a starred label, with a character count beneath it. The text
 * lives with the caller: an edit goes out through onChange, and both the input and the count show
 * what comes back as text.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { growing, PlainInput } from '@/ui/inputs/PlainInput';
import { REQUIRED, RequiredStarLabel } from '@/ui/rows/RequiredStarLabel';

interface Props {
  text: string;
  label?: string;
  /**
   * Also decides whether an empty field counts as missing: that takes a placeholder that contains
   * REQUIRED. With a wording that lacks it, isMissing stays false, whatever showStar says.
   */
  placeholder?: string;
  showStar?: boolean;
  maxLength?: number;
  onChange(text: string): void;
  onFocus?(): void;
  onBlur?(): void;
}

const DESCRIBE = '现场情况描述(必填项)...';

/** What was seen on site, with a count of what was written. */
export const DescriptionField = ({
  text,
  label = '现场情况描述',
  placeholder = DESCRIBE,
  showStar,
  maxLength = 255,
  ...listeners
}: Props) => (
  <RequiredStarLabel
    showStar={showStar}
    isMissing={!text && placeholder.includes(REQUIRED)}
    childView={
      <View>
        <PlainInput
          multiline
          value={text}
          maxLength={maxLength}
          accessibilityLabel={label}
          placeholder={placeholder}
          style={[styles.input, growing]}
          onChangeText={listeners.onChange}
          onFocus={listeners.onFocus}
          onBlur={listeners.onBlur}
        />
        <Text style={styles.count}>
          {text.length}/{maxLength}
        </Text>
      </View>
    }
  />
);

const styles = StyleSheet.create({
  input: {
    minHeight: 120,
    paddingTop: 14,
    paddingBottom: 4,
    paddingHorizontal: AppTheme.pageMargin,
    lineHeight: 24,
    textAlignVertical: 'top',
  },
  count: {
    paddingHorizontal: AppTheme.pageMargin,
    fontSize: 13,
    textAlign: 'right',
    color: AppTheme.thirdTextColor,
  },
});
