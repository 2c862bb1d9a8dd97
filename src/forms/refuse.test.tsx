/*
 * Renders a form of four rows and counts the stars on missing ones: before a refusal, after it,
 * and while a row is filled in and emptied again.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { InputListRow } from '@/ui/rows/InputListRow';
import { SelectRow } from '@/ui/rows/SelectRow';
import { FormPage } from './FormPage';
import { refuse } from './refuse';

const countStars = () => screen.queryAllByLabelText('必填').length;

it('a refused form marks what is missing, each row until it is filled in', () => {
  render(
    <FormPage>
      <InputListRow title="单体" placeholder="必填项" />
      <SelectRow title="接收人" placeholder="必填项" />
      <SelectRow title="监理" placeholder="必填项" content="监理甲" />
      <InputListRow title="品牌" placeholder="选填" />
    </FormPage>,
  );
  expect(countStars()).toBe(0);
  act(() => refuse('请填写单体'));
  // 单体 and 接收人 are empty; 监理 has content and 品牌 has the placeholder 选填, which leaves two.
  expect(countStars()).toBe(2);
  fireEvent.changeText(screen.getByLabelText('单体'), '1#楼');
  expect(countStars()).toBe(1);
  // The refusal still holds: the emptied row is marked again without a second `refuse`.
  fireEvent.changeText(screen.getByLabelText('单体'), '');
  expect(countStars()).toBe(2);
});
