/*
 * Edits the place of a form, or creates new forms in a segment, one after another if wanted. The
 * route decides which: with an item the page edits it, without one it needs a segment. EditForm
 * holds the starting texts and the attempt at sending, while the state holds what is typed. Both
 * save buttons go through save, which checks the input and hands `send` to the page's `write`;
 * what follows a success is the only difference between them.
 */
import { Component } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { describeSuccess } from '@/bills/describeSuccess';
import type { Id } from '@/core/billTypes';
import { type InspectionForm, PLACE_FIELDS } from '@/core/inspectionFormTypes';
import { storage } from '@/core/storage';
import type { Segment } from '@/core/types';
import { askToLeave } from '@/forms/askToLeave';
import { EditForm } from '@/forms/EditForm';
import { FormPage } from '@/forms/FormPage';
import { leaveForm } from '@/forms/LeaveGuard';
import { refuse } from '@/forms/refuse';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme, readable } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import {
  addInspectionForm,
  deleteInspectionForm,
  editInspectionForm,
  getInspectionFormDetail,
  getInspectionForms,
  isKeptForOffline,
} from '@/services/inspectionFormService';
import { isInspectionFormCheckDelete } from '@/services/rights';
import { BarItems } from '@/ui/bars/BarItems';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { InputListRow } from '@/ui/rows/InputListRow';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { type CheckPosition, findMissing } from './checkPosition';

/**
 * Longest text for each of the two fields, in characters.
 */
const LONGEST = 20;
const DELETE_QUESTION = '此操作将清空所有已记录的停止点见证点单据，确定删除吗？';

/** The form to edit, or the segment for a new one. */
interface Params {
  item?: InspectionForm;
  segment?: Segment;
}

interface State extends CheckPosition {
  /** How many positions were saved before this one. */
  saved: number;
}

/**
 * A missing form or field becomes an empty text, so the inputs and the comparison with the start
 * never meet undefined.
 */
const toPosition = (form?: InspectionForm): CheckPosition => ({
  building: form?.building ?? '',
  position: form?.position ?? '',
});

/** Where the next form is to be checked. */
class InspectionFormNewView extends Component<WritingPageProps<Params>, State> {
  private form = new EditForm<CheckPosition>(
    toPosition(this.props.route.params.item),
    'InspectionFormNewPage',
    this.props.route.params.item?.id ?? '',
    this.props.route.params.segment?.id ?? '',
  );
  /**
   * Has to stand below `form`, because class fields are set from top to bottom. The inputs begin
   * with `form.state`, whereas changes are measured against `form.start`.
   */
  state: State = { ...this.form.state, saved: 0 };

  /**
   * The button needs this instance's `write` and route item, which the options given to
   * writingPage do not have.
   */
  componentDidMount() {
    this.props.navigation.setOptions({ headerRight: this.renderDelete });
  }

  private leave = () => leaveForm(this.props.navigation);

  /**
   * `saved` is left out on purpose: after startNext both texts equal the start again, and the page
   * has no input to ask about.
   */
  private get hasChanged(): boolean {
    const { building, position } = this.state;
    const { start } = this.form;
    return building !== start.building || position !== start.position;
  }

  /** Somebody else may have corrected the other text. */
  private async edit(id: Id, position: CheckPosition): Promise<unknown> {
    const project = storage.loadProject();
    // When the detail comes back without data, the texts from the opening of the page stand in for
    // the newest ones.
    const readNewest = async () => {
      const newest = (await getInspectionFormDetail(project, id))?.data;
      return newest ? toPosition(newest) : this.form.start;
    };
    // What is sent is the result of `own.over`, not the typed texts as they are.
    return editInspectionForm(project, id, await this.form.own.over(position, readNewest));
  }

