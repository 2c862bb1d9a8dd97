/*
 * Takes a building and a position and saves them, either as a new form under a segment or as a
 * change to an existing form. The route decides which: with `item` the page edits, with only
 * `segment` it adds. What is typed lives in the state and goes through `save` to the connected
 * thunks, which call back once the write is done. The callback then either closes the page or
 * empties it for the next entry, so a failed write leaves the typed text where it is.
 */
import { Component } from 'react';
import { Keyboard, ScrollView, StyleSheet } from 'react-native';
import { connect } from 'react-redux';
import { Attempt } from '@/bills/Attempt';
import { isWriting } from '@/bills/oneWrite';
import { takeBack } from '@/bills/takeBack';
import type { InspectionForm } from '@/core/inspectionFormTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Segment } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { isInspectionFormCheckDelete } from '@/services/rights';
import { ActionModal } from '@/ui/ActionModal';
import { BarItems } from '@/ui/BarItems';
import { ButtonView } from '@/ui/ButtonView';
import { InputListRow } from '@/ui/InputListRow';
import { KLVListRow } from '@/ui/KLVListRow';
import { addData, type CheckPosition, deleteData, editData } from './checkPosition';
import { confirmLeave } from './confirmLeave';

const LONGEST = 20;
const DELETE_QUESTION = '此操作将清空所有已记录的停止点见证点单据，确定删除吗？';

interface Props {
  navigation: Navigation;
  /** The form to edit, or the segment for a new one. */
  route: { name: string; params: { item?: InspectionForm; segment?: Segment } };
  addData(...position: Parameters<typeof addData>): void;
  editData(...position: Parameters<typeof editData>): void;
  deleteData(...position: Parameters<typeof deleteData>): void;
}

interface State extends CheckPosition {
  /** How many positions were saved before this one. */
  saved: number;
}

/** Where the next form is to be checked. */
class InspectionFormNewView extends Component<Props, State> {
  /**
   * Read once, when the view is built; undefined means a new form. It has to stand before `state`,
   * whose initial values are taken from it.
   */
  private form = this.props.route.params.item;
  state: State = { building: this.form?.building ?? '', position: this.form?.position ?? '', saved: 0 };
  /**
   * Kept over repeated presses of save, so that a second try for the same new form asks the same
   * object for its key. Only `startNext` replaces it. Editing doesn't use it.
   */
  private attempt = new Attempt();
  private stopBack: (() => void) | null = null;

  componentDidMount() {
    const { navigation, route } = this.props;
    this.stopBack = takeBack(navigation, route.name, this.goBack);
    navigation.setOptions({ headerRight: this.renderDelete });
  }

  componentWillUnmount() {
    this.stopBack?.();
  }

  private leave = () => storage.goBack(this.props.navigation);

  /**
   * Does nothing while a write is running, since its callback may still leave or clear the page.
   * Otherwise it asks only if something differs from the start: with 'A' stored and 'A2' typed it
   * asks, and typed back to 'A' it leaves at once. A new form is compared with empty strings, so
   * after `startNext` the entries already saved raise no question.
   */
  private goBack = () => {
    if (isWriting()) return;
    Keyboard.dismiss();
    const { building, position } = this.state;
    const { building: oldBuilding = '', position: oldPosition = '' } = this.form ?? {};
    if (building === oldBuilding && position === oldPosition) this.leave();
    else confirmLeave(this.leave);
  };

  private save = (onSaved: () => void) => {
    // `writes` holds the connected props. The imported functions of the same names would only
    // build a thunk and dispatch nothing.
    const { route, ...writes } = this.props;
    const { building, position } = this.state;
    const { segment } = route.params;
    Keyboard.dismiss();
    if (this.form) return writes.editData(this.form.id, { building, position }, onSaved);
    // A new form takes its segment id and name from here; without a segment nothing is sent.
    if (!segment) return;
    const { id: segmentId, name: segmentName } = segment;
    writes.addData({ segmentId, segmentName, building, position }, this.attempt, onSaved);
  };

  /**
   * Runs only after a successful save. The new `Attempt` separates the next form from the one just
   * stored, and the raised `saved` changes the key of the rows, say from 0 to 1, so they are
   * mounted afresh and the first input takes the focus again.
   */
  private startNext = () => {
    this.attempt = new Attempt();
    this.setState(({ saved }) => ({ building: '', position: '', saved: saved + 1 }));
  };

  private delete = () => {
    const { form } = this;
    if (!form) return;
    // The page is left only when the deletion has succeeded; after a failure the form stays open.
    const onPress = () => this.props.deleteData(form.id, this.leave);
    ActionModal.alertConfirm(DELETE_QUESTION, '', { text: '取消' }, { text: '删除', onPress });
  };

  /**
   * Given to the header once, on mounting, but the right is checked whenever the header draws it.
   * A new form has nothing to delete and gets no button.
   */
  private renderDelete = () =>
    this.form &&
    isInspectionFormCheckDelete() && (
      <BarItems>
        <BarItems.RightBarItem text="删除" textStyle={styles.delete} onPress={this.delete} />
      </BarItems>
    );

  render() {
    const { building, position, saved } = this.state;
    return (
      <ScrollView automaticallyAdjustKeyboardInsets keyboardShouldPersistTaps="handled" style={styles.page}>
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
        {!this.form && (
          <ButtonView
            type="outline"
            text="保存并继续新建"
            style={styles.button}
            onClick={() => this.save(this.startNext)}
          />
        )}
      </ScrollView>
    );
  }
}

export const InspectionFormNewPage = Object.assign(
  connect(null, { addData, editData, deleteData })(InspectionFormNewView),
  {
    // The swipe back is turned off because it would close the page without passing through
    // `goBack` and its question about unsaved text.
    navigationOptions: ({ route }: Pick<Props, 'route'>) => ({
      title: route.params.item ? '编辑检查部位' : '新建检查部位',
      gestureEnabled: false,
    }),
  },
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  button: { marginTop: 16, marginHorizontal: AppTheme.pageMargin },
  delete: { color: AppTheme.todoColor },
});
