/*
 * Shows the chosen person of one kind of unit and opens the user picker, limited to that kind, to
 * choose another. The parent holds the person and learns of a new one through onChange.
 */
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { SelectRow } from '@/ui/rows/SelectRow';
import type { UserPickerRequest } from '@/ui/userPicker/UserListView';
import type { Person } from './application';

interface Props {
  navigation: Navigation;
  title: string;
  /** Of which kind of unit the person must be. */
  unitType: string;
  person?: Person;
  onChange(person: Person): void;
}

/** One member of the project's units of a kind. */
export const PersonRow = ({ navigation, title, unitType, person, onChange }: Props) => {
  const choose = () => {
    const item: UserPickerRequest = {
      title,
      userTypes: [unitType],
      single: true,
      selectedUsers: person ? [person] : [],
      // Only a selection of exactly one person counts. An empty one or one of two leaves the
      // present person in place, so the row cannot be cleared this way.
      onUserSelected: ([chosen, ...others]) => {
        if (chosen && others.length === 0) onChange(chosen as Person);
      },
    };
    storage.pushNext(navigation, 'UserListPage', { item });
  };
  return (
    <SelectRow
      title={title}
      content={person?.name}
      placeholder="必填项"
      bottomSeparator="indent"
      onPress={choose}
    />
  );
};
