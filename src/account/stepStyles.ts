import { StyleSheet } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

/** What the steps of the password reset share. */
export const stepStyles = StyleSheet.create({
  fields: { marginBottom: 16, gap: 8 },
  notice: {
    fontSize: 13,
    lineHeight: 20,
    color: AppTheme.secondTextColor,
  },
  rule: {
    marginBottom: 8,
    fontSize: 12,
    lineHeight: 19,
    color: AppTheme.thirdTextColor,
  },
});
