/*
 * Checks KeptPages with pages that write their mounting and unmounting into a shared list.
 */
import { render } from '@testing-library/react-native';
import { Component } from 'react';
import { KeptPages } from './KeptPages';

class Page extends Component<{ name: string; events: string[] }> {
  componentDidMount() {
    this.props.events.push(`${this.props.name} comes`);
  }

  componentWillUnmount() {
    this.props.events.push(`${this.props.name} goes`);
  }

  render() {
    return null;
  }
}

it('makes each page once, when it is first shown', () => {
  const events: string[] = [];
  const pages = ['one', 'two', 'three'].map(key => ({
    key,
    render: () => <Page name={key} events={events} />,
  }));
  const { rerender } = render(<KeptPages pages={pages} active={0} />);
  // Returns to pages already shown: making one anew would add a second "comes", dropping one a
  // "goes". Page three is never active, so it must not appear.
  for (const active of [1, 0, 1]) rerender(<KeptPages pages={pages} active={active} />);
  expect(events).toEqual(['one comes', 'two comes']);
});
