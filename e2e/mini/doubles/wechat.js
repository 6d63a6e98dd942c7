/* Test double of the runtimes of WeChat, QQ and Douyin. `object` is the name of the global object with their API. */
import { createFileSystem, downloadFile } from './files.js';
import { createSoundFactory } from './sounds.js';

const fail = (hear, errMsg) => hear({ errMsg });

/** After the start, WeChat reports a wrong size of the window and no menu button for this time. */
const UNSETTLED_MS = 1500;
/** During the first part of this time, the size is 0. */
const WITHOUT_SIZE_MS = 500;
const DOUYIN_STORAGE_FULL = 'user dir saved file size limit exceeded';
/** WeChat closes the connection of a hidden game after this time, and lets all requests fail. */
const HIDDEN_NETWORK_MS = 5000;
/** iPhones measure no texts while a call covers WeChat. This call begins with the first text and takes this long. */
const COVERED_MS = 500;

/** Returns a function that returns true after the time has passed since its first call. */
function createTimer(milliseconds) {
  let end;
  return () => {
    end ??= Date.now() + milliseconds;
    return Date.now() >= end;
  };
}

/** Lets a canvas measure no texts while `isCovered` returns true. */
function coverTexts(canvas, isCovered) {
  const getContext = canvas.getContext.bind(canvas);
  canvas.getContext = (kind, attributes) => {
    const context = getContext(kind, attributes);
    if (kind === '2d' && !Object.hasOwn(context, 'measureText')) {
      const measureText = context.measureText.bind(context);
      context.measureText = (text) => (isCovered() ? null : measureText(text));
    }
    return context;
  };
  return canvas;
}

