/*
 * Creates an account and passes it straight on to the form that wanted a person. The state is the
 * new account's input, checked by `checkAccount` before anything is sent. The sending goes through
 * `kept.attempt`, which also receives a way to look up accounts that exist by now. On success the
 * account goes to `onSelected` and the page is left together with the search that opened it.
 */
import { Component } from 'react';
import { Keyboard, StyleSheet, Text, View } from 'react-native';
import { createMember, queryUserByLoginName } from '@/api/admin';
import type { Id } from '@/core/types';
import { FormPage } from '@/forms/FormPage';
import { KeptForm } from '@/forms/KeptForm';
import { leaveForm } from '@/forms/LeaveGuard';
import { refuse } from '@/forms/refuse';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { tempProjectTenantId } from '@/services/rights';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SelectableGridView } from '@/ui/rows/SelectableGridView';
import { textItem } from '../bars';
import { TextRows } from '../TextRows';
import type { AccountParams } from './MemberSearchPage';
import { checkAccount, type NewAccount } from './members';

/**
 * The names are for the screen, the values are what the state holds and the request sends.
 */
const SEXES = [
  { name: '男', value: 'MALE' },
  { name: '女', value: 'FEMALE' },
] as const;

/** An account for a colleague who has none; he is at once the one who is being added. */
class MemberUserAddView extends Component<WritingPageProps<AccountParams>, NewAccount> {
  private kept = new KeptForm<NewAccount>('MemberUserAddPage', tempProjectTenantId());
  /**
   * Needs `kept` from the line above. All four fields begin as empty strings, which `render`
   * relies on to tell whether there is any input; for the sex it means that none is chosen.
   */
  state: NewAccount = this.kept.state ?? { loginName: '', phone: '', name: '', sex: '' };

  componentDidMount() {
    this.props.navigation.setOptions({ headerRight: textItem('保存', this.save) });
  }

  private save = () => {
    const { navigation, route, write } = this.props;
    const { projectInfo, onSelected } = route.params;
    Keyboard.dismiss();
    const fault = checkAccount(this.state);
    if (fault) return refuse(fault);
    const deptId = projectInfo.parentDeptId as Id;
    // The department goes into the body here and is also an argument of `createMember`.
    const account = { ...this.state, admin: false, deptId };
    // Read once per save, so that the creation and the lookups concern the same tenant.
    const tenantId = tempProjectTenantId();
    /** Accounts are only found by their login names, and that of an earlier try may have been another one. */
    const listNewest = async () => {
      const tried = (this.kept.attempt.openTry?.contents ?? []) as NewAccount[];
      // If the first try was sent as "li01" and the name then corrected to "li02", both are looked
      // up. When the name hasn't changed, the set leaves a single request.
      const names = new Set([account, ...tried].map(({ loginName }) => loginName));
      // The lookups run side by side, and one that fails makes the whole answer fail, so a partial
      // list is never returned.
      const answers = await Promise.all([...names].map(name => queryUserByLoginName(name, tenantId)));
      return { data: answers.flatMap(({ data }) => data ?? []) };
    };
    write({
      send: () =>
        this.kept.attempt.send(account, {
          create: (content, key) => createMember(deptId, JSON.stringify(content), tenantId, key),
          own: ['loginName', 'phone', 'name'],
          isAnonymous: true,
          listNewest,
        }),
      failure: '创建新账号失败',
      onDone: ({ record }) => {
        // What the record holds wins over what was typed, and fields that only the record has are
        // added.
        onSelected({ ...account, ...record });
        // With the search below it.
        leaveForm(navigation, 2);
      },
    });
  };

  render() {
    // Looks at the values and not at identity, so a form that was filled in and emptied again
    // counts as untouched.
    return (
      <FormPage
        hasInput={Object.values(this.state).some(Boolean)}
        keep={() => this.kept.keepState(this.state)}
      >
        <TextRows
          placeholder="必填项"
          rows={[
            ['loginName', '账号'],
            ['phone', '手机', 'phone'],
            ['name', '姓名'],
          ]}
          values={this.state}
          onChange={change => this.setState(change as NewAccount)}
        />
        <KLVListRow style={styles.sex}>
          <Text style={styles.title}>性别</Text>
          <View style={styles.choices}>
            <SelectableGridView
              numColumns={2}
              data={SEXES}
              getItemText={({ name }) => name}
              isSelected={({ value }) => value === this.state.sex}
              onItemSelected={({ value }) => this.setState({ sex: value })}
            />
          </View>
        </KLVListRow>
      </FormPage>
    );
  }
}

export const MemberUserAddPage = writingPage(MemberUserAddView, { title: '创建新账号' });

const styles = StyleSheet.create({
  sex: { padding: AppTheme.pageMargin, flexDirection: 'row', alignItems: 'center', gap: 24 },
  title: { fontSize: 16, color: AppTheme.textColor },
  choices: { flex: 1 },
});
