/**
 * Kills the servers that startServer.mjs left in `globalThis`, without waiting.
 */
export default () => {
  for (const server of globalThis.phoneServers) server.kill('SIGKILL');
};
