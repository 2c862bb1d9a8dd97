import { account } from './account';
import { antiepidemic } from './antiepidemic';
import { attachments } from './attachments';
import { bills } from './bills';
import { documents } from './documents';
import { facility } from './facility';
import { inspectionForms } from './inspectionForms';
import { markups } from './markups';
import { measurement } from './measurement';
import { models } from './models';
import { organisation } from './organisation';
import { portal } from './portal';
import type { Contract } from './shapes';

/**
 * What the app may count on with any server: for each call the fields that its answer has. The local server says more;
 * in its plain manner it says this alone.
 */
export const contract: Contract = {
  ...account,
  ...antiepidemic,
  ...attachments,
  ...bills,
  ...documents,
  ...facility,
  ...inspectionForms,
  ...markups,
  ...measurement,
  ...models,
  ...organisation,
  ...portal,
};
