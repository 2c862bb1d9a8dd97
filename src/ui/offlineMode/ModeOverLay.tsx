import { storage } from '@/core/storage';
import { type OverlayKey, overlay } from '@/framework/overlay';
import { type ModeSuggestion, ModeSuggestionView } from './ModeSuggestionView';

/** Unsaved input or an unfinished sign-in would be lost by going home while one of these is open. */
const PAGES_TO_KEEP = [
  'NewPage',
  'NewReviewPage',
  'SafetyCreatePage',
  'SafetyNewReviewPage',
  'MeasurementPartialPage',
  'MeasurementBasicInfoPage',
  'MeasurementItemListPage',
  'MeasurementEditPage',
  'MeasurementReviewCreatePage',
  'MeasurementRectificationCreatePage',
  'InspectionFormNewPage',
  'InspectionFormRecordPage',
  'EquipmentDetailPage',
  'FacilityApplyPage',
  'FacilityAcceptancePage',
  'FacilityTestPage',
  'FacilityReportPage',
  'DocMarkupEditCommentPage',
  'GarageEditPage',
  'ReportPage',
  'NodeReasonPage',
  'ProjectEditPage',
  'BuildCreatePage',
  'SegmentCreatePage',
  'MemberAddPage',
  'PartnerCreatePage',
  'FeedbackPage',
  'LoginPage',
  'ChoosePage',
  'ProjectsPage',
];
const MUTE_MS = 2000;

interface Rules extends ModeSuggestion {
  isShow(): boolean;
  setFlag(flag: boolean): void;
  canShow?(): boolean;
  /** Answers whether the mode was changed; a refused change has already led to the login page. */
  change(): boolean;
  other(): ModeOverLay;
  /** Whether to go home from a page that is not known by name. */
  leavesUnknownPage: boolean;
}

/** Suggests the other mode at the bottom of the screen, once until its flag is set again. */
export class ModeOverLay {
  private view: OverlayKey | null = null;

  constructor(private rules: Rules) {}

  isShow = () => this.rules.isShow();
  setShow = () => this.rules.setFlag(true);
  hideShow = () => this.rules.setFlag(false);

  /** Keeps the answer to a change of mode from being the suggestion to change back. */
  mute = () => {
    if (!this.isShow()) return;
    this.hideShow();
    setTimeout(this.setShow, MUTE_MS);
  };

  show = () => {
    const { canShow = () => true, ...suggestion } = this.rules;
    if (!this.isShow() || !canShow()) return;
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

  private accept = () => {
    this.hide();
    const hasChanged = this.rules.change();
    this.rules.other().mute();
    this.hideShow();
    if (hasChanged && this.leavesPage()) storage.gotoHomePage(storage.getRootNavigation());
  };

  /** A form may lie below the page on top: a picker, or its second step. */
  private leavesPage() {
    const page = storage.currentRouteName;
    const open =
      storage
        .getRootNavigation()
        ?.getState?.()
        .routes.map(route => route.name) ?? [];
    return page ? ![...open, page].some(name => PAGES_TO_KEEP.includes(name)) : this.rules.leavesUnknownPage;
  }
}
