/**
 * Plays the device below the phones' own code: real files and tables, with the manners of the real modules. Of layout,
 * keyboard, permissions and memory it knows nothing.
 */
const fs = require('node:fs');
const path = require('node:path');
const { createHash } = require('node:crypto');
const { Worker } = require('node:worker_threads');

// The app's server address hangs on the platform the tests run as: startServer.mjs puts one
// address for each system into the environment.
process.env.EXPO_PUBLIC_BASE_URL =
  require('react-native').Platform.OS === 'ios' ? process.env.IOS_SERVER : process.env.ANDROID_SERVER;
require('react-native-gesture-handler/jestSetup');
// doMock stays where it is written, unlike jest.mock, which is hoisted. So the factories below may
// use constants of this file, and the worklets are replaced before Reanimated is loaded on the
// next line.
jest.doMock('react-native-worklets', () => require('react-native-worklets/src/mock'));
require('react-native-reanimated').setUpTests();
jest.doMock('react-native-keyboard-controller', () => require('react-native-keyboard-controller/jest'));

/**
 * The state that tests and mocks share. The mocks read it at the time of each call, so a changed
 * `isLocked`, `isStalled`, `album` or `tapped` works from the next call on. `givenUp` and
 * `handedOut` only gather what the app did.
 */
const device = {
  root: fs.mkdtempSync(path.join(require('node:os').tmpdir(), 'domvale-phone-')),
  isLocked: false,
  isStalled: false,
  givenUp: [],
  handedOut: [],
  album: [{}],
  drawn: 0,
  mostDrawn: 0,
  tapped: null,
  secrets: new Map(),
  values: new Map(),
  // Gives the app's folder another path, with its files kept. Absolute paths noted earlier then
  // lead nowhere, while `Paths` and `own` follow the new root.
  move() {
    const root = `${device.root}-moved`;
    fs.renameSync(device.root, root);
    device.root = root;
  },
};
globalThis.device = device;
fs.mkdirSync(path.join(device.root, 'Library/Caches'), { recursive: true });

