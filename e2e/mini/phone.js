/*
 * Simulates a phone for the test doubles in the folder "doubles". It runs in a web worker and removes browser APIs. The
 * test doubles add the APIs of their runtimes.
 */
const { fetch, WebSocket, OffscreenCanvas, createImageBitmap, AbortController } = self;
const requestFrame = self.requestAnimationFrame.bind(self);
for (const name of [
  'fetch XMLHttpRequest WebSocket OffscreenCanvas createImageBitmap ImageBitmap URL TextEncoder TextDecoder Blob',
  'AbortController FormData indexedDB caches navigator location performance FontFace FileReader',
]
  .join(' ')
  .split(' ')) {
  Object.defineProperty(self, name, { value: undefined, configurable: true, writable: true });
}

self.addEventListener('unhandledrejection', ({ reason }) => console.error('Not caught:', reason?.stack ?? reason));

/** Creates a storage that is kept after a restart. `kind` is its name on the page. */
const createStorage = (kind) => ({
  all: new Map(),
  set(key, value) {
    this.all.set(key, value);
    postMessage({ stored: kind, key, value });
  },
  delete(key) {
    this.all.delete(key);
    postMessage({ stored: kind, key });
  },
});

const sockets = new Set();
/** Controllers that can cancel the running requests. */
const requests = new Set();
const payments = new Map();
/** Number of textures that a shader can use on every device with WebGL 1. */
const MAX_TEXTURES = 8;
let isOffline = false;
let isHidden = false;
/** True if the runtime has taken the network from the hidden game. */
let isSuspended = false;
let suspensionTimer;
/** Frames that the game has requested while it was hidden. */
const delayedFrames = [];
/** The touches that the game gets, by their ids. */
const touches = new Map();
const listeners = {};
/** Number of pixels of each image that is in memory. */
const pixels = new Map();
/** URL of the folder with the build. It ends with "/". */
let folder = '';

