/*
 * Draws and saves the gate registrations, one view for visitors and vehicles alike. A Registration
 * passed as kind supplies the title, the fields, the place of the date row and the request, so the
 * view knows no field by name. Texts gather in the state by field name, are checked on saving and
 * go to the send of the kind together with the formatted day.
 */
import { Component } from 'react';
import { Keyboard } from 'react-native';
import { storage } from '@/core/storage';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { KeptForm } from '@/forms/KeptForm';
import { refuse } from '@/forms/refuse';
import { sendForm } from '@/forms/sendForm';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SelectActionSheet } from '@/ui/overlays/SelectActionSheet';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SelectRow } from '@/ui/rows/SelectRow';
import { type TextField, TextFieldRow } from './FormRows';
import { findFault, type Registration, type Texts, vehicle, visitor } from './registrations';

interface State {
  /**
   * Holds only fields that were typed in; one never touched has no key and is shown as an empty
   * text.
   */
  texts: Texts;
  /** Today, unless another day is chosen. */
  date?: number;
}

/** Somebody or something from outside comes onto the site. */
class RegistrationView extends Component<WritingPageProps & { kind: Registration }, State> {
  /**
   * Both kinds share the form name, so the title is what tells their kept forms apart.
   */
  private kept = new KeptForm<State>('RegistrationPage', this.props.kind.title);
  state: State = this.kept.state ?? { texts: {} };

  /**
   * Falls back on the moment of the kept form, not on the current time, so the day shown and the
   * day sent agree even if saving happens after midnight.
   */
  private get date(): number {
    return this.state.date ?? this.kept.moment;
  }

  private save = () => {
    const { kind, navigation, write } = this.props;
    const { texts } = this.state;
    const fault = findFault(kind.fields, texts);
    Keyboard.dismiss();
    if (fault) return refuse(fault);
    // Formatted before sending, so the request carries the day as text and not as a timestamp.
    const day = formatUnixtimestampSimple(this.date);
    sendForm(write, {
      navigation,
      success: '保存成功',
      failure: '保存失败',
      send: () => kind.send(storage.loadProject(), texts, day, this.kept.attempt),
    });
  };

  private pickDate = () =>
    SelectActionSheet.showDate({
      value: this.date,
      // Kept as milliseconds, the form in which the getter above hands out either date.
      onOk: date => this.setState({ date: date.getTime() }),
    });

  /**
   * Merges into the latest texts, so typing in one field leaves the others alone.
   */
  private renderField = (field: TextField) => (
    <TextFieldRow
      key={field.name}
      field={field}
      value={this.state.texts[field.name] ?? ''}
      onChange={text => this.setState(({ texts }) => ({ texts: { ...texts, [field.name]: text } }))}
    />
  );

  render() {
    // Fields before datePlace come above the date row, the rest below. A visitor has 1, so the
    // date follows the name; a vehicle has 3 of 3, so the date comes last and drops its separator.
    // A chosen date alone does not count as input.
    const { fields, datePlace } = this.props.kind;
    return (
      <FormPage
        hasInput={Object.values(this.state.texts).some(Boolean)}
        keep={() => this.kept.keepState(this.state)}
        footer={
          <FormFooter>
            <ActionButton text="确定" onPress={this.save} />
          </FormFooter>
        }
      >
        <KLVListRow>
          {fields.slice(0, datePlace).map(this.renderField)}
          <SelectRow
            title="进场时间"
            content={formatUnixtimestampSimple(this.date)}
            bottomSeparator={datePlace < fields.length ? 'indent' : 'none'}
            onPress={this.pickDate}
          />
          {fields.slice(datePlace).map(this.renderField)}
        </KLVListRow>
      </FormPage>
    );
  }
}

/**
 * Called once for each kind, at module level. Called during a render it would create a new
 * component type each time, and React would mount the form anew and lose its state.
 */
const registrationPage = (kind: Registration) =>
  writingPage((props: WritingPageProps) => <RegistrationView kind={kind} {...props} />, {
    title: kind.title,
  });

export const VisitorAddPage = registrationPage(visitor);
export const VehicleAddPage = registrationPage(vehicle);
