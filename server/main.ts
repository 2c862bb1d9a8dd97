/*
 * Starts the server with settings from the environment, and closes it on SIGINT or SIGTERM before
 * the process ends.
 */
import { createServer } from './createServer';

/**
 * A PORT that is unset, 0 or no number gives 8080, as NaN and 0 are both falsy.
 */
const port = Number(process.env.PORT) || 8080;

const run = async () => {
  const server = await createServer({
    dataFolder: process.env.DATA_DIR || '.data',
    appFolder: process.env.APP_DIR,
    hasTestControls: process.env.TEST_CONTROLS === '1',
  });
  // Everybody knows the first passwords, so the network is let in only on purpose.
  await server.listen({ port, host: process.env.HOST || '127.0.0.1' });
  process.stdout.write(`Domvale: http://localhost:${port}\nLogin: supervisor / abc123\n`);
  for (const signal of ['SIGINT', 'SIGTERM'] as const)
    process.on(signal, () => server.close().then(() => process.exit(0)));
};

run().catch(error => {
  process.stderr.write(`${error.message}\n`);
  process.exit(1);
});
