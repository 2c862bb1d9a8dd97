/*
 * Collects the choices of the second step and sends the finished bill to be saved or submitted.
 * The choices start from the bill and then live in the state, except for the copied users, whose
 * keys come in as props because another page chooses them. Every update that changes either is
 * reported through `onChosen`. Both buttons run the same check first: it either yields the bill to
 * send, or marks the rows that lack something and tells the user. The type of inspection decides
 * which rows appear below the units.
 */
import { Component } from 'react';
import { StyleSheet } from 'react-native';
import type { Id } from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { askToDelete } from '@/forms/askToDelete';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { AppTheme } from '@/framework/AppTheme';
import {
  QC_STATE_STAGED,
  TYPE_CODE_QUALITY_INSPECTION,
  TYPE_CODE_QUALITY_PRACTICE,
} from '@/framework/constants';
import { Toast } from '@/framework/Toast';
import { ButtonRow } from '@/ui/buttons/ButtonRow';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { ActionSheetSelectRow } from '@/ui/rows/ActionSheetSelectRow';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { buildSubmitParams, type SubmitData, toChosen } from './buildSubmitParams';
import type { CreateKind, Stars } from './CreateKind';
import { checkSubmitMustInfo, type RectificationData } from './checks';
import type { ChooseUserState } from './createState';
import type { Draft } from './Draft';
import { toCopiedUser, toMemberKey } from './members';
import { NotifyUsersRow } from './NotifyUsersRow';
import { findById } from './places';
import { RectificationRows } from './RectificationRows';
import { ResponsiblePersonRow } from './ResponsiblePersonRow';
import { type StartChoices, startChoices } from './startChoices';

interface Props extends Pick<ChooseUserState, 'users' | 'notificationUsers'> {
  kind: CreateKind;
  navigation: Navigation;
  inspectionInfo: Draft;
  /**
   * Has the same signature as `save`, so that `send` can take either.
   */
  submit(navigation: Navigation, bill: Draft): void;
  save(navigation: Navigation, bill: Draft): void;
  deleteInspection(navigation: Navigation, id: Id, inspectionType: string): void;
  /** Told of every choice. */
  onChosen(chosen: Draft): void;
  /** Takes the place of everyone chosen before. */
  selectedComplete(keys: string[]): void;
}

interface State extends StartChoices {
  /** The user has been told what is missing; each row is marked until it is filled in. */
  isRefused: boolean;
}

/** Who inspects, who repairs and until when. */
export class SubmitForm extends Component<Props, State> {
  /**
   * Read from the bill only once, when the form is created. The bill and its lists must be loaded
   * by then, since a later `inspectionInfo` does not replace these choices.
   */
  state: State = { ...startChoices(this.props.inspectionInfo), isRefused: false };

  componentDidUpdate({ notificationUsers }: Props, before: State) {
    const { inspectionInfo, notificationUsers: current, onChosen } = this.props;
    // Compares by identity, so `notificationUsers` has to remain the same array while nothing
    // changes in it. A new array on each render would report each time, and could loop if the
    // report renders the parent again.
    if (before !== this.state || notificationUsers !== current) onChosen(toChosen(inspectionInfo, this.data));
  }

  /**
   * The state together with the copied users, turned from keys into the form the bill has. The
   * bill's own entry comes first, then the one in `users`; a key found in neither is dropped. Of
   * keys a, b and c, with a in the bill and b in `users`, two users remain, in that order.
   */
  private get data(): SubmitData {
    const { inspectionInfo, users, notificationUsers } = this.props;
    const known = inspectionInfo.notificationUsers ?? [];
    const copied = notificationUsers.flatMap(
      key => known.find(user => toMemberKey(user) === key) ?? (users[key] ? toCopiedUser(users[key]) : []),
    );
    return { ...this.state, notificationUsers: copied };
  }

  /**
   * A practice has neither a responsible person nor a rectification, and a switch takes the place
   * of the single copied users.
   */
  private get isPractice(): boolean {
    return this.props.inspectionInfo.inspectionType === TYPE_CODE_QUALITY_PRACTICE;
  }

  /**
   * Checked anew on each render once the form was refused, so a mark goes away as soon as its row
   * is filled in, without another press.
   */
  private get stars(): Stars {
    return this.state.isRefused ? checkSubmitMustInfo(this.props.inspectionInfo, this.state).showStar : {};
  }

  /** The bill to be sent, only when nothing is missing. */
  assembleParams() {
    const { kind, inspectionInfo } = this.props;
    const mustInfo = checkSubmitMustInfo(inspectionInfo, this.state);
    // Stays undefined while something is missing, and `send` relies on that to decide whether to
    // write.
    const requestParams = mustInfo.completed ? buildSubmitParams(kind, inspectionInfo, this.data) : undefined;
    return { mustInfo, requestParams };
  }

  /**
   * Saving is held to the same check as submitting, so an incomplete bill goes to neither.
   */
  private send = (write: Props['submit']) => {
    const { mustInfo, requestParams } = this.assembleParams();
    // Anew, or rows that are marked already would not come into view.
    this.setState({ isRefused: false }, () => this.setState({ isRefused: !mustInfo.completed }));
    if (requestParams) write(this.props.navigation, requestParams);
    else Toast.info(mustInfo.msg ?? '');
  };

