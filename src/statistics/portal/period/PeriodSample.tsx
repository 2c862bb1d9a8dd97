/*
 * Shows the bar with the start and end of the period it reports, as a sample. The choice travels
 * from the bar through onSelectDate into the state and from there into the text.
 */
import { Component } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { AppTheme } from '@/framework/AppTheme';
import { TimeSelectBar } from './TimeSelectBar';
import type { PeriodChoice } from './weeks';

/** For the gallery: the bar, and what it hands over. */
export class PeriodSample extends Component<{ navigation: Navigation }, { period?: PeriodChoice }> {
  static navigationOptions = { title: '时间段' };

  state: { period?: PeriodChoice } = {};

  render() {
    // Undefined only until the bar has mounted, as it reports the current week at once; the text
    // is empty for that moment.
    const { period } = this.state;
    return (
      <View>
        <TimeSelectBar
          navigation={this.props.navigation}
          onSelectDate={chosen => this.setState({ period: chosen })}
        />
        <Text style={styles.text}>{period && `${period.startMili} – ${period.endMili}`}</Text>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  text: { padding: AppTheme.pageMargin, fontSize: 14, color: AppTheme.secondTextColor },
});
