/*
 * Opens the editor for different markups in turn and checks that an unsent text comes back only
 * where it was written. Closing is done by unmounting, without going through the page's own
 * buttons.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import type { ComponentProps } from 'react';
import { Provider } from 'react-redux';
import { combineReducers, createStore } from 'redux';
import { updateDataReducer } from '@/core/updateData';
import { DocMarkupEditCommentPage } from './DocMarkupEditCommentPage';

type Props = ComponentProps<typeof DocMarkupEditCommentPage>;

/**
 * The text is read right after the first render, so it shows what the page restored, not what is
 * typed later.
 */
const open = (markupId: number) => {
  const params = { modelInfo: { modelVersionId: 3202, markupId }, markupCommentId: null, needAt: false };
  const props = { navigation: { setOptions: jest.fn() }, route: { params } } as unknown as Props;
  const page = render(
    <Provider store={createStore(combineReducers({ updateData: updateDataReducer }))}>
      <DocMarkupEditCommentPage {...props} />
    </Provider>,
  );
  const input = screen.getByLabelText('写评论');
  return { input, text: input.props.value, close: page.unmount };
};

it('brings an answer that was not sent back to its own markup only', () => {
  jest.useFakeTimers();
  const first = open(9001);
  fireEvent.changeText(first.input, '已整改');
  // As an expired sign-in does.
  first.close();
  // The other markup comes first: it must start empty although a text is kept for 9001, and
  // opening it must not lose that text.
  const [other, again] = [9002, 9001].map(markup => {
    const { text, close } = open(markup);
    close();
    return text;
  });
  expect([other, again]).toEqual(['', '已整改']);
});
