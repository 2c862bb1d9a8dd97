/*
 * Lists steps of buildings, page by page, for both the overview of open steps and the page of a
 * single building. The caller supplies the loading and the lookup of the contractor; the list
 * arranges the rows, groups them if asked to, and draws each as a heading or a card. A card
 * reports its change back here, and the row is swapped in place without loading again.
 */
import { Component, createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BuildingPlanNode } from '@/api/plan';
import { isSameId } from '@/core/isSameId';
import type { Write } from '@/forms/write';
import { PagedDataListBase } from '@/ui/lists/PagedDataListBase';
import type { PageContent } from '@/ui/lists/paging';
import { listByBuilding, nameBuilding } from '../nodes/nodeGroups';
import { TitledSection } from '../nodes/TitledSection';
import { BuildNodeItem } from './BuildNodeItem';

interface Props {
  fetchData(page: number): Promise<PageContent<BuildingPlanNode>>;
  /**
   * Asked while a row is drawn, so it must answer at once from what fetchData has already made
   * known.
   */
  toContractorCode(node: BuildingPlanNode): string | undefined;
  write: Write;
  /** Under the names of the buildings. */
  isGrouped?: boolean;
}

/** Steps of buildings. One that was completed stays where it is, so that the user sees what became of it. */
export class BuildNodeList extends Component<Props> {
  private list = createRef<PagedDataListBase<BuildingPlanNode>>();

  /**
   * Keeps the number and order of the rows. With rows 1, 2, 3 and a changed 2, the result is 1,
   * the new 2, 3. A step that is no longer listed changes nothing, and neither does an answer that
   * arrives after the list is gone.
   */
  private replace = (changed: BuildingPlanNode) =>
    this.list.current?.paging.updateRows(nodes =>
      nodes.map(node => (isSameId(node.id, changed.id) ? changed : node)),
    );

  /**
   * A row without a pid is a heading for the steps and gets no actions; the others are steps to
   * report on.
   */
  private renderNode = ({ item }: { item: BuildingPlanNode }) =>
    item.pid ? (
      <BuildNodeItem
        node={item}
        contractorCode={this.props.toContractorCode(item)}
        write={this.props.write}
        onChange={this.replace}
      />
    ) : (
      <TitledSection isInner title={item.name} />
    );

  /**
   * Without isGrouped there is no sectionOf, and the buildings are not named. The page of a single
   * building uses it that way.
   */
  render() {
    const { fetchData, isGrouped } = this.props;
    return (
      <PagedDataListBase<BuildingPlanNode>
        ref={this.list}
        fetchData={fetchData}
        keyOf={({ id }) => id}
        arrange={listByBuilding}
        sectionOf={isGrouped ? nameBuilding : undefined}
        renderSectionHeaderView={({ section }) => <TitledSection title={section.key} />}
        renderItemView={this.renderNode}
        renderSeparatorView={() => null}
        renderHeaderView={() => <View style={styles.header} />}
        renderFooterView={() => <View style={styles.footer} />}
      />
    );
  }
}

const styles = StyleSheet.create({ header: { height: 6 }, footer: { height: 20 } });
