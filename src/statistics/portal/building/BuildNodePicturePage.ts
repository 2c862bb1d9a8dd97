import { type BuildingPlanNode, updateBuildNode } from '@/api/plan';
import { uploadFirst } from '../../reports/uploadFirst';
import { readBuildNode } from '../nodes/readNode';
import { sitePhotoPage } from '../nodes/sitePhotoPage';

export const BuildNodePicturePage = sitePhotoPage<BuildingPlanNode>({
  read: ({ description, objectId }) => ({
    description: description ?? '',
    files: objectId ? [{ name: '', length: 0, objectId }] : [],
  }),
  load: readBuildNode,
  send: async (node, { description, files }) => {
    const { id: nodeId, projectId, buildingId } = node;
    const props = { ...node, description, files: await uploadFirst(files, projectId) };
    return (await updateBuildNode({ projectId, buildingId, nodeId, props })).data;
  },
});
