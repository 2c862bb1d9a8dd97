/*
 * Sets up the shared photo page for steps of buildings: how to read the report out of a step, load
 * the step afresh and send the edited report back.
 */
import type { PickedFile } from '@/api/attachment';
import { type BuildingPlanNode, updateBuildNode } from '@/api/plan';
import { uploadFirst } from '../../reports/uploadFirst';
import { readBuildNode } from '../nodes/readNode';
import { sitePhotoPage } from '../nodes/sitePhotoPage';

/** Some servers tell no more of the photo than its id, also beside other files. */
export const readPhotos = ({ objectId, files }: BuildingPlanNode): PickedFile[] => {
  const known = files ?? [];
  // A step without a photo has nothing to add. Photo c beside files a and b gives c, a, b; photo b
  // gives a, b.
  const isKnown = !objectId || known.some(file => file.objectId === objectId);
  return isKnown ? known : [{ objectId } as PickedFile, ...known];
};

export const BuildNodePicturePage = sitePhotoPage<BuildingPlanNode>({
  read: node => ({ description: node.description ?? '', files: readPhotos(node) }),
  load: readBuildNode,
  send: async (node, { description, files }) => {
    const { id: nodeId, projectId, buildingId } = node;
    // New files are uploaded before the step is sent, so that the step can refer to them. The
    // edited fields come after the spread and replace the old ones.
    const props = { ...node, description, files: await uploadFirst(files, projectId) };
    return (await updateBuildNode({ projectId, buildingId, nodeId, props })).data;
  },
});
