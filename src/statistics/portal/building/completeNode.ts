/*
 * Completes a step of a building on a day that the user picks. The step is read afresh first, so
 * that the update carries the server's present fields and does not undo a completion by somebody
 * else. Callers get the resulting step through onDone, whether this call completed it or it was
 * already done.
 */
import { type BuildingPlanNode, updateBuildNode } from '@/api/plan';
import { sendUnlessDone } from '@/forms/sendUnlessDone';
import type { Write } from '@/forms/write';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { Toast } from '@/framework/Toast';
import { deviceEvents } from '@/platform/deviceEvents';
import { SelectActionSheet } from '@/ui/overlays/SelectActionSheet';
import { readBuildNode } from '../nodes/readNode';
import { sendChange } from '../nodes/sendChange';

/** Answers the step as it is from now on: what others have done at it since it was listed stays. */
const complete = async (listed: BuildingPlanNode, actualEndDate: string): Promise<BuildingPlanNode> => {
  const node = await readBuildNode(listed);
  // Already completed, perhaps since it was listed: nothing is sent, and the earlier date stands.
  if (node.actualEndDate) return node;
  const { id: nodeId, projectId, buildingId } = node;
  const props = { ...node, actualEndDate };
  let completed = node;
  await sendUnlessDone(
    async () => {
      completed = (await updateBuildNode({ projectId, buildingId, nodeId, props })).data;
    },
    async () => {
      // The end date on the server tells whether an update took effect. The step read here is kept
      // as the result, since the update may have brought no answer.
      completed = await readBuildNode(listed);
      return !!completed.actualEndDate;
    },
  );
  return completed;
};

/** Asks on which day a step was finished, and reports it. */
export const completeNode = (
  write: Write,
  node: BuildingPlanNode,
  onDone: (node: BuildingPlanNode) => void,
): void =>
  SelectActionSheet.showDate({
    onOk: date => {
      const day = formatUnixtimestampSimple(date.getTime());
      sendChange(
        write,
        () => complete(node, day),
        completed => {
          onDone(completed);
          deviceEvents.emit('getBuildNodeNum');
          // A different day means that an earlier completion stood, for example the 3rd when the
          // user picked the 5th. With the same day there is nothing to tell.
          if (formatUnixtimestampSimple(completed.actualEndDate) !== day) Toast.info('该节点此前已完成');
        },
      );
    },
  });
