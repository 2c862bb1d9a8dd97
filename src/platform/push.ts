import { followInbox, type Push, PushInbox } from './pushInbox';

const TOKEN_KEY = 'deviceToken';
const RECONNECT_MS = 3000;
const LONGEST_PAUSE_MS = 60_000;
const inbox = new PushInbox();
let socket: WebSocket | null = null;

/** Stands in for the phone's push service: the server reaches this browser over a socket. */
const connect = (token: string, pause = RECONNECT_MS) => {
  const address = `${window.location.origin.replace(/^http/, 'ws')}/push?token=${token}`;
  socket = new WebSocket(address);
  socket.onmessage = event => {
    const { data, tenantId } = JSON.parse(event.data);
    inbox.receive(data, tenantId);
  };
  const opened = socket;
  let wait = pause;
  socket.onopen = () => {
    wait = RECONNECT_MS;
  };
  const reconnect = () => socket === opened && connect(token, Math.min(2 * wait, LONGEST_PAUSE_MS));
  // Longer each time: not every server has this socket.
  socket.onclose = () => setTimeout(reconnect, wait);
};

const makeToken = () => {
  // Unlike `randomUUID`, it also works without HTTPS.
  const token = crypto.getRandomValues(new Uint32Array(4)).join('-');
  localStorage.setItem(TOKEN_KEY, token);
  return token;
};

export const push: Push = {
  ...followInbox(inbox),
  async getDeviceToken() {
    const token = localStorage.getItem(TOKEN_KEY) ?? makeToken();
    if (!socket) connect(token);
    return token;
  },
  stop() {
    const closed = socket;
    socket = null;
    closed?.close();
  },
};
