/*
 * Shows one model or drawing in a preview and talks with the page inside it by commands and
 * messages. The page type from the route decides the role: with the purpose 'records' a layer
 * draws what lies on the file, otherwise an earlier choice may be marked. When the page reports
 * that it is ready, the layer loads or the choice is shown. The add button asks the page for the
 * picked place, and the answer comes back as a message that is handed over to a form. Focus and
 * blur keep the dots fresh, clear a used mark and set the orientation.
 */
import { Component, createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Id } from '@/core/billTypes';
import { features } from '@/core/features';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { DOCTYPE_DRAWING, DOCTYPE_MODEL } from '@/framework/constants';
import { Toast } from '@/framework/Toast';
import { deviceEvents } from '@/platform/deviceEvents';
import { orientation } from '@/platform/orientation';
import { BimFileEntry } from '@/services/BimFileEntry';
import { type RelevantData, type RelevantFile, type RelevantModel, readPageType } from '@/services/bimPages';
import { roomForButtons } from '@/ui/bars/roomForButtons';
import { type ElementPick, parseData, readMessage } from '../bridge/BridgeMessage';
import { viewerCommands } from '../bridge/viewerCommands';
import { PreviewComponent } from '../preview/PreviewComponent';
import { PREVIEW_TYPES } from '../preview/PreviewRequest';
import { mayAdd, picksPoint } from './addRights';
import { ColorLegend } from './ColorLegend';
import { handOver } from './handOver';
import { MEASURED_COLORS, MeasuredElements } from './MeasuredElements';
import { toRelevantBlueprint, toRelevantModel } from './pickedPlace';
import { RecordLayer } from './RecordLayer';
import type { RecordDot } from './recordDots';
import { renderAddButton, renderLeftButtons } from './recordHeader';
import { recordKinds } from './recordKinds';

const { useRemoteHtml: isOfOtherPlatform } = features;

interface FilePageProps {
  navigation: Navigation;
  route: { params?: { relevantFile?: RelevantFile; relevantData?: RelevantData } };
}

interface Props extends FilePageProps {
  isModel: boolean;
  /** Moves with every write. */
  updateIndex: number;
  transformInfo(model: RelevantModel): void;
}

interface State {
  /** The page shows the file: only then it can tell what is picked. */
  isReady: boolean;
  /**
   * Set when the preview can't load and cleared when it delivers the file's data; the add button
   * is hidden in between.
   */
  hasFailed: boolean;
  canAdd: boolean;
  /**
   * Told by the layer of measured elements; shows the legend of colours.
   */
  isColored: boolean;
}

/** One model or drawing, to choose a place on it for a record, or to see the records that lie there. */
export class RelevantFileView extends Component<Props, State> {
  state: State = {
    // Only our own page is known to say so for every file.
    isReady: isOfOtherPlatform(),
    hasFailed: false,
    canAdd: false,
    isColored: false,
  };
  /**
   * The fields are set from top to bottom and build on each other. `layer` comes last because
   * `makeLayer` reads `page`, `fileId`, `versionId` and `send`; moved above them it would get
   * undefined.
   */
  private file = this.props.route.params?.relevantFile ?? {};
  /**
   * The page type given here holds only if the route brings none.
   */
  private data: RelevantData = {
    pageType: 'PAGE_TYPE_NEW_QUALITY',
    ...this.props.route.params?.relevantData,
  };
  private page = readPageType(this.data.pageType);
  private docType = this.props.isModel ? DOCTYPE_MODEL : DOCTYPE_DRAWING;
  private baseUrl = storage.docBaseUrl(this.docType);
  private versionId = storage.getLatestVersionId(storage.loadProject(), this.baseUrl);
  private fileId: Id = (this.props.isModel ? this.file.strovaFileId : this.file.drawingStrovaFileId) ?? '';
  private title = this.file.name ?? '';
  private preview = createRef<PreviewComponent>();
  /**
   * True from the tap on the add button until its answer has been taken.
   */
  private isAsked = false;
  /**
   * Keeps the first focus from loading: at that time `onReady` does it, once the page can draw.
   */
  private wasLeft = false;
  /** The count of writes when a form got the place on the drawing. */
  private givenAt?: number;
  /**
   * Undone at unmount and then emptied, so an empty list also means that the view is gone.
   */
  private endings: (() => void)[] = [];

