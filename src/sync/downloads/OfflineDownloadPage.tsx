/*
 * Shows the downloads under way, the record types and designs on offer, and the entry that clears
 * offline data. Both focus and the point_refresh event run load, which reads the downloads and the
 * newest batch of each type and sets them together. In between, each DownloadCard follows its own
 * progress. New downloads can be started only online, while the stored records open either way.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme, readable } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { ConditionTable } from '@/services/billDownloads/ConditionTable';
import { getDownloads } from '@/services/billDownloads/downloads';
import type { OfflineDownloadBatch } from '@/services/billDownloads/OfflineDownloadBatch';
import { Icon, type IconName } from '@/ui/icons/icons';
import { GroupTitle } from '@/ui/rows/GroupTitle';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { askToReset } from './askToReset';
import { DownloadCard } from './DownloadCard';
import { type DownloadFeature, listOfferedFeatures } from './DownloadFeature';
import { type DesignType, hasDesigns } from './designStages';
import { FeatureRow } from './FeatureRow';

interface Props {
  navigation: Navigation;
}

/**
 * The title is for the row here; type and dataType go along to StageSelectPage.
 */
const DESIGNS: { type: DesignType; title: string; dataType: string; icon: IconName }[] = [
  { type: 'MODEL', title: '单体模型', dataType: '模型文件', icon: 'icon_tab_model' },
  { type: 'DRAWING', title: '单体图纸', dataType: '图纸文件', icon: 'icon_tab_drawing' },
];

interface State {
  downloads: OfflineDownloadBatch[];
  /** The newest finished download of each type. */
  last: Record<string, OfflineDownloadBatch | undefined>;
}

/** What can be taken along for work without a network, and what is on its way. */
export class OfflineDownloadPage extends Component<Props, State> {
  static navigationOptions = { title: '离线数据缓存' };

  state: State = { downloads: [], last: {} };
  /**
   * The rights are asked once for each instance of the page, so a change in them shows when the
   * page is opened anew.
   */
  private features = listOfferedFeatures();
  private designs = DESIGNS.filter(({ type }) => hasDesigns(type));
  /**
   * Also tells load whether the page is mounted: the list is empty before componentDidMount and
   * after componentWillUnmount.
   */
  private stops: (() => void)[] = [];
  private loads = 0;

  componentDidMount() {
    // componentDidMount does not call load itself, so the first load comes from one of these
    // events too.
    this.stops = [
      deviceEvents.on('point_refresh', this.load),
      this.props.navigation.addListener('focus', this.load),
    ];
  }

  componentWillUnmount() {
    for (const stop of this.stops) stop();
    // Not just tidying up: a load that is still waiting sees the empty list and leaves the state
    // alone.
    this.stops = [];
  }

  private load = async () => {
    this.loads += 1;
    // Keeps the number of this call, because loads can overlap. If load 1 ends after load 2 has
    // begun, 1 no longer equals this.loads, and its older result is dropped.
    const load = this.loads;
    // The reads start here and run beside getDownloads. A type with an empty table yields
    // undefined, for which its row says 尚未缓存.
    const newest = this.features.map(async ({ type }) => {
      const [batch] = await new ConditionTable(type).getAllRecords();
      return [type, batch] as const;
    });
    try {
      const downloads = await getDownloads();
      // Turns the pairs into a lookup by type: ['quality', batch] becomes { quality: batch }. If
      // one read fails, nothing is set, so the lists on the page stay in step with each other.
      const last = Object.fromEntries(await Promise.all(newest));
      if (load === this.loads && this.stops.length > 0) this.setState({ downloads, last });
    } catch {
      // What is shown stays until the next event.
    }
  };

  /**
   * The conditions start a query on the server, so the page is not even opened offline.
   * ConditionView asks again, since the network can go while the user is choosing.
   */
  private openConditions({ conditionPage }: DownloadFeature) {
    if (OfflineStateUtil.isOnLine()) storage.pushNext(this.props.navigation, conditionPage);
    else Toast.info('请在网络模式下缓存单据', 2);
  }

  private openDesigns(params: { type: DesignType; dataType: string }) {
    if (OfflineStateUtil.isOnLine()) storage.pushNext(this.props.navigation, 'StageSelectPage', params);
    else Toast.info('请在网络模式下缓存', 2);
  }

  /**
   * Until the first load ends, last is empty and each row says 尚未缓存, even when there are records.
   */
  private renderFeature = (feature: DownloadFeature) => (
    <FeatureRow
      key={feature.type}
      feature={feature}
      last={this.state.last[feature.type]}
      onOpen={() => storage.pushNext(this.props.navigation, feature.recordPage)}
      onDownload={() => this.openConditions(feature)}
    />
  );

  private renderDesigns() {
    if (this.designs.length === 0) return null;
    return (
      <>
        <GroupTitle text="模型与图纸" />
        <KLVListRow style={styles.group}>
          {this.designs.map(({ type, title, dataType, icon }) => (
            <KLVListRow.Item
              key={type}
              title={
                <View style={styles.design}>
                  <Icon name={icon} color={AppTheme.primaryColor} />
                  <Text style={styles.name}>{title}</Text>
                </View>
              }
              onPress={() => this.openDesigns({ type, dataType })}
            />
          ))}
        </KLVListRow>
      </>
    );
  }

  private renderDownloads() {
    // With batch.key as its key a card survives a reload with its subscription, and takes the
    // newly read batch through componentDidUpdate. A batch that is no longer listed takes its card
    // away.
    const { downloads } = this.state;
    if (downloads.length === 0) return null;
    return (
      <>
        <GroupTitle text="正在缓存" />
        <KLVListRow style={styles.group}>
          {downloads.map(batch => (
            <DownloadCard key={batch.key} batch={batch} />
          ))}
        </KLVListRow>
      </>
    );
  }

  render() {
    // Each group vanishes with its title when it has nothing to show. The entry that clears the
    // data stays, even for a user who may browse no records.
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        {this.renderDownloads()}
        {this.features.length > 0 && (
          <>
            <GroupTitle text="单据" />
            <KLVListRow style={styles.group}>{this.features.map(this.renderFeature)}</KLVListRow>
          </>
        )}
        {this.renderDesigns()}
        <KLVListRow style={styles.reset}>
          <KLVListRow.Item
            title="清除离线数据"
            titleStyle={styles.danger}
            onPress={() => askToReset(this.props.navigation)}
          />
        </KLVListRow>
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 32 },
  group: { marginTop: 8 },
  design: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { fontSize: 16, color: AppTheme.textColor },
  reset: { marginTop: 20 },
  danger: { color: readable(AppTheme.todoColor) },
});
