/*
 * Turns elements and spaces into groups of key and value pairs for display, with values already
 * formatted as text.
 */
import { elementTypeIdOf } from '../measurementCatalogue';
import type { BuildingModel, ModelElement } from './buildingModel';

/**
 * Two decimals also hide the rounding noise of subtracting coordinates: 8.3 - 7.7 is shown as
 * "0.60 m".
 */
const metres = (length: number) => `${length.toFixed(2)} m`;

/** The attributes of an element in groups, as the app lists them. */
export const propertiesOf = (element: ModelElement, { floors }: BuildingModel) => {
  // Sizes follow the axes of the box, x for length and y for width, whichever is longer. A column
  // reads 0.60 m, 0.60 m and 3.60 m.
  const { min, max } = element.boundingBox;
  return [
    {
      group: '标识数据',
      items: [
        { key: '构件编号', value: element.id },
        { key: '类别', value: element.category },
        { key: '族', value: element.family },
        { key: '类型', value: element.familyType },
        { key: '专业', value: element.specialty },
        { key: '楼层', value: floors.find(floor => floor.id === element.floorId)?.name ?? '' },
      ],
    },
    {
      group: '尺寸标注',
      items: [
        { key: '长度', value: metres(max.x - min.x) },
        { key: '宽度', value: metres(max.y - min.y) },
        { key: '高度', value: metres(max.z - min.z) },
      ],
    },
    { group: '材质', items: [{ key: '材料', value: element.material, valueColor: '#1F6FEB' }] },
    {
      group: '标准化',
      items: [
        { key: 'family_guid', value: elementTypeIdOf(element.family) },
        { key: 'family_name', value: element.family },
      ],
    },
  ];
};

/**
 * The caller passes the floor's name, because a space holds no reference to its floor.
 */
export const spaceProperties = (space: { id: string; name: string }, floorName: string) => [
  {
    group: '标识数据',
    items: [
      { key: '编号', value: space.id },
      { key: '名称', value: space.name },
      { key: '楼层', value: floorName },
    ],
  },
];
