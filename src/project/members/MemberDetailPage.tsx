/*
 * Shows one member and lets him be edited or deleted on the same page. `draft` decides the mode:
 * null means reading, an object means editing, and the bar, the rows and the way out all follow
 * from it. `edit` makes a new `EditForm` and takes the draft from it; `save` sends the draft and
 * puts the answer into `member`; `cancel` drops the draft and reads the member again.
 * `fetchMember` serves all of them as the view of what the server has now.
 */
import { Component } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { deleteCoperationRole, updateCoperationRole } from '@/api/projectBasics';
import { noteShown } from '@/core/keptInputs';
import type { CoperationCorp, CoperationRole } from '@/core/types';
import { askToLeave } from '@/forms/askToLeave';
import { EditForm } from '@/forms/EditForm';
import { FormPage } from '@/forms/FormPage';
import { leaveForm } from '@/forms/LeaveGuard';
import { refuse } from '@/forms/refuse';
import { sendUnlessDone } from '@/forms/sendUnlessDone';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { screenChanged } from '@/platform/tapEcho';
import type { ProjectDetail } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';
import { BarItems } from '@/ui/bars/BarItems';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { ModuleIcon } from '@/ui/icons/icons';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LabelValueRow } from '@/ui/rows/LabelValueRow';
import { cancelItem, textItem } from '../bars';
import { TextRows } from '../TextRows';
import { describePeriod, MembershipRows } from './MembershipRows';
import { fetchUnits, hasOwnPeople, type MemberValues } from './members';

interface Params {
  projectInfo: ProjectDetail;
  corp: CoperationCorp;
  member: CoperationRole;
}

interface State {
  /** As the server has him. */
  member: CoperationRole;
  /** While he is being edited. */
  draft: MemberValues | null;
}

/**
 * Picks out the seven fields a form works with, so that ids and whatever else the record carries
 * stay out of the draft.
 */
const toValues = (member: CoperationRole): MemberValues => {
  const { loginName, phone, name, title, roleId, authPeriod, active } = member as unknown as MemberValues;
  return { loginName, phone, name, title, roleId, authPeriod, active };
};

/** One member of a unit, who can be changed here or taken out of the project. */
class MemberDetailView extends Component<WritingPageProps<Params>, State> {
  /**
   * The route's member is only the starting point; after a save or a cancelled edit the state is
   * newer than the params.
   */
  state: State = { member: this.props.route.params.member, draft: null };
  /** Since he is being edited. */
  private form?: EditForm<MemberValues>;

  componentDidMount() {
    this.showBar();
  }

  componentDidUpdate(_: unknown, { draft }: State) {
    // Compares only whether there is a draft. Typing replaces one draft by another and stops here,
    // so the bar isn't rebuilt at every keystroke.
    if (!draft === !this.state.draft) return;
    // 完成 comes up where 编辑 was.
    screenChanged();
    this.showBar();
  }

  private showBar() {
    const { navigation } = this.props;
    const isEditing = !!this.state.draft;
    // Both sides are set in both modes, because options stay until they are replaced: without the
    // reading branch the cancel button would outlive the edit.
    navigation.setOptions({
      headerLeft: isEditing ? cancelItem(this.askToCancel) : () => <BarItems navigation={navigation} />,
      headerRight: isEditing ? textItem('完成', this.save) : textItem('编辑', this.edit),
    });
  }

  private edit = () => {
    const { member } = this.state;
    // Starts from the member in the state, so a second edit begins with what the first one saved.
    const form = new EditForm(
      toValues(member),
      'MemberDetailPage',
      this.props.route.params.corp.id,
      member.id,
    );
    this.form = form;
    // `LeaveGuard` does this only when its page opens, and the same input would come back at every 编辑.
    this.setState({ draft: form.state }, () => noteShown({ readInput: () => form.keep(form.state) }));
  };

  /**
   * There is no request for a single member here, so the units are read and searched by id. The
   * result is undefined when the unit or the member is no longer among them.
   */
  private fetchMember = async (): Promise<CoperationRole | undefined> => {
    const { projectInfo, corp, member } = this.props.route.params;
    const unit = (await fetchUnits(projectInfo))?.find(({ id }) => id === corp.id);
    return unit?.coperationRoles?.find(({ id }) => id === member.id);
  };

  private cancel = async () => {
    // The draft goes first, so the page is back to reading at once and doesn't wait for the
    // request.
    this.setState({ draft: null });
    // A change whose answer got lost may have been made.
    const member = await this.fetchMember().catch(() => undefined);
    // If the request failed or found nobody, the member shown before stays.
    if (member) this.setState({ member });
  };