  private send(position: CheckPosition): Promise<unknown> {
    const { item, segment } = this.props.route.params;
    if (item) return this.edit(item.id, position);
    const project = storage.loadProject();
    // Whoever opens the page without an item must pass a segment; the cast relies on it.
    const { id: segmentId, name: segmentName } = segment as Segment;
    const body = { segmentId, segmentName, ...position };
    // The attempt belongs to the form and not to one press, so saving again after a failure goes
    // through the same one. It gets what it may need for that: create adds the form, listNewest
    // reads the forms of the segment, and change writes the typed position to a form by its id.
    return this.form.attempt.send(body, {
      create: (content, ...repeat) => addInspectionForm(project, content, ...repeat),
      listNewest: () => getInspectionForms(project, segmentId),
      own: PLACE_FIELDS,
      isAnonymous: true,
      change: ({ id = '' }) => editInspectionForm(project, id, position),
    });
  }

  private save = (onSaved: () => void) => {
    const { building, position } = this.state;
    Keyboard.dismiss();
    // A missing text ends the save here, before anything is sent, and onSaved does not run.
    const fault = findMissing(this.state);
    if (fault) return refuse(fault);
    const onDone = () => {
      Toast.info(describeSuccess('保存成功'), 1.5);
      onSaved();
    };
    // Both texts were taken at the press, so typing on while it is being sent does not alter what
    // goes out.
    const send = () => this.send({ building, position });
    const worksOffline = () => isKeptForOffline(storage.loadProject(), this.props.route.params.item?.id);
    this.props.write({ send, failure: '保存失败', worksOffline, onDone });
  };

  /**
   * One update puts the starting texts back and raises `saved`. After the first save the key of
   * the rows goes from 0 to 1, so React mounts new rows instead of keeping those with the old
   * text.
   */
  private startNext = () => this.setState(({ saved }) => ({ ...this.form.start, saved: saved + 1 }));

  private askToDelete = ({ id }: InspectionForm) => {
    const onDone = () => {
      Toast.info('删除成功', 1.5);
      this.leave();
    };
    // Runs only once the question is answered with the delete button. Unlike save, it gives
    // `write` no worksOffline.
    const send = () => deleteInspectionForm(storage.loadProject(), id);
    const onPress = () => this.props.write({ send, failure: '删除失败', onDone });
    ActionModal.alertConfirm(DELETE_QUESTION, '', { text: '取消' }, { text: '删除', onPress });
  };

  private renderDelete = () => {
    const { item } = this.props.route.params;
    // A new form has nothing to delete yet, and an existing one needs the right for it.
    if (!item || !isInspectionFormCheckDelete()) return null;
    return (
      <BarItems>
        <BarItems.RightBarItem text="删除" textStyle={styles.delete} onPress={() => this.askToDelete(item)} />
      </BarItems>
    );
  };

  render() {
    const { building, position, saved } = this.state;
    return (
      <FormPage
        hasInput={this.hasChanged}
        ask={leave => askToLeave(leave, '退出')}
        keep={() => this.form.keep({ building, position })}
      >
        {/* The rows keep what was typed; the next position begins with new ones. */}
        <KLVListRow key={saved}>
          <InputListRow
            autoFocus
            title="单体"
            placeholder="必填项"
            maxLength={LONGEST}
            content={building}
            bottomSeparator="indent"
            onChangeText={text => this.setState({ building: text })}
          />
          <InputListRow
            title="部位"
            placeholder="必填项"
            maxLength={LONGEST}
            content={position}
            bottomSeparator="none"
            onChangeText={text => this.setState({ position: text })}
          />
        </KLVListRow>
        <ButtonView text="保存" style={styles.button} onClick={() => this.save(this.leave)} />
        {!this.props.route.params.item && (
          <ButtonView
            type="outline"
            text="保存并继续新建"
            style={styles.button}
            onClick={() => this.save(this.startNext)}
          />
        )}
      </FormPage>
    );
  }
}

/**
 * The swipe back is turned off so that leaving goes through the page's own question.
 */
export const InspectionFormNewPage = writingPage(InspectionFormNewView, ({ route }) => ({
  title: route.params.item ? '编辑检查部位' : '新建检查部位',
  gestureEnabled: false,
}));

const styles = StyleSheet.create({
  button: { marginTop: 16, marginHorizontal: AppTheme.pageMargin },
  delete: { color: readable(AppTheme.todoColor) },
});
