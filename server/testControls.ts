import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { type Manner, ownDate } from './manner';
import type { Records } from './records';
import { refuse } from './refuse';
import { isDone, REPEAT_KEY } from './repeats';
import { seed } from './seed';

interface Fault {
  method?: string;
  path: string;
  status?: number;
  body?: unknown;
  /** What the answer claims to be. */
  type?: string;
  delayMs?: number;
  drop?: boolean;
  /** The work is done, and only its answer gets lost or replaced. */
  afterStore?: boolean;
  /** As a rule of the server refuses new work. */
  isRule?: boolean;
  times?: number;
}

interface LogEntry {
  method: string;
  path: string;
  headers: object;
  body?: unknown;
  /** 0 while there is no answer, and for good when there is none. */
  status: number;
}

/** Whole sets of data come here. */
const LARGE = { bodyLimit: 64 * 1024 * 1024 };

const isControl = (request: FastifyRequest) => request.url.startsWith('/__test/');

/** The app itself and its pages are not worth an entry. */
const isLogged = (request: FastifyRequest) =>
  !isControl(request) && !(request.routeOptions.config as { isStatic?: boolean }).isStatic;

const isReplaced = ({ drop, status, body }: Fault) => drop || status !== undefined || body !== undefined;

const bodyOf = ({ body = { message: '服务器错误' } }: Fault) =>
  typeof body === 'string' ? body : JSON.stringify(body);

/** A body in angle brackets is the page of somebody between the phone and this server. */
const typeOf = (fault: Fault) =>
  fault.type ??
  (bodyOf(fault).startsWith('<') ? 'text/html; charset=utf-8' : 'application/json; charset=utf-8');

const answerFault = (fault: Fault, reply: FastifyReply) => {
  if (fault.drop) {
    reply.hijack();
    reply.raw.socket?.destroy();
    return;
  }
  return reply
    .code(fault.status ?? 200)
    .type(typeOf(fault))
    .send(bodyOf(fault));
};

/** Lets tests look into the server, put it back to its first data and make it fail. */
export const addTestControls = (server: FastifyInstance, records: Records, manner: Manner): void => {
  let faults: Fault[] = [];
  const ignoresRepeatKeys = () => manner.ignoresRepeatKeys || manner.isPlain;
  const held = new Set<() => void>();
  let log: LogEntry[] = [];
  const active = new WeakMap<FastifyRequest, Fault>();
  const entries = new WeakMap<FastifyRequest, LogEntry>();

  /** Until the time is over, or the faults are ended. */
  const hold = (ms: number): Promise<void> =>
    new Promise(resolve => {
      const go = () => {
        clearTimeout(timer);
        held.delete(go);
        resolve();
      };
      const timer = setTimeout(go, ms).unref();
      held.add(go);
    });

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

  server.addHook('onRequest', async request => {
    if (!isLogged(request)) return;
    const { method, url: path, headers } = request;
    const entry = { method, path, headers: { ...headers }, status: 0 };
    log.push(entry);
    entries.set(request, entry);
  });

  // Before the repeat keys are looked at: an answer made up for a test must not be taken for the first result.
  server.addHook('preValidation', async (request, reply) => {
    if (isControl(request)) return;
    if (ignoresRepeatKeys()) delete request.headers[REPEAT_KEY];
    const { body } = request;
    const entry = entries.get(request);
    if (entry) entry.body = body instanceof Buffer ? `${body.length} bytes` : body;
    const fault = takeFault(request);
    if (!fault || (fault.isRule && isDone(records, request))) return;
    if (fault.afterStore) return void active.set(request, fault);
    if (fault.delayMs) await hold(fault.delayMs);
    if (isReplaced(fault)) return answerFault(fault, reply);
  });

  server.addHook('onSend', async (request, reply, payload) => {
    if (ignoresRepeatKeys()) reply.removeHeader(REPEAT_KEY);
    if (manner.isPlain) reply.header('Date', ownDate());
    const fault = active.get(request);
    if (!fault) return payload;
    active.delete(request);
    if (fault.delayMs) await hold(fault.delayMs);
    if (fault.delayMs && !isReplaced(fault)) return payload;
    if (fault.drop) {
      reply.raw.socket?.destroy();
      return payload;
    }
    reply.code(fault.status ?? 500).type(typeOf(fault));
    return bodyOf(fault);
  });

  server.addHook('onResponse', async (request, reply) => {
    const entry = entries.get(request);
    if (entry) entry.status = reply.statusCode;
  });

  server.post('/__test/reset', LARGE, async request => {
    faults = [];
    log = [];
    Object.assign(manner, { ignoresRepeatKeys: false, isPlain: false });
    // At once, or a set that is refused would leave the server without any data.
    records.inTransaction(() => {
      records.clear();
      seed(records, (request.body ?? {}) as Record<string, object[]>);
    });
    return { message: 'success' };
  });
  server.get('/__test/log', async () => log);
  server.get('/__test/codes', async () => records.of('codes').list());
  server.post('/__test/settings', async request => {
    Object.assign(manner, request.body);
    return { message: 'success' };
  });
  server.post('/__test/faults', LARGE, async request => {
    const added = [request.body].flat() as Fault[];
    if (!added.every(fault => typeof fault?.path === 'string')) refuse(400, '缺少参数：path');
    // An empty list ends them all, and lets go what is delayed.
    if (added.length === 0) for (const go of [...held]) go();
    faults = added.length > 0 ? [...faults, ...added] : [];
    return { message: 'success' };
  });
};
