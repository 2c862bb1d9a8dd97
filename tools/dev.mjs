// The app with hot reload, and the local server beside it: a change to either shows at once. Both answer under one
// address, as they do when the app is built.
import { spawn } from 'node:child_process';
import { createServer, request } from 'node:http';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import { installPackages, ROOT, settingsOf } from './setUp.mjs';

installPackages();
const PORT = Number(process.env.PORT) || 8080;
const SERVER_PORT = PORT + 1;
const METRO_PORT = PORT + 2;

/** The page, its code and pictures, and what Metro's own tools ask. */
const OF_METRO =
  /^\/($|\?|assets\/|_expo\/|expo-dev-plugins\/|node_modules\/|hot|message|symbolicate|logs)|\.(bundle|map)(\?|$)/;

/** The table database shares memory with its worker, which browsers allow only to isolated pages. */
const ISOLATION = {
  'cross-origin-opener-policy': 'same-origin',
  'cross-origin-embedder-policy': 'credentialless',
};

const NOT_STARTED = '<meta http-equiv="refresh" content="1"><p>Not started yet: this page tries again.</p>';

const passOn = ({ url, method, headers }) =>
  request({ port: OF_METRO.test(url) ? METRO_PORT : SERVER_PORT, path: url, method, headers });

const front = createServer((asked, answer) => {
  const call = passOn(asked);
  call.on('response', given => {
    answer.writeHead(given.statusCode, { ...given.headers, ...ISOLATION });
    given.pipe(answer);
  });
  call.on('error', () => {
    if (!/^\/(\?|$)/.test(asked.url)) return answer.writeHead(503).end();
    // In place of a failure the browser would show a build that it has kept.
    answer.writeHead(200, { 'content-type': 'text/html' }).end(NOT_STARTED);
  });
  asked.pipe(call);
});

front.on('upgrade', (asked, socket) => {
  const call = passOn(asked).end();
  call.on('upgrade', ({ rawHeaders }, other) => {
    const lines = rawHeaders.map((text, index) => text + (index % 2 ? '\r\n' : ': ')).join('');
    socket.write(`HTTP/1.1 101 Switching Protocols\r\n${lines}\r\n`);
    other.pipe(socket).pipe(other);
    for (const end of [socket, other]) end.on('error', () => other.destroy());
  });
  call.on('error', () => socket.destroy());
});

const OWN_ADDRESS = new RegExp(`localhost:(${SERVER_PORT}|${METRO_PORT})`, 'g');

const run = (args, env) => {
  const part = spawn(process.execPath, args, {
    cwd: ROOT,
    stdio: ['ignore', 'pipe', 'inherit'],
    env: { ...process.env, ...env },
  });
  // Each prints its own address, which lacks what the other answers.
  part.stdout.setEncoding('utf8').on('data', text => {
    process.stdout.write(text.replace(OWN_ADDRESS, `localhost:${PORT}`));
  });
  return part;
};

const startParts = () => {
  const { resolve } = createRequire(import.meta.url);
  const parts = [
    run([resolve('tsx/cli'), 'watch', '--clear-screen=false', 'server/main.ts'], {
      PORT: SERVER_PORT,
      APP_DIR: join(ROOT, 'public'),
    }),
    run(
      [resolve('expo/bin/cli'), 'start', '--localhost', '--port', METRO_PORT],
      settingsOf(process.env.EXPO_PUBLIC_SHELL === 'web' ? 'web' : 'phone'),
    ),
  ];
  process.on('exit', () => {
    for (const part of parts) part.kill();
  });
  for (const part of parts) part.on('exit', () => process.exit());
};
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => process.exit());

front.on('error', ({ message }) => {
  console.error(message);
  process.exit(1);
});
front.listen(PORT, 'localhost', startParts);
