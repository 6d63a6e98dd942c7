/*
 * Test double of vivo's runtime. Add only APIs that vivo documents. Touches are in physical pixels, and there is no
 * global `WebSocket`.
 */

/** Methods that a 2D canvas lacks, because vivo supports only texts on it. */
const NOT_FOR_TEXTS = 'drawImage fillRect strokeRect fill stroke arc createPattern getImageData putImageData'.split(
  ' ',
);

/**
 * `phone` keeps the storage, sockets and listeners; the functions here only wrap it in vivo's
 * shapes. `begin` in e2e/mini/phone.js copies the returned properties to the global object before
 * it imports the game.
 */
export function createRuntime(phone) {
  const { texts, listenTo } = phone;
  phone.onTouch = (step, touch, touches) => {
    // The changed touch goes first, so that one `map` converts it together with the list. With a
    // pixel ratio of 3, a touch at 10, 20 becomes 30, 60. A lifted finger is in `changedTouches`
    // but no longer in `touches`.
    const [changed, ...all] = [touch, ...touches].map(phone.toPhysicalPixels);
    phone.send(step, { touches: all, changedTouches: [changed], timeStamp: Date.now() });
  };
  let isScreenGiven = false;

  const request = async ({ url, method = 'GET', header, data, dataType = 'json', success, fail }) => {
    try {
      // An HTTP error such as 404 does not reject, so it reaches `success` with its `statusCode`.
      // A lost connection leads to `fail`.
      const reply = await phone.fetch(url, { method, headers: header, body: data });
      const answer = { statusCode: reply.status, header: Object.fromEntries(reply.headers) };
      // Without a `dataType`, the body is parsed as JSON. A body that is no JSON then leads to
      // `fail`, even with status 200.
      if (dataType === 'arraybuffer') success({ ...answer, data: await reply.arrayBuffer() });
      else if (dataType === 'string') success({ ...answer, data: await reply.text() });
      else success({ ...answer, data: await reply.json() });
    } catch (error) {
      fail(error.message, 200);
    }
  };

  const download = async ({ url, success, fail }) => {
    try {
      const reply = await phone.fetch(url);
      const tempFilePath = `internal://cache/${phone.temporaryFiles.size}`;
      phone.temporaryFiles.set(tempFilePath, await reply.blob());
      success({ statusCode: reply.status, tempFilePath });
    } catch (error) {
      fail(error.message, 200);
    }
  };

  /** Creates an image that loads only files of the phone. The staff of vivo said so in 2019. */
  const createImage = () => {
    const image = phone.createImage();
    // The phone's setter must be read before the property is replaced. It needs no `this`, because
    // it keeps its image in a closure.
    const { set } = Object.getOwnPropertyDescriptor(image, 'src');
    return Object.defineProperty(image, 'src', {
      // The error comes in a later task, so the game can still set `onerror` after `src`. An empty
      // `src` goes to the phone's setter, which frees the pixels.
      set: (url) => void (/^https?:/.test(url) ? setTimeout(() => image.onerror()) : set(url)),
    });
  };

  /** Creates a socket that sends and receives only texts. */
  const createWebSocket = ({ url }) => {
    const socket = phone.openSocket(url);
    const task = {
      send(text) {
        if (typeof text !== 'string') throw new TypeError('send: a text is needed');
        socket.send(text);
      },
      close: () => socket.close(),
    };
    // The handlers are looked up when an event arrives, so the game can assign them after this
    // function has returned.
    socket.addEventListener('open', () => task.onopen?.());
    socket.addEventListener('message', ({ data }) => typeof data === 'string' && task.onmessage?.({ data }));
    // When the phone cuts the connection, it dispatches its own "close" event and then closes the
    // socket, which can cause a second one. `once` lets the game hear just the first.
    socket.addEventListener('close', () => task.onclose?.(), { once: true });
    socket.addEventListener('error', () => task.onerror?.({ data: 'no connection' }));
    return task;
  };

  const createInnerAudioContext = () => {
    let isPlaying = false;
    return {
      src: '',
      loop: false,
      volume: 1,
      play() {
        if (!this.src) throw new Error('play: src is not set');
        isPlaying = true;
      },
      pause() {},
      stop() {},
      seek() {},
      onEnded(listener) {
        // The end is timed from this call, not from `play`. A listener is called only if `play`
        // came before it and the sound does not loop.
        if (isPlaying && !this.loop) setTimeout(listener, 200);
      },
    };
  };

  const createRewardedVideoAd = ({ posId }) => {
    if (!posId) throw new Error('createRewardedVideoAd: posId is not set');
    const told = {};
    // The promise resolves at once, but the listener hears of the video 50 ms later. That leaves
    // time to call `onLoad` after the creation, which already starts a load.
    const load = async () => void setTimeout(() => told.load?.(), 50);
    void load();
    return {
      onLoad(listener) {
        told.load = listener;
      },
      onError() {},
      onClose(listener) {
        told.close = listener;
      },
      load,
      // `onClose` must have been called before the 100 ms are over, because `told.close` is called
      // without a check.
      show: async () => void setTimeout(() => told.close({ isEnded: true }), 100),
    };
  };

  const qg = {
    getSystemInfoSync: () => ({
      screenWidth: phone.size.width * phone.size.pixelRatio,
      screenHeight: phone.size.height * phone.size.pixelRatio,
      platformVersionCode: 1056,
    }),
    getNotchHeightSync: () => ({ height: 0 }),
    createCanvas() {
      // The first canvas is the screen and later ones are new, so the game must create its visible
      // canvas first.
      const canvas = isScreenGiven ? phone.createCanvas() : phone.screen;
      isScreenGiven = true;
      return phone.limitCanvas(canvas, { webgl: ['getExtension'], '2d': NOT_FOR_TEXTS });
    },
    createImage,
    setPreferredFramesPerSecond() {},
    loadFont: () => null,
    onTouchStart: listenTo('start'),
    onTouchMove: listenTo('move'),
    onTouchEnd: listenTo('end'),
    onTouchCancel: listenTo('cancel'),
    onShow: listenTo('show'),
    onHide: listenTo('hide'),
    onWindowResize: listenTo('resize'),
    getStorageSync: ({ key, default: other = '' }) =>
      key === undefined ? 'key not define' : (texts.all.get(key) ?? other),
    setStorageSync({ key, value }) {
      if (key === undefined) return 'key not define';
      // An empty value deletes the key, so a later read returns the caller's default instead of
      // the stored value.
      if (value) texts.set(key, value);
      else texts.delete(key);
      return 'success';
    },
    deleteStorageSync: ({ key }) => texts.delete(key),
    clearStorageSync() {
      // Deleting key by key tells the page about each one. Clearing the map alone would bring the
      // texts back after a restart.
      for (const key of [...texts.all.keys()]) texts.delete(key);
    },
    getStorageInfoSync: () => ({ keys: [...texts.all.keys()], currentSize: 1, limitSize: 10240 }),
    request(options) {
      // This calls the function `request` above, not this method. `abort` has no effect, so the
      // callbacks still come.
      void request(options);
      return { abort() {} };
    },
    download(options) {
      void download(options);
      return { abort() {} };
    },
    createWebSocket,
    createInnerAudioContext,
    vibrateShort() {},
    vibrateLong() {},
    setClipboardData: ({ success }) => success(),
    exitApplication: phone.exit,
    login: ({ success }) => success({ data: { token: phone.player } }),
    createRewardedVideoAd,
    // `orderInfo` must be JSON. `success` waits until the page reports the payment as paid; there
    // is no answer for a refusal.
    pay: ({ orderInfo, success }) => void phone.pay(JSON.parse(orderInfo).cpOrderNumber).then(() => success({})),
  };
  // The documents don't say that the game gets the time of the frame.
  return { qg, requestAnimationFrame: (draw) => phone.requestFrame(() => draw()) };
}
