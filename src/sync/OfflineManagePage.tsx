/*
 * Shows the page for work without a network: caching data, following unsent work, opening
 * downloaded files and switching between the modes. `UnsentWorkView` supplies the unsent work,
 * from which `listEntries` makes the rows. The progress of caching is kept outside the component,
 * so the page listens for its event and draws itself again. Going offline and opening the download
 * page both need the basic data first, which `needCacheBasic` checks and tells the user.
 */
import { Component, type ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { features } from '@/core/features';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { AppTheme, tint } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { SyncRecordTable } from '@/offline/SyncRecordTable';
import { deviceEvents } from '@/platform/deviceEvents';
import { BasicInfoManager } from '@/services/basicData/BasicInfoManager';
import { findCachedTime, hasBasicData } from '@/services/basicData/basicDataFlag';
import type { UnsentWork } from '@/services/replay/listUnsentWork';
import { FileTask } from '@/services/transfer/FileTask';
import { type FileTaskItem, TASK_ITEM_STATUS } from '@/services/transfer/FileTaskItem';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { Icon, type IconName } from '@/ui/icons/icons';
import { ToOfflineOverLay, ToOnlineOverLay } from '@/ui/offlineMode/modeOverLays';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { UnsentNumbers, UnsentWorkView } from '@/ui/states/UnsentWorkView';
import { cacheBasicData, getCacheProgress, PROGRESS_EVENT } from './basicData';

const DOWNLOAD_PAGE = 'OfflineDownloadPage';
const TRACE_PAGE = 'OfflineAsyncPage';
const TRANSFER_PAGE = 'DocListViewTrans';
const INTRODUCTION =
  '离线管理支持您在没有网络状态下完成查阅单据、浏览模型、图纸，编辑业务单据等基本业务操作。为了便于您更好的离线体验，请选择下列必备的数据预先缓存至您的手机上。';

/**
 * Uploads and downloads still under way don't count, so they don't bring up the entry for
 * documents.
 */
const isDownloaded = ({ isUpload, taskState }: FileTaskItem) =>
  !isUpload && taskState === TASK_ITEM_STATUS.finished;

/** Nothing here goes without this device's tables, which another window may hold. */
const orTell = (open: () => Promise<void>) => () =>
  void open().catch((error: Error) => Toast.info(error.message));

interface Props {
  navigation: Navigation;
}

/**
 * `id` serves as the key of the row; fixed entries have none and are told apart by their titles.
 */
interface Entry {
  /** Of a project; several can have one name. */
  id?: Id;
  title: string;
  icon: IconName;
  onPress(): void;
  detail?: ReactNode;
}

/** Where the user prepares for work without a network, and begins and ends it. */
export class OfflineManagePage extends Component<Props, { cached: string }> {
  static navigationOptions = { title: '离线管理' };

  state = { cached: '' };
  /**
   * Also the sign that the page is still mounted: it is emptied on unmount, and `showCache` looks
   * at it before setting state.
   */
  private stops: (() => void)[] = [];

  /**
   * Getting the focus counts as well as progress, so the text is fresh when the user comes back
   * from another page.
   */
  componentDidMount() {
    this.stops = [
      deviceEvents.on(PROGRESS_EVENT, this.showCache),
      this.props.navigation.addListener('focus', this.showCache),
    ];
  }

  componentWillUnmount() {
    for (const stop of this.stops) stop();
    this.stops = [];
  }

  /**
   * While caching runs, a redraw is enough, because `renderProgress` reads the numbers itself.
   * Otherwise the day of the last caching is looked up, together with what is still lacking.
   */
  private showCache = async () => {
    // Of thousands of steps, while the tables are busy with what comes.
    if (getCacheProgress()) return this.forceUpdate();
    // A failed lookup is treated like no caching at all and leaves the text empty, as nobody waits
    // for this promise to tell the user.
    const time = await findCachedTime().catch(() => null);
    // Cuts off the time and pads single digits: '2024-5-3 08:15:00' becomes '2024-5-3' and then
    // '2024-05-03'. In '2024-12-10' no digit stands alone, so it stays as it is.
    const day = (time ?? '').replace(/ .*/, '').replace(/-(?=\d\b)/g, '-0');
    // Asked only if something was cached. If the check fails, the day is shown without the second
    // line.
    const missing = day && (await new BasicInfoManager().findMissing().catch(() => undefined));
    const cached = day && `已缓存 · ${day}${missing ? `\n${missing}未齐` : ''}`;
    // The page may have been closed during the lookups above.
    if (this.stops.length > 0) this.setState({ cached });
  };

  /**
   * True means that the caller has to stop, and that the user has already been told why. A failure
   * of the lookup is passed on, for `orTell` to show.
   */
  private needCacheBasic = async (): Promise<boolean> => {
    if (await hasBasicData()) return false;
    Toast.info('您需要先缓存基础数据');
    return true;
  };

  private cacheBasicData = () => {
    if (!OfflineStateUtil.isOnLine()) return Toast.info('请在网络模式下缓存基础数据', 2);
    // A second tap during caching does nothing; the row already shows the progress.
    if (getCacheProgress()) return;
    ActionModal.alertConfirm(
      '是否开始缓存？',
      '缓存过程会持续一段时间，请耐心等待',
      {},
      { text: '开始', style: { color: AppTheme.labelTextActionColor }, onPress: cacheBasicData },
    );
  };

  /**
   * `orTell` turns the promise into a plain handler and shows the message of an error. Without it
   * a failed lookup would leave the tap without a visible answer.
   */
  private gotoDownloadPage = orTell(async () => {
    if (!(await this.needCacheBasic())) storage.pushNext(this.props.navigation, DOWNLOAD_PAGE);
  });

  private gotoOfflineManage = orTell(async () => {
    const hasEntries = (await new SyncRecordTable().getAllRecords()).length > 0;
    // Existing records open the way even without basic data, since the user must be able to reach
    // them. The order of the test matters: `needCacheBasic` shows its notice as soon as it is
    // called, so it runs only when there are no records.
    if (!hasEntries && (await this.needCacheBasic())) return;
    if (OfflineStateUtil.isOnLine()) storage.pushNext(this.props.navigation, TRACE_PAGE);
    else Toast.info('请在网络模式下查看离线跟踪进程', 2);
  });

  private gotoOfflineMode = orTell(async () => {
    if (await this.needCacheBasic()) return;
    // Stands behind the check, so that a user without basic data stays online, and before the move
    // to the home page, which is then opened in the new mode.
    OfflineStateUtil.toOffLine();
    ToOnlineOverLay.mute();
    storage.gotoHomePage(this.props.navigation);
  });

  private gotoOnlineMode = () => {
    // The result tells whether the mode has really changed; the overlay is paused in either case.
    const hasChanged = OfflineStateUtil.toOnLine();
    ToOfflineOverLay.pause();
    // A refused switch has already led to the login page.
    if (hasChanged) storage.gotoHomePage(this.props.navigation);
  };

  /**
   * Reads the progress at the time of drawing, so it has to be drawn again for each step. Once
   * there is none, the text prepared by `showCache` takes its place.
   */
  private renderProgress() {
    const progress = getCacheProgress();
    if (!progress) return <Text style={styles.cached}>{this.state.cached}</Text>;
    return (
      <View style={styles.progress}>
        <Text style={styles.progressText}>缓存中</Text>
        <Text style={styles.progressText}>
          {progress.done}/{progress.total}
        </Text>
      </View>
    );
  }

  /** The log of another project can only be read there. */
  private toOther = (work: UnsentWork): Entry => ({
    id: work.projectId,
    title: work.projectName ?? '',
    icon: 'icon_main_drawer_project',
    // Leads to the list of projects of the tenant concerned, where the user can change to that
    // project.
    onPress: () => storage.pushNext(this.props.navigation, 'ProjectsPage', { tenantId: work.tenantId }),
    detail: <UnsentNumbers work={[work]} />,
  });

  private listEntries(work: UnsentWork[]): Entry[] {
    // Work that carries a project's name belongs to another project and gets a row of its own; the
    // rest is counted in the row for tracing. With one unnamed and two named items, tracing shows
    // the first and two rows follow.
    const others = work.filter(({ projectName }) => projectName);
    const entries: (Entry | false)[] = [
      {
        title: '基础数据缓存',
        icon: 'icon_offline_manage_download',
        onPress: this.cacheBasicData,
        detail: this.renderProgress(),
      },
      {
        title: '离线数据缓存',
        icon: 'icon_offline_manage_download',
        onPress: this.gotoDownloadPage,
      },
      features.hasOfflinePTrace() && {
        title: '离线进程跟踪',
        icon: 'icon_offline_manage_trace',
        onPress: this.gotoOfflineManage,
        detail: <UnsentNumbers work={work.filter(one => !others.includes(one))} />,
      },
      ...(features.hasOfflinePTrace() ? others.map(this.toOther) : []),
      // Offline the home page has no tile for documents, though some may lie on the phone.
      FileTask.loadTaskList().some(isDownloaded) && {
        title: '已下载文档',
        icon: 'icon_main_bottom_document',
        onPress: () => storage.pushNext(this.props.navigation, TRANSFER_PAGE),
      },
    ];
    // Conditions that don't hold leave `false` in the list. These have to go before
    // `renderEntries` takes the entries apart.
    return entries.filter(entry => !!entry);
  }

  /**
   * Offers the switch to the other mode, by the mode at the time of drawing. Both handlers go to
   * the home page after a switch.
   */
  private mode() {
    return OfflineStateUtil.isOnLine() ? (
      <ButtonView text="进入离线模式" style={styles.button} onClick={this.gotoOfflineMode} />
    ) : (
      <ButtonView text="恢复网络模式" style={styles.button} onClick={this.gotoOnlineMode} />
    );
  }

  /**
   * Passed to `UnsentWorkView` as a function, so it needs to be bound. The first row has no line
   * above it.
   */
  private renderEntries = (work: UnsentWork[]) => (
    <KLVListRow>
      {this.listEntries(work).map(({ id, title, icon, detail, onPress }, index) => (
        <KLVListRow.Item
          key={id ?? title}
          title={
            <View style={styles.entry}>
              <Icon name={icon} />
              <Text style={styles.entryText}>{title}</Text>
            </View>
          }
          detail={<View style={styles.detail}>{detail}</View>}
          topSeparator={index > 0 ? 'indent' : 'none'}
          onPress={onPress}
        />
      ))}
    </KLVListRow>
  );

  render() {
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        <View style={styles.banner}>
          <View style={styles.picture}>
            <Icon name="icon_offline_manage_bg" size={72} />
          </View>
          <Text style={styles.introduction}>{INTRODUCTION}</Text>
        </View>
        <UnsentWorkView render={this.renderEntries} />
        <View style={styles.space} />
        {this.mode()}
      </ScrollView>
    );
  }
}

/**
 * `content` grows to at least the height of the screen. That gives `space` room to fill, which
 * pushes the button to the bottom when the list is short; with a long list its minimum height
 * still keeps them apart.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { flexGrow: 1, paddingBottom: 16 },
  banner: { padding: 16, backgroundColor: AppTheme.cardColor },
  picture: {
    height: 132,
    borderRadius: AppTheme.cardRadius,
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: tint(AppTheme.primaryColor),
  },
  introduction: { marginTop: 14, fontSize: 14, lineHeight: 22, color: AppTheme.secondTextColor },
  entry: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  entryText: { flexShrink: 1, paddingVertical: 6, fontSize: 16, color: AppTheme.textColor },
  /** The numbers keep their room beside a project's long name. */
  detail: { flex: 1, minWidth: 104, alignItems: 'flex-end' },
  cached: { fontSize: 14, textAlign: 'right', color: AppTheme.thirdTextColor },
  progress: { flexDirection: 'row', alignItems: 'baseline', gap: 6 },
  progressText: { fontSize: 14, color: AppTheme.primaryColor },
  /** The button is within the thumb's reach, and notices don't cover it. */
  space: { flex: 1, minHeight: 24 },
  button: { marginHorizontal: AppTheme.pageMargin + 4 },
});
