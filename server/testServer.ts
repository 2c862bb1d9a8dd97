import { mkdtempSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { FastifyInstance } from 'fastify';
import { storage } from '@/core/storage';
import { emptyDevice } from '@/offline/testDevice';
import { createServer } from './createServer';

/** A local server for one test file, at the address that the app under test asks. */
export class TestServer {
  private server!: FastifyInstance;
  private folder = mkdtempSync(join(tmpdir(), 'domvale-server-'));
  address = process.env.EXPO_PUBLIC_BASE_URL ?? '';

  async start(): Promise<void> {
    this.server = await createServer({ dataFolder: this.folder, hasTestControls: true });
    await this.server.listen({ port: Number(new URL(this.address).port), host: '127.0.0.1' });
  }

  async stop(): Promise<void> {
    await this.server.close();
    // The next file has its server at the same address, and must not ask it through connections that are gone.
    await new Promise(done => setTimeout(done));
    // A small picture may still be on its way into it.
    await rm(this.folder, { recursive: true, force: true, maxRetries: 5 });
  }

  private tokens = new Map<string, string>();

  // biome-ignore lint/suspicious/noExplicitAny: each control answers its own shape.
  async control(name: string, body?: object): Promise<any> {
    if (name === 'reset') this.tokens.clear();
    const init = body && {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    };
    return (await fetch(`${this.address}/__test/${name}`, init)).json();
  }

  async signIn(username: string): Promise<string> {
    const response = await fetch(`${this.address}/account/token`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ username, password: 'abc123' }),
    });
    return (await response.json()).access_token;
  }

  /** What the server answers a user of the first tenant; of a refusal the status and the text. */
  // biome-ignore lint/suspicious/noExplicitAny: each call answers its own shape.
  async ask(username: string, method: string, path: string, body?: object): Promise<any> {
    const token = this.tokens.get(username) ?? (await this.signIn(username));
    this.tokens.set(username, token);
    const response = await fetch(this.address + path, {
      method,
      headers: {
        Authorization: `Bearer ${token}`,
        'X-PERIX-TENANT': '9001',
        'Content-Type': 'application/json',
        'X-Whole-Answer': 'yes',
      },
      body: body && JSON.stringify(body),
    });
    const answer = await response.json();
    return response.ok ? answer : { refused: response.status, message: answer.message };
  }

  /** Signs in on the app's side, with a tenant and a project chosen. */
  async enter(username: string, projectId = 1001, tenantId = 9001): Promise<void> {
    const token = await this.signIn(username);
    const response = await fetch(`${this.address}/account/info`, {
      headers: { Authorization: `Bearer ${token}`, 'X-Whole-Answer': 'yes' },
    });
    const info = await response.json();
    const tenant = info.accountInfo.userTenants.find(
      (known: { tenantId: number }) => known.tenantId === tenantId,
    );
    storage.saveLoginToken(token, info.klvAccountId);
    storage.saveCurrentUsername(username);
    storage.saveUserInfo(info);
    storage.saveTenant(tenant.id);
    storage.saveLastTenant(tenantId);
    storage.saveTenantInfo(JSON.stringify({ key: 'A00', value: tenant }));
    storage.saveProject(projectId, '');
  }
}

/** The server of a test file whose tests build on one another. */
export const sharedServer = (): TestServer => {
  const server = new TestServer();
  beforeAll(() => server.start());
  afterAll(async () => {
    await emptyDevice();
    await server.stop();
  });
  return server;
};

/**
 * The server of a test file: before each test it has its first data again, and the app is as after its
 * installation, or has that user signed in.
 */
export const freshServer = (username?: string): TestServer => {
  const server = sharedServer();
  beforeEach(async () => {
    await emptyDevice();
    await server.control('reset', {});
    if (username) await server.enter(username);
    if (process.env.PLAIN) await server.control('settings', { isPlain: true });
  });
  return server;
};
