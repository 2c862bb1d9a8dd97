/*
 * First step of creating or editing a bill. The choices live in the component's own `selection`,
 * from which the kind assembles the bill's fields for checking, for comparing and for handing on.
 * Only when the check passes does `next` patch the draft and open the submit page. Leaving early
 * goes through `ask` and `keep`, which `FormPage` receives together with `hasInput`.
 */
import { Component } from 'react';
import { Keyboard, type KeyboardEvent, StyleSheet } from 'react-native';
import { isSameId } from '@/core/isSameId';
import type { Navigation } from '@/core/Navigation';
import type { NamedInput } from '@/core/openInput';
import { storage } from '@/core/storage';
import type { Segment } from '@/core/types';
import { DescriptionField } from '@/forms/DescriptionField';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { platform } from '@/platform/platform';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { ImageChooserView } from '@/ui/pictures/ImageChooserView';
import { ActionSheetSelectRow } from '@/ui/rows/ActionSheetSelectRow';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import type { CreateKind, Selection, Stars } from './CreateKind';
import { checkNextMustInfo } from './checks';
import type { BillTypeChoice, Draft } from './Draft';
import { commonFieldsOf } from './fieldParts';
import { isInspectionInfoModified } from './isInspectionInfoModified';
import { RelatedRows } from './RelatedRows';
import { chooseSegment, startSelection } from './selection';

interface Props {
  kind: CreateKind;
  navigation: Navigation;
  inspectionInfo: Draft;
  patchCreateInfo(fields: Draft): void;
  /** For the case that the page goes although nobody has left it. */
  keep(input: Draft): NamedInput;
  keyboardChange(height: number, isShown: boolean, description?: string): void;
  onContentChange(description: string): void;
}

interface State {
  /**
   * Starts from the draft when the form is created; later changes of the draft do not flow back
   * into it.
   */
  selection: Selection;
  /** The user has been told what is missing; each row is marked until it is filled in. */
  isRefused: boolean;
  isKeyboardShown: boolean;
}

/**
 * Title and confirming button for leaving, chosen by whether the draft has an id.
 */
const QUESTIONS = {
  create: ['是否放弃新建单据？', '放弃新建'],
  edit: ['是否放弃已编辑的数据？', '放弃编辑'],
};

/** Where and what. Its choices reach the bill with the next step, the photos at once. */
export class CreateForm extends Component<Props, State> {
  state: State = {
    selection: startSelection(this.props.kind, this.props.inspectionInfo),
    isRefused: false,
    isKeyboardShown: false,
  };
  /**
   * A plain field, since only the keyboard handler reads it and a change needs no new rendering.
   */
  private isDescribing = false;
  private listeners: { remove(): void }[] = [];

  componentDidMount() {
    // Android does not report that the keyboard is about to hide, only that it has hidden; iOS
    // reports it beforehand, so the footer can return earlier.
    const hide = platform.os === 'ios' ? 'keyboardWillHide' : 'keyboardDidHide';
    this.listeners = [
      Keyboard.addListener('keyboardDidShow', this.onKeyboardShown),
      Keyboard.addListener(hide, this.onKeyboardHidden),
    ];
  }

  componentWillUnmount() {
    for (const listener of this.listeners) listener?.remove();
  }

  private onKeyboardShown = ({ endCoordinates }: KeyboardEvent) => {
    this.setState({ isKeyboardShown: true });
    // The height is passed on only while the description has the focus; for other inputs just the
    // footer disappears.
    if (!this.isDescribing) return;
    this.props.keyboardChange(endCoordinates.height, true, this.state.selection.description);
  };

  /**
   * Reports the hiding whatever had the focus, because the description may have lost it before
   * this event.
   */
  private onKeyboardHidden = () => {
    this.setState({ isKeyboardShown: false });
    this.props.keyboardChange(0, false);
  };

  /**
   * Merges into the latest state, so several changes in a row do not overwrite each other.
   */
  private select = (changes: Partial<Selection>) =>
    this.setState(({ selection }) => ({ selection: { ...selection, ...changes } }));

  private onSegment = (segment?: Segment) => {
    if (!segment) return;
    // The segment goes through `chooseSegment` together with the draft's buildings, as other
    // choices may depend on it.
    this.select(chooseSegment(this.state.selection, segment, this.props.inspectionInfo.buildings));
  };

  /**
   * A call without a type changes nothing and only explains why.
   */
  private onType = (selectedInspectionType?: BillTypeChoice) => {
    if (selectedInspectionType) this.select({ selectedInspectionType });
    else Toast.info('已保存的单据无法修改单据类型');
  };

  /**
   * The parent hears of each change at once, while the draft gets the text only with `next`.
   */
  private onDescription = (description: string) => {
    this.select({ description });
    this.props.onContentChange(description);
  };

