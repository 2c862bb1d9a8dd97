import { type BuildingPlanNode, updateBuildNode } from '@/api/plan';
import type { Write } from '@/forms/write';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { deviceEvents } from '@/platform/deviceEvents';
import { SelectActionSheet } from '@/ui/overlays/SelectActionSheet';
import { sendChange } from '../nodes/sendChange';

const sendDay = async (node: BuildingPlanNode, day: Date): Promise<BuildingPlanNode> => {
  const { id: nodeId, projectId, buildingId } = node;
  const props = { ...node, actualEndDate: formatUnixtimestampSimple(day.getTime()) };
  return (await updateBuildNode({ projectId, buildingId, nodeId, props })).data;
};

/** Asks on which day a step was finished, and reports it. */
export const completeNode = (
  write: Write,
  node: BuildingPlanNode,
  onDone: (node: BuildingPlanNode) => void,
): void =>
  SelectActionSheet.showDate({
    onOk: day =>
      sendChange(
        write,
        () => sendDay(node, day),
        completed => {
          onDone(completed);
          deviceEvents.emit('getBuildNodeNum');
        },
      ),
  });
