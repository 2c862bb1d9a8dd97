/*
 * Shows a form for a new material name, saves it and hands the saved record to the page that asked
 * for it. The state of the component is the entry itself, taken from KeptForm at the start and
 * given back to it through FormPage. On submit the entry has to pass checkparams before write runs
 * saveName; once that succeeds, the callback from the route gets the record and the form is left.
 */
import { Component } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { storage } from '@/core/storage';
import { FormPage } from '@/forms/FormPage';
import { KeptForm } from '@/forms/KeptForm';
import { leaveForm } from '@/forms/LeaveGuard';
import { refuse } from '@/forms/refuse';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { InputListRow } from '@/ui/rows/InputListRow';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SelectRow } from '@/ui/rows/SelectRow';
import type { NameRequest } from './FacilityNameEntry';
import { type FacilityCategory, type NewName, saveName } from './facilityNames';

/**
 * Both the form and checkparams read this table, so isRequired sets the placeholder as well as the
 * check. The order is that of the rows on the screen and of the faults reported.
 */
const ROWS = [
  { name: 'code', title: '材设编码', isRequired: true },
  { name: 'name', title: '材设名称', isRequired: true },
  { name: 'specification', title: '规格' },
  { name: 'modelNum', title: '型号' },
  { name: 'unit', title: '计量单位', isRequired: true },
] as const;

/**
 * Reports one fault at a time, the type first and then the required rows from the top. With a type
 * and a code but neither name nor unit, it asks for 材设名称. The result is undefined if nothing is
 * missing.
 */
const checkparams = (entry: NewName): string | undefined => {
  if (!entry.category) return '请选择材设类型';
  const missing = ROWS.find(row => 'isRequired' in row && !entry[row.name]);
  return missing && `请填写${missing.title}`;
};

/** Adds a name to the dictionary and takes it for the application. */
class FacilityAddView extends Component<WritingPageProps<NameRequest>, NewName> {
  /**
   * Has to stand above state: class fields are set in the order in which they are written, and
   * state reads from this one.
   */
  private kept = new KeptForm<NewName>('FacilityAddPage');
  state: NewName = this.kept.state ?? { code: '', name: '', specification: '', modelNum: '', unit: '' };

  /**
   * The type page gets the callback through its route parameters. The callback sets the category
   * alone, so text already entered stays.
   */
  private chooseCategory = () => {
    const callback = (category: FacilityCategory) => this.setState({ category });
    storage.pushNext(this.props.navigation, 'FacilityTypePage', { callback });
  };

  private submit = () => {
    const { navigation, route, write } = this.props;
    const fault = checkparams(this.state);
    Keyboard.dismiss();
    if (fault) return refuse(fault);
    write({
      failure: '新建材设失败',
      // The attempt comes from the kept form and isn't made anew for each press of the button.
      send: () => saveName(this.state, this.kept.attempt),
      // Passes on the record that the saving returned, not the state of the form, and does so
      // before the form is left.
      onDone: ({ record }) => {
        route.params.callback(record);
        leaveForm(navigation, 2);
      },
    });
  };

  /**
   * Any value that isn't empty counts as input, a chosen category included. The last row is known
   * by the name unit and has no separator, so a row added after it has to take over that
   * condition.
   */
  render() {
    return (
      <FormPage
        hasInput={Object.values(this.state).some(value => !!value)}
        keep={() => this.kept.keepState(this.state)}
      >
        <KLVListRow>
          <SelectRow
            title="材设类型"
            content={this.state.category?.name}
            placeholder="必填项"
            bottomSeparator="indent"
            onPress={this.chooseCategory}
          />
          {ROWS.map(({ name, title, ...row }) => (
            <InputListRow
              key={name}
              title={title}
              placeholder={'isRequired' in row ? '必填项' : ''}
              content={this.state[name]}
              bottomSeparator={name === 'unit' ? 'none' : 'indent'}
              onChangeText={text => this.setState({ [name]: text } as Pick<NewName, 'name'>)}
            />
          ))}
        </KLVListRow>
        <ButtonView text="保存并使用" style={styles.button} onClick={this.submit} />
      </FormPage>
    );
  }
}

export const FacilityAddPage = writingPage(FacilityAddView, { title: '新建材设名称' });

const styles = StyleSheet.create({
  button: { marginTop: 16, marginHorizontal: AppTheme.pageMargin },
});
