/*
 * Cancels an upload in the same tick that starts it, before its parts are packed; it must reject
 * and leave the server's log empty.
 */
import { sharedServer } from '../../server/testServer';
import { http } from './http';

const server = sharedServer();

it('sends nothing of an upload that was cancelled while its files were still being read', async () => {
  const parts = [{ name: 'uploaded_file', filename: 'a.png', file: new Blob(['a']) }];
  const transfer = http.transfer('POST', `${server.address}/trell/v1/insecure/objects`, {}, parts);
  transfer.cancel();
  await expect(transfer).rejects.toThrow('canceled');
  expect(await server.control('log')).toEqual([]);
});
