/*
 * Simulates a phone for the test doubles in the folder "doubles". It runs in a web worker and removes browser APIs. The
 * test doubles add the APIs of their runtimes.
 */
const { fetch, WebSocket, OffscreenCanvas, createImageBitmap } = self;
for (const name of [
  'fetch XMLHttpRequest WebSocket OffscreenCanvas createImageBitmap ImageBitmap URL TextEncoder TextDecoder Blob',
  'AbortController FormData indexedDB caches navigator location performance FontFace FileReader',
]
  .join(' ')
  .split(' ')) {
  Object.defineProperty(self, name, { value: undefined, configurable: true, writable: true });
}

self.addEventListener('unhandledrejection', ({ reason }) => console.error('Not caught:', reason?.stack ?? reason));

/** Downloaded files by their paths. They are lost after a restart. */
const files = new Map();
const sockets = new Set();
const payments = new Map();
/** Number of textures that a shader can use on every device with WebGL 1. */
const MAX_TEXTURES = 8;
let isOffline = false;
/** URL of the folder with the build. It ends with "/". */
let folder = '';

const phone = {
  /** The canvas that fills the screen. */
  screen: undefined,
  /** Width and height in logical pixels, and the pixel ratio. */
  size: undefined,
  files,

  /** Stored texts. They are kept after a restart. */
  texts: {
    all: new Map(),
    set(key, value) {
      this.all.set(key, value);
      postMessage({ texts: [...this.all] });
    },
    delete(key) {
      this.all.delete(key);
      postMessage({ texts: [...this.all] });
    },
  },

  createCanvas: () => new OffscreenCanvas(1, 1),

  /** Creates an image that is loaded when its `src` is set. */
  createImage() {
    const image = new OffscreenCanvas(1, 1);
    Object.defineProperty(image, 'src', {
      async set(url) {
        try {
          const bitmap = await createImageBitmap(files.get(url) ?? (await (await phone.fetch(url)).blob()));
          image.width = bitmap.width;
          image.height = bitmap.height;
          image.getContext('2d').drawImage(bitmap, 0, 0);
        } catch {
          image.onerror();
          return;
        }
        image.onload();
      },
    });
    return image;
  },

  /**
   * Limits a canvas to WebGL 1, and removes the methods in `missing` from its contexts. The keys are types of contexts,
   * such as "2d".
   */
  limitCanvas(canvas, missing = {}) {
    const contexts = {};
    canvas.getContext = (kind, attributes) => {
      if (kind === 'webgl2') return null;
      contexts[kind] ??= limitContext(
        OffscreenCanvas.prototype.getContext.call(canvas, kind, attributes),
        missing[kind] ?? [],
      );
      return contexts[kind];
    };
    return canvas;
  },

  async fetch(url, options) {
    if (isOffline) throw new Error('offline');
    return fetch(/^\w+:/.test(url) ? url : folder + url, options);
  },

  openSocket(url) {
    // If the phone is offline, the socket connects to an address without a server.
    const socket = new WebSocket(isOffline ? 'ws://localhost:1' : url);
    socket.binaryType = 'arraybuffer';
    sockets.add(socket);
    return socket;
  },

  /** Requests a payment from the test. Resolves with the proof of the payment when the game server knows about it. */
  pay(order) {
    return new Promise((resolve) => {
      payments.set(payments.size, resolve);
      postMessage({ pay: payments.size - 1, order });
    });
  },

  /**
   * Each test double sets this function to pass touches to the game. The step is "start", "move", "end" or "cancel".
   * The touch is in logical pixels.
   */
  onTouch() {},
};

function limitContext(context, missing) {
  for (const name of missing) context[name] = undefined;
  const { MAX_TEXTURE_IMAGE_UNITS } = context;
  if (MAX_TEXTURE_IMAGE_UNITS === undefined) return context;
  const getParameter = context.getParameter.bind(context);
  // Shaders for more textures are slow without a graphics card.
  context.getParameter = (name) => (name === MAX_TEXTURE_IMAGE_UNITS ? MAX_TEXTURES : getParameter(name));
  return context;
}

function setOffline(offline) {
  isOffline = offline;
  if (!offline) return;
  for (const socket of sockets) {
    socket.dispatchEvent(new CloseEvent('close', { code: 1006 }));
    socket.onclose = null;
    socket.close();
  }
  sockets.clear();
}

/** Sets the clock of the phone to a Unix time in seconds. */
function setClock(seconds) {
  const { now } = Date;
  const ahead = seconds * 1000 - now();
  Date.now = () => now() + ahead;
}

async function begin({ screen, size, time, double, object, game, texts }) {
  Object.assign(phone, { screen, size });
  for (const [key, value] of texts) phone.texts.all.set(key, value);
  setClock(time);
  folder = game.replace(/[^/]*$/, '');
  const { createRuntime } = await import(double);
  Object.assign(self, createRuntime(phone, object));
  await import(game);
}

self.onmessage = async ({ data }) => {
  if (data.begin) await begin(data.begin);
  if (data.touch) phone.onTouch(data.touch, { identifier: data.identifier, clientX: data.x, clientY: data.y });
  if (data.paid !== undefined) payments.get(data.paid)(data.proof);
  if (data.offline !== undefined) setOffline(data.offline);
  // The tested build contains e2e/mini/askGame.ts, which defines `askGame`.
  if (data.ask) {
    const answer = { answer: data.ask };
    try {
      answer.value = await self.askGame?.(data.call, ...data.words);
    } catch (error) {
      answer.error = error.message;
    }
    postMessage(answer);
  }
};
