/*
 * Follows the guide through its first and later uses by counting what is injected into the page,
 * and checks its layout for one window size.
 */
import { storage } from '@/core/storage';
import { overlay } from '@/framework/overlay';
import { Toast } from '@/framework/Toast';
import { measureGuideLayout } from './MeasureGuideView';
import { showMeasureGuideView } from './showMeasureGuideView';

const SHOW = 'javascript:AppJSBridge.showMeasureSVG(true);';

it('explains measuring once, and lets the page draw when the guide is gone', () => {
  const toast = jest.spyOn(Toast, 'info').mockImplementation(() => undefined);
  const inject = jest.fn();
  showMeasureGuideView({ inject }, 1);
  expect([inject.mock.calls.length, storage.isTipMeasureGuide(1)]).toEqual([0, true]);
  overlay.hideAll();
  // The text '1' counts as the same kind as the number 1, so this call injects at once: one
  // command from closing, one from here.
  showMeasureGuideView({ inject }, '1');
  expect(inject.mock.calls).toEqual([[SHOW], [SHOW]]);
  showMeasureGuideView({ inject }, 2);
  showMeasureGuideView({ inject }, 2);
  expect(toast).toHaveBeenCalledTimes(1);
  // Kind 2 adds no command.
  expect(inject).toHaveBeenCalledTimes(2);
});

it('fits the guide into a wide window', () => {
  const { scale, top } = measureGuideLayout(1920, 1080);
  expect([scale, top].map(value => value.toFixed(2))).toEqual(['0.96', '257.26']);
});
