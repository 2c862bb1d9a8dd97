/*
 * Draws one step as a card that opens its detail page. If the user may report on the step, the
 * card also offers the photo page and a button to complete it. All three ways pass on the same
 * onChange, so the list gets the changed step whichever one was taken.
 */
import type { BuildingPlanNode } from '@/api/plan';
import { CardBar } from '@/bills/list/CardFrame';
import { storage } from '@/core/storage';
import type { Write } from '@/forms/write';
import { CompleteButton } from '../nodes/CompleteButton';
import { NodeCard } from '../nodes/NodeCard';
import { NodeTag } from '../nodes/NodeTag';
import { RESULT_MARKS } from '../nodes/nodeStates';
import { completeNode } from './completeNode';
import { hasAuthority } from './contractors';

interface Props {
  node: BuildingPlanNode;
  /** Of the unit that builds the segment. */
  contractorCode?: string;
  write: Write;
  /** Gets the step as the server has it after a change. */
  onChange(node: BuildingPlanNode): void;
}

/** A step of a building; its contractor reports on it. */
export const BuildNodeItem = ({ node, contractorCode, write, onChange }: Props) => {
  // Worked out at each drawing from the step and from stored rights and people. Once the list puts
  // in a completed step, the actions vanish by themselves.
  const mayChange = hasAuthority(node, contractorCode);
  // Used as the photo handler for authorised users; others get undefined in its place.
  const openPhoto = () =>
    storage.pushNext(null, 'BuildNodePicturePage', { item: node, isEdit: true, callback: onChange });
  return (
    <NodeCard
      node={node}
      objectId={node.objectId}
      mark={<NodeTag mark={RESULT_MARKS[node.state]} />}
      onPress={() =>
        storage.pushNext(null, 'BuildNodeDetailPage', {
          item: node,
          hasAuthority: mayChange,
          callback: onChange,
        })
      }
      onPressPhoto={mayChange ? openPhoto : undefined}
    >
      {mayChange && (
        <CardBar>
          <CompleteButton onPress={() => completeNode(write, node, onChange)} />
        </CardBar>
      )}
    </NodeCard>
  );
};
