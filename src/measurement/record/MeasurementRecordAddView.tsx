/*
 * Holds the form for one measurement item: values and photos in state, and a draft of them on the
 * device. A pad key or typed text goes through `press` or `write` into `change`, which sets the
 * state and then stores or drops the draft. `advance` walks from field to field and, when none is
 * left, ends in `finish`, which hands the judged record to `onNext`, or to `onSave` for the last
 * item. What the form opened with (`saved`, `start`) stays the yardstick for what counts as
 * changed.
 */
import { Component, createRef } from 'react';
import { Keyboard, ScrollView, StyleSheet, Text, View } from 'react-native';
import type { PickedFile } from '@/api/attachment';
import type { MeasurementItemDetail } from '@/api/measurement';
import { nameForm } from '@/core/keptInputs';
import { expectLostPhoto } from '@/core/lostPhotos';
import type { MeasurementItemRecord } from '@/core/measurementTypes';
import type { NamedInput } from '@/core/openInput';
import { askToLeave } from '@/forms/askToLeave';
import { FormFooter } from '@/forms/FormFooter';
import { LeaveGuard } from '@/forms/LeaveGuard';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { measurementDrafts } from '@/offline/bills/measurementDrafts';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { ImageChooserView } from '@/ui/pictures/ImageChooserView';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { isBoolean, isSet, TYPES } from '../judge/measurementJudge';
import { ItemHead } from './ItemHead';
import { MeasurementRecordInput } from './MeasurementRecordInput';
import { draftOwnerOf, isUnsaved } from './measurementRecordActions';
import { NumberPad, pressKey } from './NumberPad';
import {
  emptyRow,
  type Field,
  hasDesignValue,
  isSameField,
  isSameSheet,
  judgeSheet,
  listFields,
  openSheet,
  type PointSheet,
  readField,
  writeField,
} from './pointSheet';

interface Props {
  item: MeasurementItemDetail;
  record: MeasurementItemRecord;
  /** Nothing follows this item. */
  isLast: boolean;
  onSave(record: MeasurementItemRecord): void;
  onNext(record: MeasurementItemRecord): void;
}

interface State {
  sheet: PointSheet;
  files: PickedFile[];
  /** Where the keys write. */
  active: Field;
  /** What stood there when the user came to it; his first digit replaces it. */
  old: string;
}

/** How far above a point the page stops when it scrolls there. */
const ROOM_ABOVE = 90;

/** Measures one item. Every change is kept on this device until the item is saved. */
export class MeasurementRecordAddView extends Component<Props, State> {
  /**
   * Initialisers run from top to bottom, and `open` reads `saved`, `start`, `owner` and `name`, so
   * these must stand above `state`. They take the props once, at construction: new props alone
   * leave them as they are, so another item needs a new instance.
   */
  private saved = (this.props.record.files ?? []) as PickedFile[];
  private start = openSheet(this.props.item, this.props.record);
  private owner = draftOwnerOf(this.props.record);
  private name = nameForm('MeasurementRecordAddPage', this.owner, this.props.record.itemId);
  state: State = this.open();
  private scroll = createRef<ScrollView>();
  private pointsTop = 0;
  private rowTops: number[] = [];
  private isGone = false;

  componentDidMount() {
    // It was saved after all, and only the answer got lost.
    if (!this.hasChanged) measurementDrafts.drop(this.owner, this.props.record.itemId);
  }

  componentWillUnmount() {
    this.isGone = true;
  }

  /**
   * Prefers the draft to the record. It starts in the first empty field, else in the last whose
   * text differs from the opening sheet, else in row 0, position 0. With opening rows 603 and 601,
   * a draft of 603 and 605 and no field empty, it starts in the second row.
   */
  private open(): State {
    const { item, record } = this.props;
    const draft = measurementDrafts.read(this.owner, record.itemId);
    // The draft has all but a photo that was taken while the app ended.
    expectLostPhoto(this.name);
    if (draft) Toast.info('已恢复上次未保存的数据', 2);
    const sheet = draft ? { design: draft.design, rows: draft.rows } : this.start;
    const fields = listFields(item, sheet);
    const isTyped = ({ row, position }: Field) =>
      sheet.rows[row]?.[position] !== this.start.rows[row]?.[position];
    // Whoever measures an item again begins with its points: the design value stays what it is.
    const active = fields.find(field => readField(sheet, field) === '') ??
      fields.findLast(isTyped) ?? { row: 0, position: 0 };
    const files = (draft?.files as PickedFile[]) ?? this.saved;
    return { sheet, files, active, old: readField(sheet, active) };
  }