  private askToDelete = () => {
    const { navigation, inspectionInfo, deleteInspection } = this.props;
    const { id = '', inspectionType = '' } = inspectionInfo;
    // Calls the imported function, not this method. The deletion is only handed over as a callback
    // here.
    askToDelete(() => deleteInspection(navigation, id, inspectionType));
  };

  /**
   * A person belongs to a unit, so another unit clears the person: going from unit 3 to 8 empties
   * `selectedUser`, while picking 3 again keeps it. Both are set in one update, so no render pairs
   * the new unit with the old person.
   */
  private chooseConstructionCompany = (unit: State['selectedConstructionCompany'] = {}) =>
    this.setState(({ selectedConstructionCompany, selectedUser }) => ({
      selectedConstructionCompany: unit,
      selectedUser: isSameId(unit.id, selectedConstructionCompany.id) ? selectedUser : {},
    }));

  /**
   * Merges the change into the latest state, because the rows send only the field that was edited.
   */
  private changeRectification = (changes: RectificationData) =>
    this.setState(({ rectificationData }) => ({ rectificationData: { ...rectificationData, ...changes } }));

  private renderUnits() {
    const { inspectionCompanies = [], constructionCompanies = [] } = this.props.inspectionInfo;
    const { selectedCompany, selectedConstructionCompany, selectedUser } = this.state;
    const { stars } = this;
    // The list's entry, not the stored choice, because `indexOf` compares by identity and the
    // members are loaded by `coperationId`, not by `id`. For a unit that is no longer listed this
    // is empty: no row is selected, and the person row falls back to the bill's own person.
    const unit = findById(constructionCompanies, selectedConstructionCompany.id);
    return (
      <KLVListRow>
        <ActionSheetSelectRow
          title="检查单位"
          initial
          showStar={stars.showInspectCompanyStar}
          dataList={inspectionCompanies}
          selectIndex={inspectionCompanies.findIndex(({ id }) => isSameId(id, selectedCompany.id))}
          selectCallback={company => company && this.setState({ selectedCompany: company })}
        />
        <ActionSheetSelectRow
          title={this.isPractice ? '表彰单位' : '责任单位'}
          initial
          showStar={stars.showCompanyStar}
          dataList={constructionCompanies}
          selectIndex={unit ? constructionCompanies.indexOf(unit) : -1}
          selectCallback={this.chooseConstructionCompany}
          bottomSeparator={this.isPractice ? 'none' : 'indent'}
        />
        {!this.isPractice && (
          <ResponsiblePersonRow
            unitId={unit?.coperationId}
            value={selectedUser}
            showStar={stars.showPersonStar}
            onChange={person => this.setState({ selectedUser: person })}
          />
        )}
      </KLVListRow>
    );
  }

  private renderPractice() {
    return (
      <KLVListRow>
        <KLVListRow.SwitchItem
          title="抄送全部施工单位"
          switchValue={this.state.notifyAllConstructionDept}
          onValueChange={notifyAllConstructionDept => this.setState({ notifyAllConstructionDept })}
        />
      </KLVListRow>
    );
  }

  /**
   * Removing a tag hands over all the keys that remain, since `selectedComplete` replaces the
   * whole list: deleting a from a and b passes only b.
   */
  private renderFollowUp() {
    const { kind, navigation, inspectionInfo, users, notificationUsers, selectedComplete } = this.props;
    const { rectificationData } = this.state;
    return (
      <>
        <KLVListRow>
          <NotifyUsersRow
            users={users}
            notificationUsers={notificationUsers}
            onPress={() => storage.pushNext(navigation, kind.chooseUserPage)}
            onDelete={key => selectedComplete(notificationUsers.filter(known => known !== key))}
          />
        </KLVListRow>
        <RectificationRows
          data={rectificationData}
          isAlwaysNeeded={inspectionInfo.inspectionType === TYPE_CODE_QUALITY_INSPECTION}
          showStar={this.stars.showRectificationStar}
          DegreeRow={kind.DegreeRow}
          onChange={this.changeRectification}
        />
      </>
    );
  }

  render() {
    const { kind, inspectionInfo, submit, save } = this.props;
    // Without an id the delete button stays hidden, whatever the kind allows; with one, the kind
    // decides by the inspection type and the staged state.
    const { id, inspectionType = '' } = inspectionInfo;
    return (
      <FormPage
        footer={
          <FormFooter>
            <ButtonRow>
              <ButtonView type="quiet" text="保存" onClick={() => this.send(save)} />
              <ButtonView text="提交" style={styles.submit} onClick={() => this.send(submit)} />
            </ButtonRow>
          </FormFooter>
        }
      >
        {this.renderUnits()}
        {this.isPractice ? this.renderPractice() : this.renderFollowUp()}
        {!!id && kind.isDeletable(inspectionType, QC_STATE_STAGED) && (
          <ButtonView type="quiet" text="删除" style={styles.delete} onClick={this.askToDelete} />
        )}
      </FormPage>
    );
  }
}

const styles = StyleSheet.create({
  submit: { boxShadow: 'none' },
  delete: { marginTop: 16, marginHorizontal: AppTheme.pageMargin },
});
