/*
 * Loads the roles, lets one be marked and hands it back to the page that asked. Tapping a row only
 * changes `chosen`; the button in the bar confirms it, calls `onSelected` and goes back. The bar
 * has to be rebuilt after each choice, since the button is created with a fixed value.
 */
import { Component } from 'react';
import { type ProjectRole, queryRoleList } from '@/api/admin';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { tempProjectTenantId } from '@/services/rights';
import { SimpleSearchList } from '@/ui/lists/SimpleSearchList';
import { Loaded } from '@/ui/states/Loaded';
import { textItem } from '../bars';
import { CheckRow } from '../CheckRow';

interface Props {
  navigation: Navigation;
  route: { params: { selectedRole: ProjectRole | null; onSelected(role: ProjectRole): void } };
}

/** The posts that somebody can have in a project. */
export class MemberRoleListPage extends Component<Props, { chosen: ProjectRole | null }> {
  static navigationOptions = { title: '选择岗位名称' };

  /**
   * Begins with the role the caller already has, or null if there is none.
   */
  state = { chosen: this.props.route.params.selectedRole };

  componentDidMount() {
    this.showBar();
  }

  /**
   * Whether a choice is missing is worked out when the button is made. It therefore runs as the
   * callback of `setState`, when the new choice is in the state.
   */
  private showBar = () =>
    this.props.navigation.setOptions({
      headerRight: textItem('完成', this.confirm, !this.state.chosen),
    });

  private confirm = () => {
    const { chosen } = this.state;
    if (!chosen) return;
    this.props.route.params.onSelected(chosen);
    storage.goBack(this.props.navigation);
  };

  private fetchData = async () => (await queryRoleList(tempProjectTenantId())).data;

  render() {
    // Rows compare it by id, because the caller's role and the one just loaded are different
    // objects. It also goes to the list as `extraData`, as `roles` itself doesn't change with the
    // choice.
    const { chosen } = this.state;
    return (
      <Loaded
        fetchData={this.fetchData}
        render={roles => (
          <SimpleSearchList<ProjectRole>
            placeholder="请输入岗位名称"
            dataList={roles}
            extraData={chosen}
            keyExtractor={({ id }) => String(id)}
            onSearch={keyword => roles.filter(({ name }) => name.includes(keyword))}
            renderItem={({ item }) => (
              <CheckRow
                name={item.name}
                isChosen={item.id === chosen?.id}
                onPress={() => this.setState({ chosen: item }, this.showBar)}
              />
            )}
          />
        )}
      />
    );
  }
}