const phone = {
  /** The canvas that fills the screen. */
  screen: undefined,
  /** Width and height in logical pixels, and the pixel ratio. */
  size: undefined,
  /** Id of the player's account at the store. */
  player: '',
  texts: createStorage('texts'),
  files: createStorage('files'),
  /** After this time, a hidden game has no network until the player returns. undefined if it keeps the network. */
  hiddenNetworkMs: undefined,
  /** How many bytes of files can be stored. */
  maxFileBytes: Number.POSITIVE_INFINITY,
  /** Downloaded files by their paths. They are lost after a restart. */
  temporaryFiles: new Map(),
  /** Which files the game can use now. Huawei's test double changes this at the login. */
  place: 'game',
  changePlace(place) {
    phone.place = place;
    postMessage({ place });
  },
  /** Returns the key in `files` for a path. */
  locate: (path) => `${phone.place}|${path}`,
  fileAt: (path) => phone.files.all.get(phone.locate(path)) ?? phone.temporaryFiles.get(path),

  /** Returns the runtime's function that adds a listener, such as `onShow` for the name "show". */
  listenTo: (name) => (listener) => {
    listeners[name] ??= [];
    listeners[name].push(listener);
  },

  /** The phone itself sends "show", "hide" and "resize". */
  send(name, event) {
    for (const listener of listeners[name] ?? []) listener(event);
  },

  /** Draws no frames while the game is hidden. */
  requestFrame: (draw) => (isHidden ? delayedFrames.push(draw) : requestFrame(draw)),

  /** Closes the game. The player can open it again. */
  exit: () => postMessage({ end: 'exit' }),
  restart: () => postMessage({ end: 'restart' }),

  createCanvas: () => new OffscreenCanvas(1, 1),

  /** Creates an image that is loaded when its `src` is set. An empty `src` frees its pixels. */
  createImage() {
    const image = new OffscreenCanvas(1, 1);
    Object.defineProperty(image, 'src', {
      configurable: true,
      async set(url) {
        if (!url) {
          image.width = image.height = 0;
          countPixels(image);
          return;
        }
        try {
          const bitmap = await createImageBitmap(phone.fileAt(url) ?? (await (await phone.fetch(url)).blob()));
          image.width = bitmap.width;
          image.height = bitmap.height;
          image.getContext('2d').drawImage(bitmap, 0, 0);
        } catch {
          image.onerror();
          return;
        }
        countPixels(image);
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
    if (isOffline || isSuspended) throw new Error('offline');
    const controller = new AbortController();
    requests.add(controller);
    const reply = fetch(/^\w+:/.test(url) ? url : folder + url, { ...options, signal: controller.signal });
    return reply.finally(() => requests.delete(controller));
  },

  openSocket(url) {
    // If the phone is offline, the socket connects to an address without a server.
    const socket = new WebSocket(isOffline || isSuspended ? 'ws://localhost:1' : url);
    socket.binaryType = 'arraybuffer';
    sockets.add(socket);
    return socket;
  },

  /**
   * Requests a payment from the test. Resolves with the proof of the payment when the game server knows about it.
   * `order` is the id of an order, or an amount of credit in fen. Without it, the store does not tell the game server about
   * the payment.
   */
  pay(order) {
    return new Promise((resolve) => {
      payments.set(payments.size, resolve);
      postMessage({ pay: payments.size - 1, order });
    });
  },

  /**
   * Each test double sets this function to pass touches to the game. The step is "start", "move", "end" or "cancel".
   * The second argument is the touch, the third one is a list of all fingers on the screen. They are in logical pixels.
   */
  onTouch() {},

  toPhysicalPixels({ identifier, clientX, clientY }) {
    const { pixelRatio } = phone.size;
    return { identifier, clientX: clientX * pixelRatio, clientY: clientY * pixelRatio };
  },
};

function countPixels(image) {
  pixels.set(image, image.width * image.height);
  postMessage({ pixels: [...pixels.values()].reduce((sum, each) => sum + each) });
}

function limitContext(context, missing) {
  for (const name of missing) context[name] = undefined;
  const { MAX_TEXTURE_IMAGE_UNITS } = context;
  if (MAX_TEXTURE_IMAGE_UNITS === undefined) return context;
  const getParameter = context.getParameter.bind(context);
  // Shaders for more textures are slow without a graphics card.
  context.getParameter = (name) => (name === MAX_TEXTURE_IMAGE_UNITS ? MAX_TEXTURES : getParameter(name));
  return context;
}

/** Hides or shows the game. A touch that is in progress then ends without any event. */
function setHidden(hidden) {
  isHidden = hidden;
  isSuspended = false;
  clearTimeout(suspensionTimer);
  if (hidden && phone.hiddenNetworkMs) suspensionTimer = setTimeout(suspendNetwork, phone.hiddenNetworkMs);
  touches.clear();
  phone.send(hidden ? 'hide' : 'show', {});
  if (!hidden) for (const draw of delayedFrames.splice(0)) self.requestAnimationFrame(draw);
}

/** Deletes everything on the graphics card, without any event. */
function loseGraphics() {
  const { getContext } = OffscreenCanvas.prototype;
  const context = getContext.call(phone.screen, 'webgl2') ?? getContext.call(phone.screen, 'webgl');
  // vivo's test double has removed `getExtension` from the context itself.
  Object.getPrototypeOf(context).getExtension.call(context, 'WEBGL_lose_context').loseContext();
}

/** `isFirst` is true if no other finger is on the screen. */
function touch({ touch: step, identifier, x, y, isFirst }) {
  if (isHidden) return;
  if (step === 'start' && isFirst) touches.clear();
  if (step !== 'start' && !touches.has(identifier)) return;
  const changed = { identifier, clientX: x, clientY: y };
  if (step === 'start' || step === 'move') touches.set(identifier, changed);
  else touches.delete(identifier);
  phone.onTouch(step, changed, [...touches.values()]);
}

function suspendNetwork() {
  isSuspended = true;
  for (const controller of requests) controller.abort();
  closeSockets(1000);
}

function setOffline(offline) {
  isOffline = offline;
  if (offline) closeSockets(1006);
}

function closeSockets(code) {
  for (const socket of sockets) {
    socket.dispatchEvent(new CloseEvent('close', { code }));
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

async function begin({ screen, size, player, time, double, object, game, texts, files, maxFileBytes }) {
  Object.assign(phone, { screen, size, player, maxFileBytes });
  // Mini games get no events about lost graphics.
  screen.addEventListener = undefined;
  phone.texts.all = new Map(texts);
  phone.files.all = new Map(files);
  setClock(time);
  folder = game.replace(/[^/]*$/, '');
  const { createRuntime } = await import(double);
  Object.assign(self, { requestAnimationFrame: phone.requestFrame }, createRuntime(phone, object));
  await import(game);
}

self.onmessage = async ({ data }) => {
  if (data.begin) await begin(data.begin);
  if (data.touch) touch(data);
  if (data.hidden !== undefined) setHidden(data.hidden);
  if (data.size) {
    phone.size = data.size;
    phone.send('resize', {});
  }
  if (data.paid !== undefined) payments.get(data.paid)(data.proof);
  if (data.offline !== undefined) setOffline(data.offline);
  if (data.losesGraphics) loseGraphics();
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
