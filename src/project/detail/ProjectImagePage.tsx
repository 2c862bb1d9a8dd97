/*
 * Shows a project's picture large and lets users with the right replace, remove or, on iOS, save
 * it. The menu runs an action; a picked picture is uploaded directly on the native platforms,
 * while on the web it first passes through ClipImagePage and gets new content. Uploading and
 * deleting both go through change, which writes, reports success and closes. Each gives
 * sendUnlessDone a check that compares the project's stored objectId with what the step should
 * lead to.
 */
import { Component, createRef } from 'react';
import type { PickedFile } from '@/api/attachment';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { LeaveGuard, leaveForm } from '@/forms/LeaveGuard';
import { sendUnlessDone } from '@/forms/sendUnlessDone';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { Toast } from '@/framework/Toast';
import type { ClippedPicture } from '@/platform/clipPicture';
import { platform } from '@/platform/platform';
import {
  deleteProjectsPeffectPicture,
  getProjectInfo,
  type ProjectDetail,
  uploadProjectsPeffectPicture,
} from '@/services/projectBasics';
import { hasProjectsModifyAllRight, tempProjectTenantId } from '@/services/rights';
import { BarItems } from '@/ui/bars/BarItems';
import { showActions } from '@/ui/overlays/showActions';
import { BigImageViewer } from '@/ui/pictures/BigImageViewer';
import { chooseFiles, type FileKind } from '@/ui/pictures/chooseFiles';

interface Action {
  text: string;
  run(): void;
}

/**
 * Turns the clipped url into a real file for the upload. The spread order matters: the clipped
 * size and url replace those of the picked picture, while its other fields stay.
 */
const replaceContent = async (picture: PickedFile, { url, ...size }: ClippedPicture): Promise<PickedFile> => {
  const content = await (await fetch(url)).blob();
  // The fixed lastModified keeps the time of clipping out of the file.
  const file = new File([content], 'imageFile', { type: content.type, lastModified: 0 });
  return { ...picture, ...size, url, thumbUrl: url, path: url, file, length: file.size };
};

/** The effect picture, large, and the ways to another one. */
class ProjectImageView extends Component<WritingPageProps<{ projectInfo: ProjectDetail }>> {
  private viewer = createRef<BigImageViewer>();
  /**
   * Not refreshed after a change; the page closes on success instead.
   */
  private project = this.props.route.params.projectInfo;

  componentDidMount() {
    // Without the right the page is a mere viewer, and a click on the picture goes back.
    if (!hasProjectsModifyAllRight()) return;
    this.props.navigation.setOptions({
      headerRight: () => (
        <BarItems>
          <BarItems.RightBarItem imageSource="icon_doc_more_white" label="更多" onPress={this.showMenu} />
        </BarItems>
      ),
    });
  }

  private goBack = () => storage.goBack(this.props.navigation);

  /**
   * The list differs by platform: Android has no camera entry, and only iOS can save. So index 0
   * is the camera on iOS but the album on Android.
   */
  private get actions(): Action[] {
    const { os } = platform;
    const camera = { text: '拍照', run: () => this.choose('camera') };
    const save = { text: '保存图片', run: () => this.viewer.current?.saveToCameraRoll() };
    return [
      ...(os === 'android' ? [] : [camera]),
      { text: '从相册选择', run: () => this.choose('image') },
      { text: '使用默认图片', run: this.delete },
      ...(os === 'ios' ? [save] : []),
    ];
  }

  private showMenu = async () => {
    // The getter builds a new list on each read; one copy serves both the texts and the lookup, so
    // the index fits.
    const { actions } = this;
    const chosen = await showActions(actions.map(({ text }) => text));
    // Compared with null because 0, the first entry, is a valid choice.
    if (chosen !== null) actions[chosen].run();
  };

  /**
   * The default also applies when upload passes on an undefined closeForm, as it does for pictures
   * that were not clipped.
   */
  private change(send: () => Promise<unknown>, closeForm = () => leaveForm(this.props.navigation)) {
    const onDone = () => {
      Toast.info('设置成功', 2);
      closeForm();
    };
    this.props.write({ send, failure: '设置失败', onDone });
  }

  private async choose(kind: FileKind) {
    const [picture] = await chooseFiles(kind, 1, kind === 'camera' ? [3, 4] : [16, 9]);
    // Nothing was picked, so nothing changes.
    if (!picture) return;
    if (platform.os !== 'web') return this.upload(picture);
    // Closing starts from the clip page, which lies on top by then. upload returns nothing, so the
    // promise ends once the new content is ready and the write has begun, not when the picture is
    // stored.
    const onSuccess = async (clipped: ClippedPicture, clipPage: Navigation) =>
      this.upload(await replaceContent(picture, clipped), () => leaveForm(clipPage, 2));
    storage.pushNext(this.props.navigation, 'ClipImagePage', { url: picture.url, onSuccess });
  }

  private findPictureId = async () =>
    (await getProjectInfo(this.project.id, tempProjectTenantId()))?.objectId;

  private upload(picture: PickedFile, closeForm?: () => void) {
    const tenantId = tempProjectTenantId();
    const send = () => uploadProjectsPeffectPicture(this.project.id, [picture], tenantId);
    // Read when the check runs, not when the upload is prepared. Without the first test, a picture
    // without an id would equal a project without one and pass as already set.
    const isSet = async () => !!picture.objectId && (await this.findPictureId()) === picture.objectId;
    this.change(() => sendUnlessDone(send, isSet), closeForm);
  }

  private delete = () => {
    const send = () => deleteProjectsPeffectPicture(this.project.id, tempProjectTenantId());
    // A project that is not found yields undefined, which the strict comparison does not take for
    // a removed picture.
    this.change(() => sendUnlessDone(send, async () => (await this.findPictureId()) === ''));
  };

  render() {
    return (
      <>
        <LeaveGuard hasInput={false} />
        <BigImageViewer ref={this.viewer} media={[{ photo: this.project.url }]} onClick={this.goBack} />
      </>
    );
  }
}

export const ProjectImagePage = writingPage(ProjectImageView, { title: '项目效果图', gestureEnabled: false });
