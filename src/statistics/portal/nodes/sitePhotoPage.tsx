/*
 * Builds the page that shows or edits the site report of a step, its description and photos; the
 * kind passed in tells how to read, load and send it. In edit mode the input lives in the
 * component state, starting from what EditForm supplies. Saving uploads the photos, loads the step
 * afresh, combines the input with it through OwnChanges and sends the result. The step that comes
 * back goes to the caller before the page closes.
 */
import { Component } from 'react';
import { Keyboard, ScrollView, StyleSheet, Text } from 'react-native';
import type { PickedFile } from '@/api/attachment';
import type { PlanNode } from '@/api/plan';
import type { Page } from '@/core/storage';
import { DescriptionField } from '@/forms/DescriptionField';
import { EditForm } from '@/forms/EditForm';
import { LeaveGuard, leaveForm } from '@/forms/LeaveGuard';
import { OwnChanges } from '@/forms/OwnChanges';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { sendPhotos } from '@/services/photos';
import { BarItems } from '@/ui/bars/BarItems';
import { ImageChooserView } from '@/ui/pictures/ImageChooserView';
import { NetImagesView } from '@/ui/pictures/NetImagesView';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { NoDataView } from '@/ui/states/NoDataView';
import { sendChange } from './sendChange';

interface SiteReport {
  description: string;
  /** The app adds one; other programs attach several. */
  files: PickedFile[];
}

interface Kind<Node> {
  read(node: Node): SiteReport;
  /** The step as the server has it by now. */
  load(node: Node): Promise<Node>;
  /** Answers the step as the server has it now. */
  send(node: Node, report: SiteReport): Promise<Node>;
  /**
   * When set, saving with neither text nor photo is refused with a hint; when left out, an empty
   * report is sent, which clears what was there.
   */
  mustSaySomething?: boolean;
}

interface SitePhotoParams<Node> {
  item: Node;
  isEdit: boolean;
  /**
   * Gets the step as send answered it, not the item the page was opened with.
   */
  callback?(node: Node): void;
}

type PageProps<Node> = WritingPageProps<SitePhotoParams<Node>>;

/** What tells two reports apart; a photo that was just taken has its id once it is uploaded. */
const toWords = ({ description, files }: SiteReport) => ({
  description,
  /** The one that cards show. */
  cover: files[0]?.objectId,
  photos: files.map(({ objectId = '' }) => objectId).sort(),
});

/** The photos of these ids, as the record names them. */
const findPhotos = (known: PickedFile[], own: PickedFile[], ids: string[], cover?: string): PickedFile[] => {
  const isCover = ({ objectId }: PickedFile) => objectId === cover;
  // Own photos that the record already has are dropped, so none appears twice and the record's
  // entry wins.
  const added = own.filter(({ objectId }) => known.every(photo => photo.objectId !== objectId));
  // With a and b in the record, c added here and the ids a and c wanted, b falls out and a, c
  // remain.
  const photos = [...known, ...added].filter(({ objectId = '' }) => ids.includes(objectId));
  // The cover moves to the front because toWords reads it from the first file; with c as cover the
  // example ends as c, a.
  return [...photos.filter(isCover), ...photos.filter(photo => !isCover(photo))];
};

class SitePhotoView<Node extends PlanNode> extends Component<
  PageProps<Node> & { kind: Kind<Node> },
  SiteReport
> {
  /**
   * The order of these fields matters: own and state both read the form, so it has to be opened
   * first.
   */
  private form = this.openForm();
  /**
   * Takes the words of the report as it was opened and of the state the form begins with, which
   * need not be the same.
   */
  private own = new OwnChanges(toWords(this.form.start), toWords(this.form.state));
  state = this.form.state;

  private openForm() {
    const { kind, route } = this.props;
    const { item, isEdit } = route.params;
    return new EditForm(kind.read(item), route.name, item.id, isEdit);
  }

  componentDidMount() {
    const { navigation, route } = this.props;
    // Without edit mode there is nothing to save, so the header stays as it is.
    if (!route.params.isEdit) return;
    navigation.setOptions({
      headerRight: () => (
        <BarItems>
          <BarItems.RightBarItem text="完成" onPress={this.save} />
        </BarItems>
      ),
    });
  }

  private send = async (): Promise<Node> => {
    const { kind, route } = this.props;
    const { files } = this.state;
    // Has to come before toWords below: a new photo has no id until it is uploaded, and would
    // count as an empty one.
    await sendPhotos(files);
    // Loaded anew because the item in the route dates from when the page was opened, and the
    // record may have changed since.
    const node = await kind.load(route.params.item);
    const known = kind.read(node);
    // Compares words, not files, since photos are told apart by their ids; findPhotos then turns
    // the ids back into files from the record or from this form.
    const words = await this.own.over(toWords(this.state), async () => toWords(known));
    const { description, cover, photos } = words;
    return kind.send(node, { description, files: findPhotos(known.files, files, photos, cover) });
  };

  private save = () => {
    const { navigation, route, write, kind } = this.props;
    const { description, files } = this.state;
    Keyboard.dismiss();
    if (kind.mustSaySomething && !description && files.length === 0)
      return Toast.info('请填写描述信息或图片');
    // Runs once the send has succeeded; on a failure the page stays open with its input.
    sendChange(write, this.send, node => {
      route.params.callback?.(node);
      leaveForm(navigation);
    });
  };

  private renderReport() {
    const { description, files } = this.state;
    if (!description && files.length === 0) return <NoDataView text="暂无数据" />;
    return (
      <>
        {!!description && <Text style={styles.text}>{description}</Text>}
        <NetImagesView files={files} />
      </>
    );
  }

  private renderForm() {
    const { description, files } = this.state;
    // Input is detected by identity: setState makes a new state object, so even text typed and
    // then deleted counts. Input that the form brought along in a separate state object counts
    // from the first render.
    return (
      <>
        <LeaveGuard hasInput={this.state !== this.form.start} keep={() => this.form.keep(this.state)} />
        <DescriptionField
          text={description}
          label="描述信息"
          placeholder="请输入描述信息"
          onChange={text => this.setState({ description: text })}
        />
        <ImageChooserView
          files={files}
          maxSelectedCount={1}
          style={styles.photos}
          onChange={photos => this.setState({ files: photos })}
        />
      </>
    );
  }

  render() {
    return (
      <ScrollView keyboardShouldPersistTaps="handled" style={styles.page}>
        <KLVListRow>{this.props.route.params.isEdit ? this.renderForm() : this.renderReport()}</KLVListRow>
      </ScrollView>
    );
  }
}

/** How it looks on site: the page of a kind of steps. */
export const sitePhotoPage = <Node extends PlanNode>(kind: Kind<Node>): Page =>
  writingPage((props: PageProps<Node>) => <SitePhotoView {...props} kind={kind} />, {
    title: '现场照片',
  });

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  text: { padding: AppTheme.pageMargin, fontSize: 16, lineHeight: 24, color: AppTheme.textColor },
  photos: { padding: AppTheme.pageMargin },
});
