/** Menus that offline mode hides, by their code. */
export const onlineOnlyMenuCodes: Record<string, string> = {
  Domvale_Document_For_Mobile: '文档中心',
  conceptionMaterial_For_Mobile: '概念设计提资',
  schemeMaterial_For_Mobile: '方案设计提资',
  preliminaryMaterial_For_Mobile: '初步设计提资',
  constructionMaterial_For_Mobile: '施工图设计提资',
  specializedMaterial_For_Mobile: '专项设计提资',
  deepenMaterial_For_Mobile: '深化设计提资',
  construction_model_view_For_Mobile: '施工图设计集成模型',
  preliminary_model_view_For_Mobile: '初步设计集成模型',
  deepen_model_view_For_Mobile: '深化设计集成模型',
  Domvale_Integration_Dashboard_For_Mobile: '看版模块',
  Domvale_Integration_Quality_Facility_For_Mobile: '材设进场',
  Domvale_AntiEpidemic_DisinfectionSterilization_For_Mobile: '防疫消杀',
  Domvale_AntiEpidemic_Supplies_For_Mobile: '防疫物资',
  Domvale_AntiEpidemic_TemperatureCheck_For_Mobile: '体温检测',
  Domvale_AntiEpidemic_Visitor_For_Mobile: '外来登记',
};
