import { holdsInput } from '@/core/openInput';
import { storage } from '@/core/storage';
import { type OverlayKey, overlay } from '@/framework/overlay';
import { isInKeptForm } from '@/offline/keptForms';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { type ModeSuggestion, ModeSuggestionView } from './ModeSuggestionView';

const MUTE_MS = 2000;

interface Rules extends ModeSuggestion {
  isShow(): boolean;
  setFlag(flag: boolean): void;
  canShow?(): boolean;
  /** Answers whether the mode was changed; a refused change has already led to the login page. */
  change(): boolean;
  other(): ModeOverLay;
}

/** Suggests the other mode at the bottom of the screen, once until its flag is set again. */
export class ModeOverLay {
  private view: OverlayKey | null = null;
  private isOverForm = false;

  constructor(private rules: Rules) {}

  isShow = () => this.rules.isShow();
  setShow = () => this.rules.setFlag(true);
  hideShow = () => this.rules.setFlag(false);

  /** Keeps the answer to a change of mode from being the suggestion to change back. */
  mute = () => {
    this.hideShow();
    setTimeout(this.setShow, MUTE_MS);
    NetWorkUtil.showOverlay(false);
  };

  /** For a change that the line has called for: the signal may have come or gone while nothing could be offered. */
  pause = () => {
    this.mute();
    this.lookLater();
  };

  private lookLater = () => void setTimeout(() => NetWorkUtil.showOverlay(false), MUTE_MS);

  show = (isOverForm = false, title = this.rules.title) => {
    const { canShow = () => true, ...suggestion } = this.rules;
    if (!this.isShow() || !canShow()) return;
    this.hideShow();
    // A finger may be on its way to the open one.
    const isOpen = overlay.isShown(this.view);
    this.isOverForm = isOverForm || (isOpen && this.isOverForm);
    if (isOpen) return;
    this.view = overlay.show(
      <ModeSuggestionView suggestion={{ ...suggestion, title }} onAccept={this.accept} onClose={this.hide} />,
      { place: 'bottom', onClosed: this.onClosed },
    );
  };

  hide = () => {
    overlay.hide(this.view);
    this.view = null;
  };

  /**
   * What it says is no longer so; its user has not answered yet, and is asked again when it is. A form that could not be
   * sent still needs it.
   */
  takeBack = () => {
    if (this.isOverForm || !overlay.isShown(this.view)) return;
    this.hide();
    this.setShow();
  };

  /** A message that was opened takes every sheet away, read or not. */
  private onClosed = (isWithAll: boolean) => {
    if (!isWithAll) return;
    this.setShow();
    this.lookLater();
  };

  /** An empty form goes on in the other mode, too, and so does whoever reads a record. */
  private get staysOnPage(): boolean {
    const isRecord = storage.currentRouteName === 'EquipmentDetailPage';
    return this.isOverForm || holdsInput() || isInKeptForm() || isRecord;
  }

  private accept = () => {
    this.hide();
    const hasChanged = this.rules.change();
    this.rules.other().pause();
    this.hideShow();
    if (!hasChanged || !storage.isLogin() || !storage.hasChoose() || this.staysOnPage) return;
    // A question about the page that goes would stay.
    overlay.hideAll();
    storage.gotoHomePage(storage.getRootNavigation());
  };
}