  /**
   * Files are compared by object identity and without regard to order: an equal copy of a saved
   * file still counts as a change.
   */
  private get hasChanged(): boolean {
    const { sheet, files } = this.state;
    const isSameFiles = files.length === this.saved.length && files.every(file => this.saved.includes(file));
    return !isSameFiles || !isSameSheet(sheet, this.start);
  }

  /**
   * The draft is settled in the callback of `setState`, because `hasChanged` reads `this.state`,
   * which is sure to hold the change only then. Putting the opening values back by hand therefore
   * drops the draft again.
   */
  private change(changes: Partial<State>) {
    this.setState(changes as State, () => {
      const { sheet, files } = this.state;
      const { itemId } = this.props.record;
      if (this.hasChanged) measurementDrafts.write(this.owner, itemId, { ...sheet, files });
      else measurementDrafts.drop(this.owner, itemId);
    });
  }

  private write = (field: Field, text: string) =>
    this.change({ sheet: writeField(this.state.sheet, field, text), old: '' });

  /**
   * `old` is the tail that the next digit replaces. On coming to a field with 603 it is 603 too:
   * pressing 6 gives 6 and empties `old`, and pressing 0 then gives 60.
   */
  private press = (key: string) => {
    const { sheet, active, old: replaced } = this.state;
    const { text, old } = pressKey({ text: readField(sheet, active), old: replaced }, key);
    this.change({ sheet: writeField(sheet, active, text), old });
  };

  /**
   * Rows count from 0, so with three rows the new one is row 3. `enter` uses the updater form of
   * `setState`, so it reads the sheet with the new row in it even while `this.state` is still the
   * old one.
   */
  private addPoint = () => {
    const { sheet } = this.state;
    const active = { row: sheet.rows.length, position: 0 };
    this.change({ sheet: { ...sheet, rows: [...sheet.rows, emptyRow(this.props.item)] } });
    this.go(active);
  };

  /** A touch on the field that he is writing in changes nothing. */
  private enter = (field: Field) =>
    this.setState(({ sheet, active }) =>
      isSameField(field, active) ? null : { active: field, old: readField(sheet, field) },
    );

  private go = (active: Field) => {
    this.enter(active);
    const top = this.pointsTop + (this.rowTops[active.row] ?? 0);
    this.scroll.current?.scrollTo({ y: Math.max(0, top - ROOM_ABOVE), animated: true });
  };

  /** The field after this one, or one that was left out; none when everything is measured. */
  private findNext(): Field | undefined {
    // The field after the active one comes first. At the end of the list, an empty field is sought
    // from the start only while the result is null; once the item is judged, empty fields are left
    // alone. If `active` is not in the list, `findIndex` gives -1 and the first field follows.
    const { sheet, active } = this.state;
    const { item, record } = this.props;
    const fields = listFields(item, sheet);
    const following = fields[fields.findIndex(field => isSameField(field, active)) + 1];
    if (following || judgeSheet(item, sheet, record).isOk !== null) return following;
    return fields.find(field => readField(sheet, field) === '');
  }

  private advance = () => {
    const field = this.findNext();
    if (field) this.go(field);
    else this.finish();
  };

  private finish = () => (this.props.isLast ? this.save() : this.goNext());

  save = () => this.send(this.props.onSave);
  goNext = () => this.send(this.props.onNext);

  private send(onRecord: Props['onSave']) {
    Keyboard.dismiss();
    const record = this.getRecord();
    if (record) onRecord(record);
  }

