/*
 * Draws the inputs for one section of a project and gathers the answers in its state. Each field
 * becomes a date picker, a text input or a row that opens a list, depending on its description in
 * projectFields. ProjectEditPage reads the state and the input object through a ref when saving,
 * so both must stay public.
 */
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import { DateUtil } from '@/core/DateUtil';
import { EditForm } from '@/forms/EditForm';
import { FormPage } from '@/forms/FormPage';
import { Toast } from '@/framework/Toast';
import { tempProjectTenantId } from '@/services/rights';
import { SelectActionSheet } from '@/ui/overlays/SelectActionSheet';
import { InputListRow } from '@/ui/rows/InputListRow';
import { KLVDatePicker } from '@/ui/rows/KLVDatePicker';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SelectRow } from '@/ui/rows/SelectRow';
import { SeparatorView } from '@/ui/rows/SeparatorView';
import type { Choice } from './fetchProjectForm';
import { BASIC_FIELDS, type ProjectField, type ProjectValues, toFieldText } from './projectFields';

interface Props {
  project: ProjectValues;
  /**
   * Keyed by the items name of a field's choice, such as typeItems or depts; a missing key would
   * break the row when it is pressed.
   */
  choices: Record<string, Choice[]>;
  fields: ProjectField[];
}

/** One section of a project; its state is the project as it will be saved. */
export class ProjectForm extends Component<Props, ProjectValues> {
  readonly input = new EditForm(
    this.props.project,
    'ProjectEditPage',
    tempProjectTenantId(),
    this.props.project.id,
    this.props.fields === BASIC_FIELDS,
  );
  /**
   * Starts from what EditForm offers, so input has to be initialised first.
   */
  state = this.input.state;

  private renderField(field: ProjectField) {
    const { title, name, choice, isDate } = field;
    const content = toFieldText(this.state, field);
    // Only basic fields are marked as required, in line with checkProject, which looks at no
    // others beyond the length of the name.
    const placeholder = this.props.fields === BASIC_FIELDS ? '必填项' : '';
    // The picker writes milliseconds into the state. A time of 0, or one that cannot be read,
    // becomes null and shows as no date.
    if (isDate) {
      return (
        <KLVDatePicker
          title={title}
          date={DateUtil.toTime(this.state[name] ?? '') || null}
          showDefaultDate={false}
          textStyle={styles.date}
          onDateChange={date => this.setState({ [name]: date.getTime() })}
        />
      );
    }
    if (!choice) {
      return (
        <InputListRow
          title={title}
          placeholder={placeholder}
          content={content}
          bottomSeparator="none"
          onChangeText={text => this.setState({ [name]: text })}
        />
      );
    }
    const items = this.props.choices[choice.items];
    // The current choice is found by its shown name: with equal names the first is marked, and
    // with no match the index is -1.
    const choose = () => {
      // An empty list would leave nothing to pick, so a hint is shown instead of the sheet.
      if (items.length === 0) return Toast.info('暂无数据，请联系管理人员添加。');
      SelectActionSheet.show({
        title: '选择',
        items,
        selectedIndex: items.findIndex(item => item.name === content),
        getItemText: item => item.name,
        // Name and code must change together: the row shows projectTypeName, say, while
        // checkProject looks at projectTypeCode.
        onSelected: item => this.setState({ [name]: item.name, [choice.code]: item.code }),
      });
    };
    return (
      <SelectRow
        title={title}
        content={content}
        placeholder={placeholder}
        bottomSeparator="none"
        onPress={choose}
      />
    );
  }

  render() {
    // Compared by identity: setState makes a new object, so an edit that was typed and then undone
    // still counts as input.
    return (
      <FormPage hasInput={this.state !== this.input.start} keep={() => this.input.keep(this.state)}>
        <KLVListRow>
          {this.props.fields.map((field, index) => (
            <View key={field.name}>
              {index > 0 && <SeparatorView type="indent" />}
              {this.renderField(field)}
            </View>
          ))}
        </KLVListRow>
      </FormPage>
    );
  }
}

const styles = StyleSheet.create({
  date: { alignItems: 'flex-end' },
});
