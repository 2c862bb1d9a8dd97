/*
 * Checks that a form opened from a refused step shows the kept input together with the newest
 * state of its bill. The input is stored before rendering, because the form reads it while it is
 * being constructed.
 */
import { act, render, screen } from '@testing-library/react-native';
import type { ComponentProps } from 'react';
import { Text } from 'react-native';
import { keptInputs, nameForm } from '@/core/keptInputs';
import { CREATE_TYPE_RECTIFY } from '@/framework/constants';
import type { BodyProps } from './DetailKind';
import { StepFormView } from './StepFormView';

/**
 * The two versions differ in their last step, so the text on the screen tells which of them was
 * used.
 */
const BILL = { inspectionInfo: { id: 9001 }, progressInfos: [{ id: 7, description: '还有渗水' }] };
const REFUSED = { ...BILL, progressInfos: [{ id: 0, description: '已补筋' }] };

const LastStep = ({ detail }: BodyProps) => <Text>{detail.progressInfos?.at(-1)?.description}</Text>;

it('shows the form of a refused step with what has come back, beside the news of its bill', async () => {
  const step = { description: '已补筋并加密', files: [], needRectification: false, date: null };
  keptInputs.set(nameForm('quality', 9001, CREATE_TYPE_RECTIFY), { step, repeatKey: 'key', answers: null });
  const bills = { getDetail: async () => REFUSED, getNewest: async () => BILL, keepCopy: () => undefined };
  const props = {
    kind: { list: { name: 'quality', bills }, Body: LastStep },
    navigation: { setOptions: () => undefined, addListener: () => () => undefined },
    route: { params: { qualityCheckListId: 9001, createType: CREATE_TYPE_RECTIFY, fromFail: true } },
  };
  render(<StepFormView {...(props as unknown as ComponentProps<typeof StepFormView>)} />);
  // The timeout lets the pending promises of the load settle inside `act` before anything is
  // expected.
  await act(async () => void (await new Promise(done => setTimeout(done))));
  expect(screen.getByDisplayValue('已补筋并加密')).toBeTruthy();
  expect(screen.getByText('还有渗水')).toBeTruthy();
});