  /** The item as it is to be saved; nothing, and a notice, when it cannot be. */
  private getRecord(): MeasurementItemRecord | null {
    const { item, record } = this.props;
    const { sheet, files } = this.state;
    if (!TYPES[item.judgeType.code]) {
      Toast.info(`标准数据错误!\nid:${item.id},\nname:${item.name}`, 2);
      return null;
    }
    const measured = judgeSheet(item, sheet, record);
    // A null result is refused only while a design value that the item needs is missing. With the
    // design value set, unfinished points do not stop the saving.
    if (measured.isOk === null && hasDesignValue(item) && !isSet(sheet.design)) {
      Toast.info('请先填写设计值');
      return null;
    }
    return { ...record, ...measured, files, standard: item.standard };
  }

  private ask = (leave: () => void) =>
    askToLeave(() => {
      measurementDrafts.drop(this.owner, this.props.record.itemId);
      measurementDrafts.forgetPhotos(this.state.files, this.saved);
      leave();
    });

  /** For the photo with which the app may end. Whoever has saved the item and gone on has left nothing here. */
  private keep = (): NamedInput | undefined =>
    this.hasChanged && !isUnsaved(this.props.record) ? undefined : [this.name, {}];

  /**
   * The new list goes into the state and the draft first, and what `keepPhotos` returns replaces
   * it later; if that fails, the picked files stay. The late result is taken only while the view
   * is mounted and `files` is still this very array, or it would overwrite a newer choice.
   */
  private onPhotos = async (files: PickedFile[]) => {
    measurementDrafts.forgetPhotos(this.state.files, [...files, ...this.saved]);
    this.change({ files });
    const kept = await measurementDrafts.keepPhotos(files).catch(() => files);
    if (!this.isGone && this.state.files === files) this.change({ files: kept });
  };

  /**
   * A boolean item is chosen, not typed, so one button stands in place of the pad. The label asks
   * `findNext`, as `advance` does, so that it names what the key will do.
   */
  private renderKeys() {
    const { item, isLast } = this.props;
    const endLabel = isLast ? '保存' : '下一项';
    if (isBoolean(item.judgeType.code)) {
      return (
        <FormFooter>
          <ActionButton text={endLabel} onPress={this.finish} />
        </FormFooter>
      );
    }
    return (
      <NumberPad onKey={this.press} nextLabel={this.findNext() ? '下一点' : endLabel} onNext={this.advance} />
    );
  }

  render() {
    const { item, record, isLast } = this.props;
    const { sheet, files, active } = this.state;
    // True when the button at the foot already saves: on the last item, if it is boolean or no
    // field is left to go to. The quiet button would then do the same thing twice.
    const isSavedBelow = isLast && (isBoolean(item.judgeType.code) || !this.findNext());
    return (
      <View style={styles.page}>
        <LeaveGuard hasInput={this.hasChanged} ask={this.ask} keep={this.keep} />
        <ItemHead item={item} isOk={judgeSheet(item, sheet, record).isOk} />
        <ScrollView ref={this.scroll} keyboardShouldPersistTaps="handled" contentContainerStyle={styles.rows}>
          <View
            onLayout={({ nativeEvent }) => {
              this.pointsTop = nativeEvent.layout.y;
            }}
          >
            <MeasurementRecordInput
              item={item}
              sheet={sheet}
              active={active}
              onChange={this.write}
              onFocus={this.enter}
              onNext={this.advance}
              onAdd={this.addPoint}
              onRowLayout={(row, top) => {
                this.rowTops[row] = top;
              }}
            />
          </View>
          <KLVListRow>
            <Text style={styles.photosTitle}>现场照片</Text>
            <ImageChooserView style={styles.photos} files={files} onChange={this.onPhotos} />
          </KLVListRow>
          {!isSavedBelow && <ButtonView type="quiet" text="保存" style={styles.save} onClick={this.save} />}
        </ScrollView>
        {this.renderKeys()}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  rows: { paddingBottom: 16 },
  photosTitle: {
    paddingTop: 12,
    paddingHorizontal: AppTheme.pageMargin,
    fontSize: 15,
    color: AppTheme.secondTextColor,
  },
  photos: { padding: AppTheme.pageMargin },
  save: {
    marginTop: 12,
    marginHorizontal: AppTheme.pageMargin,
  },
});
