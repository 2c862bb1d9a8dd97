/*
 * Drives the two date fields through a small owner that keeps the period in its state. The date
 * sheet is replaced by a spy, so the tests call the `onOk` handlers themselves and decide when
 * each day arrives. A day travels from `onOk` through `onChange` into the owner's state and comes
 * back as the `period` prop, which the checks read.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Component } from 'react';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import type { Period } from '../filters/filterGroups';
import { SelectActionSheet } from '../overlays/SelectActionSheet';
import { PeriodFields } from './PeriodFields';

class Form extends Component<Period, { period: Period; isDone?: boolean }> {
  state = { period: { ...this.props } };

  render() {
    return (
      <PeriodFields
        period={this.state.period}
        onChange={(period, isDone) => this.setState({ period, isDone })}
      />
    );
  }
}

it('keeps a day that arrives while the other one is being chosen', () => {
  const showDate = jest.spyOn(SelectActionSheet, 'showDate').mockImplementation(() => undefined);
  render(<Form />);
  fireEvent.press(screen.getByLabelText('起始时间'));
  fireEvent.press(screen.getByLabelText('结束时间'));
  // Both handlers were made before a day was chosen. The second one must therefore read the
  // current days when it is called, or it would wipe out the first.
  const [start, end] = showDate.mock.calls.map(([question]) => question);
  act(() => start.onOk(new Date('2024-05-16T12:00')));
  act(() => end.onOk(new Date('2024-05-20T12:00')));
  screen.getByText('2024-05-16');
  screen.getByText('2024-05-20');
});

/**
 * A date-time without an offset is read as local time, so noon lies well inside the named day.
 */
const timeOf = (day: string) => new Date(`${day}T12:00`).getTime();

// In the first case the start 2027-01-01 lies behind the old end 2026-12-31, so the owner gets the
// two swapped for a moment. The end 2027-01-31 must then join the start as it was chosen, not as
// it was swapped.
it.each([
  ['a later month', ['2027-01-01', '2027-01-31'], ['2027-01-01', '2027-01-31']],
  ['the later day first', ['2026-12-20', '2026-12-10'], ['2026-12-10', '2026-12-20']],
])('hands over the days in their order: %s', (_name, days, answer) => {
  const showDate = jest.spyOn(SelectActionSheet, 'showDate').mockImplementation(() => undefined);
  const form = render(<Form start={timeOf('2026-12-01')} end={timeOf('2026-12-31')} />);
  for (const [index, field] of ['起始时间', '结束时间'].entries()) {
    fireEvent.press(screen.getByLabelText(field));
    act(() => showDate.mock.lastCall?.[0].onOk(new Date(timeOf(days[index]))));
  }
  const { start, end } = form.UNSAFE_getByType(PeriodFields).props.period;
  expect([start, end].map(formatUnixtimestampSimple)).toEqual(answer);
});

// The old start is 2026-12-01: an end on 2026-12-10 completes the period, while 2026-11-10 lies
// before it and becomes the start.
it.each([
  ['2026-12-10', true],
  ['2026-11-10', false],
])('knows after the end %s whether the start is still to come', (end, isDone) => {
  const showDate = jest.spyOn(SelectActionSheet, 'showDate').mockImplementation(() => undefined);
  const form = render(<Form start={timeOf('2026-12-01')} end={timeOf('2026-12-31')} />);
  fireEvent.press(screen.getByLabelText('结束时间'));
  act(() => showDate.mock.lastCall?.[0].onOk(new Date(timeOf(end))));
  expect(form.UNSAFE_getByType(Form).instance.state.isDone).toBe(isDone);
  screen.getByText(end);
});
