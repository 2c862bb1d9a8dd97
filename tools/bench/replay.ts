/*
 * Measures how long the app takes to send 500 bills made offline, against sending the very same
 * requests with plain fetch. A local server runs as a child process and delays its answers on the
 * quality paths. Before the replay, workOffline fills an empty device; after it, takeRequests
 * reads from the server's log what was sent and empties the server; then sendBare repeats those
 * requests. The three rounds depend on this order, because the log is gone after the reset.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Readable } from 'node:stream';
import { storage } from '@/core/storage';
import { QualityOfflineStore } from '@/offline/bills/QualityOfflineStore';
import { emptyDevice } from '@/offline/testDevice';
import { platform } from '@/platform/platform';
import { OfflineSyncManager } from '@/services/replay/OfflineSyncManager';
import { TestServer } from '../../server/testServer';
import { compare } from './compare';

const BILLS = 500;
const ROUNDS = 3;
const PROJECT = 1001;

interface Sent {
  method: string;
  path: string;
  headers: Record<string, string>;
  body?: object;
}

const server = new TestServer();
/**
 * Runs on from round to round so that no repeat key comes twice: the second time workOffline runs,
 * it starts with key-501.
 */
let made = 0;

/** No phone is nearer to its server; without it the ratio would be that of two processes on one machine. */
const DISTANCE_MS = 5;
/**
 * Has to be asked for again after a reset, which is why both preparations end with it.
 */
const keepDistance = () => server.control('faults', { path: '/quality', delayMs: DISTANCE_MS });

/** Untimed: the day's work in the basement, on a server that has nothing of it yet. */
const workOffline = async () => {
  await emptyDevice();
  await server.control('reset', {});
  await server.enter('supervisor');
  const store = new QualityOfflineStore();
  for (let index = 0; index < BILLS; index += 1) {
    made += 1;
    const bill = { description: '地下室顶板沿后浇带有贯通裂缝，长约两米，有渗水痕迹。' };
    await store.createSubmitInspection(PROJECT, 'inspection', bill, `key-${made}`);
  }
  await keepDistance();
};

/**
 * A replay that left bills behind would have done less work than it is timed for, so it ends the
 * measurement.
 */
const replay = async () => {
  if (!(await new OfflineSyncManager().syncList())) throw new Error('Some bills did not arrive');
};

/**
 * Filled by takeRequests and read by sendBare.
 */
let sent: Sent[] = [];

/** What the replay has just asked, on a server that is again without it. */
const takeRequests = async () => {
  const isReplayed = ({ path }: Sent) => path.startsWith('/quality');
  sent = ((await server.control('log')) as Sent[]).filter(isReplayed);
  // Two requests belong to each bill, 1,000 for 500. Any other number means that something was
  // repeated or left out, and the times would not compare.
  if (sent.length !== 2 * BILLS) throw new Error(`${sent.length} requests for ${BILLS} bills`);
  await server.control('reset', {});
  await server.enter('supervisor');
  await keepDistance();
};

const sendBare = async () => {
  // Put together on each call, because takeRequests has signed in again just before.
  const headers = {
    'Content-Type': 'application/json',
    Authorization: `Bearer ${storage.getLoginToken()}`,
    'X-PERIX-TENANT': storage.loadLastTenant(),
  };
  // One after the other, with each answer read to its end before the next request goes out.
  for (const { method, path, headers: asked, body } of sent) {
    // The log has the header names in lower case. Requests that came without a repeat key are sent
    // without one.
    const key = asked['x-repeat-key'];
    const response = await fetch(server.address + path, {
      method,
      headers: key ? { ...headers, 'X-Repeat-Key': key } : headers,
      body: body && JSON.stringify(body),
    });
    if (!response.ok) throw new Error(`${response.status} for ${method} ${path}`);
    await response.json();
  }
};

/** In a process of its own, as phone and server do not share their time either. */
const startServer = async (dataFolder: string): Promise<ChildProcess> => {
  const env = {
    ...process.env,
    PORT: new URL(server.address).port,
    HOST: '127.0.0.1',
    DATA_DIR: dataFolder,
    TEST_CONTROLS: '1',
  };
  const child = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
    env,
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  // The first output of the server is taken as the sign that it listens; that is why its stdout is
  // a pipe.
  await once(child.stdout as Readable, 'data');
  return child;
};

const run = async () => {
  platform.os = 'android';
  const dataFolder = mkdtempSync(join(tmpdir(), 'domvale-bench-'));
  const child = await startServer(dataFolder);
  try {
    await compare(
      `${BILLS} offline bills replayed, ${DISTANCE_MS} ms from the server`,
      ROUNDS,
      replay,
      sendBare,
      [workOffline, takeRequests],
    );
  } finally {
    // Also after a failed round, or the server would live on and keep its port.
    child.kill();
    await emptyDevice();
    rmSync(dataFolder, { recursive: true });
  }
};

run();
