import { createHash } from 'node:crypto';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { findAccountId } from './auth';
import type { Records } from './records';

export const REPEAT_KEY = 'x-repeat-key';

interface FirstAnswer {
  status: number;
  payload: unknown;
}

/**
 * By the account and not by its token: the second try can follow a new sign-in. And not by the address: a bill
 * that was saved, then submitted or made one of another type before its first answer came, is the same one.
 */
const idOf = (records: Records, request: FastifyRequest): number | undefined => {
  const key = request.headers[REPEAT_KEY];
  if (!key) return undefined;
  try {
    const text = `${findAccountId(records, request.headers)} ${key}`;
    return Number.parseInt(createHash('sha256').update(text).digest('hex').slice(0, 12), 16);
  } catch {
    return undefined;
  }
};

/**
 * A phone that lost the answer sends the same create again; the key tells that it is the same,
 * and the first result is answered instead of a second record.
 */
export const answerRepeats = (server: FastifyInstance, records: Records): void => {
  const running = new Map<number, Promise<FirstAnswer>>();
  const finishers = new WeakMap<FastifyRequest, (answer: FirstAnswer) => void>();

  server.addHook('preHandler', async (request, reply) => {
    const id = idOf(records, request);
    if (id === undefined) return;
    // Without a pause between the look and the entry, or requests that come together would all be the first.
    const earlier = records.of<FirstAnswer>('repeats').get(id) ?? running.get(id);
    if (earlier) {
      const first = await earlier;
      return reply.code(first.status).type('application/json; charset=utf-8').send(first.payload);
    }
    const answer = new Promise<FirstAnswer>(finish => finishers.set(request, finish));
    running.set(id, answer);
    answer
      .then(({ status, payload }) => {
        // A refused create may be tried again.
        if (status < 300) records.of<FirstAnswer>('repeats').insert({ id, status, payload });
      })
      .catch((error: Error) => process.stderr.write(`${error.stack}\n`))
      .finally(() => running.delete(id));
  });

  server.addHook('onSend', async (request, reply, payload) => {
    finishers.get(request)?.({ status: reply.statusCode, payload });
    return payload;
  });
};
