/*
 * Shows the form for a new member of one unit, checks it and sends it. The form's state is the
 * member's values themselves; account search, text rows and membership rows all write into it
 * through `change`. Whether the person is picked from accounts or typed in depends on
 * `hasOwnPeople` for the unit. `save` checks first and then passes the sending to `write`, which
 * gets the request, the failure text and what to do afterwards. Unsent input is handed to `kept`
 * when the form page asks for it.
 */
import { Component } from 'react';
import { Keyboard } from 'react-native';
import type { UserAccount } from '@/api/admin';
import { createCoperationRole } from '@/api/projectBasics';
import { storage } from '@/core/storage';
import type { CoperationCorp } from '@/core/types';
import { FormPage } from '@/forms/FormPage';
import { KeptForm } from '@/forms/KeptForm';
import { leaveForm } from '@/forms/LeaveGuard';
import { refuse } from '@/forms/refuse';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import type { ProjectDetail } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LabelValueRow } from '@/ui/rows/LabelValueRow';
import { SelectRow } from '@/ui/rows/SelectRow';
import { textItem } from '../bars';
import { TextRows } from '../TextRows';
import { MembershipRows } from './MembershipRows';
import { checkMember, fetchUnits, hasOwnPeople, type MemberValues } from './members';

interface Params {
  projectInfo: ProjectDetail;
  selectedCorp: CoperationCorp;
}

/** Somebody new in a unit: a colleague with an account, or a person from outside. */
class MemberAddView extends Component<WritingPageProps<Params>, MemberValues> {
  /**
   * Untouched input is recognised by identity: `render` compares the state with this very object.
   * The first `setState` makes a new object, so a field that was typed in and emptied again still
   * counts as input, and so does a state that came back from `kept`.
   */
  private start: MemberValues = { authPeriod: -1, active: true };
  /**
   * The unit's id is handed over beside the page name, because the input belongs to one unit.
   */
  private kept = new KeptForm<MemberValues>('MemberAddPage', this.props.route.params.selectedCorp.id);
  /**
   * Fields are set up in the order they are written, so this line has to stay below `start` and
   * `kept`.
   */
  state = this.kept.state ?? this.start;

  componentDidMount() {
    // Setting the button once is enough: `save` is bound to the instance and reads the state at
    // the moment of the tap.
    this.props.navigation.setOptions({ headerRight: textItem('完成', this.save) });
  }

  private save = () => {
    const { navigation, route, write } = this.props;
    const { projectInfo, selectedCorp } = route.params;
    Keyboard.dismiss();
    // Input that fails the check never reaches `write`; the fault that `checkMember` returns is
    // what the user is told.
    const fault = checkMember(this.state, selectedCorp);
    if (fault) return refuse(fault);
    const body = { ...this.state, coperationCorpId: selectedCorp.id };
    write({
      send: () =>
        this.kept.attempt.send(body, {
          create: (member, key) =>
            createCoperationRole(projectInfo.id, selectedCorp.id, member, tempProjectTenantId(), key),
          own: ['loginName', 'phone', 'name', 'title', 'roleId', 'authPeriod'],
          isAnonymous: true,
          // Reads the units afresh and returns the people of this one. If the unit is gone or has
          // no list of people, the answer is an empty list and not an error.
          listNewest: async () => {
            const unit = (await fetchUnits(projectInfo))?.find(({ id }) => id === selectedCorp.id);
            return { data: unit?.coperationRoles ?? [] };
          },
        }),
      failure: '添加项目成员失败',
      onDone: () => leaveForm(navigation),
    });
  };

  /**
   * `setState` merges, so a change names just the fields it touches; the cast only satisfies the
   * type.
   */
  private change = (change: Partial<MemberValues>) => this.setState(change as MemberValues);

  private chooseAccount = () =>
    storage.pushNext(this.props.navigation, 'MemberSearchPage', {
      projectInfo: this.props.route.params.projectInfo,
      // Takes three fields out of the account on purpose: the whole state is spread into the
      // request body, and anything else the account carries would be sent with it.
      onSelected: ({ loginName, phone, name }: UserAccount) => this.change({ loginName, phone, name }),
    });

  /**
   * Phone and name arrive together with the login name and can't be edited here, so their rows
   * stay away until an account is chosen.
   */
  private renderAccount() {
    const { loginName, phone, name } = this.state;
    return (
      <KLVListRow>
        <SelectRow
          title="账号"
          content={loginName}
          placeholder="必填项"
          bottomSeparator="none"
          onPress={this.chooseAccount}
        />
        {loginName && (
          <>
            <LabelValueRow title="手机" detail={phone} />
            <LabelValueRow title="姓名" detail={name} />
          </>
        )}
      </KLVListRow>
    );
  }

  render() {
    return (
      <FormPage hasInput={this.state !== this.start} keep={() => this.kept.keepState(this.state)}>
        {hasOwnPeople(this.props.route.params.selectedCorp) ? (
          this.renderAccount()
        ) : (
          <TextRows
            placeholder="请输入"
            rows={[
              ['loginName', '账号'],
              ['phone', '手机', 'phone'],
              ['name', '姓名'],
            ]}
            values={this.state}
            onChange={this.change}
          />
        )}
        <MembershipRows navigation={this.props.navigation} values={this.state} onChange={this.change} />
      </FormPage>
    );
  }
}

export const MemberAddPage = writingPage(MemberAddView, { title: '添加项目成员' });
