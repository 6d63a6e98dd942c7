/*
 * Test double of Huawei's runtime. Add only APIs that Huawei documents. `document` receives the touches, in physical
 * pixels.
 */
import { createSound, createVideo, createWeb } from './web.js';

const STEPS = { start: 'touchstart', move: 'touchmove', end: 'touchend', cancel: 'touchcancel' };

export function createRuntime(phone) {
  const { size, files } = phone;
  const { width, height, pixelRatio } = size;
  const screen = phone.limitCanvas(phone.screen);
  const document = {
    getElementById: (id) => (id === 'canvas' ? screen : null),
    createElement: (tag) => (tag === 'canvas' ? phone.limitCanvas(phone.createCanvas()) : {}),
  };
  const { dispatchTouch, globals } = createWeb(phone, document);
  phone.onTouch = (step, { identifier, clientX, clientY }) =>
    dispatchTouch(STEPS[step], { identifier, clientX: clientX * pixelRatio, clientY: clientY * pixelRatio });

  const FORBIDDEN = /[@#%]/;
  const checked = (path) => {
    if (FORBIDDEN.test(path)) throw new Error(`"${path}" has a forbidden character`);
    return path;
  };
  const fileSystem = {
    readdirSync: (folder) =>
      [...files.keys()].flatMap((path) => (path.startsWith(folder) ? path.slice(folder.length) : [])),
    mkdirSync() {},
    saveFileSync(from, to) {
      files.set(checked(to), files.get(from));
      files.delete(from);
    },
    unlinkSync: (path) => void files.delete(path),
    statSync: () => ({ lastAccessedTime: 0 }),
    readFile({ filePath, success, fail }) {
      const file = files.get(checked(filePath));
      if (file) void file.arrayBuffer().then((data) => success({ data }));
      else fail('no such file', 300);
    },
  };

  const owned = new Map();
  const qg = {
    env: { USER_DATA_PATH: 'internal://files' },
    getSystemInfoSync: () => ({
      windowWidth: width,
      windowHeight: height,
      pixelRatio,
      safeArea: { left: 0, top: 0, right: width, bottom: height },
    }),
    getFileSystemManager: () => fileSystem,
    downloadFile({ url, success, fail }) {
      phone
        .fetch(url)
        .then(async (reply) => {
          const tempFilePath = `internal://tmp/${files.size}`;
          files.set(tempFilePath, await reply.blob());
          success({ statusCode: reply.status, tempFilePath });
        })
        .catch((error) => fail(error.message, 200));
      return { abort() {}, onProgressUpdate() {} };
    },
    createImage: phone.createImage,
    createInnerAudioContext: createSound,
    setPreferredFramesPerSecond() {},
    loadFont: () => null,
    onShow() {},
    onHide() {},
    vibrateShort() {},
    vibrateLong() {},
    setClipboardData: ({ success }) => success(),
    exitApplication() {},
    getLaunchOptionsSync: () => ({ query: '{}', referrerInfo: {} }),
    hasShortcutInstalled: ({ success }) => success(true),
    gameLoginWithReal: ({ appid, success, fail }) =>
      appid ? success({ playerId: 'huawei', displayName: 'Mei' }) : fail('appid is not set', 7001),
    createRewardedVideoAd: createVideo,
    isEnvReady: ({ success }) => success({}),
    createPurchaseIntent({ purchaseIntentReq: { developerPayload: order }, success }) {
      void phone.pay(order).then((inAppDataSignature) => {
        const inAppPurchaseData = JSON.stringify({ developerPayload: order, purchaseToken: order });
        owned.set(order, inAppPurchaseData);
        success({ inAppPurchaseData, inAppDataSignature });
      });
    },
    consumeOwnedPurchase({ consumeOwnedPurchaseReq: { purchaseToken }, success }) {
      owned.delete(purchaseToken);
      success({});
    },
    obtainOwnedPurchases: ({ success }) => success({ itemList: [...owned.values()] }),
  };
  return { ...globals, document, qg };
}
