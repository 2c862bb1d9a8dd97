/*
 * Opens a raw socket as a phone, breaks the WebSocket protocol on it and checks that the server
 * still answers others.
 */
import { connect } from 'node:net';
import { freshServer } from './testServer';

const server = freshServer();

it('outlives a phone that sends nonsense', async () => {
  const { hostname, port } = new URL(server.address);
  const phone = connect(Number(port), hostname);
  phone.write(
    'GET /push?token=t HTTP/1.1\r\nHost: x\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n' +
      'Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n',
  );
  // The handshake must be answered first, so that the next bytes count as a frame.
  await new Promise(done => phone.once('data', done));
  phone.write(Buffer.from([0xff, 0xff, 0xff, 0xff]));
  await new Promise(done => phone.once('close', done));
  expect((await fetch(`${server.address}/app/sysinfo`)).status).toBe(200);
});
