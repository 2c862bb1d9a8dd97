import { platform } from './platform';

/** Wider and higher than any phone, whichever way it is held. */
const DESK = '(min-width: 600px) and (min-height: 500px)';

/**
 * Where a browser on a desk plays the phone, shows a phone in the middle of the window and opens the app in it. A frame
 * has the phone's measures; in the window itself the app would stretch. Answers whether it did.
 */
export const showPhoneFrame = (): boolean => {
  if (platform.os === 'web' || window !== window.top || !window.matchMedia(DESK).matches) return false;
  const address = new URL(window.location.href);
  // Browsers load no page inside itself.
  address.searchParams.set('frame', 'phone');
  const frame = document.createElement('iframe');
  frame.id = 'phone';
  frame.title = document.title;
  frame.allow = 'camera; microphone; clipboard-read; clipboard-write; fullscreen';
  frame.src = address.href;
  document.getElementById('root')?.replaceWith(frame);
  frame.focus();
  return true;
};
