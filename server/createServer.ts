/*
 * Opens the records, builds a Fastify server around them and returns it without listening, so the
 * caller chooses the port. The data is seeded or renewed before any route exists, so no call meets
 * it half done. One `manner` object is shared by the address rewriting, the error handler, the
 * router and the test controls. Closing the server also closes the records.
 */
import { join } from 'node:path';
import fastify, { type FastifyInstance } from 'fastify';
import { compressAnswers } from './compress';
import { isPlain, type Manner, refusePlainly, toRoute } from './manner';
import { endPeriods } from './members';
import { startOfDay } from './period';
import { openPushChannel, type PushMessage } from './pushChannel';
import { receiveFiles } from './receiveFiles';
import { Records } from './records';
import { Refusal } from './refuse';
import { renewData } from './renewData';
import { tellOfKeys } from './repeats';
import { routes } from './routes';
import { createRouter } from './routing';
import { seed } from './seed';
import { HEADERS, serveFiles } from './staticFiles';
import { addTestControls } from './testControls';

export interface ServerOptions {
  dataFolder: string;
  appFolder?: string;
  /**
   * Without it neither the test controls nor `/__test/push` exist.
   */
  hasTestControls?: boolean;
}

const ROOT = join(__dirname, '..');
/** What a stranger sends is hardly read. Whoever has to send more says so with its route. */
const LARGEST_BODY = 64 * 1024;
/** Of a phone that sends or fetches something: its place would be taken for ever. */
const LONGEST_SILENCE_MS = 2 * 60 * 1000;
/** Of a file, which stands in the address of its content. */
const LONGEST_NAME = 255;

/** Answers every call of the app from one SQLite file, and serves the app itself. */
export const createServer = async (options: ServerOptions): Promise<FastifyInstance> => {
  const records = new Records(options.dataFolder);
  // One transaction for the whole step: a start that breaks off must not leave half the seed
  // behind, since the data would then no longer count as empty.
  records.inTransaction(() => {
    if (records.isEmpty()) seed(records);
    else renewData(records);
  });
  const manner: Manner = {};
  const server = fastify({
    bodyLimit: LARGEST_BODY,
    connectionTimeout: LONGEST_SILENCE_MS,
    forceCloseConnections: true,
    // Fastify calls this before it looks for a route, so the hooks and handlers below see the
    // rewritten address.
    rewriteUrl: request => toRoute(manner, request),
    routerOptions: {
      ignoreDuplicateSlashes: true,
      ignoreTrailingSlash: true,
      maxParamLength: LONGEST_NAME,
    },
  });

  server.removeContentTypeParser('application/json');
  server.addContentTypeParser('application/json', { parseAs: 'string' }, (_request, text, done) => {
    try {
      // An empty body becomes `undefined` instead of a parse error, so handlers must expect a
      // missing body.
      done(null, text ? JSON.parse(text as string) : undefined);
    } catch {
      done(new Refusal(400, '请求内容不是有效的 JSON'));
    }
  });
  server.addContentTypeParser('*', { parseAs: 'buffer' }, (_request, body, done) =>
    done(null, body.length > 0 ? body : undefined),
  );

  receiveFiles(server, options.dataFolder);

  // Zero matches no current day, so the first request after a start ends the periods that ran out.
  // After that the first request of each new day does it; there is no timer.
  let today = 0;
  server.addHook('onRequest', async (_request, reply) => {
    reply.headers(HEADERS);
    if (startOfDay(Date.now()) === today) return;
    today = startOfDay(Date.now());
    records.inTransaction(() => endPeriods(records));
  });
  server.setErrorHandler((error: Error & { status?: number; statusCode?: number }, request, reply) => {
    // Fastify's own errors carry `statusCode`, such as 413 for a body over the limit. An error
    // with neither field, such as a TypeError, becomes 500: its stack goes to stderr and the
    // caller gets a general message. A `Refusal` keeps its own body even at 500 and above.
    const status = error.status ?? error.statusCode ?? 500;
    const isOwnFault = status >= 500 && !(error instanceof Refusal);
    if (isOwnFault) process.stderr.write(`${error.stack}\n`);
    const message = isOwnFault ? '服务器错误' : error.message;
    const body = error instanceof Refusal ? error.body : { message };
    if (isPlain(manner, request)) return refusePlainly(reply, status, message, body);
    return reply.code(status).type('application/json; charset=utf-8').send(JSON.stringify(body));
  });
  server.setNotFoundHandler((_request, reply) => reply.code(404).send({ message: '请求的地址不存在' }));

  tellOfKeys(server);
  if (options.hasTestControls) addTestControls(server, records, manner);
  compressAnswers(server);
  const router = createRouter(server, records, manner);
  for (const addRoutes of routes) addRoutes(router);
  serveFiles(server, {
    app: options.appFolder ?? join(ROOT, 'dist/phone'),
    pages: join(ROOT, 'pages/dist'),
    pdfLibrary: join(ROOT, 'node_modules/pdfjs-dist'),
  });
  const sendPush = openPushChannel(server, records);
  if (options.hasTestControls) {
    server.post('/__test/push', async request => {
      sendPush((request.body ?? {}) as PushMessage);
      return { message: 'success' };
    });
  }
  server.addHook('onClose', async () => records.close());
  return server;
};
