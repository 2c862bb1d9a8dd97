/*
 * Lets the user pick a design stage and one of its versions, then opens the file chooser with
 * both. The stages are loaded first, the first of them is chosen at once, and its versions follow;
 * each change of stage loads versions again. A failure of either request shows a toast and a retry
 * bar, which repeats the step that is still open. Answers that come after the page is gone or the
 * stage has changed are dropped.
 */
import { Component } from 'react';
import type { DocVersion } from '@/api/documents';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { refuse } from '@/forms/refuse';
import { Toast } from '@/framework/Toast';
import { describeProblem } from '@/services/billDownloads/downloads';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { RetryBar } from '@/ui/lists/listParts';
import { ActionSheetSelectView } from '@/ui/rows/ActionSheetSelectView';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LoadingView } from '@/ui/states/LoadingView';
import { type DesignType, fetchStage, fetchVersion, type Stage } from './designStages';

const TITLES: Record<string, string | undefined> = { 图纸文件: '单体图纸', 模型文件: '单体模型' };

interface Props {
  navigation: Navigation;
  /**
   * The type stays with this page, while all other params, dataType included, are handed on to the
   * file chooser.
   */
  route: { params: { type: DesignType; dataType: string; [handedOn: string]: unknown } };
}

interface State {
  /**
   * Null until the first answer. A failure leaves an empty list, so that the form with its retry
   * bar replaces the loading view.
   */
  stages: Stage[] | null;
  selectedStage?: Stage;
  /** Null while they are being loaded. */
  versionList: DocVersion[] | null;
  selectedVersion?: DocVersion;
  hasFailed: boolean;
}

/** The user chooses whose models or drawings he wants to take along. */
export class StageSelectPage extends Component<Props, State> {
  static navigationOptions = ({ route }: Props) => ({ title: TITLES[route.params.dataType] ?? '' });

  /**
   * The versions start as an empty list, not null, since none are being loaded before a stage is
   * chosen.
   */
  state: State = { stages: null, versionList: [], hasFailed: false };
  private isGone = false;

  componentDidMount() {
    this.load();
  }

  componentWillUnmount() {
    this.isGone = true;
  }

  /** The stages or, when only those have not come, the versions of the chosen one. */
  private load = async () => {
    const { selectedStage } = this.state;
    if (selectedStage) return this.loadVersions(selectedStage);
    this.setState({ hasFailed: false });
    const stages = await fetchStage(this.props.route.params.type).catch(this.tell);
    if (this.isGone) return;
    this.setState({ stages });
    // Passes the very object from the list, because render finds the selected index by identity.
    if (stages.length > 0) this.loadVersions(stages[0]);
  };

  /**
   * Serves as the catch of both requests. Its empty list lets the callers go on as after an answer
   * without entries, while hasFailed brings up the retry bar.
   */
  private tell = (error: unknown) => {
    if (this.isGone) return [];
    ConsoleUtil.reportFault(error);
    Toast.info(describeProblem(error), 2);
    this.setState({ hasFailed: true });
    return [];
  };

  private chooseStage = (stage: Stage) => {
    // Tapping the current stage again would only empty the versions and fetch the same ones.
    if (stage.name !== this.state.selectedStage?.name) this.loadVersions(stage);
  };

  private loadVersions = async (selectedStage: Stage) => {
    // Must be read before the state is emptied, so that the user keeps his version if the new
    // stage has it too.
    const { versionId } = this.state.selectedVersion ?? {};
    this.setState({ selectedStage, versionList: null, selectedVersion: undefined, hasFailed: false });
    const versionList = await fetchVersion(selectedStage).catch(this.tell);
    // The user may have gone on to another stage.
    if (this.isGone || this.state.selectedStage !== selectedStage) return;
    // The version chosen before comes first, then the first released one, then the first of all.
    // With an unreleased version ahead of a released one, the released one is taken. An empty list
    // gives undefined, which open refuses.
    const selectedVersion =
      versionList.find(version => version.versionId === versionId) ??
      // Without a network the forms and lists open no others.
      versionList.find(({ released }) => released) ??
      versionList[0];
    this.setState({ versionList, selectedVersion });
  };

  private open = () => {
    const { selectedStage, selectedVersion, versionList } = this.state;
    if (!selectedStage?.baseUrl) return refuse('请选择设计阶段');
    // This also holds while versions are loading, since loadVersions has emptied the selection by
    // then.
    if (!selectedVersion?.versionId) return refuse('请选择版本');
    const { type: _, ...handedOn } = this.props.route.params;
    // The params handed on are spread first, so the values chosen here win over any of the same
    // name.
    storage.pushNext(this.props.navigation, 'BimFileChooserOfflinePage', {
      ...handedOn,
      baseUrl: selectedStage.baseUrl,
      docType: selectedStage.docType,
      versionId: selectedVersion.versionId,
      version: selectedVersion,
      versionList,
    });
  };

  render() {
    const { stages, selectedStage, versionList, selectedVersion, hasFailed } = this.state;
    if (!stages) return <LoadingView />;
    return (
      <FormPage
        footer={
          <FormFooter>
            <ActionButton text="查看文档" onPress={this.open} />
          </FormFooter>
        }
      >
        {hasFailed && <RetryBar onPress={this.load} />}
        <KLVListRow>
          <ActionSheetSelectView
            title="设计阶段"
            showRequired
            dataList={stages}
            selectIndex={selectedStage ? stages.indexOf(selectedStage) : -1}
            selectCallback={this.chooseStage}
          />
          <ActionSheetSelectView
            title="版本"
            showRequired
            dataList={versionList ?? []}
            selectIndex={selectedVersion && versionList ? versionList.indexOf(selectedVersion) : -1}
            getItemName={({ versionName }) => versionName}
            selectCallback={version => this.setState({ selectedVersion: version })}
            bottomSeparator="none"
          />
        </KLVListRow>
      </FormPage>
    );
  }
}
