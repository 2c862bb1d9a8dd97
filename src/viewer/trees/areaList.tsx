import type { ModelDrawingSheet, ModelFloor } from '@/services/models/ModelPannelTreeData';
import { ModelPannel } from '../preview/ModelPannel';
import { GroupList, type GroupRow } from './GroupList';
import type { OpenKey } from './modelTreeKeyMap';
import type { TreeBuilder } from './TreeBuilder';
import type { AreaKind, AreaPick } from './treeCommands';

/** Ids alone are not enough: a room and a space can have the same one. */
const idOf = (record: object) => JSON.stringify(record);

const LISTS = { room: 'rooms', space: 'areas' } as const;
const PICKS = { room: 'ROOM', space: 'SPACE' } as const;

/** The rooms or spaces of each floor. A tap leaves the view to the model. */
export const renderAreas = (
  builder: TreeBuilder,
  kind: AreaKind,
  openKey: OpenKey,
  floors?: ModelFloor[],
) => {
  const type: AreaPick['type'] = `TYPE_CLICK_${builder.pickedIn}_${PICKS[kind]}_ITEM`;
  const toGroup = (floor: ModelFloor) => ({
    id: idOf(floor),
    name: floor.name,
    rows: (floor[LISTS[kind]] ?? []).map(item => ({
      id: idOf(item),
      name: item.name,
      onPress: () => {
        builder.clickRoom({ id: idOf(item), type, item });
        ModelPannel.hideModelPannel();
      },
    })),
  });
  return <GroupList builder={builder} openKey={openKey} groups={floors?.map(toGroup)} />;
};

export const toDrawingRow =
  (builder: TreeBuilder) =>
  ({ viewInfo }: ModelDrawingSheet): GroupRow => ({
    id: String(viewInfo.id),
    name: viewInfo.name,
    onPress: () => {
      builder.showDrawing(viewInfo.name, viewInfo.id);
      ModelPannel.hideModelPannel();
    },
  });
