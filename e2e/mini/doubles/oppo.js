/*
 * Test double of OPPO's runtime. Add only APIs that OPPO documents. The canvas receives the touches, in logical pixels.
 */
import { createSoundFactory } from './sounds.js';
import { createVideo, createWeb, MAX_SOUNDS } from './web.js';

const STEPS = { start: 'touchstart', move: 'touchmove', end: 'touchend', cancel: 'touchcancel' };

export function createRuntime(phone) {
  const canvas = phone.limitCanvas(phone.screen);
  const document = {
    // Finds the screen's canvas alone. Canvases from `createElement` do not join this list.
    getElementsByTagName: (tag) => (tag === 'canvas' ? [canvas] : []),
    createElement: (tag) => (tag === 'canvas' ? phone.limitCanvas(phone.createCanvas()) : {}),
  };
  const { dispatchTouch, globals } = createWeb(phone, canvas);
  // Touches go on unconverted, because this runtime reports them in logical pixels.
  phone.onTouch = (step, touch, touches) => dispatchTouch(STEPS[step], touch, touches);
  const qg = {
    // Reads the size at each call, so the game sees the new values after a resize.
    getSystemInfoSync: () => ({
      windowWidth: phone.size.width,
      windowHeight: phone.size.height,
      pixelRatio: phone.size.pixelRatio,
      platformVersionCode: 1060,
      notchHeight: 0,
      statusBarHeight: 0,
    }),
    // Gives undefined instead of a list of names, and has no other file calls, so the game must
    // start without stored files here.
    getFileSystemManager: () => ({ readdirSync: () => undefined }),
    createInnerAudioContext: createSoundFactory(phone, MAX_SOUNDS),
    onShow: phone.listenTo('show'),
    onHide: phone.listenTo('hide'),
    onWindowResize: phone.listenTo('resize'),
    exitApplication: phone.exit,
    login: ({ success }) => success({ data: { token: phone.player } }),
    createRewardedVideoAd: createVideo,
    // `success` runs after the phone has paid this order, and gets an empty object without a
    // receipt.
    pay: ({ orderNo, success }) => void phone.pay(orderNo).then(() => success({})),
  };
  // `devicePixelRatio` comes after `globals`, so 1 wins over a value from there, while
  // `getSystemInfoSync` still reports the phone's real ratio.
  return { ...globals, document, canvas, devicePixelRatio: 1, qg };
}
