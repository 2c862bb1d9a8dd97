/*
 * Turns a message about a markup, or about a comment on one, into the params of the page that
 * shows it or of the editor that answers it. Both exported finders read the message's link first
 * and then ask the server for the markup or comment; `findMarkup` goes on to the file or
 * integrated model it is drawn on. Expected failures travel as an `OpenFailure` with the text for
 * the user. A link that cannot be parsed throws its own error instead, so callers need a text for
 * that too.
 */
import type { MessageRecord } from '@/api/messages';
import { isRefusal, type RequestError } from '@/core/http';
import { isSameId } from '@/core/isSameId';
import type { RouteParams } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { DOCTYPE_DOC, DOCTYPE_DRAWING, DOCTYPE_MODEL, getMobileCode } from '@/framework/constants';
import { getDocsFilesMeta } from '@/services/documents/docsListService';
import { getMarkupCommentDetail, getModelMarkupInfo, markupCommentCheck } from '@/services/markupService';
import { buildingIdIntegrationsLastSuccess } from '@/services/models/modelService';
import { getModuleInfoByCode } from '@/services/rights';

type Id = string | number;
type MarkupMessage = Pick<MessageRecord, 'targetId' | 'targetType' | 'link'>;

interface LinkParams {
  source?: string;
  viewerType?: string;
  containerId?: Id;
  /** A file, or the building of an integrated model. */
  sourceId?: Id;
  projectId?: Id;
}

/** What a markup is drawn on. */
interface Place extends Pick<LinkParams, 'containerId' | 'sourceId' | 'projectId' | 'viewerType'> {
  kind?: string;
}

/** Its message tells the user why a message cannot be opened. */
export class OpenFailure extends Error {}

export const OPEN_FAILED = '打开失败';
const COMMENT_GONE = '该评论已被删除';
const FILE_GONE = '该文件已被删除';
const MARKUP_CLOSED = '该批注已经关闭，不能回复';

const INTEGRATION = 'integrating.model';
const DOCUMENT = { docType: DOCTYPE_DOC, type: 'doc' };
/**
 * Looked up by a comment's subtype or by a link's viewer type. The `undefined` in the type makes
 * callers check for kinds that are not listed, such as 'video'.
 */
const FILE_KINDS: Record<string, { docType: number; type: string } | undefined> = {
  model: { docType: DOCTYPE_MODEL, type: 'model' },
  drawn: { docType: DOCTYPE_DRAWING, type: 'drawing' },
  document: DOCUMENT,
  'doc.model': DOCUMENT,
  'doc.drawn': DOCUMENT,
};

/**
 * Takes a request that has already started and swaps its failure for an `OpenFailure`. With `{
 * 404: COMMENT_GONE }` a 404 gives that text, while a 500, or an error without a response, which
 * counts as status 0, gives `OPEN_FAILED`.
 */
const lookUp = async <Result>(
  request: Promise<Result>,
  texts: Record<number, string> = {},
): Promise<Result> => {
  try {
    return await request;
  } catch (error) {
    throw new OpenFailure(texts[(error as RequestError).response?.status ?? 0] ?? OPEN_FAILED);
  }
};

/** A server may name a module that only it and this user's menus know. */
const findModule = (source = ''): string =>
  getModuleInfoByCode(source).code ? source : getMobileCode(source);

const readLink = ({ link }: MarkupMessage) => {
  // No link, the text 'null' and a link without `params` all end as `{}`; text that is not JSON
  // throws here.
  const params: LinkParams = (link && JSON.parse(link)?.params) || {};
  return { params, moduleCode: findModule(params.source) };
};

const isAboutComment = ({ targetType }: MarkupMessage) => targetType === 'markupComment';

const loadComment = async ({ targetId = '' }: MarkupMessage) => {
  const detail = await lookUp(getMarkupCommentDetail({ markupCommentId: targetId }), { 404: COMMENT_GONE });
  const { markupComment: comment, markup } = detail;
  // An answer that succeeds but lacks either half is treated like a 404, since the callers read
  // both.
  if (!comment || !markup) throw new OpenFailure(COMMENT_GONE);
  const kind = String(comment.sourceSubtype);
  if (kind !== INTEGRATION && !FILE_KINDS[kind]) throw new OpenFailure('未知类型，暂不支持打开');
  return { comment: comment as typeof comment & Place, markup, kind };
};

/**
 * Resolves to false only for a refusal. Other failures reject, so the caller decides what not
 * knowing means: `findPlace` shows the markup anyway, `findAddressee` gives up.
 */
const mayReply = ({ targetId = '' }: MarkupMessage): Promise<boolean> =>
  markupCommentCheck({ markupCommentId: targetId }).then(
    () => true,
    (error: RequestError) => {
      if (!isRefusal(error)) throw new OpenFailure(OPEN_FAILED);
      return false;
    },
  );

