/*
 * Shows the tenant's partners as a searchable list in which one can be marked, and leads on to the
 * next page with it. Partners and rights are loaded together, and only then is the header bar
 * built, because its buttons depend on the rights. The marked partner is held in the state, and
 * each change of it builds the bar again.
 */
import { Component } from 'react';
import { getPartners } from '@/api/projectBasics';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Partner } from '@/core/types';
import type { ProjectDetail } from '@/services/projectBasics';
import { hasPartnerModifyAllRight, loadPartnerAuthority, tempProjectTenantId } from '@/services/rights';
import { BarItems } from '@/ui/bars/BarItems';
import { roomForButtons } from '@/ui/bars/roomForButtons';
import { SimpleSearchList } from '@/ui/lists/SimpleSearchList';
import { Loaded } from '@/ui/states/Loaded';
import { addItem, textItem } from '../bars';
import { CheckRow } from '../CheckRow';

interface Props {
  navigation: Navigation;
  route: { params: { projectInfo: ProjectDetail } };
}

/** The companies that the tenant works with; one of them is taken into the project. */
export class PartnerListPage extends Component<Props, { chosen: Partner | null }> {
  static navigationOptions = { title: '选择合作单位' };

  state = { chosen: null as Partner | null };

  /**
   * Runs after loading and after each choice. The confirm item takes its disabled flag when it is
   * made, so an old bar would stay disabled after the first choice. Without the right no buttons
   * are set, and a marked row leads nowhere.
   */
  private showBar = () => {
    if (!hasPartnerModifyAllRight()) return;
    const Add = addItem('创建合作单位', () => this.open('PartnerCreatePage'));
    const Confirm = textItem('确定', this.confirm, !this.state.chosen);
    this.props.navigation.setOptions({
      ...roomForButtons(1, 3),
      headerRight: () => (
        <BarItems>
          <Add />
          <Confirm />
        </BarItems>
      ),
    });
  };

  /**
   * The project goes along to each page opened here; params come last and would win over a
   * projectInfo of the same name.
   */
  private open = (page: RouteName, params: object = {}) => {
    const { navigation, route } = this.props;
    storage.pushNext(navigation, page, { projectInfo: route.params.projectInfo, ...params });
  };

  private confirm = () => {
    const { chosen: partner } = this.state;
    if (partner) this.open('CorpTypeListPage', { partner });
  };

  /**
   * The answer about the rights is dropped here, but waiting for it matters: showBar asks for the
   * right synchronously. If either request fails, the whole load fails.
   */
  private fetchData = async () => {
    const tenantId = tempProjectTenantId();
    const [partners] = await Promise.all([getPartners(tenantId), loadPartnerAuthority(tenantId)]);
    return partners.data?.content;
  };

  private renderPartner = ({ item }: { item: Partner }) => (
    <CheckRow
      name={item.name}
      detail={`编码：${item.code}`}
      isChosen={item.id === this.state.chosen?.id}
      onPress={() => this.setState({ chosen: item }, this.showBar)}
    />
  );

  /**
   * A choice leaves dataList as it is, so extraData is what tells the list to draw its rows again.
   * The search matches a part of the name or of the code, with case counting.
   */
  render() {
    return (
      <Loaded
        fetchData={this.fetchData}
        onLoaded={this.showBar}
        render={partners => (
          <SimpleSearchList<Partner>
            placeholder="请输入单位名称/编码"
            dataList={partners}
            extraData={this.state.chosen}
            keyExtractor={({ id }) => String(id)}
            renderItem={this.renderPartner}
            onSearch={keyword =>
              partners.filter(({ name, code }) => name?.includes(keyword) || code?.includes(keyword))
            }
          />
        )}
      />
    );
  }
}
