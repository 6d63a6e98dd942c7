/*
 * A mini-game runtime without its maker: a worker has no page either, and what it has beyond such a runtime is taken
 * away. The page around it lends the screen and hands over fingers.
 */
const { fetch, WebSocket, OffscreenCanvas, createImageBitmap } = self;
for (const name of [
  'fetch XMLHttpRequest WebSocket OffscreenCanvas createImageBitmap ImageBitmap URL TextEncoder TextDecoder Blob',
  'AbortController FormData indexedDB caches navigator location performance FontFace FileReader',
]
  .join(' ')
  .split(' ')) {
  // The constants above must take their references before this loop. An own property also hides
  // inherited read-only ones such as `navigator`, and being writable, it lets the game put its own
  // substitute there.
  Object.defineProperty(self, name, { value: undefined, configurable: true, writable: true });
}

self.addEventListener('unhandledrejection', ({ reason }) => console.error('Nobody caught', reason?.stack ?? reason));

const hearers = {};
/**
 * Listeners add up under their name and are called in the order in which they were added. None can
 * be removed.
 */
const hear = (name) => (listener) => {
  hearers[name] ??= [];
  hearers[name].push(listener);
};
const tell = (name, news) => {
  // News without a listener is dropped, not kept for later.
  for (const listener of hearers[name] ?? []) listener(news);
};

const texts = new Map();
/** On the phone, each under its path. */
const files = new Map();
/**
 * Holds the lent screen until the first `createCanvas` hands it out.
 */
let screen;
let size;

const answer = async ({ url, method, header, data, responseType, success, fail }) => {
  try {
    const reply = await fetch(url, { method, headers: header, body: data });
    // Anything but "text", even a missing `responseType`, gives an array buffer.
    const body = responseType === 'text' ? await reply.text() : await reply.arrayBuffer();
    success({ statusCode: reply.status, data: body, header: Object.fromEntries(reply.headers) });
  } catch (error) {
    fail({ errMsg: String(error) });
  }
};

/** A canvas that paints itself when it is given an address. */
function createImage() {
  const image = new OffscreenCanvas(1, 1);
  Object.defineProperty(image, 'src', {
    async set(url) {
      try {
        // Files of the phone come first, so a path from `downloadFile` needs no network. Other
        // addresses are fetched.
        const bitmap = await createImageBitmap(files.get(url) ?? (await (await fetch(url)).blob()));
        // Setting the size clears a canvas, so it must come before the drawing.
        image.width = bitmap.width;
        image.height = bitmap.height;
        image.getContext('2d').drawImage(bitmap, 0, 0);
      } catch {
        image.onerror();
        return;
      }
      // This stands outside the `try`, so an error thrown by the game's `onload` is not reported
      // as a failed image.
      image.onload();
    },
  });
  return image;
}

async function downloadFile({ url, success, fail }) {
  try {
    const reply = await fetch(url);
    const tempFilePath = `tmp://${url}`;
    files.set(tempFilePath, await reply.blob());
    success({ statusCode: reply.status, tempFilePath });
  } catch (error) {
    fail({ errMsg: String(error) });
  }
}

const fileSystem = {
  readdirSync: (folder) =>
    [...files.keys()].flatMap((path) => (path.startsWith(folder) ? path.slice(folder.length) : [])),
  mkdirSync() {},
  saveFileSync(from, to) {
    // Saving moves the file: afterwards, its temporary path is no longer valid.
    files.set(to, files.get(from));
    files.delete(from);
  },
  unlinkSync: (path) => void files.delete(path),
  statSync: () => ({ lastAccessedTime: 0 }),
  readFile: ({ filePath, success, fail }) =>
    files.has(filePath)
      ? void files
          .get(filePath)
          .arrayBuffer()
          .then((data) => success({ data }))
      : fail({ errMsg: 'no such file' }),
};

function connectSocket({ url }) {
  const socket = new WebSocket(url);
  // Without this, binary messages would arrive as blobs instead of array buffers.
  socket.binaryType = 'arraybuffer';
  return {
    onOpen: (listener) => socket.addEventListener('open', () => listener({})),
    onMessage: (listener) => socket.addEventListener('message', ({ data }) => listener({ data })),
    onClose: (listener) => socket.addEventListener('close', ({ code, reason }) => listener({ code, reason })),
    onError: (listener) => socket.addEventListener('error', () => listener({ errMsg: 'no way' })),
    send: ({ data }) => socket.send(data),
    close: ({ code, reason }) => socket.close(code, reason),
  };
}

const runtime = {
  getSystemInfoSync: () => ({ windowWidth: size.width, windowHeight: size.height, pixelRatio: size.pixelRatio }),
  createCanvas() {
    const canvas = screen ?? new OffscreenCanvas(1, 1);
    // Forgetting the screen makes later calls create canvases of their own.
    screen = undefined;
    return canvas;
  },
  createImage,
  onTouchStart: hear('start'),
  onTouchMove: hear('move'),
  onTouchEnd: hear('end'),
  onTouchCancel: hear('cancel'),
  onShow: hear('show'),
  onHide: hear('hide'),
  // A missing key gives the same answer as a stored empty text.
  getStorageSync: (key) => texts.get(key) ?? '',
  setStorageSync: (key, value) => void texts.set(key, value),
  removeStorageSync: (key) => void texts.delete(key),
  getStorageInfoSync: () => ({ keys: [...texts.keys()] }),
  request(options) {
    void answer(options);
    return { abort() {} };
  },
  connectSocket,
  env: { USER_DATA_PATH: 'game://usr' },
  getFileSystemManager: () => fileSystem,
  downloadFile,
  // The answer carries both a `code` and a `data.token`, so a game that reads either one gets the
  // same player.
  login: ({ success }) => success({ code: 'somebody', data: { token: 'somebody' } }),
  gameLoginWithReal: ({ success }) => success({ playerId: 'somebody', displayName: 'Mei' }),
};

/** The phone lives on the day of the play. */
function setClock(seconds) {
  const { now } = Date;
  // The clock is shifted, not stopped. If it shows 400 s and `seconds` is 1000, `ahead` is 600000
  // ms, and time runs on from there.
  const ahead = seconds * 1000 - now();
  Date.now = () => now() + ahead;
}

// The first message must have `begin`, because it brings the screen and the size. The clock and
// the runtime are set before `importScripts`, which runs the game at once. Other messages are
// touches: `finger` names the listeners, and the identifier is always 1, so there is just one
// finger.
self.onmessage = ({ data }) => {
  if (data.begin) {
    ({ screen, size } = data.begin);
    setClock(data.begin.time);
    self[data.begin.object] = runtime;
    importScripts(data.begin.script);
  } else tell(data.finger, { changedTouches: [{ identifier: 1, clientX: data.x, clientY: data.y }] });
};
