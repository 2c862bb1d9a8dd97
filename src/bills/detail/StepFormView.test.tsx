import { act, render, screen } from '@testing-library/react-native';
import type { ComponentProps } from 'react';
import { keptInputs, nameForm } from '@/core/keptInputs';
import { CREATE_TYPE_RECTIFY } from '@/framework/constants';
import { StepFormView } from './StepFormView';

const BILL = { inspectionInfo: { id: 9001 }, progressInfos: [] };
const REFUSED = { ...BILL, progressInfos: [{ id: 0, description: '已补筋' }] };

it('keeps what has come back with the form of a refused step over the words that were refused', async () => {
  const step = { description: '已补筋并加密', files: [], needRectification: false, date: null };
  keptInputs.set(nameForm('quality', 9001, CREATE_TYPE_RECTIFY), { step, repeatKey: 'key', answers: null });
  const bills = { getDetail: async () => REFUSED, getNewest: async () => BILL, keepCopy: () => undefined };
  const props = {
    kind: { list: { name: 'quality', bills } },
    navigation: { setOptions: () => undefined, addListener: () => () => undefined },
    route: { params: { qualityCheckListId: 9001, createType: CREATE_TYPE_RECTIFY, fromFail: true } },
  };
  render(<StepFormView {...(props as unknown as ComponentProps<typeof StepFormView>)} />);
  await act(async () => void (await new Promise(done => setTimeout(done))));
  expect(screen.getByDisplayValue('已补筋并加密')).toBeTruthy();
});
