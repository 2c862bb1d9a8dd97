import type { FastifyInstance, FastifyRequest } from 'fastify';

const HEADER = 'x-repeat-key';
const KEPT = 10_000;

interface FirstAnswer {
  status: number;
  payload: unknown;
}

const keyOf = (request: FastifyRequest) => {
  const key = request.headers[HEADER];
  return key && `${request.headers.authorization} ${request.method} ${request.url} ${key}`;
};

/**
 * A phone that lost the answer sends the same create again; the key tells that it is the same,
 * and the first result is answered instead of a second record.
 */
export const answerRepeats = (server: FastifyInstance): void => {
  const answers = new Map<string, Promise<FirstAnswer>>();
  const finishers = new WeakMap<FastifyRequest, (answer: FirstAnswer) => void>();

  server.addHook('preHandler', async (request, reply) => {
    const key = keyOf(request);
    if (!key) return;
    const first = answers.get(key);
    if (first) {
      const { status, payload } = await first;
      return reply.code(status).type('application/json; charset=utf-8').send(payload);
    }
    answers.set(key, new Promise(finish => finishers.set(request, finish)));
    if (answers.size > KEPT) answers.delete(answers.keys().next().value as string);
  });

  server.addHook('onSend', async (request, reply, payload) => {
    const key = keyOf(request);
    const finish = finishers.get(request);
    if (!key || !finish) return payload;
    finishers.delete(request);
    // A refused create may be tried again.
    if (reply.statusCode >= 300) answers.delete(key);
    finish({ status: reply.statusCode, payload });
    return payload;
  });
};
