import { createHash } from 'node:crypto';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { findAccountId } from './auth';
import type { Records } from './records';
import { Refusal } from './refuse';
import type { Call } from './routing';

export const REPEAT_KEY = 'x-repeat-key';

interface FirstAnswer {
  payload: string;
  /** Tells what was asked, to notice a phone whose user has written on since. */
  words?: string;
}

const digest = (text: string) => createHash('sha256').update(text).digest('hex');

/** With the key, which isn't stored: nobody can guess from the digest what was sent, such as a password. */
const wordsOf = ({ method, url, body, headers }: FastifyRequest) =>
  digest(`${headers[REPEAT_KEY]} ${method} ${url} ${JSON.stringify(body)}`);

/**
 * By the account and not by its token: the second try can follow a new sign-in. And not by the address: a bill
 * that was saved, then submitted or made one of another type before its first answer came, is the same one.
 */
const idOf = (records: Records, request: FastifyRequest): number | undefined => {
  const key = request.headers[REPEAT_KEY];
  if (!key) return undefined;
  try {
    const text = `${findAccountId(records, request.headers)} ${key}`;
    return Number.parseInt(digest(text).slice(0, 12), 16);
  } catch {
    return undefined;
  }
};

/** Whether the work of this request was done before, so that no rule looks at it any more. */
export const isDone = (records: Records, request: FastifyRequest): boolean => {
  const id = idOf(records, request);
  return id !== undefined && !!records.of<FirstAnswer>('repeats').get(id);
};

/** Every answer says that a phone need not look for what it has sent. */
export const tellOfKeys = (server: FastifyInstance): void =>
  void server.addHook('onRequest', async (_request, reply) => void reply.header(REPEAT_KEY, 'known'));

const answerAgain = ({ request, reply }: Call, { payload, words }: FirstAnswer) => {
  reply.header(REPEAT_KEY, words && words !== wordsOf(request) ? 'outdated' : 'repeated');
  return JSON.parse(payload);
};

/**
 * A phone that lost the answer sends the same create again; the key tells that it is the same, and the first result
 * is answered instead of a second record. All that a request changes is stored at once, its key included.
 */
export const workOnce = (call: Call, work: () => unknown): unknown => {
  const { records, request } = call;
  const result = records.inTransaction(() => {
    const id = idOf(records, request);
    const earlier = id === undefined ? undefined : records.of<FirstAnswer>('repeats').get(id);
    if (earlier) return { answer: answerAgain(call, earlier) };
    try {
      const answer = work();
      const payload = JSON.stringify(answer ?? null);
      if (id !== undefined)
        records.of<FirstAnswer>('repeats').insert({ id, payload, words: wordsOf(request) });
      return { answer };
    } catch (refusal) {
      // A refused create may be tried again. What was noted before stays, such as a wrong password.
      if (refusal instanceof Refusal) return { refusal };
      throw refusal;
    }
  });
  if (result.refusal) throw result.refusal;
  return result.answer;
};
