/*
 * Shows a file or a joined model in the viewer registered as PreviewComponent, and something else
 * when that viewer reports a failure. The route parameters are read once into the state, from
 * which the header, its menu and the viewer's props are made. Choosing another building in the
 * title changes that state, rebuilds the header and tells the viewer to reload through its ref. A
 * failed document gives way to the download view, other types to an error view with a retry.
 */
import { Component, createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { findViewByKey } from '@/core/findPage';
import { isSameId } from '@/core/isSameId';
import type { Navigation } from '@/core/Navigation';
import { AppTheme } from '@/framework/AppTheme';
import type { FileOption, IntegratedBuilding } from '@/services/DocEntry';
import { BarItems } from '@/ui/bars/BarItems';
import { showMenu } from '@/ui/bars/showMenu';
import { LoadErrorView } from '@/ui/lists/listParts';
import { TitleDropdown } from '../pages/TitleDropdown';
import { convertOpenType, type OpenType } from './convertOpenType';
import { DocFileDownloadView } from './DocFileDownloadView';
import { type PreviewedFile, PreviewMenus } from './previewMenus';

interface Props {
  navigation: Navigation;
  route: { params?: { fileOptions?: FileOption & { xdata?: string }; moduleCode?: string } };
}

interface State {
  file: PreviewedFile;
  /** Why it can't be shown. */
  failure?: string;
}

/** What the viewer's preview can be told to do. */
interface Preview {
  reload(model: Pick<FileOption, 'containerId' | 'integrateId' | 'sourceId' | 'buildingName'>): void;
}

/** A message about joined models names the module of the models that they were made of. */
const findType = ({ fileId, integrateId }: FileOption, moduleCode?: string): OpenType =>
  integrateId && !fileId ? 'integration' : convertOpenType(moduleCode);

/** Any file of the document store, or the joined models of a building. */
export class DocFilePreviewPage extends Component<Props, State> {
  static navigationOptions = ({ route }: Props) => ({
    title: route.params?.fileOptions?.name || '文档预览',
    // A swipe moves the plan.
    gestureEnabled: false,
  });

  /**
   * readFile has to be a method, not an arrow function in a field: such a field further down would
   * still be undefined when this line runs.
   */
  state: State = { file: this.readFile() };
  private preview = createRef<Preview>();

  componentDidMount() {
    this.showHeader();
  }

  private readFile(): PreviewedFile {
    const { fileOptions = {}, moduleCode } = this.props.route.params ?? {};
    // The type is worked out here and placed last, so it wins over one in fileOptions. Without
    // parameters the result is an empty file of type "doc".
    return { ...fileOptions, moduleCode, type: findType(fileOptions, moduleCode) };
  }

  private showHeader = () => {
    const { navigation } = this.props;
    const { file } = this.state;
    // The menu is a snapshot of the file at this moment, and its entries act on that file. After a
    // change of file the header must therefore be set again.
    const menus = PreviewMenus.getMenus(navigation, file);
    // For other types the spread adds nothing, and the title from navigationOptions stays.
    navigation.setOptions({
      ...(file.type === 'integration' && { headerTitle: this.renderBuildings }),
      headerRight: () =>
        menus.length > 0 && (
          <BarItems>
            <BarItems.RightBarItem
              imageSource="icon_doc_more_white"
              label="更多"
              onPress={button => showMenu(button, menus)}
            />
          </BarItems>
        ),
    });
  };

  private renderBuildings = () => {
    const { integrationMapping: buildings = [], integrateId } = this.state.file;
    if (buildings.length === 0) return <BarItems.TitleBarItem text="集成模型" />;
    // An unknown id gives -1, which becomes 0 below, so the title then names the first building.
    const index = buildings.findIndex(building => isSameId(building.integrateId, integrateId));
    return (
      <TitleDropdown
        texts={buildings.map(({ name }) => name)}
        selectedIndex={Math.max(index, 0)}
        onSelected={position => this.onBuildingSelected(buildings[position])}
      />
    );
  };

  private onBuildingSelected({ integrateId, sourceId, name }: IntegratedBuilding) {
    const file = { ...this.state.file, integrateId, sourceId, buildingName: name };
    // The header is rebuilt in the callback because showHeader reads the file from the state.
    this.setState({ file, failure: undefined }, this.showHeader);
    // The file is passed along since the state may still hold the old building. While a failure is
    // shown there is no viewer, so the ref is empty and nothing is called; clearing the failure
    // then mounts a viewer with the new file.
    this.preview.current?.reload(file);
  }

  private onLoadError = (failure: string) => this.setState({ failure });
  /**
   * A failure replaces the whole viewer in render, so clearing it mounts a fresh one, which starts
   * over.
   */
  private retry = () => this.setState({ failure: undefined });

  private renderFailure() {
    const { type, containerId = '', fileId, name, ...file } = this.state.file;
    if (type !== 'doc') return <LoadErrorView text={this.state.failure} onPress={this.retry} />;
    return (
      <DocFileDownloadView
        containerId={containerId}
        fileId={fileId ?? ''}
        versionIndex={file.versionIndex}
        size={file.size}
        name={name ?? ''}
        baseUrl={file.baseUrl}
      />
    );
  }

  render() {
    const { file, failure } = this.state;
    // Without a registered viewer the page stays blank apart from its header.
    const PreviewComponent = findViewByKey('PreviewComponent');
    if (failure) return this.renderFailure();
    return (
      <View style={styles.page}>
        {PreviewComponent && (
          <PreviewComponent
            {...file}
            ref={this.preview}
            fileName={file.name}
            modelDrawingPage="ModelDrawingPreviewPage"
            navigation={this.props.navigation}
            loadError={this.onLoadError}
          />
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: AppTheme.cardColor } });