  /**
   * Looks up the preview at each call, so it can be handed to the layer before anything is
   * mounted. A command sent without a preview is dropped.
   */
  private send = (command: string) => this.preview.current?.injectScript(command);

  /** What lies on the file: in colours for what was measured at elements, else as dots. */
  private layer = this.makeLayer();

  /**
   * Null when there is nothing to draw: the page has no feature or isn't there to show records.
   */
  private makeLayer(): RecordLayer | MeasuredElements | null {
    const { purpose, feature } = this.page;
    const { fileId } = this;
    if (purpose !== 'records' || !feature) return null;
    // Without a `versionId` the layer uses the request for drawings. This holds for measurements
    // too, which are coloured only on models.
    if (!this.props.isModel) return new RecordLayer({ feature, fileId }, this.send);
    return feature === 'MEASUREMENT'
      ? new MeasuredElements(fileId, this.send, isColored => this.setState({ isColored }))
      : new RecordLayer({ feature, fileId, versionId: this.versionId }, this.send);
  }

  async componentDidMount() {
    const { navigation } = this.props;
    const { feature } = this.page;
    this.endings = [
      navigation.addListener('focus', this.enter),
      navigation.addListener('blur', this.leave),
      deviceEvents.on((feature && recordKinds[feature].refreshEvent) ?? '', () => this.layer?.load()),
      () => this.layer?.stop(),
    ];
    // Shown at once without the add button, and again when the right to add is known.
    this.showHeader();
    const canAdd = await mayAdd(this.page, this.docType, this.fileId);
    // The view may have been closed during the wait; then `endings` is empty and the state is left
    // alone.
    if (this.endings.length > 0) this.setState({ canAdd }, this.showHeader);
  }

  componentWillUnmount() {
    for (const end of this.endings) end();
    this.endings = [];
  }

  private enter = () => {
    orientation.unlockAllOrientations?.();
    // If the place was given at count 3 and the count is now 4, something was written and the mark
    // is cleared. If it is still 3, the user came back without writing and keeps the mark.
    const isWritten = this.givenAt !== undefined && this.givenAt !== this.props.updateIndex;
    this.givenAt = undefined;
    // The next record would get the same place.
    if (isWritten) this.send(viewerCommands.showSelectedComponent({}));
    // Bills that were deleted or kept as drafts meanwhile, or had changed before, send no event. Nobody asked for this
    // load, so it fails without a word.
    if (this.wasLeft) this.layer?.load(true);
  };

  private leave = () => {
    // The pages above stand upright.
    orientation.lockToPortrait?.();
    this.wasLeft = true;
  };

  /**
   * Reads the state when it is called, so it has to run again after each change of `isReady`,
   * `canAdd` or `hasFailed`. That is why it is passed to `setState` as the callback.
   */
  private showHeader = () => {
    const { navigation } = this.props;
    const { isReady, canAdd, hasFailed } = this.state;
    const onChangeFile = this.page.purpose === 'edit' ? this.changeFile : undefined;
    const onChangePartial = this.layer instanceof MeasuredElements ? this.layer.choosePartial : undefined;
    navigation.setOptions({
      ...roomForButtons(1 + [onChangeFile, onChangePartial].filter(Boolean).length),
      title: this.title,
      headerLeft: () => renderLeftButtons(navigation, { onChangeFile, onChangePartial }),
      headerRight: () => isReady && canAdd && !hasFailed && renderAddButton(this.add),
    });
  };

  /** The chosen file opens above this page, and its pick leads back to the form below both. */
  private changeFile = () => {
    const { navigation, isModel } = this.props;
    // The feature becomes part of the new page type: 'SECURITY' gives 'PAGE_TYPE_NEW_SECURITY',
    // and a page without one counts as quality.
    const { feature = 'QUALITY' } = this.page;
    const choose = isModel ? BimFileEntry.chooseModel : BimFileEntry.chooseBlueprint;
    choose(navigation, {
      pageType: `PAGE_TYPE_NEW_${feature}`,
      selectedSegment: this.data.selectedSegment,
    });
  };

