import { holdsInput } from '@/core/openInput';
import { storage } from '@/core/storage';
import { type OverlayKey, overlay } from '@/framework/overlay';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { type ModeSuggestion, ModeSuggestionView } from './ModeSuggestionView';

const MUTE_MS = 2000;

/** They go on in the other mode, also while they are empty. */
const FORMS = ['NewPage', 'NewReviewPage', 'SafetyCreatePage', 'SafetyNewReviewPage', 'EquipmentDetailPage'];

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

  show = (isOverForm = false) => {
    const { canShow = () => true, ...suggestion } = this.rules;
    if (!this.isShow() || !canShow()) return;
    this.hide();
    this.isOverForm = isOverForm;
    this.view = overlay.show(
      <ModeSuggestionView suggestion={suggestion} onAccept={this.accept} onClose={this.hide} />,
      { place: 'bottom' },
    );
    this.hideShow();
  };

  hide = () => {
    overlay.hide(this.view);
    this.view = null;
  };

  private get staysOnPage(): boolean {
    return this.isOverForm || holdsInput() || FORMS.includes(storage.currentRouteName);
  }

  private accept = () => {
    this.hide();
    const hasChanged = this.rules.change();
    this.rules.other().mute();
    this.hideShow();
    // The signal may have come or gone while nothing could be offered.
    setTimeout(() => NetWorkUtil.showOverlay(false), MUTE_MS);
    if (!hasChanged || !storage.isLogin() || !storage.hasChoose() || this.staysOnPage) return;
    // A question about the page that goes would stay.
    overlay.hideAll();
    storage.gotoHomePage(storage.getRootNavigation());
  };
}
