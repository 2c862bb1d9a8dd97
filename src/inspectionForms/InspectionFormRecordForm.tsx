/*
 * Collects one check of the current procedure and hands it to onSubmit; it sends nothing itself.
 * The state begins with what KeptForm has for this form and procedure, or else with `start`, and
 * goes back to keepState when the page wants to keep it. Ticks are held as ids and become whole
 * items on submit. The parent decides when the form is emptied, through the `clear` it receives
 * with the check.
 */
import { Component } from 'react';
import { Keyboard, StyleSheet, Text, View } from 'react-native';
import type { Id } from '@/core/billTypes';
import type { CheckUser, CurrentProcedure } from '@/core/inspectionFormTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Attempt } from '@/forms/Attempt';
import { askToLeave } from '@/forms/askToLeave';
import { DescriptionField } from '@/forms/DescriptionField';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { KeptForm } from '@/forms/KeptForm';
import { AppTheme } from '@/framework/AppTheme';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { KLVDatePicker } from '@/ui/rows/KLVDatePicker';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SeparatorView } from '@/ui/rows/SeparatorView';
import { CheckItemRow } from './CheckItemRow';
import type { Check } from './procedureRecord';
import { UserPickerField } from './UserPickerField';

interface Props {
  navigation: Navigation;
  formId: Id;
  current: CurrentProcedure;
  /** What has been sent is no input any more: `clear` empties the form, then goes on. */
  onSubmit(check: Check, attempt: Attempt, clear: (then: () => void) => void): void;
}

interface State {
  ticked: Id[];
  description: string;
  checkUsers: CheckUser[];
  /** Today, unless another day is chosen. */
  checkDate?: number;
}

/**
 * Without account information the name is empty and the phone undefined. The id comes from
 * loadTenant, not from the account.
 */
const findSelf = (): CheckUser => {
  const { name = '', phone } = storage.loadUserInfo().accountInfo ?? {};
  return { userId: storage.loadTenant(), userName: name, phone };
};

/** One check of a procedure: what was ticked, what was found, by whom and when. */
export class InspectionFormRecordForm extends Component<Props, State> {
  /**
   * checkDate is spelled out as undefined because setState merges: if the key were absent,
   * clearing the form would leave a chosen day in place.
   */
  private start: State = { ticked: [], description: '', checkUsers: [findSelf()], checkDate: undefined };
  private kept = new KeptForm<State>(
    'InspectionFormRecordPage',
    this.props.formId,
    this.props.current.procedureId,
  );
  /**
   * Has to follow `start` and `kept`, as class fields are set in their order.
   */
  state = this.kept.state ?? this.start;

  /**
   * Compares contents, not objects: an item ticked and unticked again leaves an empty list as at
   * the start, so nothing has changed. JSON leaves out an undefined checkDate.
   */
  private get isChanged(): boolean {
    return JSON.stringify(this.state) !== JSON.stringify(this.start);
  }

  /**
   * Until a day is chosen, the moment of the kept form stands in. The state itself stays
   * undefined, so the default day does not count as input.
   */
  private get checkDate(): number {
    return this.state.checkDate ?? this.kept.moment;
  }

  /**
   * The first call binds the item, the second receives the new tick from its row. Working from the
   * previous state keeps both of two quick ticks.
   */
  private tick = (itemId: Id) => (isSelected: boolean) =>
    this.setState(({ ticked }) => ({
      ticked: isSelected ? [...ticked, itemId] : ticked.filter(id => id !== itemId),
    }));

  private submit = () => {
    const { checkDate } = this;
    const { ticked, ...check } = this.state;
    Keyboard.dismiss();
    // Filtering the procedure's items, rather than looking up each tick, keeps their order and
    // drops a kept id that the procedure does not have. With items 1, 2, 3 and ticks [3, 1], items
    // 1 and 3 go out in that order.
    const checkedProcedureItems = this.props.current.procedureItems
      .filter(({ itemId }) => ticked.includes(itemId))
      .map(item => ({ ...item, isChecked: true }));
    // `then` runs once the empty state is applied. Going on sooner would still count the sent
    // check as input.
    const clear = (then: () => void) => this.setState(this.start, then);
    // checkDate has to come after the spread, since `check` carries the state's own one, which may
    // be undefined.
    this.props.onSubmit({ ...check, checkDate, checkedProcedureItems }, this.kept.attempt, clear);
  };

  /**
   * Each item brings the separator above it, so the first one also parts the title from the list.
   */
  private renderItems() {
    return (
      <KLVListRow>
        <Text style={styles.title}>检查内容</Text>
        {this.props.current.procedureItems.map(item => (
          <View key={item.itemId}>
            <SeparatorView type="indent" />
            <CheckItemRow
              item={item}
              selected={this.state.ticked.includes(item.itemId)}
              onSelectChange={this.tick(item.itemId)}
            />
          </View>
        ))}
      </KLVListRow>
    );
  }

  render() {
    const { description, checkUsers } = this.state;
    return (
      <FormPage
        hasInput={this.isChanged}
        keep={() => this.kept.keepState(this.state)}
        ask={leave => askToLeave(leave, '退出')}
        footer={
          <FormFooter>
            <ActionButton text="提交" onPress={this.submit} />
          </FormFooter>
        }
      >
        {this.renderItems()}
        <KLVListRow>
          <DescriptionField
            label="检查记录"
            placeholder="检查记录(必填项)..."
            text={description}
            onChange={text => this.setState({ description: text })}
          />
          <View style={styles.gap} />
        </KLVListRow>
        <KLVListRow>
          <UserPickerField
            navigation={this.props.navigation}
            users={checkUsers}
            onUserChange={users => this.setState({ checkUsers: users })}
          />
          <SeparatorView type="indent" />
          <KLVDatePicker
            title="检查日期"
            endsToday
            date={this.checkDate}
            textStyle={styles.date}
            onDateChange={date => this.setState({ checkDate: date.getTime() })}
          />
        </KLVListRow>
      </FormPage>
    );
  }
}

const styles = StyleSheet.create({
  title: {
    paddingVertical: 12,
    paddingHorizontal: AppTheme.pageMargin,
    fontSize: 16,
    lineHeight: 23,
    fontWeight: 'bold',
    color: AppTheme.textColor,
  },
  gap: { height: 10 },
  date: { alignItems: 'flex-end' },
});