  /**
   * Opens nothing itself. The page answers with a 'getPosition' message, which `onMessage` passes
   * to `finish`.
   */
  private add = () => {
    this.isAsked = true;
    this.send(viewerCommands.getSelectedComponent());
  };

  private finish(answer: unknown) {
    // One answer for each question: a second tap must not open or close a second page.
    if (!this.isAsked) return;
    this.isAsked = false;
    const { navigation, isModel, updateIndex, transformInfo } = this.props;
    // Remembered for drawings only, so `enter` never clears the mark on a model.
    if (!isModel) this.givenAt = updateIndex;
    const pick = parseData<ElementPick>(answer);
    // Without a network the form asks the app for the element's name.
    storage.saveElementName(pick?.env === 'offline' ? pick.data : '');
    handOver(
      isModel
        ? { relevantModel: toRelevantModel(this.file, pick) }
        : { relevantBlueprint: toRelevantBlueprint(this.file, pick) },
      {
        navigation,
        pageType: this.data.pageType,
        selectedPartial: this.layer instanceof MeasuredElements ? this.layer.selectedPartial : undefined,
        transformInfo,
      },
    );
  }

  /**
   * A measurement layer needs a part of the works first and asks for it if none is chosen. Other
   * layers load at once. Without a layer the earlier place is shown, except for a new record.
   */
  private onReady() {
    this.setState({ isReady: true }, this.showHeader);
    if (this.layer instanceof MeasuredElements && !this.layer.selectedPartial) this.layer.choosePartial();
    else if (this.layer) this.layer.load();
    else if (this.page.purpose !== 'new') this.showChoice();
  }

  private showChoice() {
    const { elementId, markerInfo, drawingPositionX, drawingPositionY } = this.file;
    // Compared with null because 0 is a valid coordinate; a plain truth test would lose a point on
    // the edge.
    const isChosen = this.props.isModel ? elementId : drawingPositionX != null;
    if (!isChosen) return;
    // The point is sent twice, as plain coordinates and inside the mark.
    const positionCoordinate = { x: drawingPositionX, y: drawingPositionY, z: 0 };
    const choice = this.props.isModel
      ? { elementId, markerInfo }
      : { drawingPositionX, drawingPositionY, markerInfo: { positionCoordinate } };
    this.send(viewerCommands.showSelectedComponent(choice as ElementPick));
  }

  /**
   * Messages that can't be read or have another action fall through without effect.
   */
  private onMessage = (text: string) => {
    const message = readMessage(text);
    switch (message?.action) {
      case 'invalidateToken':
        return Toast.info('invalidate token ', 2);
      case 'loadDotsData':
        return this.onReady();
      case 'getPosition':
        return this.finish(message.data);
      case 'getPositionInfo': {
        const dot = parseData<RecordDot>(message.data);
        // Only a `RecordLayer` can open dots; with measured elements the message is ignored.
        if (dot && this.layer instanceof RecordLayer) this.layer.openDot(dot, this.props.navigation);
      }
    }
  };

  private onLoadFileMeta = (fileMeta?: { fileName?: string }) => {
    // An empty name from the preview is passed over too, in favour of the one from the route.
    this.title = fileMeta?.fileName || (this.file.name ?? '');
    this.setState({ hasFailed: false }, this.showHeader);
  };

  render() {
    const { isModel, navigation } = this.props;
    const { layer } = this;
    return (
      <View style={styles.page}>
        <PreviewComponent
          ref={this.preview}
          type={isModel ? PREVIEW_TYPES.RELEVANT_MODEL : PREVIEW_TYPES.RELEVANT_DRAWING}
          baseUrl={this.baseUrl}
          containerId={this.versionId}
          fileId={this.fileId}
          fileName={this.file.name}
          processTouch={picksPoint(this.page, isModel)}
          selectedFloor={this.data.selectedFloor}
          modelDrawingPage="ModelDrawingPreviewPage"
          navigation={navigation}
          getExtraProperties={layer instanceof MeasuredElements ? layer.getExtraProperties : undefined}
          onMessage={this.onMessage}
          loadError={() => this.setState({ hasFailed: true }, this.showHeader)}
          onLoadFileMeta={this.onLoadFileMeta}
        />
        {this.state.isColored && <ColorLegend entries={MEASURED_COLORS} />}
      </View>
    );
  }
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: AppTheme.pageColor } });
