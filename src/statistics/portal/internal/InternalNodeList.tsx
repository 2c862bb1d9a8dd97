import type { ReactElement, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { connect } from 'react-redux';
import { getInternalNodes, type InternalNode, type InternalNodeFilter } from '@/api/plan';
import type { UpdateDataState } from '@/core/updateData';
import { PagedDataListBase } from '@/ui/lists/PagedDataListBase';
import { nameSegment } from '../nodes/nodeGroups';
import { TitledSection } from '../nodes/TitledSection';

const PAGE_SIZE = 20;

interface Props {
  /** Asked for each load: what is due soon, or in this month, changes from day to day. */
  getQuery(): InternalNodeFilter;
  renderNode(node: InternalNode): ReactNode;
  /** Under the names of their projects, stages and segments. */
  isGrouped?: boolean;
  /** Names who answers for a group. */
  showsPerson?: boolean;
  renderHeader?(): ReactElement;
}

const InternalNodeListView = (props: Props & UpdateDataState) => {
  const { getQuery, renderNode, isGrouped, showsPerson, renderHeader, updateIndex } = props;
  return (
    <PagedDataListBase<InternalNode>
      fetchData={async page => (await getInternalNodes({ ...getQuery(), page, size: PAGE_SIZE })).data}
      keyOf={({ id }) => id}
      query={JSON.stringify(getQuery())}
      updateIndex={updateIndex}
      sectionOf={isGrouped ? nameSegment : undefined}
      renderSectionHeaderView={({ section }) => (
        <TitledSection
          title={section.key}
          rightText={showsPerson ? section.data[0].responsibleUserName : undefined}
        />
      )}
      renderItemView={({ item }) => renderNode(item)}
      renderSeparatorView={() => null}
      renderHeaderView={renderHeader}
      renderFooterView={() => <View style={styles.footer} />}
    />
  );
};

/** The steps of the internal plan that a query finds. */
export const InternalNodeList = connect(({ updateData }: { updateData: UpdateDataState }) => updateData)(
  InternalNodeListView,
);

const styles = StyleSheet.create({ footer: { height: 20 } });
