/*
 * Checks the way from a refused record to its project: pressing the hint must end with tenant 9002
 * and project 2001 as the current ones.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { SyncRecordTable } from '@/offline/SyncRecordTable';
import { findUserTenant } from '@/services/tenantProjectApi';
import { freshServer } from '../../server/testServer';
import { RefusedHint } from './RefusedHint';

const server = freshServer('supervisor');
afterEach(() => storage.setRootNavigation(null));

it('leads to a project of another tenant from which its user was taken out', async () => {
  const navigation = { isFocused: () => true, dispatch: jest.fn() } as unknown as Navigation;
  storage.setRootNavigation(navigation);
  // All this is written as tenant 9002. RefusedHint switches directly only to a project that it
  // finds in that tenant's recent list, so the entry for 2001 is needed besides the mark and the
  // log.
  const log = storage.inTenant(JSON.stringify({ value: findUserTenant(9002) }), () => {
    storage.saveProjectRecent({ id: 2001, name: '示范广场' });
    storage.setUnsentProject('2001', true);
    return storage.inProject(2001, () => new SyncRecordTable());
  });
  await log.updateRecordFailure({ id: 9001, type: 'quality' });
  // From here on the account request is refused, and the switch must succeed all the same.
  await server.control('faults', { path: '/account', status: 403 });
  render(<RefusedHint navigation={navigation} />);
  fireEvent.press(await screen.findByText('切换项目'));
  await waitFor(() => expect([storage.loadLastTenant(), storage.loadProject()]).toEqual(['9002', '2001']));
});
