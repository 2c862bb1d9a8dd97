/*
 * Edits the drawing of a stage's garage and the progress of its areas, and saves both. The save
 * button in the header hands send to the write prop; send uploads the files, reads the record
 * again and then either goes through the form's attempt or lays the user's changes over what the
 * server has now. For that comparison a state is flattened into words: one entry for the drawing
 * and one for each area.
 */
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

/**
 * The inputId exists only in the form; toProcess takes it off before rows are compared or sent.
 */
interface Row extends Process {
  /** Tells the rows apart while they are edited. */
  inputId: number;
}

/**
 * The form shows only the first file, but the whole list is kept so that the others survive a
 * save. A file just picked stands here as it is until send uploads it.
 */
interface State {
  files: (PickedFile | AttachmentRef)[];
  rows: Row[];
}

const LONGEST = 15;
/**
 * The const assertion keeps the field names literal, so that row[field] is typed. Each text serves
 * as placeholder and, with the row's number, as accessibility label.
 */
const FIELDS = [
  ['name', '请输入车库区域'],
  ['description', '请输入施工状态'],
] as const;

const EMPTY: Process = { name: '', description: '' };

/** A form always begins with a row to fill in. */
const toState = ({ files, constructionProcess }: GarageRecord): State => ({
  files: files ?? [],
  rows: (constructionProcess?.length ? constructionProcess : [EMPTY]).map((part, inputId) => ({
    ...part,
    inputId,
  })),
});

const toProcess = ({ rows }: State): Process[] => rows.map(({ inputId: _, ...part }) => part);

type Words = Record<string, Process | Id | undefined>;

/**
 * What the form shows: of several drawings the first. Each area is a field of its own, since two people can be at
 * different ones.
 */
const toWords = (state: State): Words => {
  const parts = toProcess(state);
  const nameOf = ({ name }: Process, index: number) =>
    `${name}#${parts.slice(0, index).filter(part => part.name === name).length}`;
  const areas = parts.map((part, index) => [nameOf(part, index), part]);
  return { drawing: state.files[0]?.objectId, ...Object.fromEntries(areas) };
};

class GarageEditView extends Component<WritingPageProps<{ projectId: Id; garageInfo: GarageRecord }>, State> {
  /**
   * Has to stay the first field: own, words and state below all read this.form while the instance
   * is being built.
   */
  private form = this.openForm();
  private own = new OwnChanges(toWords(this.form.start), toWords(this.form.state));
  /** What was here at first or at the last try: areas that have gone since were deleted by the user. */
  private words = { ...toWords(this.form.start), ...toWords(this.form.state) };
  state = this.form.state;

  private openForm() {
    const { projectId, garageInfo } = this.props.route.params;
    return new EditForm(toState(garageInfo), 'GarageEditPage', projectId);
  }

  /**
   * Setting the button once is enough, since save and send read the state when they run.
   */
  componentDidMount() {
    this.props.navigation.setOptions({
      headerRight: () => (
        <BarItems>
          <BarItems.RightBarItem text="保存" onPress={this.save} />
        </BarItems>
      ),
    });
  }

  /**
   * The upload comes before the record is read, so that the merge starts from an answer that is
   * not older than the upload.
   */
  private send = async () => {
    const { projectId } = this.props.route.params;
    const { attempt } = this.form;
    const props = {
      files: await uploadFirst(this.state.files, projectId),
      constructionProcess: toProcess(this.state),
    };
    const { data: known } = await getGarageInfo({ projectId });
    // Without the answer to his first try the record can be the user's own.
    if (!known?.id || attempt.openTry)
      return attempt.send(props, {
        // The server holds one record for a stage, so listNewest below wraps it in a list of one,
        // or gives an empty list if there is none.
        create: (content, key) => commitGarageInfo({ projectId, props: content }, key),
        listNewest: async () => {
          const { data } = await getGarageInfo({ projectId });
          return { data: data ? [data] : [] };
        },
        own: [{ files: PHOTO_FIELDS, constructionProcess: ['name', 'description'] }],
        isAnonymous: true,
        change: ({ id }, content) => updateGarageInfo({ projectId, garageId: id, props: content }),
      });
    const mine = toWords(this.state);
    // Joining the current names with the earlier ones keeps a removed area as a name without a
    // value. With A#0 and B#0 before and only A#0 now, B#0 becomes undefined, which tells a
    // deletion from an area the user never had.
    const names = Object.keys({ ...mine, ...this.words });
    // Stored before the update is sent, so that a second try after a failure still knows the
    // deleted names.
    this.words = Object.fromEntries(names.map(name => [name, mine[name]]));
    // The server's record takes the same way through toState and toWords, so both sides use the
    // same keys. Names that come back without a value are dropped by the flatMap below.
    const { drawing, ...areas } = await this.own.over(this.words, async () => toWords(toState(known)));
    // In the order of this form; what others have added comes last.
    const constructionProcess = Object.keys({ ...mine, ...areas }).flatMap(
      name => (areas[name] as Process) ?? [],
    );
    const drawings = known.files ?? [];
    // The words carry only an objectId, so the file itself is looked up among the server's
    // drawings and those just uploaded.
    const shown = [...drawings, ...props.files].find(({ objectId }) => objectId === drawing);
    // Only the first place is replaced: with a and b on the server and c chosen, c and b are sent.
    // Without a match the server's list goes back unchanged.
    const files = shown ? [shown, ...drawings.slice(1)] : drawings;
    return updateGarageInfo({ projectId, garageId: known.id, props: { files, constructionProcess } });
  };

  private save = () => {
    const { navigation, write } = this.props;
    write({ send: this.send, failure: '保存失败', onDone: () => leaveForm(navigation) });
  };

  /**
   * A cancelled choice gives undefined and leaves the state alone. The new photo takes the first
   * place, also in an empty list, and later files stay.
   */
  private changeDrawing = async () => {
    const photo = await pickPhoto();
    if (photo) this.setState(({ files }) => ({ files: [photo, ...files.slice(1)] }));
  };

  /**
   * Rows are found by inputId, not by position, so the handler of an input stays right when rows
   * above it are removed.
   */
  private edit(inputId: number, change: Partial<Process>) {
    this.setState(({ rows }) => ({
      rows: rows.map(row => (row.inputId === inputId ? { ...row, ...change } : row)),
    }));
  }

  private addRow = () =>
    this.setState(({ rows }) => {
      // One more than the highest id in use: 0 and 2 give 3. The -1 makes the first id 0 when all
      // rows have been removed.
      const inputId = Math.max(-1, ...rows.map(row => row.inputId)) + 1;
      return { rows: [...rows, { ...EMPTY, inputId }] };
    });

  private remove(inputId: number) {
    this.setState(({ rows }) => ({ rows: rows.filter(row => row.inputId !== inputId) }));
  }

  /**
   * With inputId as key, the inputs of the remaining rows stay mounted when another row goes. The
   * index serves only for the labels, which count from 1.
   */
  private renderRow = (row: Row, index: number) => (
    <View key={row.inputId} style={styles.row}>
      {FIELDS.map(([field, placeholder]) => (
        <PlainInput
          key={field}
          value={row[field] ?? ''}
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

  /**
   * hasInput compares by identity. setState makes a new object, so text that was typed and deleted
   * again still counts as input.
   */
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
