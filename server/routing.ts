import { Readable } from 'node:stream';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { type Caller, findAccountId, findCaller, inProject } from './auth';
import { checkBody } from './checkShapes';
import { withAbsent } from './colleagues';
import { isPlain, type Manner, sendPlainly, shortenPage } from './manner';
import type { Fields, Records, Scope } from './records';
import { refuse } from './refuse';
import { workOnce } from './repeats';

export interface Call {
  params: Record<string, string>;
  query: URLSearchParams;
  body: Fields;
  request: FastifyRequest;
  /** For headers of an answer that is not JSON. */
  reply: FastifyReply;
  records: Records;
  /** Who asks, within the tenant that the request names, and the project when the path names one. */
  caller: Caller;
  /** The tenant, and the project when the path names one. */
  scope: Scope;
  /** Whether only what the contract promises is answered. Where it leaves something open, the other way is taken. */
  isPlain: boolean;
}

type Handler = (call: Call) => unknown;
type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';

export interface RouteOptions {
  /** Answers callers without a token too. */
  isOpen?: boolean;
  /** Takes large files, from whoever passes this test of the address; it comes before the body is read. */
  admitUpload?(records: Records, query: URLSearchParams): unknown;
}

/** What a feature adds to the server. A `:project` in a path is checked against the caller's projects. */
export interface Router {
  records: Records;
  add(method: Method, path: string, handler: Handler, options?: RouteOptions): void;
  get(path: string, handler: Handler, options?: RouteOptions): void;
  post(path: string, handler: Handler, options?: RouteOptions): void;
  put(path: string, handler: Handler, options?: RouteOptions): void;
  patch(path: string, handler: Handler, options?: RouteOptions): void;
  delete(path: string, handler: Handler, options?: RouteOptions): void;
}

const LARGEST_UPLOAD = 512 * 1024 * 1024;
/** What stands around the file in the body. */
const LONGEST_FRAME = 64 * 1024;
/** Of who has signed in. Files are sent apart. */
const LARGEST_BODY = 1024 * 1024;

const queryOf = (url: string) =>
  new URLSearchParams(url.includes('?') ? url.slice(url.indexOf('?') + 1) : '');

const scopeOf = (caller: Caller, project: string | undefined): Scope => {
  if (project === undefined) return { tenantId: caller.tenantId };
  const projectId = Number(project);
  if (!caller.projectIds.includes(projectId)) return refuse(403, '您没有该项目的权限');
  return { tenantId: caller.tenantId, projectId };
};

/** The test comes first: large bodies keep the server busy for seconds. */
const limitsOf = (records: Records, { isOpen, admitUpload }: RouteOptions) => {
  const limit = (bodyLimit: number, test: (request: FastifyRequest) => unknown) => ({
    bodyLimit,
    onRequest: async (request: FastifyRequest) => void test(request),
  });
  if (admitUpload)
    return limit(LARGEST_UPLOAD + LONGEST_FRAME, ({ url, headers }) => {
      // Of any other kind so many bytes would be read as one record.
      if (!/^multipart\/form-data\b/i.test(headers['content-type'] ?? '')) refuse(415, '没有收到文件');
      admitUpload(records, queryOf(url));
    });
  return isOpen ? {} : limit(LARGEST_BODY, ({ headers }) => findAccountId(records, headers));
};

export const createRouter = (server: FastifyInstance, records: Records, manner: Manner): Router => {
  const add: Router['add'] = (method, path, handler, options = {}) =>
    server.route({
      method,
      url: path,
      ...limitsOf(records, options),
      handler: async (request, reply) => {
        const params = request.params as Record<string, string>;
        if (!options.admitUpload) checkBody(request.body);
        const caller = options.isOpen ? ({} as Caller) : findCaller(records, request.headers);
        const scope = options.isOpen ? {} : scopeOf(caller, params.project);
        const call: Call = {
          params,
          query: queryOf(request.url),
          body: (request.body ?? {}) as Fields,
          request,
          reply,
          records,
          caller:
            scope.projectId === undefined
              ? caller
              : withAbsent(records, inProject(caller, scope.projectId), scope),
          scope,
          isPlain: isPlain(manner, request),
        };
        if (call.isPlain) shortenPage(call.query);
        const answer = await (method === 'GET' ? handler(call) : workOnce(call, () => handler(call)));
        if (call.isPlain) return sendPlainly(reply, `${method} ${path}`, answer);
        if (answer === undefined) return reply.code(200).type('application/json').send('null');
        return typeof answer === 'string' || answer instanceof Buffer || answer instanceof Readable
          ? answer
          : reply.type('application/json; charset=utf-8').send(JSON.stringify(answer));
      },
    });
  return {
    records,
    add,
    get: (path, handler, options) => add('GET', path, handler, options),
    post: (path, handler, options) => add('POST', path, handler, options),
    put: (path, handler, options) => add('PUT', path, handler, options),
    patch: (path, handler, options) => add('PATCH', path, handler, options),
    delete: (path, handler, options) => add('DELETE', path, handler, options),
  };
};

/** One page of a list, by the query's `page` (from 0) and `size`. */
export const toPage = <Item>(items: Item[], query: URLSearchParams) => {
  const page = Math.max(Number(query.get('page')) || 0, 0);
  const size = Math.max(Number(query.get('size')) || 20, 1);
  const content = items.slice(page * size, (page + 1) * size);
  return {
    content,
    first: page === 0,
    last: (page + 1) * size >= items.length,
    totalPages: Math.ceil(items.length / size),
    totalElements: items.length,
    size,
    numberOfElements: content.length,
  };
};

/** Before the file is sent: whoever is cut off in the middle never learns why. */
export const requireUploadSize = (size: unknown): void => {
  if (Number(size) > LARGEST_UPLOAD) refuse(413, `文件不能超过${LARGEST_UPLOAD / 1024 / 1024}MB`);
};

export const requireFields = (body: Fields, ...names: string[]): void => {
  const missing = names.filter(name => body[name] === undefined || body[name] === null || body[name] === '');
  if (missing.length > 0) refuse(400, `缺少参数：${missing.join('、')}`);
};