  /**
   * An incomplete form stops after the message, with the draft untouched. Otherwise the draft is
   * patched before the submit page opens.
   */
  private next = () => {
    const { kind, navigation, patchCreateInfo } = this.props;
    const fields = kind.assembleCreateData(this.state.selection);
    const { completed, msg } = checkNextMustInfo(kind, fields);
    // Anew, or rows that are marked already would not come into view.
    this.setState({ isRefused: false }, () => this.setState({ isRefused: !completed }));
    if (!completed) return Toast.info(msg ?? '');
    Keyboard.dismiss();
    patchCreateInfo(fields);
    storage.pushNext(navigation, kind.submitPage);
  };

  /**
   * Checked anew at each rendering once the user was refused, so a star goes as soon as its row is
   * filled in. Before that no row is marked.
   */
  private get stars(): Stars {
    const { kind } = this.props;
    const { selection, isRefused } = this.state;
    return isRefused ? checkNextMustInfo(kind, kind.assembleCreateData(selection)).showStar : {};
  }

  private get fields(): Draft {
    return this.props.kind.assembleCreateData(this.state.selection);
  }

  /** Whether anything would be lost with this page. */
  private get hasInput(): boolean {
    // Compares the draft with the fields as they would be handed on now, not with the raw
    // selection.
    const { kind, inspectionInfo } = this.props;
    return isInspectionInfoModified(kind, inspectionInfo, this.fields);
  }

  /**
   * The page is left only through the confirming button, which runs `leave`.
   */
  private ask = (leave: () => void) => {
    const [title, text] = this.props.inspectionInfo.id ? QUESTIONS.edit : QUESTIONS.create;
    ActionModal.alertConfirm(title, '', { text: '再想想' }, { text, onPress: leave });
  };

  /**
   * Collects what is on the page without checking it, so an incomplete form can be kept too.
   */
  private keep = () => {
    // The lists are loaded anew.
    const { buildings, segments, inspectionCompanies, constructionCompanies, ...bill } =
      this.props.inspectionInfo;
    // With the building also while the place has none: its user may still choose the work area.
    const choices = { ...this.fields, ...commonFieldsOf(this.state.selection) };
    // Later parts win: the present choices replace the draft's fields, and what `bill.chosen`
    // holds replaces both.
    return this.props.keep({ ...bill, ...choices, ...bill.chosen });
  };

  private renderPlace() {
    const { segments = [], inspectionTypes = [], id } = this.props.inspectionInfo;
    const { selection } = this.state;
    const { stars } = this;
    // An unknown code gives -1, which `Math.max` below turns into 0, so the row shows the first
    // type. The segment row has no such fallback.
    const typeIndex = inspectionTypes.findIndex(({ code }) => code === selection.selectedInspectionType.code);
    return (
      <KLVListRow>
        <ActionSheetSelectRow
          title="标段"
          initial
          showRequired
          showStar={stars.showSegmentStar}
          dataList={segments}
          selectIndex={segments.findIndex(segment => isSameId(segment.id, selection.selectedSegment.id))}
          selectCallback={this.onSegment}
        />
        <ActionSheetSelectRow
          title="单据类型"
          initial
          editable={!id}
          dataList={inspectionTypes}
          selectIndex={Math.max(0, typeIndex)}
          selectCallback={this.onType}
          bottomSeparator="none"
        />
      </KLVListRow>
    );
  }

  private renderDescription() {
    const { inspectionInfo, patchCreateInfo } = this.props;
    const { selection } = this.state;
    // Makes a handler for each value: focus sets true, blur sets false, and `onKeyboardShown`
    // reads the result.
    const setDescribing = (isDescribing: boolean) => () => {
      this.isDescribing = isDescribing;
    };
    return (
      <KLVListRow>
        <DescriptionField
          text={selection.description}
          showStar={this.stars.showDescriptionStar}
          onChange={this.onDescription}
          onFocus={setDescribing(true)}
          onBlur={setDescribing(false)}
        />
        <ImageChooserView
          style={styles.photos}
          files={inspectionInfo.files}
          onChange={files => patchCreateInfo({ files })}
        />
      </KLVListRow>
    );
  }

  render() {
    const { kind, navigation, inspectionInfo } = this.props;
    // While the keyboard is shown the footer is left out, which leaves its room to the inputs. The
    // rows of the kind and the related rows both report through `select`, so their changes end up
    // in the same selection.
    const { selection, isKeyboardShown } = this.state;
    return (
      <FormPage
        hasInput={this.hasInput}
        ask={this.ask}
        keep={this.keep}
        footer={
          !isKeyboardShown && (
            <FormFooter>
              <ActionButton text="下一步" onPress={this.next} />
            </FormFooter>
          )
        }
      >
        {this.renderPlace()}
        {this.renderDescription()}
        <KLVListRow>
          <kind.FirstStepRows
            navigation={navigation}
            draft={inspectionInfo}
            selection={selection}
            stars={this.stars}
            onChange={this.select}
          />
          <RelatedRows
            kind={kind}
            navigation={navigation}
            draft={inspectionInfo}
            selection={selection}
            onChange={this.select}
          />
        </KLVListRow>
      </FormPage>
    );
  }
}

const styles = StyleSheet.create({
  photos: { padding: AppTheme.pageMargin },
});
