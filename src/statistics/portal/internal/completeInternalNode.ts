import type { Dispatch } from 'redux';
import { commitInternalNode, type InternalNode } from '@/api/plan';
import { isRefusal } from '@/core/http';
import { updateData } from '@/core/updateData';
import { parseErrorRespose } from '@/forms/parseErrorRespose';
import { rowWrite } from '@/forms/rowWrite';
import { sendUnlessDone } from '@/forms/sendUnlessDone';
import { Toast } from '@/framework/Toast';
import { deviceEvents } from '@/platform/deviceEvents';
import { requireNetwork } from '@/services/requireNetwork';
import { isOpen } from '../nodes/nodeStates';
import { readInternalNode } from '../nodes/readNode';

const isCompleted = async (node: InternalNode) => !isOpen(await readInternalNode(node));

const send = async (node: InternalNode): Promise<void> => {
  await requireNetwork();
  await sendUnlessDone(
    () => commitInternalNode(node.projectId, node.id),
    () => isCompleted(node),
  );
};

/** Completes a step from its card, which nothing takes back. */
export const completeInternalNode =
  (node: InternalNode, onDone: () => void) =>
  (dispatch: Dispatch): Promise<void> =>
    rowWrite(node, async () => {
      Toast.loading('提交中');
      try {
        await send(node);
      } catch (error) {
        Toast.fail(await parseErrorRespose(error, '提交失败'), 2);
        // While nobody knows what became of it the card stays where it is: a second try must not hit the next one.
        if (isRefusal(error)) dispatch(updateData());
        return false;
      }
      Toast.success('该节点已完成', 2);
      onDone();
      deviceEvents.emit('getInternalNodeNum');
      dispatch(updateData());
      return true;
    });
