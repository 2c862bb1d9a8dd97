import { type Contract, NOTHING, page, record } from './shapes';

const MARKUP = record('markupId creatorId creatorName createTime description xdata closed commentCount');

const COMMENT = 'commentId content creatorId creatorName createTime';
const NEW_COMMENT = record('id');

const ONE_COMMENT = '/tolvex/markups/comments/:comment';

const markupsAt = (base: string): Contract => ({
  [`GET ${base}`]: MARKUP,
  [`GET ${base}/:markup`]: MARKUP,
  [`PUT ${base}/:markup`]: NOTHING,
  [`DELETE ${base}/:markup`]: NOTHING,
  [`GET ${base}/:markup/comments`]: page(record(COMMENT)),
  [`POST ${base}/:markup/comments`]: NEW_COMMENT,
  [`DELETE ${base}/:markup/comments/:comment`]: NOTHING,
});

export const markups: Contract = {
  ...markupsAt('/tolvex/doc/containers/:container/files/:file/markups'),
  ...markupsAt('/tolvex/model/containers/:container/markups'),
  'GET /tolvex/containers/:container/markups/:markup': MARKUP,
  'GET /tolvex/containers/:container/markups/:markup/screenshotUrl': record('data'),
  [`GET ${ONE_COMMENT}`]: record('', {
    markupComment: record(`${COMMENT} containerId sourceId projectId sourceSubtype sourceType`),
    markup: MARKUP,
  }),
  [`GET ${ONE_COMMENT}/reply/check`]: NOTHING,
  [`POST ${ONE_COMMENT}/reply`]: NEW_COMMENT,
  'GET /tolvex/doc/containers/:container/directs/members': record('userId name phone'),
};
