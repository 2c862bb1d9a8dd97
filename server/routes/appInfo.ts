/*
 * Tells the app its policy version, the policy text and its published version, all over routes
 * marked open.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import app from '../../app.json';
import type { Router } from '../routing';

const POLICY_VERSION = '1';
const PUBLISHED_APP = { version: app.expo.version };
/**
 * Read anew for each request, so a replaced text needs no restart.
 */
const policy = () => readFileSync(join(__dirname, '../texts/privacyPolicy.html'), 'utf8');

/** What the app asks about itself, mostly before anybody has signed in. */
export const appInfoRoutes = ({ get }: Router): void => {
  const open = { isOpen: true };
  get('/app/config.html', () => ({ 'private-version': POLICY_VERSION }), open);
  for (const page of ['private36', 'private12']) {
    get(
      `/app/${page}.html`,
      ({ reply }) => {
        reply.type('text/html; charset=utf-8');
        return policy();
      },
      open,
    );
  }
  // sysValue is itself a JSON string, so its reader parses twice.
  get('/app/sysinfo', () => ({ sysValue: JSON.stringify(PUBLISHED_APP) }), open);
};
