/*
 * Lets the user choose either a listed week or a free range of days, and hands the result to the
 * callback in the route. The state holds at most one of the two after a tap, since choosing one
 * clears the other. Each change rebuilds the header button around the choice that the state then
 * yields. Confirming passes that choice on and goes back; leaving in another way reports nothing.
 */
import { Component } from 'react';
import { Pressable, SectionList, StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme, readable, tint } from '@/framework/AppTheme';
import { BarItems } from '@/ui/bars/BarItems';
import type { Period } from '@/ui/filters/filterGroups';
import { Icon } from '@/ui/icons/icons';
import { PeriodFields } from '@/ui/rows/PeriodFields';
import { chooseDays, chooseWeek, listMonths, type PeriodChoice, type WeekItem } from './weeks';

/**
 * Both the number of months listed at first and the step by which the list grows: 4, 8, 12 and so
 * on.
 */
const MONTHS_AT_ONCE = 4;
const HINTS = { start: '开始时间', end: '结束时间' };

interface Props {
  navigation: Navigation;
  /**
   * The earlier choice to start from; null or undefined opens the page with nothing chosen.
   */
  route: { params: { para?: PeriodChoice | null; callback?(choice: PeriodChoice): void } };
}

interface State {
  days: Period;
  week?: WeekItem;
  months: number;
}

/**
 * Takes a partial choice so that an empty object will do: days and week are then undefined and no
 * confirm button appears.
 */
const toState = ({ freeStartDate, freeEndDate, selectedItem }: Partial<PeriodChoice>): State => ({
  days: { start: freeStartDate, end: freeEndDate },
  week: selectedItem,
  months: MONTHS_AT_ONCE,
});

/**
 * A week goes before days. A range with just one end set yields undefined, which keeps the choice
 * from being confirmed half done.
 */
const toChoice = ({ days: { start, end }, week }: State): PeriodChoice | undefined => {
  if (week) return chooseWeek(week);
  return start && end ? chooseDays({ start, end }) : undefined;
};

const WeekRow = ({ week, isChosen, onPress }: { week: WeekItem; isChosen: boolean; onPress(): void }) => (
  <Pressable
    role="button"
    aria-selected={isChosen}
    style={({ pressed }) => [styles.week, isChosen && styles.chosen, pressed && styles.pressed]}
    onPress={onPress}
  >
    <Icon name="icon_project_build_node" size={18} color={isChosen ? AppTheme.primaryColor : undefined} />
    <Text style={[styles.text, isChosen && styles.chosenText]}>
      {week.startDate} - {week.endDate}
    </Text>
  </Pressable>
);

/** Which days a report covers: a week or any others. Only "确定" hands the choice back. */
export class SelectWeekPage extends Component<Props, State> {
  static navigationOptions = { title: '选择时间' };

  /**
   * Read once, when the page is created; later changes to the route params do not reach the state.
   */
  state = toState(this.props.route.params.para ?? {});

  componentDidMount() {
    this.showButton();
  }

  /**
   * The button closes over the choice it was made for, so it has to be replaced after each change,
   * or it would confirm an older one.
   */
  componentDidUpdate() {
    this.showButton();
  }

  private showButton() {
    const choice = toChoice(this.state);
    const button =
      choice &&
      (() => (
        <BarItems>
          <BarItems.RightBarItem text="确定" onPress={() => this.confirm(choice)} />
        </BarItems>
      ));
    // Undefined takes the button away again, for example when a week is replaced by a range that
    // still lacks its end.
    this.props.navigation.setOptions({ headerRight: button });
  }

  private confirm(choice: PeriodChoice) {
    const { navigation, route } = this.props;
    // Called before going back, so the opener has the new period by the time it is shown again.
    route.params.callback?.(choice);
    storage.goBack(navigation);
  }

  /**
   * An arrow function kept in a field, so the list gets the same function on each render. Weeks
   * are compared by key, because the one handed in through the route is another object than the
   * one listed.
   */
  private renderWeek = ({ item }: { item: WeekItem }) => (
    <WeekRow
      week={item}
      isChosen={item.key === this.state.week?.key}
      onPress={() => this.setState({ week: item, days: {} })}
    />
  );

  /**
   * Changing a day clears the week, because toChoice would otherwise go on answering the week and
   * ignore the days.
   */
  private renderHead = () => (
    <View style={styles.head}>
      <Text style={styles.label}>自定义时间:</Text>
      <View style={styles.days}>
        <PeriodFields
          period={this.state.days}
          hints={HINTS}
          onChange={days => this.setState({ days, week: undefined })}
        />
      </View>
      <Text style={styles.label}>选择时间:</Text>
    </View>
  );

  render() {
    // The week is also given to the list as extraData, since the marking of a row depends on it
    // and not on the row's item alone.
    const { months, week } = this.state;
    return (
      <SectionList
        style={styles.page}
        contentContainerStyle={styles.content}
        sections={listMonths(months).map(({ month, weeks }) => ({ month, data: weeks }))}
        extraData={week}
        stickySectionHeadersEnabled={false}
        ListHeaderComponent={this.renderHead()}
        renderSectionHeader={({ section }) => <Text style={styles.month}>{section.month}</Text>}
        renderItem={this.renderWeek}
        onEndReached={() => this.setState({ months: months + MONTHS_AT_ONCE })}
      />
    );
  }
}

/**
 * A week has a transparent border until it is chosen, so the coloured one does not shift the row's
 * content.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingHorizontal: AppTheme.pageMargin, paddingBottom: 24 },
  head: { paddingTop: 16, gap: 10 },
  days: { padding: 12, borderRadius: AppTheme.cardRadius, backgroundColor: AppTheme.cardColor },
  label: { fontSize: 15, lineHeight: 22, color: AppTheme.secondTextColor },
  month: {
    paddingTop: 14,
    paddingBottom: 8,
    fontSize: 16,
    lineHeight: 23,
    fontWeight: 'bold',
    color: AppTheme.textColor,
  },
  week: {
    minHeight: AppTheme.rowHeight,
    marginBottom: 8,
    paddingHorizontal: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: AppTheme.buttonRadius,
    backgroundColor: AppTheme.cardColor,
  },
  chosen: { borderColor: AppTheme.primaryColor, backgroundColor: tint(AppTheme.primaryColor) },
  pressed: { opacity: 0.6 },
  text: { fontSize: 16, color: AppTheme.textColor },
  chosenText: { color: readable(AppTheme.primaryColor) },
});
