import type { Machine, RuntimeTouch, Touched } from '../Machine';
import { passedOn } from './passedOn';
import { TouchUnits } from './TouchUnits';

/** What the runtimes of Huawei and OPPO offer beside the calls of the web. */
type Calls = Omit<Partial<Machine>, 'getSystemInfoSync'> & {
  getSystemInfoSync(): ReturnType<Machine['getSystemInfoSync']> & {
    /** Of OPPO, which has no `safeArea`. */
    readonly notchHeight?: number;
  };
};

type TouchName = 'touchstart' | 'touchmove' | 'touchend' | 'touchcancel';

/** Huawei plays at most five sounds at once. */
const MAX_SOUNDS = 5;
/** OPPO documents the folder, but no `env` that names it. */
const OPPO_FOLDER = 'qgfile://usr';
/** Logical pixels. A higher notch is given in real pixels. */
const MAX_NOTCH = 60;

/** Speaks to a runtime by the web's own calls: `document`, `XMLHttpRequest`, `localStorage` and touch events. */
export function openMachine(runtime: Calls): Machine {
  const screen = screenCanvas(runtime);
  let isScreenGiven = false;
  const getSystemInfoSync = () => {
    const info = runtime.getSystemInfoSync();
    const { windowWidth: right, windowHeight: bottom, pixelRatio = 1, notchHeight: notch = 0 } = info;
    const top = notch > MAX_NOTCH ? notch / pixelRatio : notch;
    return { ...info, safeArea: info.safeArea ?? { left: 0, top, right, bottom } };
  };
  const on = touchesOf(screen, runtime, getSystemInfoSync);
  return {
    ...passedOn(runtime),
    maxSounds: MAX_SOUNDS,
    getSystemInfoSync,
    createCanvas() {
      if (isScreenGiven) return document.createElement('canvas');
      isScreenGiven = true;
      return screen;
    },
    createImage: () => (typeof Image === 'function' ? new Image() : (runtime.createImage?.() ?? missing('Image'))),
    onTouchStart: on('touchstart', 'onTouchStart'),
    onTouchMove: on('touchmove', 'onTouchMove'),
    onTouchEnd: on('touchend', 'onTouchEnd'),
    onTouchCancel: on('touchcancel', 'onTouchCancel'),
    getStorageSync: (key) => localStorage.getItem(key),
    setStorageSync: (key, value) => localStorage.setItem(key, value),
    removeStorageSync: (key) => localStorage.removeItem(key),
    getStorageInfoSync: () => ({
      keys: Array.from({ length: localStorage.length }, (_, index) => localStorage.key(index) ?? ''),
    }),
    request,
    env: runtime.env ?? { USER_DATA_PATH: OPPO_FOLDER },
  };
}

const missing = (name: string): never => {
  throw new Error(`This runtime has no "${name}".`);
};

/** Huawei names its canvas, OPPO documents the first of the page. */
function screenCanvas(runtime: Calls): HTMLCanvasElement {
  const canvas =
    (document.getElementById?.('canvas') as HTMLCanvasElement | null | undefined) ??
    document.getElementsByTagName?.('canvas')[0] ??
    runtime.createCanvas?.();
  return canvas ?? missing('canvas');
}

type Target = Partial<Pick<Document, 'addEventListener'>>;

/**
 * Returns what listens to touches. The documents don't say which object has the events. All that can have them are
 * listened to, and the first one that has an event is the only one from then on.
 */
function touchesOf(screen: HTMLCanvasElement, runtime: Calls, measure: Machine['getSystemInfoSync']) {
  const units = new TouchUnits();
  let speaker: unknown;
  return (type: TouchName, call: 'onTouchStart' | 'onTouchMove' | 'onTouchEnd' | 'onTouchCancel'): Touched =>
    (hear) => {
      const from = (source: unknown) => (event: { readonly changedTouches: ArrayLike<RuntimeTouch> }) => {
        speaker ??= source;
        if (speaker !== source) return;
        const info = measure();
        hear({ changedTouches: Array.from(event.changedTouches, (touch) => units.inWindow(touch, info)) });
      };
      for (const target of [screen, document, globalThis] as Target[])
        target.addEventListener?.(type, from(target) as unknown as EventListener);
      runtime[call]?.(from(runtime));
    };
}

const request: Machine['request'] = ({ url, method, header = {}, data, responseType, success, fail }) => {
  const asked = new XMLHttpRequest();
  asked.open(method, url);
  asked.responseType = responseType;
  for (const [name, value] of Object.entries(header)) asked.setRequestHeader(name, value);
  asked.onload = () => success({ statusCode: asked.status, data: asked.response as string | ArrayBuffer });
  asked.onerror = () => fail({ errMsg: 'No answer.' });
  asked.onabort = () => fail({ errMsg: 'Aborted.' });
  asked.send(data);
  return { abort: () => asked.abort() };
};