const loadMarkup = async ({ targetId }: MarkupMessage, { containerId }: LinkParams) => {
  // For a markup the container comes from the link alone, and the request needs it as well as the
  // id.
  if (!containerId || !targetId) throw new OpenFailure('暂时不支持消息类型！');
  const texts = { 404: COMMENT_GONE, 500: FILE_GONE };
  const markup = await lookUp(getModelMarkupInfo(containerId, targetId), texts);
  if (!markup) throw new OpenFailure(COMMENT_GONE);
  return markup;
};

const findIntegration = async ({ projectId = '', containerId = '', sourceId }: Place) => {
  // Of several entries for one building the last one wins; having none counts as a failure.
  const answer = await lookUp(buildingIdIntegrationsLastSuccess(projectId, containerId));
  const integration = answer?.data?.modelIntegrationDetailInfoList?.findLast(known =>
    isSameId(known.sourceId, sourceId),
  );
  if (!integration) throw new OpenFailure(OPEN_FAILED);
  return {
    type: 'integration',
    isIntegration: true,
    integrateId: integration.integrateId,
    sourceId,
    fileId: null,
    name: null,
    versionIndex: null,
  };
};

const findFile = async (place: Place, moduleCode: string) => {
  const { projectId = '', containerId = '', sourceId = '', kind = '', viewerType } = place;
  // A viewer type of 'document' overrides the kind: 'drawn' normally gives 'drawing', but with
  // that viewer type it gives 'doc', as does a kind that is not in the table.
  const { docType, type } = (viewerType !== 'document' && FILE_KINDS[kind]) || DOCUMENT;
  // The module's own base URL goes first; the stored one for this type of file is the fallback.
  const baseUrl = getModuleInfoByCode(moduleCode).extData?.baseUrl ?? storage.docBaseUrl(docType);
  const texts = { 404: FILE_GONE, 500: FILE_GONE };
  const file = await lookUp(getDocsFilesMeta(projectId, containerId, sourceId, baseUrl), texts);
  const { fileId, name, versionIndex } = file;
  return { type, isIntegration: false, integrateId: null, sourceId: null, fileId, name, versionIndex };
};

const findPlace = async (message: MarkupMessage, params: LinkParams) => {
  if (!isAboutComment(message)) {
    const markup = await loadMarkup(message, params);
    return { markup: { ...markup, state: 1 }, place: { ...params, kind: params.viewerType } };
  }
  const { comment, markup, kind } = await loadComment(message);
  const { containerId, sourceId, projectId = storage.loadProject() } = comment;
  const place: Place = { containerId, sourceId, projectId, kind, viewerType: params.viewerType };
  // It can be read also while nobody knows whether it can be answered.
  const isOpen = await mayReply(message).catch(() => false);
  return { markup: { ...markup, state: isOpen ? 0 : 1 }, place };
};

/** What the page of a markup needs to show the one that a message is about. */
export const findMarkup = async (message: MarkupMessage): Promise<RouteParams & { moduleCode: string }> => {
  const { params, moduleCode } = readLink(message);
  const { markup, place } = await findPlace(message, params);
  const source =
    place.kind === INTEGRATION ? await findIntegration(place) : await findFile(place, moduleCode);
  // Both finders return the same keys, with null for what does not apply, so the page gets one
  // shape of params for files and integrated models.
  return { markup, modelVersionId: place.containerId, reply: false, moduleCode, ...source };
};

const findAddressee = async (message: MarkupMessage, params: LinkParams) => {
  const { targetId = '' } = message;
  if (isAboutComment(message)) {
    const { comment } = await loadComment(message);
    if (!(await mayReply(message))) throw new OpenFailure(MARKUP_CLOSED);
    return { userId: comment.creatorId ?? 0, markupCommentId: targetId, modelVersionId: comment.containerId };
  }
  const markup = await loadMarkup(message, params);
  if (markup.closed) throw new OpenFailure(MARKUP_CLOSED);
  // Without a `markupCommentId` here, `findReply` passes null for it, and `markupId` reaches
  // `modelInfo` with the rest of the target.
  return { userId: markup.creatorId, markupId: targetId, modelVersionId: params.containerId };
};

/** What the editor of comments needs for an answer to whoever wrote the message. */
export const findReply = async (message: MarkupMessage): Promise<RouteParams & { moduleCode: string }> => {
  const { params, moduleCode } = readLink(message);
  const { userId, markupCommentId = null, ...target } = await findAddressee(message, params);
  const { sourceId, viewerType: sourceSubtype } = params;
  const isIntegration = sourceSubtype === INTEGRATION;
  return {
    moduleCode,
    modelInfo: { moduleCode, sourceId, fileId: sourceId, sourceSubtype, isIntegration, ...target },
    content: '',
    markupCommentId,
    atUsers: [{ userId }],
    needAt: false,
  };
};
