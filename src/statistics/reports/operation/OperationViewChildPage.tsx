/*
 * Lists the buildings of the operation row that comes with the route; it loads nothing itself.
 */
import { ScrollView, Text, View } from 'react-native';
import { NoDataView } from '@/ui/states/NoDataView';
import { AreaFigures, figureStyles } from './AreaFigures';
import type { OperationRow } from './OperationRow';

interface Props {
  route: { params: { item: OperationRow } };
}

/** The buildings behind one row of the operation statistics. */
const OperationBuildings = ({ route }: Props) => {
  // A row may come without buildings, which is shown like an empty list.
  const data = route.params.item.data ?? [];
  return (
    <ScrollView style={figureStyles.page}>
      {data.length === 0 && <NoDataView text="暂无数据" />}
      {data.map(building => (
        <View key={building.buildingName} style={figureStyles.card}>
          <Text style={figureStyles.name}>{building.buildingName}</Text>
          <AreaFigures {...building} />
        </View>
      ))}
    </ScrollView>
  );
};

/**
 * The options are a function because the title, the state of the pressed row, is known only from
 * the route.
 */
export const OperationViewChildPage = Object.assign(OperationBuildings, {
  navigationOptions: ({ route }: Props) => ({ title: route.params.item.projectState }),
});
