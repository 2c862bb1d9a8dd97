import { Component } from 'react';
import { Keyboard, type StyleProp, StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native';
import type { PickedFile } from '@/api/attachment';
import { keepOnDisk } from '@/core/keptInputs';
import { storage } from '@/core/storage';
import { sendPhotosAhead } from '@/services/photos';
import { ActionModal } from '../overlays/ActionModal';
import { showActions } from '../overlays/showActions';
import { chooseFiles, findLostPhoto } from './chooseFiles';
import { AddPhotoTile, PhotoTile } from './PhotoTile';
import { toMedium } from './pictureSources';

interface Props extends ViewProps {
  files?: PickedFile[] | null;
  maxSelectedCount?: number;
  /** Told after every addition and deletion; the list is the caller's to keep. */
  onChange?(files: PickedFile[]): void;
  backgroudColor?: string;
  style?: StyleProp<ViewStyle>;
}

interface State {
  files: PickedFile[];
  /** What the owner handed in last. */
  given: PickedFile[];
}

const isSameList = (one: PickedFile[], other: PickedFile[]) =>
  one.length === other.length && one.every((file, index) => file === other[index]);

/** The photos of a form. The row has its own list, so the owner's is never changed behind its back. */
export class ImageChooserView extends Component<Props, State> {
  state: State = { files: [], given: [] };

  /** An owner that draws itself again with its old list must not wipe a photo taken since. */
  static getDerivedStateFromProps(props: Props, { given }: State): Partial<State> | null {
    const files = props.files ?? [];
    return isSameList(files, given) ? null : { files: [...files], given: [...files] };
  }

  async componentDidMount() {
    this.append(await findLostPhoto());
  }

  private get room(): number {
    return (this.props.maxSelectedCount ?? 3) - this.state.files.length;
  }

  /** A photo takes much memory, for which the system may end the app the next moment. */
  private setFiles(files: PickedFile[]) {
    this.setState({ files }, keepOnDisk);
    this.props.onChange?.([...files]);
  }

  /** The photos in a list of their own, to be uploaded when the form is saved. */
  _loadFile(callback?: (files: PickedFile[]) => void): void {
    callback?.([...this.state.files]);
  }

  deleteImage = (index: number): void => this.remove(this.state.files[index]);

  /** By the photo: its place may have changed since it was shown or asked about. */
  private remove(photo: PickedFile) {
    const files = this.state.files.filter(file => file !== photo);
    if (files.length < this.state.files.length) this.setFiles(files);
  }

  private add = async () => {
    Keyboard.dismiss();
    const action = await showActions(['拍照', '相册']);
    if (action === null) return;
    this.append(await (action === 0 ? chooseFiles('camera', 1) : chooseFiles('image', this.room)));
  };

  private append(chosen: PickedFile[]) {
    if (chosen.length === 0) return;
    this.setFiles([...this.state.files, ...chosen]);
    sendPhotosAhead(chosen);
  }

  private askToDelete(index: number) {
    Keyboard.dismiss();
    const photo = this.state.files[index];
    const remove = { text: '删除', onPress: () => this.remove(photo) };
    ActionModal.alertConfirm('', '您确认删除此图片么？', { text: '取消' }, remove);
  }

  private open(index: number) {
    const { url, thumbUrl, objectId } = this.state.files[index];
    if (!url && !thumbUrl && !objectId) return;
    Keyboard.dismiss();
    const shown = [...this.state.files];
    storage.pushNext(null, 'BigImageViewPage', {
      media: shown.map(toMedium),
      index,
      deleteImage: (position: number) => shown.splice(position, 1).forEach(photo => void this.remove(photo)),
      isEdit: true,
    });
  }

  render() {
    const { files: _files, maxSelectedCount, onChange, backgroudColor, style, ...others } = this.props;
    return (
      <View {...others} style={[styles.row, { backgroundColor: backgroudColor }, style]}>
        {this.state.files.map((file, index) => (
          <PhotoTile
            key={file.randomKey ?? file.objectId ?? file.url}
            file={file}
            label={`图片${index + 1}`}
            onOpen={() => this.open(index)}
            onDelete={() => this.askToDelete(index)}
          />
        ))}
        {this.room > 0 && <AddPhotoTile onPress={this.add} />}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  row: { width: '100%', flexDirection: 'row', flexWrap: 'wrap', gap: 10, paddingTop: 4 },
});
