import type { FastifyInstance } from 'fastify';
import { type WebSocket, WebSocketServer } from 'ws';
import type { Account } from './auth';
import type { Records } from './records';

export interface PushMessage {
  /** The account's id or its login name. */
  user: number | string;
  tenantId: number;
  data: object;
}

export type SendPush = (message: PushMessage) => void;

/** Stands in for the phones' push services. */
export const openPushChannel = (server: FastifyInstance, records: Records): SendPush => {
  const sockets = new Map<string, WebSocket>();
  const channel = new WebSocketServer({ noServer: true, maxPayload: 1024 });
  server.server.on('upgrade', (request, socket, head) => {
    const [path, query] = (request.url ?? '').split('?');
    if (path !== '/push') return socket.destroy();
    const token = new URLSearchParams(query).get('token') ?? '';
    channel.handleUpgrade(request, socket, head, device => {
      sockets.set(token, device);
      // Without a listener whoever sends nonsense would end the whole server.
      device.on('error', () => device.terminate());
      device.on('close', () => {
        if (sockets.get(token) === device) sockets.delete(token);
      });
    });
  });
  // Before the server closes: it would wait for these connections.
  server.addHook('preClose', async () => {
    for (const device of channel.clients) device.terminate();
  });
  return ({ user, tenantId, data }) => {
    const account = records
      .of<Account>('accounts')
      .list()
      .find(({ id, login }) => id === Number(user) || login === user);
    const devices = records
      .of('devices')
      .list()
      .filter(device => device.accountId === account?.id);
    for (const { deviceToken } of devices) sockets.get(deviceToken)?.send(JSON.stringify({ data, tenantId }));
  };
};
