import { type Contract, claiming, record } from './shapes';

const STORED = record('id name extension digest length createTime');

/** Whoever uploads reads the answer, whatever it claims to be. */
export const attachments: Contract = {
  'POST /tolvex/attachment/operationCode': record('data'),
  'POST /trell/v1/insecure/objects': claiming('text/html', record('message', { data: STORED })),
  'GET /tolvex/attachment/attachment/url': claiming('text/html', answer => (answer as { data: string }).data),
};
