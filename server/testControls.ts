import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import type { Records } from './records';
import { seed } from './seed';

interface Fault {
  method?: string;
  path: string;
  status?: number;
  body?: unknown;
  delayMs?: number;
  drop?: boolean;
  /** The work is done, and only its answer gets lost or replaced. */
  afterStore?: boolean;
  times?: number;
}

interface LogEntry {
  method: string;
  path: string;
  headers: object;
  body: unknown;
  status: number;
}

const sleep = (ms: number) => new Promise(done => setTimeout(done, ms));

const isControl = (request: FastifyRequest) => request.url.startsWith('/__test/');

const isReplaced = ({ drop, status, body }: Fault) => drop || status !== undefined || body !== undefined;

const bodyOf = ({ body = { message: '服务器错误' } }: Fault) =>
  typeof body === 'string' ? body : JSON.stringify(body);

const answerFault = (fault: Fault, reply: FastifyReply) => {
  if (fault.drop) {
    reply.hijack();
    reply.raw.socket?.destroy();
    return;
  }
  return reply
    .code(fault.status ?? 200)
    .type('application/json; charset=utf-8')
    .send(bodyOf(fault));
};

/** Lets tests look into the server, put it back to its first data and make it fail. */
export const addTestControls = (server: FastifyInstance, records: Records): void => {
  let faults: Fault[] = [];
  let log: LogEntry[] = [];
  const active = new WeakMap<FastifyRequest, Fault>();

  const takeFault = (request: FastifyRequest) => {
    const fault = faults.find(
      ({ method, path }) => (!method || method === request.method) && request.url.startsWith(path),
    );
    if (fault?.times !== undefined) {
      fault.times -= 1;
      if (fault.times <= 0) faults = faults.filter(other => other !== fault);
    }
    return fault;
  };

  // Before the repeat keys are looked at: an answer made up for a test must not be taken for the first result.
  server.addHook('preValidation', async (request, reply) => {
    if (isControl(request)) return;
    const fault = takeFault(request);
    if (!fault) return;
    if (fault.afterStore) return void active.set(request, fault);
    if (fault.delayMs) await sleep(fault.delayMs);
    if (isReplaced(fault)) return answerFault(fault, reply);
  });

  server.addHook('onSend', async (request, reply, payload) => {
    const fault = active.get(request);
    if (!fault) return payload;
    active.delete(request);
    if (fault.delayMs) await sleep(fault.delayMs);
    if (fault.delayMs && !isReplaced(fault)) return payload;
    if (fault.drop) {
      reply.raw.socket?.destroy();
      return payload;
    }
    reply.code(fault.status ?? 500);
    return bodyOf(fault);
  });

  server.addHook('onResponse', async (request, reply) => {
    if (isControl(request) || (request.routeOptions.config as { isStatic?: boolean }).isStatic) return;
    const { method, url, headers, body } = request;
    log.push({
      method,
      path: url,
      headers,
      body: body instanceof Buffer ? `${body.length} bytes` : body,
      status: reply.statusCode,
    });
  });

  server.post('/__test/reset', async request => {
    faults = [];
    log = [];
    records.clear();
    seed(records, (request.body ?? {}) as Record<string, object[]>);
    return { message: 'success' };
  });
  server.get('/__test/log', async () => log);
  server.get('/__test/codes', async () => records.of('codes').list());
  server.post('/__test/faults', async request => {
    faults.push(...([request.body].flat() as Fault[]));
    return { message: 'success' };
  });
};