export function createRuntime(phone, object) {
  const isWeChat = object === 'wx';
  // On QQ and Douyin, these functions return true from the beginning.
  const hasSize = createTimer(isWeChat ? WITHOUT_SIZE_MS : 0);
  const isScreenSettled = createTimer(isWeChat ? UNSETTLED_MS : 0);
  const hasCallEnded = createTimer(isWeChat ? COVERED_MS : 0);
  let menuButtonCalls = 0;
  if (isWeChat) phone.hiddenNetworkMs = HIDDEN_NETWORK_MS;
  const { texts, listenTo } = phone;
  const fileSystem = createFileSystem(phone, fail, object === 'tt' ? DOUYIN_STORAGE_FULL : undefined);
  let isTouchEnding = false;
  phone.onTouch = (step, touch, touches) => {
    isTouchEnding = step === 'end';
    phone.send(step, { touches, changedTouches: [touch], timeStamp: Date.now() });
    isTouchEnding = false;
  };
  let isScreenGiven = false;

  const request = async ({ url, method, header, data, responseType, success, fail }) => {
    try {
      const reply = await phone.fetch(url, { method, headers: header, body: data });
      const body = responseType === 'arraybuffer' ? await reply.arrayBuffer() : await reply.text();
      success({ statusCode: reply.status, data: body, header: Object.fromEntries(reply.headers) });
    } catch (error) {
      fail({ errMsg: `request:fail ${error.message}` });
    }
  };

  const connectSocket = ({ url }) => {
    const socket = phone.openSocket(url);
    return {
      onOpen: (listener) => socket.addEventListener('open', () => listener({})),
      onMessage: (listener) => socket.addEventListener('message', ({ data }) => listener({ data })),
      onClose: (listener) =>
        socket.addEventListener('close', ({ code, reason }) => listener({ code, reason }), { once: true }),
      onError: (listener) => socket.addEventListener('error', () => listener({ errMsg: 'connectSocket:fail' })),
      send: ({ data }) => socket.send(data),
      close: ({ code, reason }) => socket.close(code, reason),
    };
  };

  const createRewardedVideoAd = ({ adUnitId }) => {
    if (!adUnitId) throw new Error('createRewardedVideoAd:fail no adUnitId');
    let close;
    return {
      onLoad: (listener) => listener(),
      onError() {},
      onClose(listener) {
        close = listener;
      },
      load: async () => {},
      show: async () => void setTimeout(() => close({ isEnded: true }), 100),
    };
  };

  const createRecorder = () => {
    let start;
    let stop;
    return {
      onStart(listener) {
        start = listener;
      },
      onStop(listener) {
        stop = listener;
      },
      start: () => start(),
      stop: () => void setTimeout(() => stop({ videoPath: 'video' }), 100),
    };
  };

  /** Douyin shares only while the listeners of `onTouchEnd` are running. */
  const shareOnDouyin = ({ success, fail }) =>
    isTouchEnding ? void setTimeout(() => success({}), 100) : fail({ errNo: 21102, errMsg: 'shareAppMessage:fail' });

  const runtime = {
    ...(object === 'tt' && { getGameRecorderManager: createRecorder, shareAppMessage: shareOnDouyin }),
    getSystemInfoSync() {
      const { width, height, pixelRatio } = phone.size;
      if (!hasSize()) return { windowWidth: 0, windowHeight: 0, pixelRatio, platform: 'android' };
      const [windowWidth, windowHeight] = isScreenSettled() ? [width, height] : [height, width];
      return { windowWidth, windowHeight, pixelRatio, platform: 'android' };
    },
    getMenuButtonBoundingClientRect() {
      if (!isScreenSettled()) {
        if (!menuButtonCalls++) throw new Error('getMenuButtonBoundingClientRect:fail');
        return { left: 0, top: 0, right: 0, bottom: 0, width: 0, height: 0 };
      }
      const right = phone.size.width - 10;
      return { left: right - 87, top: 26, right, bottom: 58, width: 87, height: 32 };
    },
    createCanvas() {
      if (isScreenGiven) return coverTexts(phone.createCanvas(), () => !hasCallEnded());
      isScreenGiven = true;
      return phone.screen;
    },
    createImage: phone.createImage,
    onTouchStart: listenTo('start'),
    onTouchMove: listenTo('move'),
    onTouchEnd: listenTo('end'),
    onTouchCancel: listenTo('cancel'),
    onShow: listenTo('show'),
    onHide: listenTo('hide'),
    onWindowResize: listenTo('resize'),
    exitMiniProgram: phone.exit,
    restartMiniProgram: phone.restart,
    getStorageSync: (key) => texts.all.get(key) ?? '',
    setStorageSync: (key, value) => texts.set(key, value),
    removeStorageSync: (key) => texts.delete(key),
    getStorageInfoSync: () => ({ keys: [...texts.all.keys()] }),
    request(options) {
      void request(options);
      return { abort() {} };
    },
    connectSocket,
    env: { USER_DATA_PATH: 'game://usr' },
    getFileSystemManager: () => fileSystem,
    downloadFile: (options) => void downloadFile(phone, options, fail),
    createInnerAudioContext: createSoundFactory(phone),
    login: ({ success }) => success({ code: phone.player }),
    createRewardedVideoAd,
    // On WeChat, the player pays for credit, not for an order.
    requestMidasPayment: ({ prepayId, buyQuantity, success }) =>
      void phone.pay(prepayId ?? buyQuantity).then(() => success({})),
  };
  /**
   * Test double of the publisher's library for logins, payments and videos on Douyin. e2e/mini/askGame.ts passes it to
   * the game.
   */
  const douyinLibrary = {
    createRewardedVideoAd,
    login: async () => ({ userId: phone.player, userToken: phone.player, nickName: 'Mei', avatarUrl: '' }),
    async pay({ orderId, notifySuccess }) {
      await phone.pay(orderId);
      notifySuccess({ orderId, paid: true, notified: true });
    },
  };
  // Douyin's documents say that it has no `Proxy`.
  return { [object]: runtime, ...(object === 'tt' && { douyinLibrary, Proxy: undefined }) };
}
