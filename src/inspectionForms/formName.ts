/** The one template by which this module checks. */
export const FORM_NAME = '地下室防水层（涂料）见证点检查表';