/** The phones' engine takes "2026/1/2" for no date. */
globalThis.Date = new Proxy(Date, {
  // Only `new Date(...)` passes here, `Date.parse` does not. "2026/1/2" begins with digits and a
  // slash and becomes an invalid date; "2026-01-02", numbers and a call without arguments go
  // through unchanged.
  construct: (target, parts, self) =>
    Reflect.construct(target, /^\d+\//.test(parts[0]) ? [Number.NaN] : parts, self),
});

const toPath = uri => decodeURIComponent(String(uri?.uri ?? uri).replace(/^file:\/\//, ''));
/**
 * Encodes each part by itself, so that the slashes between them stay.
 */
const toUri = name => `file://${name.split('/').map(encodeURIComponent).join('/')}`;

class Entry {
  constructor(...parts) {
    // Parts may be mixed, as in `new File(Paths.cache, 'a.jpg')`: the directory gives its path
    // through its `uri`.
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
    // Without `force` a missing entry throws here, unlike in the legacy `deleteAsync` below.
    fs.rmSync(this.path, { recursive: true });
  }
}

class File extends Entry {
  get size() {
    return this.exists ? fs.statSync(this.path).size : 0;
  }
  create() {
    // An existing file is emptied by this.
    fs.writeFileSync(this.path, '');
  }
  write(content) {
    fs.writeFileSync(this.path, content);
  }
  async copy(to) {
    // The target has to be a File with its full path, not the folder to copy into.
    fs.copyFileSync(this.path, to.path);
  }
  rename(name) {
    // The old path is kept aside because the object itself takes the new one: after the call `uri`
    // and `name` show the new name.
    const { path: old } = this;
    this.path = path.join(path.dirname(old), name);
    fs.renameSync(old, this.path);
  }
  async text() {
    return fs.readFileSync(this.path, 'utf8');
  }
  /** Answers at once, as on phones. */
  open() {
    // "r+" reads and writes without emptying the file, and throws when there is none.
    const handle = fs.openSync(this.path, 'r+');
    return {
      offset: 0,
      // Reading and writing share `offset`, which a caller may also set. Near the end fewer bytes
      // come back: 64 wanted at offset 90 of a 100-byte file give 10 and leave the offset at 100,
      // and the next call gives an empty array.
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
    // Lists one level only; folders come as Directory and can be listed in turn.
    return fs
      .readdirSync(this.path, { withFileTypes: true })
      .map(entry => new (entry.isDirectory() ? Directory : File)(this.path, entry.name));
  }
}

jest.doMock('expo-file-system', () => ({
  File,
  Directory,
  Paths: {
    // Getters, so that each use looks up `device.root` anew and still fits after `move()`.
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
  // The slash after the root matters: without it "<root>-moved/a" would pass as a path inside
  // "<root>".
  if (!name.startsWith(`${device.root}/`)) throw new Error(`${name} isn't writable`);
  return name;
};

jest.doMock('expo-file-system/legacy', () => ({
  // Only the target has to be the app's own; the source may lie anywhere.
  copyAsync: async ({ from, to }) => {
    fs.copyFileSync(toPath(from), own(to));
    // A plain copy would be dated now. With the times carried over, `getInfoAsync` gives the copy
    // the source's modification time.
    const { atime, mtime } = fs.statSync(toPath(from));
    fs.utimesSync(own(to), atime, mtime);
  },
  // Both ends are checked, as moving also takes the file away from its old place.
  moveAsync: async ({ from, to }) => fs.renameSync(own(from), own(to)),
  deleteAsync: async uri => fs.rmSync(own(uri), { recursive: true, force: true }),
  cacheDirectory: `${toUri(path.join(device.root, 'Library/Caches'))}/`,
  readDirectoryAsync: async uri => fs.readdirSync(toPath(uri)),
  getInfoAsync: async uri => {
    // A folder has no bytes to read, so it counts with size 0. A missing path rejects, because
    // `statSync` throws.
    const bytes = fs.statSync(toPath(uri)).isDirectory() ? '' : fs.readFileSync(toPath(uri));
    const md5 = createHash('md5').update(bytes).digest('hex');
    // In seconds, with fractions: 1500 ms become 1.5.
    const modificationTime = fs.statSync(toPath(uri)).mtimeMs / 1000;
    return { exists: true, uri, size: bytes.length, md5, modificationTime };
  },
  getContentUriAsync: async uri => String(uri),
  createDownloadResumable: (url, uri) => ({
    // Ends a stalled download, whose promise then resolves with null. With none waiting it does
    // nothing.
    async cancelAsync() {
      this.end?.(null);
    },
    async downloadAsync() {
      if (device.isStalled)
        return new Promise(resolve => {
          this.end = resolve;
        });
      // The body is written whatever the status, so an error's text lands in the file too and the
      // caller has to look at `status`.
      const answer = await nodeFetch(url);
      fs.writeFileSync(own(uri), Buffer.from(await answer.arrayBuffer()));
      return { status: answer.status, headers: Object.fromEntries(answer.headers) };
    },
  }),
}));

jest.doMock('expo-sqlite', () => ({
  async openDatabaseAsync(name) {
    const Database = require('better-sqlite3');
    // better-sqlite3 makes the file but not its folder.
    fs.mkdirSync(path.join(device.root, 'Documents/SQLite'), { recursive: true });
    const database = new Database(path.join(device.root, 'Documents/SQLite', name));
    return {
      // The arguments are spread, so callers pass a list even when it is empty. The work is done
      // at once, and an SQL error arrives as a rejected promise.
      runAsync: async (sql, args) => database.prepare(sql).run(...args),
      execAsync: async sql => void database.exec(sql),
      getAllAsync: async (sql, args) => database.prepare(sql).all(...args),
      closeAsync: async () => database.close(),
    };
  },
}));
jest.doMock('expo-sqlite/kv-store', () => ({
  Storage: {
    // A Map gives undefined for a missing key; callers get null.
    getItem: async key => device.values.get(key) ?? null,
    setItem: async (key, text) => void device.values.set(key, text),
  },
}));

/**
 * Looks at the lock on each call, not when wrapping. As the wrapper is async, a locked phone shows
 * as a rejection.
 */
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
      // The worker runs this text by itself and sees nothing of this file, so it requires its own
      // modules and gets its values through `workerData`.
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
      // Only the first entry counts, and as a folder: "photos" becomes "photos/", which keeps out
      // a neighbour such as "photos2/".
      const workerData = { archive, folder, top: entries ? `${entries[0]}/` : '' };
      // A failed worker emits "error" and then "exit"; the promise is rejected by then, so the
      // later resolve has no effect.
      new Worker(work, { eval: true, workerData }).once('error', reject).once('exit', () => resolve(folder));
    }),
}));

/**
 * Leaves a real file in the cache and returns its URI. The content is a short text, so nothing can
 * decode it as a picture.
 */
const writePicture = name => {
  const file = path.join(device.root, 'Library/Caches', name);
  fs.mkdirSync(path.dirname(file), { recursive: true });
  fs.writeFileSync(file, Buffer.from('the photo'));
  return toUri(file);
};
/**
 * Gives one asset for each item of `device.album`, whose own fields come last and win over the
 * defaults. Two items give "photo 1.jpg" and "photo 2.jpg"; the space shows up as %20 in the URI.
 */
const takePhoto = async ({ exif }) => ({
  assets: device.album.map((own, index) => ({
    uri: writePicture(`ImagePicker/photo ${index + 1}.jpg`),
    fileName: `IMG_000${index + 1}.HEIC`,
    width: 1600,
    height: 1200,
    exif: exif ? { DateTimeOriginal: '2026:05:03 08:05:09' } : null,
    ...own,
  })),
});

/** Takes the memory of a whole picture until it is given back. */
const drawing = members => {
  // `mostDrawn` keeps the highest number held at one time. Each `release` takes one off, so it has
  // to be called once per drawing.
  device.drawn += 1;
  device.mostDrawn = Math.max(device.mostDrawn, device.drawn);
  const release = () => {
    device.drawn -= 1;
  };
  return { ...members, release };
};
/**
 * A random name keeps one saved picture from overwriting another.
 */
const saveDrawn = async () => ({ uri: writePicture(`ImageManipulator/${Math.random()}.jpg`) });
jest.doMock('expo-image-manipulator', () => ({
  SaveFormat: { JPEG: 'jpeg' },
  ImageManipulator: {
    // The context and the image rendered from it count separately: one picture holds two until
    // both are released.
    manipulate: () =>
      drawing({
        resize: () => undefined,
        renderAsync: async () => drawing({ width: 1600, height: 1200, saveAsync: saveDrawn }),
      }),
  },
}));

jest.doMock('expo-image-picker', () => ({
  UIImagePickerPreferredAssetRepresentationMode: {},
  requestCameraPermissionsAsync: async () => ({ granted: true }),
  launchCameraAsync: jest.fn(takePhoto),
  launchImageLibraryAsync: jest.fn(takePhoto),
  getPendingResultAsync: async () => null,
}));
jest.doMock('expo-notifications', () => ({
  setNotificationHandler: () => undefined,
  addNotificationResponseReceivedListener: () => undefined,
  getLastNotificationResponse: () => device.tapped,
  getPermissionsAsync: async () => ({ granted: true }),
  requestPermissionsAsync: async () => ({ granted: true }),
  // There is no push service here, so callers have to get along without a token.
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
  // The name goes straight to Web Crypto, which is why the constant above has its spelling.
  digest: (name, bytes) => require('node:crypto').webcrypto.subtle.digest(name, bytes),
  getRandomBytes: count => new Uint8Array(require('node:crypto').randomBytes(count)),
}));
jest.doMock(
  'react-native-safe-area-context',
  () => require('react-native-safe-area-context/jest/mock').default,
);
/** Takes pictures only by the ending of their names. */
jest.doMock('expo-media-library', () => ({
  requestPermissionsAsync: async () => ({ granted: true }),
  Asset: {
    async create(uri) {
      // The ending must be in small letters: "a.JPG" is refused.
      if (!/\.(jpg|png|webp|gif|heic)$/.test(uri)) throw new Error(`${uri} has an unknown media type`);
      device.handedOut.push(toPath(uri));
    },
  },
}));
jest.doMock('expo-intent-launcher', () => ({
  startActivityAsync: async (_name, { data }) => void device.handedOut.push(toPath(data)),
}));
jest.doMock('expo-sharing', () => ({ shareAsync: async uri => void device.handedOut.push(toPath(uri)) }));
jest.doMock('react-native-webview', () => ({ WebView: () => null }));

/** Phones read the files of a form from disk while they send them. */
const packForm = parts => {
  // By the time this runs the global FormData is React Native's, which Node's fetch cannot send;
  // the form is built with Node's class, kept at the end of the file.
  const form = new nodeFormData();
  for (const { fieldName, string, uri, name } of parts)
    if (uri) form.append(fieldName, new Blob([fs.readFileSync(toPath(uri))]), name);
    else form.append(fieldName, string);
  return form;
};

/**
 * Running requests by number, each with its AbortController. A number that is missing here gets no
 * more events.
 */
const requests = new Map();
/** What the system does below React Native's own requests. */
const answerRequest = async (id, url, { method, headers, data: { string, formData } }) => {
  const { DeviceEventEmitter } = require('react-native');
  // Silent once the request is finished or aborted, so the AbortError caught below reaches nobody.
  const tell = (event, ...args) => requests.has(id) && DeviceEventEmitter.emit(event, [id, ...args]);
  const controller = new AbortController();
  requests.set(id, controller);
  // Nobody knows the request by its number before it has left.
  await Promise.resolve();
  try {
    const body = formData ? packForm(formData) : string;
    // The system gives a request up by itself when nothing comes for long.
    if (device.isStalled) {
      device.givenUp.push(url);
      // The last argument tells a timeout from other failures. The `finally` below still removes
      // the request.
      return tell('didCompleteNetworkResponse', 'The request timed out.', true);
    }
    const answer = await nodeFetch(url, { method, headers, body, signal: controller.signal });
    // The order counts: status and headers first, then the text, then the end.
    tell('didReceiveNetworkResponse', answer.status, Object.fromEntries(answer.headers), url);
    tell('didReceiveNetworkData', await answer.text());
    tell('didCompleteNetworkResponse', '', false);
  } catch (error) {
    // A file of the form that cannot be read ends up here as well, as a failed request.
    tell('didCompleteNetworkResponse', error.message, false);
  } finally {
    requests.delete(id);
  }
};
const abortRequest = id => {
  // An id that has already finished is no longer in the map, hence the `?.`.
  requests.get(id)?.abort();
  requests.delete(id);
};

let lastRequest = 0;
/**
 * Makes the factory that doMock wants; `__esModule` lets a default import get the value itself.
 */
const module = value => () => ({ __esModule: true, default: value });
jest.doMock(
  'react-native/Libraries/Network/NativeNetworkingIOS',
  module({
    sendRequest({ url, ...query }, begin) {
      lastRequest += 1;
      // The caller learns the number before the request starts, as it needs it to recognise the
      // events. On Android the caller brings its own number.
      begin(lastRequest);
      answerRequest(lastRequest, url, query);
    },
    abortRequest,
  }),
);
jest.doMock(
  'react-native/Libraries/Network/NativeNetworkingAndroid',
  module({
    sendRequest: (method, url, id, headers, data) =>
      answerRequest(id, url, { method, headers: Object.fromEntries(headers), data }),
    abortRequest,
  }),
);
/**
 * Kept before the loop replaces the global. The loop itself stands after the networking mocks,
 * because XMLHttpRequest loads those modules.
 */
const nodeFormData = globalThis.FormData;
for (const name of ['FormData', 'XMLHttpRequest'])
  globalThis[name] = require(`react-native/Libraries/Network/${name}`).default;
