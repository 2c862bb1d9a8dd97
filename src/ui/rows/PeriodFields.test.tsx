import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Component } from 'react';
import type { Period } from '../filters/filterGroups';
import { SelectActionSheet } from '../overlays/SelectActionSheet';
import { PeriodFields } from './PeriodFields';

class Form extends Component<object, { period: Period }> {
  state = { period: {} };

  render() {
    return <PeriodFields period={this.state.period} onChange={period => this.setState({ period })} />;
  }
}

it('keeps a day that arrives while the other one is being chosen', () => {
  const showDate = jest.spyOn(SelectActionSheet, 'showDate').mockImplementation(() => undefined);
  render(<Form />);
  fireEvent.press(screen.getByLabelText('起始时间'));
  fireEvent.press(screen.getByLabelText('结束时间'));
  const [start, end] = showDate.mock.calls.map(([question]) => question);
  act(() => start.onOk(new Date('2024-05-16T12:00')));
  act(() => end.onOk(new Date('2024-05-20T12:00')));
  screen.getByText('2024-05-16');
  screen.getByText('2024-05-20');
});
