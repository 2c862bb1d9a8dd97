/*
 * Draws the card that offers another mode: icon, title and text scroll, while the button and the
 * closing mark stay outside the scrolling part. It does not track whether it is open: a press only
 * calls `onAccept` or `onClose`, and the caller has to take the card away. The only part that
 * loads anything is the warning, which starts its query on mounting and appears below the text
 * once there is an answer.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { AppTheme, readable } from '@/framework/AppTheme';
import { ButtonView } from '../buttons/ButtonView';
import { Icon, type IconName } from '../icons/icons';
import { CloseMark } from '../overlays/CloseMark';

export interface ModeSuggestion {
  image: IconName;
  title: string;
  text: string;
  button: string;
  /** What the user would miss in the other mode, if anything. */
  findWarning?(): Promise<string | null>;
}

/**
 * Asks once, on mounting; a `findWarning` that is passed in later is not asked. The card is there
 * at once and grows when a text arrives.
 */
class Warning extends Component<Pick<ModeSuggestion, 'findWarning'>, { text: string | null }> {
  state = { text: null };
  private isGone = false;

  async componentDidMount() {
    // Without `findWarning` the optional call skips the `catch` as well and gives undefined. A
    // rejected promise becomes null, so a failed query shows no warning instead of ending as an
    // unhandled rejection.
    const text = await this.props.findWarning?.().catch(() => null);
    if (text && !this.isGone) this.setState({ text });
  }

  componentWillUnmount() {
    this.isGone = true;
  }

  render() {
    return this.state.text && <Text style={styles.warning}>{this.state.text}</Text>;
  }
}

interface Props {
  suggestion: ModeSuggestion;
  onAccept(): void;
  onClose(): void;
}

export const ModeSuggestionView = ({ suggestion, onAccept, onClose }: Props) => (
  <View style={styles.place}>
    <View style={styles.card}>
      <ScrollView style={styles.scroll} contentContainerStyle={styles.content} alwaysBounceVertical={false}>
        <Icon name={suggestion.image} size={72} />
        <Text style={styles.title}>{suggestion.title}</Text>
        <Text style={styles.text}>{suggestion.text}</Text>
        <Warning findWarning={suggestion.findWarning} />
      </ScrollView>
      <ButtonView text={suggestion.button} onClick={onAccept} style={styles.button} />
    </View>
    <CloseMark onPress={onClose} />
  </View>
);

const styles = StyleSheet.create({
  // Keeps the mark clear of the home page's large button, which shines through.
  place: { flexShrink: 1, padding: AppTheme.pageMargin, paddingBottom: 96, pointerEvents: 'box-none' },
  card: {
    flexShrink: 1,
    paddingVertical: 24,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  // High letters on a small screen take more room than there is, and the cross stays in reach.
  scroll: { flexGrow: 0, flexShrink: 1 },
  content: { paddingHorizontal: 20, alignItems: 'center' },
  title: {
    marginTop: 12,
    fontSize: 16,
    lineHeight: 24,
    fontWeight: 'bold',
    textAlign: 'center',
    color: AppTheme.textColor,
  },
  text: { marginTop: 10, fontSize: 14, lineHeight: 22, color: AppTheme.secondTextColor },
  warning: { marginTop: 10, fontSize: 14, lineHeight: 22, color: readable(AppTheme.todoColor) },
  button: { marginTop: 20, marginHorizontal: 20 },
});
