/*
 * Sends the account requests: login, user and tenants, password change and reset, feedback,
 * modules and their rights. A login gets a token from `authToken` or `vkLogin` and passes it to
 * `accountInfo` and `getAvailableTenants`, which send it through `bearing`. The password reset
 * runs through `forgotStep`, which strips the answer down to its data.
 */
import { BASE_URL } from '@/core/config';
import { type RequestOptions, requestJSON } from '@/core/http';
import { toQuery } from '@/core/toQuery';
import type { TenantId, UserInfo, UserTenant } from '@/core/types';
import { requestList } from './requestList';
import { repeatable, sendJSON } from './sendJSON';
import { tenantHeader } from './tenantHeader';

/** An answer to a step of the password reset; `statusCode` 601 asks for a new picture code. */
export interface ForgotAnswer {
  /**
   * Comes as a number or a boolean, so test whether it is truthy; a comparison with `true` misses
   * 1.
   */
  success: number | boolean;
  /**
   * May be the number 601 or the text "601"; convert it before a strict comparison.
   */
  statusCode: number | string;
  errorMessage?: string;
}

export interface AuthTarget {
  authTargetCode: string;
  /**
   * Can be null, which a caller has to handle apart from an empty list.
   */
  actionRights: string[] | null;
}

/** During a login the token is not stored yet and comes along; a refusal is the login page's business. */
const bearing = (token?: string): RequestOptions => {
  // Without a token the options stay empty, so the request runs with the defaults of
  // `requestJSON`.
  if (!token) return {};
  // The value "cookie_token" is no real token and must not go out as a bearer; the request then
  // carries no header from here but stays silent all the same.
  return { slient: true, headers: token === 'cookie_token' ? {} : { Authorization: `Bearer ${token}` } };
};

export const authToken = (username: string, password: string) =>
  sendJSON<{ access_token?: string } | null>(
    'POST',
    '/account/token',
    { username, password },
    { slient: true },
  );

/** Answers the token itself, or an empty text for a refusal. */
export const vkLogin = async (username: string, password: string): Promise<string> =>
  (await sendJSON<string | null>('POST', '/account/innerToken', { username, password }, { slient: true }))
    .data ?? '';

export const accountInfo = (token?: string) => requestJSON<UserInfo | null>('/account/info', bearing(token));

export const getAvailableTenants = (token?: string) =>
  requestList<UserTenant>('/account/tenants', bearing(token));

export const changePwd = (oldPassword: string, newPassword: string, repeatKey?: string) =>
  sendJSON('PUT', '/account/password', { oldPassword, newPassword }, repeatable(repeatKey));

export const forgotCaptchaUrl = async (): Promise<{ uri: string; signupKey: string }> => {
  // The server answers a path only, so the base address is put before it. Keep `signupKey` with
  // the picture: `forgotCode` sends it along with the text read from that picture.
  const { data } = await sendJSON<{ uri: string; signupKey: string }>('POST', '/account/forgot/picture', {});
  return { ...data, uri: BASE_URL + data.uri };
};

const forgotStep = async (step: string, body: object) =>
  (await sendJSON<ForgotAnswer>('POST', `/account/forgot/${step}`, body)).data;

export const forgotCheck = (username: string) => forgotStep('check', { username });

export const forgotCode = (username: string, imageCode: string, signupKey: string) =>
  forgotStep('code', { username, imageCode, signupKey });

export const forgotCodeVerify = (username: string, verifyCode: string) =>
  forgotStep('verify', { username, verifyCode });

/**
 * The code from `forgotCodeVerify` is sent once more, together with the new password.
 */
export const forgotReset = (username: string, verifyCode: string, password: string) =>
  forgotStep('reset', { username, verifyCode, password });

export interface Feedback {
  name: string;
  email: string;
  title: string;
  content: string;
}

export const feedbacks = (feedback: Feedback, repeatKey?: string) =>
  sendJSON('POST', '/account/feedbacks', feedback, repeatable(repeatKey));

/** A scope is a project's id or "enterprise". */
export const getModuleAvailableModules = (scope: string, tenantId?: TenantId) =>
  requestJSON<{ moduleCodes?: string[] } | null>(
    `/account/modules${toQuery({ scope })}`,
    tenantHeader(tenantId),
  );

export const getModuleAuthTargets = (scope: string, moduleCode: string, tenantId?: TenantId) =>
  requestList<AuthTarget>(`/account/authTargets${toQuery({ scope, moduleCode })}`, tenantHeader(tenantId));
