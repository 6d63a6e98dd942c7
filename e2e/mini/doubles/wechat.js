/* Test double of the runtimes of WeChat, QQ and Douyin. `object` is the name of the global object with their API. */
import { createFileSystem, downloadFile } from './files.js';

const fail = (hear, errMsg) => hear({ errMsg });

export function createRuntime(phone, object) {
  const { texts, listenTo } = phone;
  const fileSystem = createFileSystem(phone, fail);
  phone.onTouch = (step, touch, touches) =>
    phone.send(step, { touches, changedTouches: [touch], timeStamp: Date.now() });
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

  const createInnerAudioContext = () => ({
    src: '',
    loop: false,
    volume: 1,
    playbackRate: 1,
    play() {},
    pause() {},
    stop() {},
    destroy() {},
    onEnded() {},
    onError() {},
  });

  const runtime = {
    getSystemInfoSync: () => ({
      windowWidth: phone.size.width,
      windowHeight: phone.size.height,
      pixelRatio: phone.size.pixelRatio,
      platform: 'android',
    }),
    getMenuButtonBoundingClientRect() {
      const right = phone.size.width - 10;
      return { left: right - 87, top: 26, right, bottom: 58, width: 87, height: 32 };
    },
    createCanvas() {
      if (isScreenGiven) return phone.createCanvas();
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
    createInnerAudioContext,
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
  return { [object]: runtime, ...(object === 'tt' && { douyinLibrary }) };
}