  /** Whoever edits goes back to what is there, and only from there out of the page. */
  private askToCancel = () => {
    // An identity check: `change` makes a new object, so a draft that was changed and changed back
    // still leads to the question.
    if (this.state.draft === this.form?.start) this.cancel();
    else askToLeave(this.cancel);
  };

  private save = () => {
    const { projectInfo, corp } = this.props.route.params;
    const { member, draft } = this.state;
    Keyboard.dismiss();
    // The name is the only field checked before sending.
    if (!draft?.name) return refuse('请填写姓名');
    // Falls back to the member on show when the server's list no longer has him.
    const readNewest = async () => toValues((await this.fetchMember()) ?? member);
    this.props.write({
      send: async () => {
        // The draft is settled against the newest values inside `send`, so a failure while reading
        // them is a failure of the save and gets its message.
        const values = await this.form?.own.over(draft, readNewest);
        // Two ids are in play: `memberId` goes into the body, while `member.id` names the record
        // in the call below.
        const body = { ...values, memberId: member.memberId, coperationCorpId: corp.id };
        const tenantId = tempProjectTenantId();
        const { data } = await updateCoperationRole(projectInfo.id, corp.id, member.id, body, tenantId);
        // Later spreads win: the server's answer over the values sent, and those over the old
        // record. If the name was changed from A to B and the answer holds no name, the page shows
        // B.
        return { ...member, ...values, ...data };
      },
      failure: '修改项目成员信息失败',
      // Both fields change in one update, so the old values never appear between the edit and the
      // result.
      onDone: changed => this.setState({ member: changed, draft: null }),
    });
  };

  private askToDelete = () =>
    ActionModal.alertConfirm(
      '',
      '确认要将当前成员从协作单位中删除么？',
      { text: '取消' },
      { text: '删除', onPress: this.delete },
    );

  /**
   * The second function tells whether the deletion has already taken effect: it gives true once
   * `fetchMember` finds nobody. A repeated attempt can thereby end well although the first answer
   * was lost.
   */
  private delete = () => {
    const { navigation, route, write } = this.props;
    const { projectInfo, corp, member } = route.params;
    write({
      send: () =>
        sendUnlessDone(
          () => deleteCoperationRole(projectInfo.id, corp.id, [member.id], tempProjectTenantId()),
          async () => !(await this.fetchMember()),
        ),
      failure: '删除项目成员信息失败',
      onDone: () => leaveForm(navigation),
    });
  };

  /**
   * Works on the latest draft and not on `this.state`, so two changes in one batch both survive. A
   * change that arrives after the edit has ended leaves the draft null and doesn't reopen it.
   */
  private change = (change: Partial<MemberValues>) =>
    this.setState(({ draft }) => ({ draft: draft && { ...draft, ...change } }));

  /**
   * The name can be typed only where the unit has no people of its own. For the others `render`
   * keeps it as a plain row, so in either case it appears once.
   */
  private renderDraft(draft: MemberValues) {
    return (
      <>
        {!hasOwnPeople(this.props.route.params.corp) && (
          <TextRows placeholder="请输入" rows={[['name', '姓名']]} values={draft} onChange={this.change} />
        )}
        <MembershipRows navigation={this.props.navigation} values={draft} onChange={this.change} />
        <ButtonView text="删除" style={styles.delete} onClick={this.askToDelete} />
      </>
    );
  }

  render() {
    const { member, draft } = this.state;
    const { corp } = this.props.route.params;
    // `hasInput` is true from the start of an edit, even before anything is typed, so that leaving
    // goes through `askToCancel` and ends the edit first.
    return (
      <FormPage
        hasInput={!!draft}
        ask={this.askToCancel}
        keep={() => (draft ? this.form?.keep(draft) : undefined)}
      >
        <View style={styles.picture}>
          <ModuleIcon name="icon_user" size={72} />
        </View>
        <KLVListRow>
          <LabelValueRow title="账号" detail={member.loginName} />
          <LabelValueRow title="手机" detail={member.phone} />
          {(!draft || hasOwnPeople(corp)) && <LabelValueRow title="姓名" detail={member.name} />}
          <LabelValueRow title="协作单位" detail={corp.coperationName} />
          {!draft && (
            <>
              <LabelValueRow title="岗位名称" detail={member.title} />
              <LabelValueRow title="授权期限" detail={describePeriod(member.authPeriod)} />
              <LabelValueRow title="状态" detail={member.active ? '启用' : '停用'} />
            </>
          )}
        </KLVListRow>
        {draft && this.renderDraft(draft)}
      </FormPage>
    );
  }
}

export const MemberDetailPage = writingPage(MemberDetailView, { title: '' });

const styles = StyleSheet.create({
  picture: { paddingTop: 20, paddingBottom: 10, alignItems: 'center' },
  delete: { marginTop: 24, marginHorizontal: AppTheme.pageMargin },
});
