import type { IncomingMessage } from 'node:http';
import type { FastifyReply, FastifyRequest } from 'fastify';
import { contract } from './contract';
import { OWN_DRAWINGS } from './contract/account';
import { isWhole, OPEN, orNull, typeOf } from './contract/shapes';

/** How the server answers. Tests change it, to try the app with servers that aren't ours. */
export interface Manner {
  /** As a server that has never heard of the header. */
  ignoresRepeatKeys?: boolean;
  /** As a server that keeps to the contract and adds nothing, with habits of its own. It ignores repeat keys, too. */
  isPlain?: boolean;
}

/** By so much the clock that dates its answers is ahead of the one that dates its records. */
const AHEAD_MS = 10_000;

export const ownDate = (): string => new Date(Date.now() + AHEAD_MS).toUTCString();

/** By the addresses of our own routes. */
export const toRoute = (manner: Manner, { url = '/', headers }: IncomingMessage): string => {
  if (!manner.isPlain || headers['x-whole-answer']) return url;
  if (url.startsWith(`${OWN_DRAWINGS}/`)) return `/drawing${url.slice(OWN_DRAWINGS.length)}`;
  return url.startsWith('/drawing/') ? `/unknown${url}` : url;
};

const MOST_ROWS = 50;

/** However many rows are asked for, no page has more. */
export const shortenPage = (query: URLSearchParams): void => {
  if (Number(query.get('size')) > MOST_ROWS) query.set('size', String(MOST_ROWS));
};

/** The pages that show models and documents are the server's own, and so is what they ask it for; files have any. */
export const isOwnAddress = (path: string) => /^(\/proxyStrova)?\/(viewing|storage)\//.test(path);

/** Journeys that look at the server themselves want to see all of it. */
export const isPlain = (manner: Manner, { headers, url }: FastifyRequest): boolean =>
  !!manner.isPlain && !headers['x-whole-answer'] && !isOwnAddress(url);

export const sendPlainly = (reply: FastifyReply, route: string, answer: unknown): FastifyReply => {
  if (isWhole(answer)) return reply.send(answer);
  const shape = contract[route] ?? OPEN;
  const said = shape(answer);
  if (said === undefined) return reply.code(200).send();
  return reply
    .type(`${typeOf(shape)}; charset=utf-8`)
    .send(isWhole(said) ? said : JSON.stringify(orNull(said)));
};

/** The app reads these from a refused sign-in. */
const isCode = (message: string) => /^[A-Z]+_/.test(message);

/** In plain words, unless the contract names more than a message. */
export const refusePlainly = (
  reply: FastifyReply,
  status: number,
  message: string,
  body: object,
): FastifyReply => {
  const isWords = Object.keys(body).join() === 'message' && !isCode(message);
  if (status === 401 && isWords) return reply.code(401).type('text/html').send('<h1>Unauthorized</h1>');
  return reply
    .code(status)
    .type(isWords ? 'text/plain; charset=utf-8' : 'application/json; charset=utf-8')
    .send(isWords ? message : JSON.stringify(body));
};
