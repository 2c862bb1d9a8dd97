import { Component } from 'react';
import { Keyboard } from 'react-native';
import { storage } from '@/core/storage';
import { Attempt } from '@/forms/Attempt';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { sendForm } from '@/forms/sendForm';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { Toast } from '@/framework/Toast';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SelectActionSheet } from '@/ui/overlays/SelectActionSheet';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SelectRow } from '@/ui/rows/SelectRow';
import { type TextField, TextFieldRow } from './FormRows';
import { findFault, type Registration, type Texts, vehicle, visitor } from './registrations';

interface State {
  texts: Texts;
  date: number;
}

/** Somebody or something from outside comes onto the site. */
class RegistrationView extends Component<WritingPageProps & { kind: Registration }, State> {
  state: State = { texts: {}, date: Date.now() };
  private attempt = new Attempt();

  private save = () => {
    const { kind, navigation, write } = this.props;
    const { texts, date } = this.state;
    const fault = findFault(kind.fields, texts);
    Keyboard.dismiss();
    if (fault) return Toast.info(fault);
    const day = formatUnixtimestampSimple(date);
    const key = this.attempt.keyFor([texts, day]);
    sendForm(write, {
      navigation,
      success: '保存成功',
      failure: '保存失败',
      send: () => kind.send(storage.loadProject(), texts, day, key),
    });
  };

  private pickDate = () =>
    SelectActionSheet.showDate({
      value: this.state.date,
      onOk: date => this.setState({ date: date.getTime() }),
    });

  private renderField = (field: TextField) => (
    <TextFieldRow
      key={field.name}
      field={field}
      value={this.state.texts[field.name] ?? ''}
      onChange={text => this.setState(({ texts }) => ({ texts: { ...texts, [field.name]: text } }))}
    />
  );

  render() {
    const { fields, datePlace } = this.props.kind;
    return (
      <FormPage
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
            content={formatUnixtimestampSimple(this.state.date)}
            bottomSeparator={datePlace < fields.length ? 'indent' : 'none'}
            onPress={this.pickDate}
          />
          {fields.slice(datePlace).map(this.renderField)}
        </KLVListRow>
      </FormPage>
    );
  }
}

const registrationPage = (kind: Registration) =>
  writingPage((props: WritingPageProps) => <RegistrationView kind={kind} {...props} />, {
    title: kind.title,
  });

export const VisitorAddPage = registrationPage(visitor);
export const VehicleAddPage = registrationPage(vehicle);
