import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { PickedFile } from '@/api/attachment';
import { commitGarageInfo, type GarageProps, getGarageInfo, updateGarageInfo } from '@/api/plan';
import { SmallButton } from '@/bills/list/SmallButton';
import { PHOTO_FIELDS } from '@/core/ownFields';
import type { AttachmentRef, Id } from '@/core/types';
import { EditForm } from '@/forms/EditForm';
import { FormPage } from '@/forms/FormPage';
import { leaveForm } from '@/forms/LeaveGuard';
import { OwnChanges } from '@/forms/OwnChanges';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { BarItems } from '@/ui/bars/BarItems';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { PlainInput } from '@/ui/inputs/PlainInput';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { pickPhoto } from '../pickPhoto';
import { uploadFirst } from '../uploadFirst';
import { GarageDrawing } from './GarageDrawing';
import type { GarageRecord } from './GarageRecord';

type Process = GarageProps['constructionProcess'][number];

interface Row extends Process {
  /** Tells the rows apart while they are edited. */
  inputId: number;
}

interface State {
  files: (PickedFile | AttachmentRef)[];
  rows: Row[];
}

const LONGEST = 15;
const FIELDS = [
  ['name', '请输入车库区域'],
  ['description', '请输入施工状态'],
] as const;

const EMPTY: Process = { name: '', description: '' };

/** A form always begins with a row to fill in. */
const toState = ({ files, constructionProcess }: GarageRecord): State => ({
  files: files ?? [],
  rows: (constructionProcess?.length ? constructionProcess : [EMPTY]).map(
    ({ name, description }, inputId) => ({ name: name ?? '', description: description ?? '', inputId }),
  ),
});

const toProps = ({ rows }: State, files: AttachmentRef[]): GarageProps => ({
  files,
  constructionProcess: rows.map(({ name, description }) => ({ name, description })),
});

const readProps = (record: GarageRecord) => toProps(toState(record), record.files ?? []);

class GarageEditView extends Component<WritingPageProps<{ projectId: Id; garageInfo: GarageRecord }>, State> {
  private form = this.openForm();
  private own = new OwnChanges(
    toProps(this.form.start, this.form.start.files as AttachmentRef[]),
    toProps(this.form.state, this.form.state.files as AttachmentRef[]),
  );
  state = this.form.state;

  private openForm() {
    const { projectId, garageInfo } = this.props.route.params;
    return new EditForm(toState(garageInfo), 'GarageEditPage', projectId);
  }

  componentDidMount() {
    this.props.navigation.setOptions({
      headerRight: () => (
        <BarItems>
          <BarItems.RightBarItem text="保存" onPress={this.save} />
        </BarItems>
      ),
    });
  }

  private send = async () => {
    const { projectId } = this.props.route.params;
    const { attempt } = this.form;
    const props = toProps(this.state, await uploadFirst(this.state.files, projectId));
    const { data: known } = await getGarageInfo({ projectId });
    // Without the answer to his first try the record can be the user's own.
    if (!known?.id || attempt.openTry)
      return attempt.send(props, {
        create: (content, key) => commitGarageInfo({ projectId, props: content }, key),
        listNewest: async () => {
          const { data } = await getGarageInfo({ projectId });
          return { data: data ? [data] : [] };
        },
        own: [{ files: PHOTO_FIELDS, constructionProcess: ['name', 'description'] }],
        isAnonymous: true,
        change: ({ id }, content) => updateGarageInfo({ projectId, garageId: id, props: content }),
      });
    const newest = await this.own.over(props, async () => readProps(known));
    return updateGarageInfo({ projectId, garageId: known.id, props: newest });
  };

  private save = () => {
    const { navigation, write } = this.props;
    write({ send: this.send, failure: '保存失败', onDone: () => leaveForm(navigation) });
  };

  private changeDrawing = async () => {
    const photo = await pickPhoto();
    if (photo) this.setState({ files: [photo] });
  };

  private edit(inputId: number, change: Partial<Process>) {
    this.setState(({ rows }) => ({
      rows: rows.map(row => (row.inputId === inputId ? { ...row, ...change } : row)),
    }));
  }

  private addRow = () =>
    this.setState(({ rows }) => {
      const inputId = Math.max(-1, ...rows.map(row => row.inputId)) + 1;
      return { rows: [...rows, { ...EMPTY, inputId }] };
    });

  private remove(inputId: number) {
    this.setState(({ rows }) => ({ rows: rows.filter(row => row.inputId !== inputId) }));
  }

  private renderRow = (row: Row, index: number) => (
    <View key={row.inputId} style={styles.row}>
      {FIELDS.map(([field, placeholder]) => (
        <PlainInput
          key={field}
          value={row[field]}
          accessibilityLabel={`${placeholder}${index + 1}`}
          placeholder={placeholder}
          maxLength={LONGEST}
          style={styles.input}
          onChangeText={text => this.edit(row.inputId, { [field]: text })}
        />
      ))}
      <SmallButton
        icon="icon_delete"
        label={`删除进展${index + 1}`}
        onPress={() => this.remove(row.inputId)}
      />
    </View>
  );

  render() {
    const { files, rows } = this.state;
    return (
      <FormPage hasInput={this.state !== this.form.start} keep={() => this.form.keep(this.state)}>
        <KLVListRow style={styles.drawing}>
          <Pressable role="button" accessibilityLabel="选择车库图纸" onPress={this.changeDrawing}>
            <GarageDrawing file={files[0]} hint="点击添加车库图纸" />
          </Pressable>
        </KLVListRow>
        <KLVListRow style={styles.process}>
          <Text style={styles.title}>施工进展</Text>
          {rows.map(this.renderRow)}
          <ButtonView type="outline" text="添加进展" onClick={this.addRow} />
        </KLVListRow>
      </FormPage>
    );
  }
}

/** The garage's drawing and the state of its parts. */
export const GarageEditPage = writingPage(GarageEditView, { title: '车库填报' });

const styles = StyleSheet.create({
  drawing: { padding: AppTheme.pageMargin },
  process: { padding: AppTheme.pageMargin, gap: 10 },
  title: { fontSize: 16, lineHeight: 23, fontWeight: 'bold', color: AppTheme.textColor },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  input: {
    flex: 1,
    height: AppTheme.touchSize,
    paddingHorizontal: 10,
    fontSize: 15,
    borderRadius: AppTheme.buttonRadius,
    backgroundColor: AppTheme.pageColor,
  },
});
