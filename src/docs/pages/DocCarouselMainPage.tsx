/*
 * Shows the menus below the route's menu as cards, and under them the view of the chosen one.
 * Every choice runs through afterChange, which keeps the page's title, the stored id and the state
 * in step. The stored id is where the next page of this kind starts.
 */
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { loadIcon } from '@/ui/icons/loadIcon';
import { NoDataView } from '@/ui/states/NoDataView';
import { CardCarousel } from './CardCarousel';
import { DocDesignView } from './DocDesignView';
import { findChosen, listChildMenus } from './listChildMenus';

interface Props {
  navigation: Navigation;
  route: { params?: { menuId?: Id } };
}

/** The design phases of the project, and below them what the chosen one has. */
export class DocCarouselMainPage extends Component<Props, { selectedIndex: number }> {
  static navigationOptions = { title: '设计文档' };

  /**
   * Has to stand before state, whose first value is looked up in it. The list is made once and
   * does not follow later changes.
   */
  private menus = listChildMenus(this.props.route.params?.menuId);
  state = { selectedIndex: findChosen(this.menus, storage.selectedCarouselMenuId) };

  componentDidMount() {
    // Run at the start as well, since findChosen may have fallen back to the first menu. An empty
    // list has no entry to take apart.
    if (this.menus.length > 0) this.afterChange(this.state.selectedIndex);
  }

  private afterChange = (selectedIndex: number) => {
    const { id, name } = this.menus[selectedIndex];
    storage.selectedCarouselMenuId = id;
    this.props.navigation.setOptions({ title: name });
    this.setState({ selectedIndex });
  };

  render() {
    const { selectedIndex } = this.state;
    // The key on DocDesignView gives each menu a new view, because that view lists its tabs only
    // once.
    const menu = this.menus[selectedIndex];
    if (!menu) return <NoDataView text="暂无数据" />;
    return (
      <View style={styles.page}>
        <CardCarousel
          cards={this.menus.map(({ id, name = '', icon }) => ({
            key: id,
            name,
            icon: loadIcon(icon, 'icon_doc_design'),
          }))}
          activeIndex={selectedIndex}
          onChange={this.afterChange}
        />
        <DocDesignView key={menu.id} menuId={menu.id} navigation={this.props.navigation} />
      </View>
    );
  }
}

const styles = StyleSheet.create({ page: { flex: 1 } });
