/*
 * Loads the attributes of one picked thing and shows them as groups that can be opened. The `load`
 * prop does the fetching; this component turns its outcome into one of five views: nothing
 * selected, failed, loading, empty or the groups. It loads on mounting and again by a tap on the
 * error view. A new `load` prop alone starts nothing, so another element needs a newly mounted
 * list.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { Latest } from '@/core/Latest';
import { AppTheme } from '@/framework/AppTheme';
import { ExpandableItemView } from '@/ui/rows/ExpandableItemView';
import { LoadingView } from '@/ui/states/LoadingView';
import { NoDataView } from '@/ui/states/NoDataView';
import type { AttributeGroup } from '../bridge/BridgeMessage';
import { PanelTitle } from '../trees/PanelTitle';

interface Props {
  /** Without it nothing was selected. */
  load?(): Promise<AttributeGroup[] | null | undefined>;
}

interface State {
  /**
   * Undefined means still loading, an empty list means that there are no attributes.
   */
  groups?: AttributeGroup[];
  hasFailed: boolean;
}

/** What is known of an element, a room or a space, in groups that open by a tap. */
export class ModelAttributeList extends Component<Props, State> {
  state: State = { hasFailed: false };
  /**
   * Tells whether an answer is still wanted when it arrives, so that a late one does not touch the
   * state.
   */
  private latest = new Latest();

  componentDidMount() {
    this.load();
  }

  componentWillUnmount() {
    // Answers that arrive after this must not set state on a component that is gone.
    this.latest.end();
  }

  private load = async () => {
    const { load } = this.props;
    // Without a selection there is nothing to fetch, and renderContent shows the hint.
    if (!load) return;
    const isWanted = this.latest.begin();
    // On a second try this takes the error view away, and as `groups` is still undefined the
    // loading view comes back.
    this.setState({ hasFailed: false });
    try {
      // Null or undefined becomes an empty list; otherwise the loading view would never end.
      const groups = (await load()) ?? [];
      if (isWanted()) this.setState({ groups });
    } catch (error) {
      // Reported even when the answer is no longer wanted; only the error view depends on that.
      ConsoleUtil.reportFault(error);
      if (isWanted()) this.setState({ hasFailed: true });
    }
  };

  /**
   * Within a group the attribute's `key` is also the React key, so it has to be unique there.
   * Missing items give a group with nothing inside, and a value without a colour of its own takes
   * the normal text colour.
   */
  private renderGroup = ({ group, items }: AttributeGroup, index: number) => (
    <ExpandableItemView
      // Two groups may share a title.
      key={`${group}-${index}`}
      style={styles.group}
      title={
        <Text numberOfLines={1} style={styles.title}>
          {group}
        </Text>
      }
    >
      {(items ?? []).map(({ key, value, valueColor = AppTheme.textColor }) => (
        <View key={key} style={styles.item}>
          <Text numberOfLines={1} style={styles.key}>
            {key}
          </Text>
          <Text style={[styles.value, { color: valueColor }]}>{value}</Text>
        </View>
      ))}
    </ExpandableItemView>
  );

  private renderContent() {
    const { groups, hasFailed } = this.state;
    // Has to come first: without `load` the groups stay undefined, and the check for loading would
    // spin for ever.
    if (!this.props.load) return <Text style={styles.hint}>请选择构件</Text>;
    // Comes before the check for loading, since after a failed first load `groups` is undefined as
    // well.
    if (hasFailed) return <NoDataView type={NoDataView.TYPE_NETWORK_ERROR} onPress={this.load} />;
    if (!groups) return <LoadingView type="simple" />;
    if (groups.length === 0) return <Text style={styles.hint}>暂无属性</Text>;
    return groups.map(this.renderGroup);
  }

  render() {
    return (
      <View style={styles.panel}>
        <PanelTitle text="属性" />
        <ScrollView contentContainerStyle={styles.list}>{this.renderContent()}</ScrollView>
      </View>
    );
  }
}

/**
 * The key column has a fixed width and is cut to one line, while a value may wrap and makes its
 * row grow.
 */
const styles = StyleSheet.create({
  panel: { flex: 1 },
  list: { flexGrow: 1 },
  group: { borderBottomWidth: 1, borderBottomColor: AppTheme.lineColor },
  title: { paddingLeft: AppTheme.pageMargin, fontSize: 15, lineHeight: 50, color: AppTheme.textColor },
  item: {
    minHeight: 36,
    paddingHorizontal: AppTheme.pageMargin,
    paddingVertical: 7,
    flexDirection: 'row',
    gap: 10,
    backgroundColor: AppTheme.pageColor,
  },
  key: { width: 84, fontSize: 13, lineHeight: 20, color: AppTheme.thirdTextColor },
  value: { flex: 1, fontSize: 13, lineHeight: 20 },
  hint: { marginTop: 40, fontSize: 15, textAlign: 'center', color: AppTheme.thirdTextColor },
});
