/** The same words as a type, so that a misspelt name fails in the type check. */
type Words<Text extends string, Known extends string = never> = Text extends `${infer Word} ${infer Rest}`
  ? Words<Rest, Known | (Word extends `${infer Last}\n` ? Last : Word)>
  : Known;

const words = <Text extends string>(text: Text) => text.trim().split(/\s+/) as Words<Text>[];

/** What the later packages hold: menus ask which pages exist before their code has come. A test compares them. */
export const laterNames = {
  pages: words(`
    AnalysisMainPage AssessListPage BimFileChooserOfflinePage BimFileChooserPage BimSearchPage
    BuildAllNodesPage BuildCreateFinishPage BuildCreatePage BuildDetailPage BuildInfoPage
    BuildListPage BuildNodeDetailPage BuildNodePage BuildNodePicturePage BuildingRetrievalPage
    BuildingRetrievalResultPage BuildingSelectPage CheckPointListPage CheckPointPage ChooseBuildPage ClipImagePage
    CoperationCorpListPage CorpDetailPage CorpTypeListPage DepartmentNodeListPage
    DesignStatisticsBoard DevelopmentNodeListPage DisinfectionSterilizationDetailPage
    DisinfectionSterilizationListPage DisinfectionSterilizationNewPage DocCarouselMainPage
    DocDesignMainPage DocEntryPage DocFileListView DocFilePreviewPage DocListViewTrans
    DocMarkupChooseDeptPage DocMarkupChooseUserPage DocMarkupDetailPage DocMarkupEditCommentPage
    DocMarkupPage DocMarkupUserSearchPage DocProjectFavListView DocProjectFileListView
    DocProjectMainPage DocProjectTrashListView EquipmentDetailPage EquipmentListPage
    EquipmentMainPage EquipmentModelElementHistoryList EquipmentModulePage EquipmentSearchPage
    FacilityAcceptancePage FacilityAddPage FacilityApplyPage FacilityDetailPage FacilityNameListPage
    FacilityReportPage FacilityTestPage FacilityTypePage FloorInfoPage FloorListPage FloorNumPage
    GarageEditPage GaragePage InspectionFormDetailPage InspectionFormModulePage
    InspectionFormNewPage InspectionFormPage InspectionFormRecordHistoryPage
    InspectionFormRecordPage InspectionFormUserSelectorPage InspectionFormsConditionPage
    InspectionFormsConditionRecordPage
    InternalMainPage InternalNodeDetailPage InternalNodePage ManagementReportPage
    MeasurementBasicInfoPage MeasurementConditionPage MeasurementConditionRecordPage
    MeasurementDetailPage MeasurementEditPage MeasurementElementTypePage MeasurementItemDetailPage
    MeasurementItemListPage MeasurementModulePage MeasurementPartialPage MeasurementParticipantPage
    MeasurementRecordAddPage MeasurementRecordListPage MeasurementRectificationCreatePage
    MeasurementResultPage
    MeasurementReviewCreatePage MeasurementReviewResultPage MeasurementSearchPage MemberAddPage
    MemberCorpListPage MemberDetailPage MemberListPage MemberRoleListPage MemberSearchPage
    MemberUserAddPage ModelDrawingPreviewPage ModelElementHistoryList MyProjectPage NewPage
    NewReviewPage NodePicturePage NodeReasonPage OfflineAsyncPage OfflineDownloadPage
    OfflineManagePage OperationViewChildPage PartnerCreatePage PartnerListPage ProjectCenterPage
    ProjectDetailPage ProjectEditPage ProjectImagePage ProjectsPage QualityChooseUserPage
    QualityConditionPage QualityDetailPage QualityMainPage QualityModulePage QualityRecordPage
    QualitySearchPage QualitySinglePage QualityStandardsPage QualitySubmitPage
    RelevantBlueprintOfflinePage RelevantBlueprintPage RelevantModelOfflinePage RelevantModlePage
    ReportFormView ReportPage SafetyChooseUserPage SafetyCreatePage SafetyDetailPage SafetyMainPage
    SafetyModelElementHistoryList SafetyModulePage SafetyNewReviewPage SafetyPointListPage
    SafetySearchPage SafetyStandardsPage SafetySubmitPage ScanPage SecurityConditionPage
    SecurityRecordPage SegmentCreatePage SegmentListPage SelectBuildPage SelectWeekPage SharePage
    StageSelectPage StatisticsContainer StatisticsFullscreenPage SuppliesDetailPage SuppliesListPage
    SuppliesNewPage TemperatureAddPage TemperatureLedgerPage TemperatureListPage VehicleAddPage
    ViewerMenuPage VisitorAddPage VisitorMainPage WeeklyPage
  `),
  views: words(`
    AssessmentView DocIntegrationVersionView DocVersionView EquipmentListItem PreviewComponent
    QualityListRow ReportFormView
  `),
};
