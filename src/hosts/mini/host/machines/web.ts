import type { AddTouchListener, Machine, RuntimeTouch, RuntimeTouchEvent } from '../Machine';
import { pickSharedCalls } from './sharedCalls';
import { TouchUnits } from './TouchUnits';

/** The calls that Huawei and OPPO offer in addition to those of the web. */
type Calls = Omit<Partial<Machine>, 'getSystemInfoSync'> & {
  getSystemInfoSync(): ReturnType<Machine['getSystemInfoSync']> & {
    /** Height of the notch. Only on OPPO, which has no `safeArea`. */
    readonly notchHeight?: number;
  };
};

/** An event of the web, whose lists are no arrays. */
interface WebTouchEvent extends Pick<RuntimeTouchEvent, 'touches'> {
  readonly changedTouches: ArrayLike<RuntimeTouch>;
}
type TouchName = 'touchstart' | 'touchmove' | 'touchend' | 'touchcancel';

/** Huawei plays at most five sounds at once. */
const MAX_SOUNDS = 5;
/** Folder for files on OPPO, whose documentation does not mention `env`. */
const OPPO_FOLDER = 'qgfile://usr';
/** Maximum height of a notch in logical pixels. A larger value must be in real pixels. */
const MAX_NOTCH = 60;

/** Adapts runtimes that offer the calls of the web: `document`, `XMLHttpRequest`, `localStorage` and touch events. */
export function openMachine(runtime: Calls): Machine {
  const screen = screenCanvas(runtime);
  let isScreenGiven = false;
  const getSystemInfoSync = () => {
    const info = runtime.getSystemInfoSync();
    const { windowWidth: right, windowHeight: bottom, pixelRatio = 1, notchHeight: notch = 0 } = info;
    const top = notch > MAX_NOTCH ? notch / pixelRatio : notch;
    return { ...info, safeArea: info.safeArea ?? { left: 0, top, right, bottom } };
  };
  const on = createTouchListeners(screen, runtime, getSystemInfoSync);
  return {
    ...pickSharedCalls(runtime),
    maxSounds: MAX_SOUNDS,
    getSystemInfoSync,
    createCanvas() {
      if (isScreenGiven) return document.createElement('canvas');
      isScreenGiven = true;
      return screen;
    },
    createImage: () => (typeof Image === 'function' ? new Image() : (runtime.createImage?.() ?? throwMissing('Image'))),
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
    env: { USER_DATA_PATH: runtime.env?.USER_DATA_PATH ?? OPPO_FOLDER },
  };
}

const throwMissing = (name: string): never => {
  throw new Error(`This runtime has no "${name}".`);
};

/** Returns the canvas of the screen. Huawei documents its id, OPPO documents that it is the first canvas. */
function screenCanvas(runtime: Calls): HTMLCanvasElement {
  const canvas =
    (document.getElementById?.('canvas') as HTMLCanvasElement | null | undefined) ??
    document.getElementsByTagName?.('canvas')[0] ??
    runtime.createCanvas?.();
  return canvas ?? throwMissing('canvas');
}

type Target = Partial<Pick<Document, 'addEventListener'>>;

/**
 * Returns a function that adds touch listeners. Phone makers don't document which object sends the touch events, so
 * several objects get a listener. After the first event, events from the other objects are ignored.
 */
function createTouchListeners(screen: HTMLCanvasElement, runtime: Calls, measure: Machine['getSystemInfoSync']) {
  const units = new TouchUnits();
  let activeSource: unknown;
  return (type: TouchName, call: 'onTouchStart' | 'onTouchMove' | 'onTouchEnd' | 'onTouchCancel'): AddTouchListener =>
    (listener) => {
      const createListener = (source: unknown) => (event: WebTouchEvent) => {
        activeSource ??= source;
        if (activeSource !== source) return;
        const info = measure();
        const changedTouches = Array.from(event.changedTouches, (touch) => units.toLogicalPixels(touch, info));
        listener({ changedTouches, touches: event.touches });
      };
      for (const target of [screen, document, globalThis] as Target[])
        target.addEventListener?.(type, createListener(target) as unknown as EventListener);
      runtime[call]?.(createListener(runtime));
    };
}

const request: Machine['request'] = ({ url, method, header = {}, data, responseType, success, fail }) => {
  const httpRequest = new XMLHttpRequest();
  httpRequest.open(method, url);
  httpRequest.responseType = responseType;
  for (const [name, value] of Object.entries(header)) httpRequest.setRequestHeader(name, value);
  httpRequest.onload = () =>
    success({ statusCode: httpRequest.status, data: httpRequest.response as string | ArrayBuffer });
  httpRequest.onerror = () => fail({ errMsg: 'No answer.' });
  httpRequest.onabort = () => fail({ errMsg: 'Aborted.' });
  httpRequest.send(data);
  return { abort: () => httpRequest.abort() };
};
