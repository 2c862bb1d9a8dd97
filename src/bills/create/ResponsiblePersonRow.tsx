/*
 * Offers the members of a unit as the person responsible. They are fetched on mount and again
 * whenever `unitId` changes. The choice itself lives with the caller: it comes in as `value` and
 * goes out through `onChange`, and an empty person takes it back when the loaded members do not
 * include it.
 */
import { Component } from 'react';
import type { Id } from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { CoperationRole } from '@/core/types';
import { getPersonList } from '@/services/projectBasics';
import { ActionSheetSelectRow } from '@/ui/rows/ActionSheetSelectRow';
import { RequiredStarLabel } from '@/ui/rows/RequiredStarLabel';
import { SelectRow } from '@/ui/rows/SelectRow';
import { ModeSuggester } from '@/ui/states/ModeSuggester';
import type { ResponsiblePerson } from './checks';

interface Props {
  /** Whose members are offered. */
  unitId?: Id;
  value: ResponsiblePerson;
  showStar?: boolean;
  onChange(person: ResponsiblePerson): void;
}

interface State {
  people: CoperationRole[];
  status: 'loading' | 'loaded' | 'failed';
}

const TITLE = '责任人';

export class ResponsiblePersonRow extends Component<Props, State> {
  state: State = { people: [], status: 'loading' };
  /**
   * Lets an answer that arrives after unmounting be dropped, before it can set state or change the
   * caller's choice.
   */
  private isShown = true;

  componentDidMount() {
    this.isShown = true;
    this.load();
  }

  componentDidUpdate(previous: Props) {
    if (previous.unitId !== this.props.unitId) this.load();
  }

  componentWillUnmount() {
    this.isShown = false;
  }

  private load = async () => {
    const { unitId, value } = this.props;
    // Of a unit that has left the project only the bill's own person is known.
    const people = !unitId && value.userId ? [value as CoperationRole] : [];
    // Replaces the old list at once, so the previous unit's members cannot be picked while the new
    // ones load. Without a unit no request is made, and the list is complete as it stands.
    this.setState({ people, status: unitId ? 'loading' : 'loaded' });
    if (!unitId) return;
    // A rejected request becomes null and ends as `failed`, whereas an answer without data counts
    // as a unit with no members.
    const answer = await getPersonList(storage.loadProject(), unitId).catch(() => null);
    // If unit 3 answers after the change to unit 8, its members must not be listed under 8, nor
    // cost the user a person chosen there.
    if (!this.isShown || unitId !== this.props.unitId) return;
    if (!answer) return this.setState({ status: 'failed' });
    const members = answer.data ?? [];
    this.setState({ people: members, status: 'loaded' });
    // Who has left the unit can no longer be made responsible.
    if (this.props.value.userId && this.indexIn(members) < 0) this.props.onChange({});
  };

  /**
   * Gives -1 when nobody in the list matches. It reads the current props, so after a request it
   * judges the person chosen by then.
   */
  private indexIn(people: CoperationRole[]): number {
    return people.findIndex(({ userId }) => isSameId(userId, this.props.value.userId));
  }

  render() {
    const { showStar, onChange } = this.props;
    const { people, status } = this.state;
    if (status === 'failed') {
      const retry = <SelectRow title={TITLE} placeholder="加载失败，点击重试" onPress={this.load} />;
      return (
        <>
          <ModeSuggester onRetry={this.load} />
          <RequiredStarLabel showStar={showStar} childView={retry} />
        </>
      );
    }
    return (
      <ActionSheetSelectRow
        title={TITLE}
        showRequired
        initial={status === 'loaded'}
        showStar={showStar}
        dataList={people}
        selectIndex={this.indexIn(people)}
        selectCallback={person => person && onChange(person)}
        bottomSeparator="none"
      />
    );
  }
}
