/*
 * Sets up the shared site photo page for steps of the internal plan: how to read the description
 * and files of a step, load it again and send what was changed.
 */
import { type InternalNode, updateInternalNode } from '@/api/plan';
import { uploadFirst } from '../../reports/uploadFirst';
import { readInternalNode } from '../nodes/readNode';
import { sitePhotoPage } from '../nodes/sitePhotoPage';

export const NodePicturePage = sitePhotoPage<InternalNode>({
  read: ({ attachmentDescription, files }) => ({
    description: attachmentDescription ?? '',
    files: files ?? [],
  }),
  load: readInternalNode,
  send: async ({ id, projectId }, { description, files }) => {
    // The files go up before the step is updated; if that fails, the step stays as it was.
    const body = { attachmentDescription: description, files: await uploadFirst(files, projectId) };
    return (await updateInternalNode(projectId, id, body)).data;
  },
  mustSaySomething: true,
});
