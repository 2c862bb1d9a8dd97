import app from '../../app.json';

const setting = (value: string | undefined, fallback = '') => value || fallback;

/** One record for each build. Addresses and secrets are settings of the build, never part of the code. */
export const BASE_CONFIG = {
  APP_NAME: setting(process.env.EXPO_PUBLIC_APP_NAME, 'Domvale'),
  APP_VERSION: app.expo.version,
  BASE_UPLOAD_URL: setting(process.env.EXPO_PUBLIC_BASE_UPLOAD_URL),
  UPLOAD_URL_PROXY: setting(process.env.EXPO_PUBLIC_BASE_UPLOAD_URL),
  CLIENT_ID: setting(process.env.EXPO_PUBLIC_CLIENT_ID),
  THEME: 'default',
  APP_TYPE: setting(process.env.EXPO_PUBLIC_APP_TYPE, 'halcyra'),
  VIZMORA_URL: setting(process.env.EXPO_PUBLIC_VIZMORA_URL),
  BASE_URL: setting(process.env.EXPO_PUBLIC_BASE_URL),
  BASE_DOC_SIGNED_URL_PREFIX: setting(process.env.EXPO_PUBLIC_DOC_SIGNED_URL_PREFIX),
  PDF_PREVIEW_PREFIX: setting(process.env.EXPO_PUBLIC_PDF_PREVIEW_PREFIX),
  SHARE_WIDGET_URL: setting(process.env.EXPO_PUBLIC_SHARE_WIDGET_URL),
  SHARE_WIDGET_ID: setting(process.env.EXPO_PUBLIC_SHARE_WIDGET_ID),
  APP_BUILD_INFO: setting(process.env.EXPO_PUBLIC_BUILD_INFO),
};

// In a browser the server that gave the page also answers its requests.
const ownServer = (globalThis as { location?: { origin?: string } }).location?.origin;

export const BASE_URL = BASE_CONFIG.BASE_URL || ownServer || 'http://localhost:8080';
export const BIZ_URL = BASE_URL;
export const BASE_UPLOAD_URL = BASE_CONFIG.BASE_UPLOAD_URL || BASE_URL;
/** Gives the viewer page what it shows. */
export const VIZMORA_URL = BASE_CONFIG.VIZMORA_URL || BASE_URL;
export const BASE_URL_BLUEPRINT_TOKEN = `${BASE_URL}/app.html?param=`;
export const BASE_SHARE_URL = `${BASE_URL}/share.html?t=`;
export const BASE_DOC_SIGNED_URL_PREFIX = BASE_CONFIG.BASE_DOC_SIGNED_URL_PREFIX || `${BASE_URL}/storage`;
export const PDF_PREVIEW_PREFIX = BASE_CONFIG.PDF_PREVIEW_PREFIX || '/proxyStrovaOSS';
