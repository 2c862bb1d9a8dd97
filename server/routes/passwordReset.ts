/*
 * Leads somebody who cannot sign in to a new password: a picture with a code, a code for the
 * phone, a check of that code and the reset. Both kinds of code lie in the 'codes' records, and
 * each step reads what the one before has left there. The picture slows down machines that ask for
 * phone codes, and limits on tries and on codes per hour bound the guessing. Failures come back as
 * an answer with success 0; only the picture itself is refused with a 404.
 */
import { randomBytes, randomInt } from 'node:crypto';
import { type Account, dropTokens, findAccount, hashPassword, isAcceptablePassword } from '../auth';
import { drawCode } from '../pictureCode';
import type { Fields, Records, Stored } from '../records';
import { refuse } from '../refuse';
import type { Router } from '../routing';

const LIFETIME_MS = 10 * 60 * 1000;
const ALLOWED_TRIES = 5;
const CODES_PER_HOUR = 10;
const HOUR_MS = 60 * 60 * 1000;
const ASK_NEW_PICTURE = 601;

/**
 * Pictures are found by signupKey and phone codes by username, so each kind fills its own optional
 * fields. A missing failedTries counts as 0.
 */
interface Code {
  kind: 'picture' | 'phone';
  code: string;
  time: number;
  /** Tells one picture from another. */
  signupKey?: string;
  username?: string;
  phone?: string;
  failedTries?: number;
}

/**
 * Also serves as a mark: resetPassword compares with this very object, so a copy with the same
 * content would count as a failure.
 */
const DONE = { success: 1, statusCode: 200, errorMessage: '' };
const failure = (errorMessage: string, statusCode = 400) => ({ success: 0, statusCode, errorMessage });
const UNKNOWN_ACCOUNT = failure('账户不存在', 404);

const codesOf = (records: Records) => records.of<Code>('codes');

/**
 * Pads with zeros to keep the length: with four digits, 42 becomes '0042'.
 */
const makeCode = (digits: number) => String(randomInt(10 ** digits)).padStart(digits, '0');

const dropCodes = (records: Records, isDropped: (code: Code) => boolean) => {
  for (const code of codesOf(records).list().filter(isDropped)) codesOf(records).remove(code.id);
};

/**
 * A code of exactly ten minutes still counts; one millisecond more and it is over.
 */
const isOver = ({ time }: Code) => Date.now() - time > LIFETIME_MS;

const findPicture = (records: Records, signupKey: unknown) =>
  codesOf(records)
    .list()
    .find(code => code.kind === 'picture' && code.signupKey === signupKey && !isOver(code));

const sendPicture = (records: Records) => {
  // Each new picture clears out the expired codes of both kinds, so they do not pile up.
  dropCodes(records, isOver);
  const signupKey = randomBytes(12).toString('hex');
  codesOf(records).insert({ kind: 'picture', code: makeCode(4), time: Date.now(), signupKey });
  return { uri: `/account/forgot/picture/${signupKey}`, signupKey };
};

/** Each picture allows one try, right or wrong. */
const takePicture = (records: Records, { imageCode, signupKey }: Fields) => {
  const picture = findPicture(records, signupKey);
  // Removed before the comparison, so that a wrong try spends the picture too. Without a picture
  // the comparison is with undefined and fails.
  if (picture) codesOf(records).remove(picture.id);
  return picture?.code === String(imageCode).trim();
};

/** Each code allows some guesses, so their number has an end too. */
const takeCodeOfHour = (records: Records, { id, codeTimes = [] }: Stored<Account>): boolean => {
  // A sliding hour: with ten times inside it the call fails, and it works again once the oldest is
  // an hour old. Older times are dropped when the list is written back.
  const lately = codeTimes.filter(time => Date.now() - time < HOUR_MS);
  if (lately.length >= CODES_PER_HOUR) return false;
  records.of<Account>('accounts').update(id, { codeTimes: [...lately, Date.now()] });
  return true;
};

