/*
 * Keeps the period that a report covers and shows it as a bar that opens the selection page. Both
 * the current week on mounting and any later choice go through take, which stores the period for
 * display and tells the parent.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';
import { getCurrentWeek, type PeriodChoice } from './weeks';

interface Props {
  navigation: Navigation;
  /** Told of each period, the current week first. */
  onSelectDate(period: PeriodChoice): void;
}

/** Shows the chosen period, and opens the page on which it is chosen. */
export class TimeSelectBar extends Component<Props, { period?: PeriodChoice }> {
  state: { period?: PeriodChoice } = {};

  componentDidMount() {
    // The parent gets its first period from here, without a tap, so it need not work out a default
    // itself.
    this.take(getCurrentWeek());
  }

  /**
   * Handed to another page as a callback, so it is an arrow function that stays bound to this bar.
   */
  private take = (period: PeriodChoice) => {
    this.setState({ period });
    this.props.onSelectDate(period);
  };

  /**
   * Passes the present period along, so the page opens with it already marked.
   */
  private choose = () =>
    storage.pushNext(this.props.navigation, 'SelectWeekPage', {
      para: this.state.period,
      callback: this.take,
    });

  render() {
    // Undefined just for the first render, before the current week is taken; the bar then shows
    // the prompt in the plain text colour.
    const { period } = this.state;
    const color = period ? AppTheme.primaryColor : AppTheme.textColor;
    return (
      <Pressable role="button" style={styles.bar} onPress={this.choose}>
        <Text style={[styles.text, { color }]}>{period?.showText ?? '选择时间'}</Text>
        <Icon name="icon_drawer_arrow_down" color={color} size={14} />
      </Pressable>
    );
  }
}

const styles = StyleSheet.create({
  bar: {
    minHeight: AppTheme.touchSize,
    flexDirection: 'row',
    justifyContent: 'center',
    alignItems: 'center',
    gap: 4,
    backgroundColor: AppTheme.cardColor,
  },
  text: { fontSize: 15, lineHeight: 20 },
});
