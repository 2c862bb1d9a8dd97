/**
 * Plays the device below the phones' own code: real files and tables, with the manners of the real modules. Of layout,
 * keyboard, permissions and memory it knows nothing.
 */
const fs = require('node:fs');
const path = require('node:path');
const { createHash } = require('node:crypto');
const { Worker } = require('node:worker_threads');

process.env.EXPO_PUBLIC_BASE_URL =
  require('react-native').Platform.OS === 'ios' ? process.env.IOS_SERVER : process.env.ANDROID_SERVER;
require('react-native-gesture-handler/jestSetup');
jest.doMock('react-native-worklets', () => require('react-native-worklets/src/mock'));
require('react-native-reanimated').setUpTests();
jest.doMock('react-native-keyboard-controller', () => require('react-native-keyboard-controller/jest'));

const device = {
  root: fs.mkdtempSync(path.join(require('node:os').tmpdir(), 'domvale-phone-')),
  isLocked: false,
  secrets: new Map(),
  values: new Map(),
  move() {
    const root = `${device.root}-moved`;
    fs.renameSync(device.root, root);
    device.root = root;
  },
};
globalThis.device = device;

const toPath = uri => decodeURIComponent(String(uri?.uri ?? uri).replace(/^file:\/\//, ''));
const toUri = name => `file://${name.split('/').map(encodeURIComponent).join('/')}`;

class Entry {
  constructor(...parts) {
    this.path = path.join(...parts.map(toPath));
  }
  get uri() {
    return toUri(this.path);
  }
  get name() {
    return path.basename(this.path);
  }
  get exists() {
    return fs.existsSync(this.path);
  }
  delete() {
    fs.rmSync(this.path, { recursive: true });
  }
}

class File extends Entry {
  get size() {
    return this.exists ? fs.statSync(this.path).size : 0;
  }
  create() {
    fs.writeFileSync(this.path, '');
  }
  write(content) {
    fs.writeFileSync(this.path, content);
  }
  async text() {
    return fs.readFileSync(this.path, 'utf8');
  }
  /** Answers at once, as on phones. */
  open() {
    const handle = fs.openSync(this.path, 'r+');
    return {
      offset: 0,
      readBytes(length) {
        const bytes = Buffer.alloc(length);
        const count = fs.readSync(handle, bytes, 0, length, this.offset);
        this.offset += count;
        return new Uint8Array(bytes.subarray(0, count));
      },
      writeBytes(bytes) {
        this.offset += fs.writeSync(handle, bytes, 0, bytes.length, this.offset);
      },
      close: () => fs.closeSync(handle),
    };
  }
}

class Directory extends Entry {
  create() {
    fs.mkdirSync(this.path, { recursive: true });
  }
  list() {
    return fs
      .readdirSync(this.path, { withFileTypes: true })
      .map(entry => new (entry.isDirectory() ? Directory : File)(this.path, entry.name));
  }
}

jest.doMock('expo-file-system', () => ({
  File,
  Directory,
  Paths: {
    get document() {
      return new Directory(device.root, 'Documents');
    },
    get cache() {
      return new Directory(device.root, 'Library/Caches');
    },
    info: uri => ({ exists: fs.existsSync(toPath(uri)) }),
    availableDiskSpace: 1e10,
  },
}));

/** The system lets an app write nowhere else. */
const own = uri => {
  const name = toPath(uri);
  if (!name.startsWith(`${device.root}/`)) throw new Error(`${name} isn't writable`);
  return name;
};

jest.doMock('expo-file-system/legacy', () => ({
  copyAsync: async ({ from, to }) => fs.copyFileSync(toPath(from), own(to)),
  moveAsync: async ({ from, to }) => fs.renameSync(own(from), own(to)),
  deleteAsync: async uri => fs.rmSync(own(uri), { recursive: true, force: true }),
  getInfoAsync: async uri => {
    const bytes = fs.readFileSync(toPath(uri));
    return { exists: true, size: bytes.length, md5: createHash('md5').update(bytes).digest('hex') };
  },
  createDownloadResumable: (url, uri) => ({
    cancelAsync: async () => undefined,
    async downloadAsync() {
      const answer = await nodeFetch(url);
      fs.writeFileSync(own(uri), Buffer.from(await answer.arrayBuffer()));
      return { status: answer.status, headers: Object.fromEntries(answer.headers) };
    },
  }),
}));

jest.doMock('expo-sqlite', () => ({
  async openDatabaseAsync(name) {
    const Database = require('better-sqlite3');
    fs.mkdirSync(path.join(device.root, 'Documents/SQLite'), { recursive: true });
    const database = new Database(path.join(device.root, 'Documents/SQLite', name));
    return {
      runAsync: async (sql, args) => database.prepare(sql).run(...args),
      execAsync: async sql => void database.exec(sql),
      getAllAsync: async (sql, args) => database.prepare(sql).all(...args),
      closeAsync: async () => database.close(),
    };
  },
}));
jest.doMock('expo-sqlite/kv-store', () => ({
  Storage: {
    getItem: async key => device.values.get(key) ?? null,
    setItem: async (key, text) => void device.values.set(key, text),
  },
}));

const unlessLocked = use => async (key, text) => {
  if (device.isLocked) throw new Error('User interaction is not allowed');
  return use(key, text);
};
jest.doMock('expo-secure-store', () => ({
  getItemAsync: unlessLocked(key => device.secrets.get(key) ?? null),
  setItemAsync: unlessLocked((key, text) => void device.secrets.set(key, text)),
}));

/** A thread of its own, as the library has. */
jest.doMock('react-native-zip-archive', () => ({
  ErrorCodes: {},
  unzip: (archive, folder, { entries }) =>
    new Promise((resolve, reject) => {
      const work = `
        const { workerData: { archive, folder, top } } = require('node:worker_threads');
        const fs = require('node:fs');
        const path = require('node:path');
        const entries = require('fflate').unzipSync(fs.readFileSync(archive), { filter: ({ name }) => name.startsWith(top) });
        for (const [name, bytes] of Object.entries(entries)) {
          const file = path.join(folder, name);
          fs.mkdirSync(path.dirname(file), { recursive: true });
          if (!name.endsWith('/')) fs.writeFileSync(file, bytes);
        }`;
      const workerData = { archive, folder, top: entries ? `${entries[0]}/` : '' };
      new Worker(work, { eval: true, workerData }).once('error', reject).once('exit', () => resolve(folder));
    }),
}));

jest.doMock('expo-image-picker', () => ({
  UIImagePickerPreferredAssetRepresentationMode: {},
  requestCameraPermissionsAsync: async () => ({ granted: true }),
  async launchCameraAsync() {
    const file = path.join(device.root, 'Library/Caches/ImagePicker/photo 1.jpg');
    fs.mkdirSync(path.dirname(file), { recursive: true });
    fs.writeFileSync(file, Buffer.from('the photo'));
    return { assets: [{ uri: toUri(file), fileName: 'IMG_0001.HEIC', width: 1600, height: 1200 }] };
  },
  getPendingResultAsync: async () => null,
}));
jest.doMock('expo-notifications', () => ({
  addNotificationResponseReceivedListener: () => undefined,
  getLastNotificationResponse: () => null,
  requestPermissionsAsync: async () => ({ granted: true }),
  getDevicePushTokenAsync: async () => {
    throw new Error('SERVICE_NOT_AVAILABLE');
  },
}));
jest.doMock('expo-network', () => ({
  getNetworkStateAsync: async () => ({ type: 'WIFI', isConnected: true }),
  addNetworkStateListener: () => ({ remove: () => undefined }),
}));
jest.doMock('expo-crypto', () => ({
  CryptoDigestAlgorithm: { SHA256: 'SHA-256' },
  digest: (name, bytes) => require('node:crypto').webcrypto.subtle.digest(name, bytes),
  getRandomBytes: count => new Uint8Array(require('node:crypto').randomBytes(count)),
}));
jest.doMock(
  'react-native-safe-area-context',
  () => require('react-native-safe-area-context/jest/mock').default,
);
jest.doMock('expo-media-library', () => ({}));
jest.doMock('expo-intent-launcher', () => ({}));
jest.doMock('react-native-webview', () => ({ WebView: () => null }));

/** Phones read the files of a form from disk while they send them. */
class PhoneForm {
  parts = [];
  append(name, value) {
    this.parts.push([name, value]);
  }
  pack() {
    const form = new FormData();
    for (const [name, value] of this.parts)
      if (value.uri) form.append(name, new Blob([fs.readFileSync(toPath(value.uri))]), value.name);
      else form.append(name, value);
    return form;
  }
}
const { FormData } = globalThis;
globalThis.FormData = PhoneForm;

class PhoneRequest {
  upload = { addEventListener: () => undefined };
  headers = {};
  ending = () => undefined;
  controller = new AbortController();
  open(method, url) {
    Object.assign(this, { method, url });
  }
  setRequestHeader(name, value) {
    this.headers[name] = value;
  }
  addEventListener(name, listener) {
    if (name === 'loadend') this.ending = listener;
  }
  abort() {
    this.controller.abort();
    this.onabort?.();
  }
  getResponseHeader = name => this.answer.headers.get(name);
  async send(body) {
    const { method, headers, controller } = this;
    try {
      const init = {
        method,
        headers,
        signal: controller.signal,
        body: body instanceof PhoneForm ? body.pack() : body,
      };
      this.answer = await nodeFetch(this.url, init);
      this.responseText = await this.answer.text();
      Object.assign(this, { status: this.answer.status, statusText: this.answer.statusText });
      this.onload?.();
    } catch {
      if (!controller.signal.aborted) this.onerror?.();
    } finally {
      this.ending();
    }
  }
}
globalThis.XMLHttpRequest = PhoneRequest;
