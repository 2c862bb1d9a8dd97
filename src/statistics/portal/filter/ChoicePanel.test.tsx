/*
 * Checks that a reset empties the groups that the panel offers, as an empty list and not as a
 * missing key, and that choices under other keys reach onConfirm unchanged.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { ChoicePanel } from './ChoicePanel';

it('resets its own groups, and leaves those of the other panel alone', () => {
  const status = { key: 'status', name: '节点状态', options: [{ value: 'FINISHED', name: '按时完成' }] };
  const onConfirm = jest.fn();
  const chosen = { projects: ['滨江花园'], status: ['FINISHED'] };
  render(<ChoicePanel chosen={chosen} groupsOf={() => [status]} onConfirm={onConfirm} />);
  fireEvent.press(screen.getByText('重置'));
  fireEvent.press(screen.getByText('确定'));
  expect(onConfirm).toHaveBeenCalledWith({ projects: ['滨江花园'], status: [] });
});
