/*
 * Checks what MeasurementPartialPage puts into the store when a bill is started from a drawing
 * while earlier input is still kept. Each case keeps the same building, floor, element and item,
 * and varies only the building of the drawing. The real reducers and thunk run behind the page,
 * and the store is read once the parts have appeared.
 */
import { NavigationContext } from '@react-navigation/native';
import { render, screen } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { applyMiddleware, combineReducers, createStore } from 'redux';
import { thunk } from 'redux-thunk';
import type { Id } from '@/core/billTypes';
import { keptInputs, nameForm } from '@/core/keptInputs';
import type { Navigation } from '@/core/Navigation';
import { updateDataReducer } from '@/core/updateData';
import { freshServer } from '../../../server/testServer';
import { type MeasurementState, measurementReducers } from '../measurementSlices';
import { MeasurementPartialPage } from './MeasurementPartialPage';

freshServer('supervisor');
/**
 * Has only the two navigation methods this test provides for; addListener returns an empty
 * function for unsubscribing.
 */
const navigation = { addListener: () => () => undefined, isFocused: () => true } as unknown as Navigation;

// The expected values are the ids of building, floor and element, in that order.
it.each<[string, buildingId: Id | undefined, expected: unknown[]]>([
  ['the same building with its floor and element', 5, [5, 5001, '1004']],
  ['the whole site with all that', undefined, [5, 5001, '1004']],
  ['another building without them', 6, [6, undefined, undefined]],
])('a bill comes back on a drawing of %s', async (_, buildingId, expected) => {
  const areaInfo = { selectedBuilding: { id: 5 }, selectedFloor: { id: 5001 } };
  const relevantModel = { strovaFileId: 4101, elementId: '1004' };
  // Has to be in place before the render, since the page reads its kept input on mount.
  keptInputs.set(nameForm('MeasurementPartialPage'), { areaInfo, relevantModel, selectedItems: [{ id: 1 }] });
  const store = createStore(
    combineReducers({ ...measurementReducers, updateData: updateDataReducer }),
    applyMiddleware(thunk),
  );
  const relevantBlueprint = { drawingStrovaFileId: 4201, drawingPositionX: 1, buildingId };
  render(
    <Provider store={store}>
      <NavigationContext.Provider value={navigation as never}>
        <MeasurementPartialPage navigation={navigation} route={{ params: { relevantBlueprint } }} />
      </NavigationContext.Provider>
    </Provider>,
  );
  // The name of a part shows that the fetched list is drawn; by then the page has mounted and
  // patched the store.
  await screen.findByText('主体结构');
  const { basicInfo } = (store.getState() as unknown as MeasurementState).measurementBasicInfo;
  const { selectedBuilding, selectedFloor } = basicInfo.areaInfo;
  // In the third case building 6 differs from the kept 5, so the area comes from the drawing and
  // the element is emptied. Without a building id there is nothing to compare, and the kept place
  // stays.
  expect([selectedBuilding?.id, selectedFloor?.id, basicInfo.relevantModel.elementId]).toEqual(expected);
  // The point and the kept items are expected in every case, also when the place is replaced.
  expect(basicInfo).toMatchObject({ relevantBlueprint, selectedItems: [{ id: 1 }] });
});
