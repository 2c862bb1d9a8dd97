/*
 * Draws a home page with the current tenant's name as its head and one view per menu section below
 * it. The sections are worked out once, when the page is constructed, and each is drawn by a view
 * looked up under the section's type. With no section at all, a notice takes their place.
 */
import { Component } from 'react';
import { StyleSheet, Text } from 'react-native';
import { findViewByKey } from '@/core/findPage';
import type { Navigation } from '@/core/Navigation';
import { type Page, storage } from '@/core/storage';
import { linesFor } from '@/framework/linesFor';
import { HomeFrame } from './HomeFrame';
import { buildSections, type MenuSection } from './menuSections';
import { NoRightsNotice } from './NoRightsNotice';
import { RefusedHint } from './RefusedHint';
import { PlainSectionView } from './sectionViews';

interface Props {
  navigation: Navigation;
  menuId?: string | number;
}

/** The enterprise's name and what the user may open across its projects. */
export class EnterpriseMainPage extends Component<Props> {
  /**
   * Read once per instance: a later change of `menuId` or of the stored enterprise shows only
   * after the page is mounted anew.
   */
  private sections = buildSections(this.props.menuId ?? '', storage.enterprise);

  /** The page has a head of its own. */
  renderHeader = () => ({ headerShown: false });

  /** A menu may name the view that draws it. */
  private renderSection = (section: MenuSection) => {
    // The cast isn't checked at run time, so a view found here has to accept `navigation`,
    // `menuId` and `menuItem`.
    const View = findViewByKey(section.type, PlainSectionView) as Page;
    return (
      <View key={section.id} navigation={this.props.navigation} menuId={section.id} menuItem={section} />
    );
  };

  render() {
    const tenantName = (
      <Text numberOfLines={linesFor(2)} style={styles.name}>
        {storage.currentTenant().tenantName}
      </Text>
    );
    return (
      <HomeFrame head={tenantName}>
        <RefusedHint navigation={this.props.navigation} />
        {this.sections.length === 0 && <NoRightsNotice />}
        {this.sections.map(this.renderSection)}
      </HomeFrame>
    );
  }
}

const styles = StyleSheet.create({
  name: { fontSize: 24, lineHeight: 34, fontWeight: 'bold', color: '#FFFFFF' },
});
