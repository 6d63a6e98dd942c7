/* Web APIs for the test doubles of Huawei and OPPO. Touches have no `screenX` and `screenY`. */

/** Maximum number of characters in one stored value. */
const LONGEST_TEXT = 1024 * 1024;

/** Creates the web APIs. `target` is the object on which the game listens for touches. */
export function createWeb(phone, target) {
  const { texts } = phone;
  const listeners = {};
  target.addEventListener = (type, listener) => {
    listeners[type] ??= [];
    listeners[type].push(listener);
  };
  const dispatchTouch = (type, touch, touches) => {
    const event = { type, touches: { ...touches, length: touches.length }, changedTouches: { 0: touch, length: 1 } };
    for (const listener of listeners[type] ?? []) listener(event);
  };

  class XMLHttpRequest {
    status = 0;
    statusText = '';
    response = '';
    responseType = '';
    #asked = {};
    #headers = {};
    #received = new Map();
    #isOver = false;

    open(method, url) {
      this.#asked = { method, url };
    }

    setRequestHeader(name, value) {
      this.#headers[name] = value;
    }

    getAllResponseHeaders() {
      return [...this.#received].map((header) => header.join(': ')).join('\r\n');
    }

    async send(body) {
      const { url, method } = this.#asked;
      try {
        const reply = await phone.fetch(url, { method, headers: this.#headers, body });
        this.response = this.responseType === 'arraybuffer' ? await reply.arrayBuffer() : await reply.text();
        this.#received = reply.headers;
        this.status = reply.status;
      } catch {
        this.#end('onerror');
        return;
      }
      this.#end('onload');
    }

    abort() {
      this.#end('onabort');
    }

    #end(how) {
      if (this.#isOver) return;
      this.#isOver = true;
      this[how]?.({ type: how.slice(2) });
    }
  }

  class WebSocket {
    static OPEN = 1;

    constructor(url) {
      // biome-ignore lint/correctness/noConstructorReturn: the phone makes the socket.
      return phone.openSocket(url);
    }
  }

  class Image {
    constructor() {
      // biome-ignore lint/correctness/noConstructorReturn: the phone makes the image.
      return phone.createImage();
    }
  }

  const localStorage = {
    get length() {
      return texts.all.size;
    },
    key: (index) => [...texts.all.keys()][index] ?? null,
    getItem: (key) => texts.all.get(key) ?? null,
    setItem(key, value) {
      if (value.length > LONGEST_TEXT) throw new Error('QuotaExceededError');
      texts.set(key, value);
    },
    removeItem: (key) => texts.delete(key),
    clear() {
      for (const key of [...texts.all.keys()]) texts.delete(key);
    },
  };

  return { dispatchTouch, globals: { XMLHttpRequest, WebSocket, Image, localStorage } };
}

/** Number of sounds that can exist at the same time. */
export const MAX_SOUNDS = 5;

export function createVideo({ adUnitId }) {
  if (!adUnitId) throw new Error('createRewardedVideoAd: adUnitId is not set');
  const told = {};
  return {
    onLoad(listener) {
      told.load = listener;
    },
    onError() {},
    onClose(listener) {
      told.close = listener;
    },
    load: () => void setTimeout(() => told.load(), 50),
    show: async () => void setTimeout(() => told.close({ isEnded: true }), 100),
  };
}
