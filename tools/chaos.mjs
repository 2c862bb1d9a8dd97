// Plays random days of work with a bad signal against the local server, and tells what got lost or doubled.
// ROUNDS says how many. SEED repeats one round, and prints what happened in it.
import { spawnSync } from 'node:child_process';
import { ROOT } from './setUp.mjs';

const { SEED, ROUNDS = SEED ? '1' : '500' } = process.env;
const { status } = spawnSync('npx', ['jest', 'src/services/replay/chaos'], {
  cwd: ROOT,
  env: { ...process.env, ROUNDS },
  stdio: 'inherit',
});
process.exit(status ?? 1);
