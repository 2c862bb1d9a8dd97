/*
 * Shows the code, name and type of a hazard and, below, the text of its safety standard. The
 * catalogue opens it with a full entry, which is drawn at once, while bills pass just an id and a
 * name, so the rest is fetched after mounting. The status governs the standard's section alone;
 * the facts above stay visible during loading and after a failure.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import type { LurkingPerilItem } from '@/api/safety';
import { AppTheme } from '@/framework/AppTheme';
import { getSafetyLurkingPerilItem } from '@/services/safetyService';
import { RetryBar } from '@/ui/lists/listParts';
import { GroupTitle } from '@/ui/rows/GroupTitle';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LoadingView } from '@/ui/states/LoadingView';

interface Props {
  /**
   * Typed as a full item, yet it may hold no more than id and name; the id is what the request
   * needs.
   */
  route: { params: LurkingPerilItem };
}

interface State {
  hazard: LurkingPerilItem;
  status: 'loading' | 'loaded' | 'failed';
}

/**
 * One label with its value at the right. A missing text leaves the value blank, as for the code
 * before loading ends.
 */
const Fact = ({ title, text, isLast }: { title: string; text?: string; isLast?: boolean }) => (
  <KLVListRow.Item
    title={title}
    detail={<Text style={styles.fact}>{text}</Text>}
    hideArrow
    bottomSeparator={isLast ? 'none' : 'indent'}
  />
);

/** A hazard item with the standard that it offends against. */
export class SafetyStandardsPage extends Component<Props, State> {
  static navigationOptions = { title: '隐患项目' };

  /**
   * Starts as loaded because the parameters may already be complete; componentDidMount moves it to
   * loading when the code is missing.
   */
  state: State = { hazard: this.props.route.params, status: 'loaded' };

  componentDidMount() {
    // Bills name their hazard items only by id and name.
    if (!this.state.hazard.code) this.load();
  }

  /**
   * Serves both the first request and the retry bar. It always asks by the id from the route, so a
   * retry does not depend on what an earlier attempt left in the state.
   */
  private load = async () => {
    this.setState({ status: 'loading' });
    try {
      const hazard = await getSafetyLurkingPerilItem(this.props.route.params.id);
      // An empty answer falls back to the route's parameters, so render still has a name to show.
      this.setState({ hazard: hazard ?? this.props.route.params, status: 'loaded' });
    } catch {
      this.setState({ status: 'failed' });
    }
  };

  /**
   * Loading and failure are settled first, so hazard.detail is drawn only in the loaded state; the
   * retry bar goes back through load.
   */
  private renderStandard() {
    const { hazard, status } = this.state;
    if (status === 'loading') return <LoadingView type="simple" />;
    if (status === 'failed') return <RetryBar onPress={this.load} />;
    return <Text style={styles.standard}>{hazard.detail}</Text>;
  }

  render() {
    const { code, name, type } = this.state.hazard;
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        <GroupTitle text="基本信息" />
        <KLVListRow style={styles.group}>
          <Fact title="隐患编码" text={code} />
          <Fact title="隐患名称" text={name} />
          <Fact title="隐患类型" text={type} isLast />
        </KLVListRow>
        <GroupTitle text="安全标准" />
        <KLVListRow style={styles.group}>{this.renderStandard()}</KLVListRow>
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 24 },
  group: { marginTop: 8 },
  fact: {
    flex: 1,
    paddingVertical: 12,
    fontSize: 16,
    lineHeight: 22,
    textAlign: 'right',
    color: AppTheme.secondTextColor,
  },
  standard: { padding: AppTheme.pageMargin, fontSize: 16, lineHeight: 26, color: AppTheme.textColor },
});
