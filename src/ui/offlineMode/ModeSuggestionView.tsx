import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { ButtonView } from '../buttons/ButtonView';
import { Icon, type IconName } from '../icons/icons';
import { CloseMark } from '../overlays/CloseMark';

export interface ModeSuggestion {
  image: IconName;
  title: string;
  text: string;
  button: string;
}

interface Props {
  suggestion: ModeSuggestion;
  onAccept(): void;
  onClose(): void;
}

export const ModeSuggestionView = ({ suggestion, onAccept, onClose }: Props) => (
  <View style={styles.place}>
    <View style={styles.card}>
      <Icon name={suggestion.image} size={72} />
      <Text style={styles.title}>{suggestion.title}</Text>
      <Text style={styles.text}>{suggestion.text}</Text>
      <ButtonView text={suggestion.button} onClick={onAccept} style={styles.button} />
    </View>
    <CloseMark onPress={onClose} />
  </View>
);

const styles = StyleSheet.create({
  place: { padding: AppTheme.pageMargin, paddingBottom: 24, pointerEvents: 'box-none' },
  card: {
    paddingHorizontal: 20,
    paddingVertical: 24,
    alignItems: 'center',
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  title: {
    marginTop: 12,
    fontSize: 16,
    lineHeight: 24,
    fontWeight: 'bold',
    textAlign: 'center',
    color: AppTheme.textColor,
  },
  text: { marginTop: 10, fontSize: 14, lineHeight: 22, color: AppTheme.secondTextColor },
  button: { marginTop: 20, alignSelf: 'stretch' },
});
