/*
 * A form that records the disinfection of a public area. The areas are loaded first, then the
 * input lives in the component's state. Saving runs from the header button through the check for
 * required fields and a question to the user to the request. KeptForm goes along the whole way: it
 * gives back an earlier state, fixes the time of the record and carries the attempt to send it.
 */
import { Component } from 'react';
import { StyleSheet, Text } from 'react-native';
import { disinfectionSterilizationCommit, getDisinfectionSterilizationAll } from '@/api/antiepidemic';
import type { PickedFile } from '@/api/attachment';
import { getDisinfectionSterilizationAreaDict } from '@/api/dictionaries';
import { PHOTO_FIELDS } from '@/core/ownFields';
import { storage } from '@/core/storage';
import type { DictItem } from '@/core/types';
import { FormPage } from '@/forms/FormPage';
import { KeptForm } from '@/forms/KeptForm';
import { refuse } from '@/forms/refuse';
import { sendForm } from '@/forms/sendForm';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { formatUnixtimestampMessage } from '@/framework/formatTime';
import { ImageChooserView } from '@/ui/pictures/ImageChooserView';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { Loaded } from '@/ui/states/Loaded';
import { askToSave } from './askToSave';
import { EntryRow, TextFieldRow } from './FormRows';
import { saveHeader } from './saveHeader';

interface State {
  /**
   * Undefined until an area is chosen; the texts start empty instead, so their fields have a value
   * from the beginning.
   */
  area?: DictItem;
  location: string;
  disinfectType: string;
  files: PickedFile[];
}

/**
 * The literal names are needed: they index the state and are the keys that setState writes, so
 * each must be a text field of State.
 */
const FIELDS = [
  { name: 'location', title: '具体位置' },
  { name: 'disinfectType', title: '消杀方式' },
] as const;

/**
 * Read from storage at each call; an account without a name gives an empty text.
 */
const operatorName = () => storage.loadUserInfo().accountInfo?.name ?? '';

/** A public area was disinfected. */
class DisinfectionNewView extends Component<WritingPageProps, State> {
  /**
   * Must stand before the state, because class fields are set in order and the state is taken from
   * it.
   */
  private kept = new KeptForm<State>('DisinfectionNewPage');
  /**
   * Input kept from before wins over the empty form.
   */
  state: State = this.kept.state ?? {
    location: '',
    disinfectType: '',
    files: [],
  };

  componentDidMount() {
    const { navigation } = this.props;
    // Set once is enough: save reads the state when it is pressed, not when it is handed over.
    navigation.setOptions(saveHeader(navigation, this.save));
  }

  /**
   * An arrow function, because the header calls it without the component.
   */
  private save = () => {
    const { area, location, disinfectType } = this.state;
    // Photos are not required. An empty text counts as missing, just like an area that was not
    // chosen.
    if (!area || !location || !disinfectType) return refuse('请先填写必填字段，再提交！');
    // The area is handed on because the check above has proved that it exists; send could not take
    // the optional one from the state.
    askToSave(() => this.send(area));
  };

  /**
   * Both the code and the name of the area go into the record.
   */
  private send({ code: areaCode, name: areaName }: DictItem) {
    const { location, disinfectType, files } = this.state;
    const record = {
      areaCode,
      areaName,
      location,
      disinfectTime: this.kept.moment,
      disinfectType,
      description: '',
      files,
      operatorId: storage.loadTenant(),
      operatorName: operatorName(),
    };
    // Read once, so that creating the record and listing the stored ones concern the same project.
    const project = storage.loadProject();
    sendForm(this.props.write, {
      navigation: this.props.navigation,
      success: '提交成功',
      failure: '提交失败',
      // A function, so the request starts when sendForm calls it. The attempt belongs to the kept
      // form and not to this call, so pressing save again goes through the same one.
      send: () =>
        this.kept.attempt.send(record, {
          // The key comes from the attempt and is passed on with the content.
          create: (content, key) => disinfectionSterilizationCommit(project, content, key),
          listNewest: () => getDisinfectionSterilizationAll(project),
          own: ['areaCode', 'location', 'disinfectType', { files: PHOTO_FIELDS }],
          isAnonymous: true,
          subject: ['areaCode', 'location'],
        }),
    });
  }

  /**
   * One field or one photo is enough. Text that was typed and deleted again no longer counts, and
   * an area restored from an earlier visit does.
   */
  private get hasInput(): boolean {
    const { area, location, disinfectType, files } = this.state;
    return !!(area || location || disinfectType) || files.length > 0;
  }

  /**
   * A field and not a method, since Loaded calls it with the areas and it still needs the
   * component. The time shown is the moment that send puts into the record, so the user sees what
   * will be stored.
   */
  private renderForm = (areas: DictItem[]) => (
    <FormPage hasInput={this.hasInput} keep={() => this.kept.keepState(this.state)}>
      <KLVListRow>
        <EntryRow
          title="消杀区域"
          entries={areas}
          chosen={this.state.area}
          onChoose={area => this.setState({ area })}
        />
        {FIELDS.map(field => (
          <TextFieldRow
            key={field.name}
            field={field}
            value={this.state[field.name]}
            onChange={text => this.setState({ [field.name]: text } as Pick<State, 'location'>)}
          />
        ))}
        <KLVListRow.Item
          hideArrow
          title="消杀时间"
          detail={formatUnixtimestampMessage(this.kept.moment)}
          bottomSeparator="indent"
        />
        <KLVListRow.Item hideArrow title="操作人" detail={operatorName()} />
      </KLVListRow>
      <KLVListRow style={styles.photos}>
        <Text style={styles.title}>图片描述</Text>
        <ImageChooserView files={this.state.files} onChange={files => this.setState({ files })} />
      </KLVListRow>
    </FormPage>
  );

  /**
   * The form appears through Loaded, which passes the fetched areas to renderForm. An answer
   * without data gives an empty list, so there is nothing to choose, but the form can still be
   * drawn.
   */
  render() {
    return (
      <Loaded
        followsWrites={false}
        fetchData={async () => (await getDisinfectionSterilizationAreaDict()).data ?? []}
        render={this.renderForm}
      />
    );
  }
}

/**
 * The wrapper supplies the write property that send hands to sendForm, so the class is not
 * exported by itself.
 */
export const DisinfectionNewPage = writingPage(DisinfectionNewView, { title: '消杀信息' });

/**
 * Declared after the class that uses it, which works because the styles are read only when the
 * form is drawn.
 */
const styles = StyleSheet.create({
  photos: { padding: AppTheme.pageMargin, gap: 8 },
  title: { fontSize: 16, lineHeight: 23, color: AppTheme.textColor },
});