const sendPhoneCode = (records: Records, { login, phone }: Account) => {
  // One phone code per account: the new one replaces the old, and its wrong tries start from zero.
  dropCodes(records, code => code.kind === 'phone' && code.username === login);
  const code = makeCode(6);
  // No text messages go out from here: the code is read in the server's own records.
  codesOf(records).insert({ kind: 'phone', code, time: Date.now(), username: login, phone });
};

const sendCode = (records: Records, body: Fields) => {
  const account = findAccount(records, body.username);
  if (!account) return UNKNOWN_ACCOUNT;
  // The order matters. An unknown account leaves the picture unspent, and a wrong picture does not
  // use up one of the ten codes of the hour.
  if (!takePicture(records, body)) return failure('图片验证码错误，请重新输入', ASK_NEW_PICTURE);
  if (!takeCodeOfHour(records, account)) return failure('获取验证码次数过多，请一小时后重试', 429);
  sendPhoneCode(records, account);
  return DONE;
};

/** Wrong codes count, or a thousand guesses a second would find the right one. */
const checkPhoneCode = (records: Records, account: Stored<Account>, typed: unknown) => {
  const sent = codesOf(records)
    .list()
    .find(code => code.kind === 'phone' && code.username === account.login && !isOver(code));
  if (!sent) return failure('验证码已失效，请重新获取', 410);
  // A right code stays in the records, because the verify step and the reset both check the same
  // one.
  if (sent.code === String(typed).trim()) return DONE;
  const failedTries = (sent.failedTries ?? 0) + 1;
  // The first four wrong codes are counted: 3 + 1 = 4 is below 5. The fifth makes 5 and removes
  // the code.
  if (failedTries < ALLOWED_TRIES) {
    codesOf(records).update(sent.id, { failedTries });
    return failure('验证码错误');
  }
  codesOf(records).remove(sent.id);
  return failure('验证码错误次数过多，请重新获取', 429);
};

const resetPassword = (records: Records, { username, verifyCode, password }: Fields) => {
  const account = findAccount(records, username);
  if (!account) return UNKNOWN_ACCOUNT;
  // Checked before the code, so an unfit password costs no try.
  if (!isAcceptablePassword(password)) return failure('密码不符合规则！');
  const answer = checkPhoneCode(records, account, verifyCode);
  if (answer !== DONE) return answer;
  // From here the code is spent and all sign-ins of the account end. Pictures have no username and
  // stay. The update below also lifts a lock, so the new password works at once.
  dropCodes(records, code => code.username === account.login);
  dropTokens(records, account.id);
  records.of<Account>('accounts').update(account.id, {
    password: hashPassword(password),
    hasInitialPassword: false,
    failedLogins: 0,
    lockedUntil: undefined,
  });
  return DONE;
};

/** Step by step to a new password for somebody who cannot sign in. */
export const passwordResetRoutes = ({ get, post }: Router): void => {
  // Given to every route here, since the callers have no sign-in to show.
  const open = { isOpen: true };
  post('/account/forgot/picture', ({ records }) => sendPicture(records), open);
  get(
    '/account/forgot/picture/:key',
    ({ records, params, reply }) => {
      const picture = findPicture(records, params.key) ?? refuse(404, '图片验证码已失效');
      // Keeps browsers and proxies from storing a picture that is good for one try.
      reply.type('image/png').header('Cache-Control', 'no-store');
      return drawCode(picture.code);
    },
    open,
  );
  post(
    '/account/forgot/check',
    ({ records, body }) => (findAccount(records, body.username) ? DONE : UNKNOWN_ACCOUNT),
    open,
  );
  post('/account/forgot/code', ({ records, body }) => sendCode(records, body), open);
  post(
    '/account/forgot/verify',
    ({ records, body }) => {
      const account = findAccount(records, body.username);
      return account ? checkPhoneCode(records, account, body.verifyCode) : UNKNOWN_ACCOUNT;
    },
    open,
  );
  post('/account/forgot/reset', ({ records, body }) => resetPassword(records, body), open);
};
