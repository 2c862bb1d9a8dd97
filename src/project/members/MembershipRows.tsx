/*
 * Renders the rows for a membership: the role, the authorised period in days and the switch that
 * makes it active. The component holds no state of its own; an edit leaves through onChange as a
 * partial change, and the rows show whatever values the caller passes back. The role is picked on
 * another page, which answers through a callback. The marker for an unlimited period is shared
 * between the input and describePeriod.
 */
import type { ProjectRole } from '@/api/admin';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { TEXT_KINDS } from '@/ui/inputs/textKinds';
import { InputListRow } from '@/ui/rows/InputListRow';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SelectRow } from '@/ui/rows/SelectRow';
import type { MemberValues } from './members';

/**
 * The input shows this number as empty text, and clearing the input sends it again.
 */
const UNTIL_THE_END = -1;

interface Props {
  navigation: Navigation;
  values: MemberValues;
  onChange(change: Partial<MemberValues>): void;
}

/** What somebody does in the project, and for how long. */
export const MembershipRows = ({ navigation, values, onChange }: Props) => {
  const { title, roleId, authPeriod, active } = values;
  const chooseRole = () =>
    storage.pushNext(navigation, 'MemberRoleListPage', {
      selectedRole: roleId ? { id: roleId, name: title } : null,
      // Id and name change together, so the title shown belongs to the role that is stored.
      onSelected: ({ id, name }: ProjectRole) => onChange({ roleId: id, title: name }),
    });
  return (
    <>
      <KLVListRow>
        <SelectRow
          title="岗位名称"
          content={title}
          placeholder="必填项"
          bottomSeparator="indent"
          onPress={chooseRole}
        />
        <InputListRow
          {...TEXT_KINDS.count}
          title="授权期限（天）"
          placeholder="至项目结束"
          content={authPeriod === UNTIL_THE_END ? '' : String(authPeriod)}
          bottomSeparator="none"
          onChangeText={text => onChange({ authPeriod: text.replace('.', '') || UNTIL_THE_END })}
        />
      </KLVListRow>
      <KLVListRow>
        <KLVListRow.SwitchItem
          title="启用"
          switchValue={active}
          onValueChange={isActive => onChange({ active: isActive })}
        />
      </KLVListRow>
    </>
  );
};

/**
 * Number() lets the text '-1' count as unlimited too. A period of 30 gives '30天'; null or
 * undefined gives just '天'.
 */
export const describePeriod = (authPeriod: unknown): string =>
  Number(authPeriod) === UNTIL_THE_END ? '至项目结束' : `${authPeriod ?? ''}天`;
