/** Bill states as the server sends them. */
export const QC_STATE_STAGED = 'staged';
export const QC_STATE_STAGED_PRACTICE = 'practiceStaged';
export const QC_STATE_UNRECTIFIED = 'unrectified';
export const QC_STATE_UNREVIEWED = 'unreviewed';
export const QC_STATE_DELAYED = 'delayed';
export const QC_STATE_INSPECTED = 'inspected';
export const QC_STATE_REVIEWED = 'reviewed';
export const QC_STATE_CLOSED = 'closed';
export const QC_STATE_PRACTICE_REVIEWED = 'practiceReviewed';
export const QC_STATE_ACCEPTED = 'accepted';
export const QC_STATE_QUALIFIED = 'qualified';
export const QC_STATE_UNQUALIFIED = 'unqualified';
export const QC_STATE_MEASUREMENT_QUALIFIED = 'measurementQualified';

/** Tabs of the bill lists that stand for no single state. */
export const QC_STATE_WAIT_FOR_TRACK = 'waitForTrack';
export const QC_STATE_FILTER = 'filter';

/** Filters of the equipment records; the requests translate them. */
export const QC_STATE_EDIT = 'equipmentEdit';
export const QC_STATE_STANDARD = 'equipmentStandard';
export const QC_STATE_NOT_STANDARD = 'equipmentNotStandard';
export const QC_STATE_EQUIPMENT_EDIT_SUBMIT = 'equipmentEditSubmit';
export const QC_STATE_EQUIPMENT_DELETE = 'equipmentDelete';

/** What was done to a bill without a network and still has to reach the server; each begins with `PENDING`. */
export const PENDING = 'pending:';
export const QC_STATE_Q_NEW_SAVE = 'pending:bill:new:save';
export const QC_STATE_Q_EDIT_SAVE = 'pending:bill:edit:save';
export const QC_STATE_Q_NEW_SUBMIT = 'pending:bill:new:submit';
export const QC_STATE_Q_EDIT_SUBMIT = 'pending:bill:edit:submit';
export const QC_STATE_Q_DELETE = 'pending:bill:delete';
export const QC_STATE_REPAIR_NEW_SAVE = 'pending:repair:new:save';
export const QC_STATE_REPAIR_EDIT_SAVE = 'pending:repair:edit:save';
export const QC_STATE_REPAIR_NEW_SUBMIT = 'pending:repair:new:submit';
export const QC_STATE_REPAIR_EDIT_SUBMIT = 'pending:repair:edit:submit';
export const QC_STATE_REPAIR_DELETE = 'pending:repair:delete';
export const QC_STATE_REVIEW_NEW_SAVE = 'pending:review:new:save';
export const QC_STATE_REVIEW_EDIT_SAVE = 'pending:review:edit:save';
export const QC_STATE_REVIEW_NEW_SUBMIT = 'pending:review:new:submit';
export const QC_STATE_REVIEW_EDIT_SUBMIT = 'pending:review:edit:submit';
export const QC_STATE_REVIEW_DELETE = 'pending:review:delete';

export const TYPE_CODE_QUALITY_INSPECTION = 'inspection';
export const TYPE_CODE_QUALITY_ACCEPTANCE = 'acceptance';
export const TYPE_CODE_QUALITY_PRACTICE = 'practice';
export const TYPE_INSPECTION = [
  TYPE_CODE_QUALITY_INSPECTION,
  TYPE_CODE_QUALITY_ACCEPTANCE,
  TYPE_CODE_QUALITY_PRACTICE,
] as const;
export type InspectionType = (typeof TYPE_INSPECTION)[number];
export const TYPE_INSPECTION_NAME = ['问题整改', '隐蔽验收', '优秀做法'] as const;
export const TYPE_SAFETY_INSPECTION_NAME = ['安全整改', '隐蔽验收', '优秀做法'] as const;

/** Labels of the button that leads to a bill's next step, by the step. */
export const TYPE_NEW_NAME = ['新建整改单', '复查'] as const;
export const CREATE_TYPE_RECTIFY = 0;
export const CREATE_TYPE_REVIEW = 1;

export const STATUS_CLOSED = 'closed';
export const STATUS_NOT_ACCEPTED = 'notAccepted';
export const STATUS_ALL = 'all';

export const DOCTYPE_DRAWING = 0;
export const DOCTYPE_MODEL = 1;
export const DOCTYPE_DOC = 2;
export type DocType = typeof DOCTYPE_DRAWING | typeof DOCTYPE_MODEL | typeof DOCTYPE_DOC;

const DOC_BASE_URLS: Record<number, string> = {
  [DOCTYPE_DRAWING]: '/drawing',
  [DOCTYPE_MODEL]: '/model',
  [DOCTYPE_DOC]: '/doc',
};

export const docTypeToBaseUrl = (docType: number): string =>
  DOC_BASE_URLS[docType] ?? DOC_BASE_URLS[DOCTYPE_DOC];

const DOC_TYPES: Record<string, DocType> = { DRAWING: DOCTYPE_DRAWING, MODEL: DOCTYPE_MODEL };

/** What a module keeps, by the name that the server gives it. */
export const toDocType = (type = ''): DocType => DOC_TYPES[type] ?? DOCTYPE_DOC;

export const CONVERT_STATUS_SUCCESS = 'success';
export const CONVERT_STATUS_CONVERTING = 'converting';
export const CONVERT_STATUS_FAILED = 'failed';
export const CONVERT_STATUS_REFRESH_INTERVAL = 5000;

export const MESSAGE_TYPE_NOTIFICATION = 'NOTIFICATION';
export const MESSAGE_TYPE_MARK_UP = 'MARK_UP';

/** The server's own name for each document module of the app; rights are granted under it too. */
export const DOC_MODULE_CODE_MAPPING: Record<string, { webCode: string } | undefined> = {
  Domvale_Document_For_Mobile: { webCode: 'Domvale_Document' },
  Domvale_Construction_Model_For_Mobile: { webCode: 'Domvale_Model_Document' },
  Domvale_Construction_Model_View_For_Mobile: { webCode: 'Domvale_Model_Document' },
  Domvale_Construction_Drawing_For_Mobile: { webCode: 'Domvale_Model_Drawing' },
};

/** The app's own code of the module that keeps a document; messages name it in either way. */
export const getMobileCode = (source = ''): string =>
  source in DOC_MODULE_CODE_MAPPING
    ? source
    : (Object.keys(DOC_MODULE_CODE_MAPPING).find(code => DOC_MODULE_CODE_MAPPING[code]?.webCode === source) ??
      '');

export const MESSAGE_TYPE_SUBSCRIBE = 'SUBSCRIBE';
export const MESSAGE_TYPE_QUESTION = 'QUESTION';
