import { createHash } from 'node:crypto';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { findAccountId } from './auth';
import type { Records } from './records';

export const REPEAT_KEY = 'x-repeat-key';

interface FirstAnswer {
  status: number;
  payload: unknown;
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
  // What is only read would fill the table.
  if (!key || ['GET', 'HEAD'].includes(request.method)) return undefined;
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

/**
 * A phone that lost the answer sends the same create again; the key tells that it is the same,
 * and the first result is answered instead of a second record.
 */
export const answerRepeats = (server: FastifyInstance, records: Records): void => {
  const running = new Map<number, Promise<FirstAnswer>>();
  const finishers = new WeakMap<FastifyRequest, (answer: FirstAnswer) => void>();

  // Every answer says that a phone need not look for what it has sent.
  server.addHook('onRequest', async (_request, reply) => void reply.header(REPEAT_KEY, 'known'));

  server.addHook('preHandler', async (request, reply) => {
    const id = idOf(records, request);
    if (id === undefined) return;
    // Without a pause between the look and the entry, or requests that come together would all be the first.
    const earlier = records.of<FirstAnswer>('repeats').get(id) ?? running.get(id);
    if (earlier) {
      const first = await earlier;
      const isOutdated = !!first.words && first.words !== wordsOf(request);
      reply.header(REPEAT_KEY, isOutdated ? 'outdated' : 'repeated');
      return reply.code(first.status).type('application/json; charset=utf-8').send(first.payload);
    }
    const answer = new Promise<FirstAnswer>(finish => finishers.set(request, finish));
    running.set(id, answer);
    answer
      .then(({ status, payload, words }) => {
        // A refused create may be tried again.
        if (status < 300) records.of<FirstAnswer>('repeats').insert({ id, status, payload, words });
      })
      .catch((error: Error) => process.stderr.write(`${error.stack}\n`))
      .finally(() => running.delete(id));
  });

  server.addHook('onSend', async (request, reply, payload) => {
    finishers.get(request)?.({ status: reply.statusCode, payload, words: wordsOf(request) });
    return payload;
  });
};
