/*
 * Checks which version records lead to an offer, by counting the calls of the confirm dialog while
 * the test server supplies the record.
 */
import { BASE_CONFIG } from '@/core/config';
import { storage } from '@/core/storage';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { freshServer } from '../../server/testServer';
import { checkVersion } from './checkVersion';

const server = freshServer();
const offer = jest.spyOn(ActionModal, 'alertConfirm').mockImplementation(() => undefined);

// Clears the counted calls but keeps the empty implementation, so no real dialog opens.
beforeEach(() => offer.mockClear());

const URL = 'https://example.com/domvale.apk';

it.each([
  ['a newer version', { version: '1.2', url: URL }, 1],
  ['this version', { version: BASE_CONFIG.APP_VERSION, url: URL }, 0],
  ['an older one', { version: '1.1.9', url: URL }, 0],
  ['an address that anybody on the way can change', { version: '2.0', url: 'http://example.com' }, 0],
  ['no record', null, 0],
])('given %s', async (_, record, offers) => {
  // The record travels as JSON text inside `sysValue`; the case without one sends the string
  // 'null'.
  await server.control('faults', { path: '/app/sysinfo', body: { sysValue: JSON.stringify(record) } });
  await checkVersion('auto');
  expect(offer).toHaveBeenCalledTimes(offers);
});

it('asks nothing in offline mode', async () => {
  // False means offline here, and the empty log proves that no request went out.
  storage.setOfflineState(false);
  await checkVersion('auto');
  expect(await server.control('log')).toEqual([]);
});
