/*
 * Test double of Huawei's runtime. Add only APIs that Huawei documents. `document` receives the touches, in physical
 * pixels.
 */
import { createFileSystem, downloadFile } from './files.js';
import { createSoundFactory } from './sounds.js';
import { createVideo, createWeb, MAX_SOUNDS } from './web.js';

const STEPS = { start: 'touchstart', move: 'touchmove', end: 'touchend', cancel: 'touchcancel' };
/** Characters that Huawei does not allow in paths. */
const FORBIDDEN = /[@#%]/;
/**
 * Passes the text and the code as two separate arguments. `createFileSystem` and `downloadFile`
 * take this function as a parameter, so their errors reach the game in this form.
 */
const fail = (hear, text) => hear(text, 300);

export function createRuntime(phone) {
  const screen = phone.limitCanvas(phone.screen);
  const document = {
    getElementById: (id) => (id === 'canvas' ? screen : null),
    createElement: (tag) => (tag === 'canvas' ? phone.limitCanvas(phone.createCanvas()) : {}),
  };
  const { dispatchTouch, globals } = createWeb(phone, document);
  // The touch that changed and the list of touches are both converted, so that they stay in the
  // same unit.
  phone.onTouch = (step, touch, touches) =>
    dispatchTouch(STEPS[step], phone.toPhysicalPixels(touch), touches.map(phone.toPhysicalPixels));

  const files = createFileSystem(phone, fail);
  const fileSystem = {
    ...files,
    // The path is checked before the shared function runs, because that one removes the temporary
    // file once it has saved it. After a refused path such as "a#b", the temporary file is still
    // there and no space is used.
    saveFileSync(from, to) {
      if (FORBIDDEN.test(to)) throw new Error(`"${to}" has a forbidden character`);
      files.saveFileSync(from, to);
    },
  };

  // Purchases that are paid and not consumed yet, by their token. The map belongs to one call of
  // `createRuntime`, so a new runtime starts without purchases.
  const owned = new Map();
  const qg = {
    env: { USER_DATA_PATH: 'internal://files' },
    getSystemInfoSync() {
      const { width, height, pixelRatio } = phone.size;
      const safeArea = { left: 0, top: 0, right: width, bottom: height };
      return { windowWidth: width, windowHeight: height, pixelRatio, safeArea };
    },
    getFileSystemManager: () => fileSystem,
    downloadFile(options) {
      // Not awaited, because `downloadFile` catches its errors and reports them through `fail`.
      // The game gets the task object at once, and its methods do nothing.
      void downloadFile(phone, options, fail);
      return { abort() {}, onProgressUpdate() {} };
    },
    createImage: phone.createImage,
    createInnerAudioContext: createSoundFactory(phone, MAX_SOUNDS),
    setPreferredFramesPerSecond() {},
    loadFont: () => null,
    onShow: phone.listenTo('show'),
    onHide: phone.listenTo('hide'),
    onWindowResize: phone.listenTo('resize'),
    vibrateShort() {},
    vibrateLong() {},
    setClipboardData: ({ success }) => success(),
    exitApplication: phone.exit,
    getLaunchOptionsSync: () => ({ query: '{}', referrerInfo: {} }),
    hasShortcutInstalled: ({ success }) => success(true),
    // The `fail` here is the game's own listener and hides the function above. The place changes
    // before `success` runs, so file calls inside that listener already use the new paths. A login
    // without `appid` leaves the place as it was.
    gameLoginWithReal({ appid, success, fail }) {
      if (!appid) {
        fail('appid is not set', 7001);
        return;
      }
      // After the login, the same paths lead to other files than before.
      phone.changePlace('player');
      success({ playerId: phone.player, displayName: 'Mei' });
    },
    createRewardedVideoAd: createVideo,
    isEnvReady: ({ success }) => success({}),
    // The payload also serves as the purchase token and as the key in `owned`, so a second
    // purchase with the same payload replaces the first. The purchase is stored before `success`
    // runs, so the game can consume it right there.
    createPurchaseIntent({ purchaseIntentReq: { developerPayload, productId }, success }) {
      void phone.pay().then((inAppDataSignature) => {
        const inAppPurchaseData = JSON.stringify({ developerPayload, productId, purchaseToken: developerPayload });
        const purchase = { inAppPurchaseData, inAppDataSignature };
        owned.set(developerPayload, purchase);
        success(purchase);
      });
    },
    // An unknown token also succeeds, because deleting a missing key from a map does nothing.
    consumeOwnedPurchase({ consumeOwnedPurchaseReq: { purchaseToken }, success }) {
      owned.delete(purchaseToken);
      success({});
    },
    obtainOwnedPurchases: ({ success }) => success({ itemList: [...owned.values()] }),
  };
  return { ...globals, document, qg };
}
