/*
 * Presents the vivo runtime as a `Machine`. Calls that need no change are copied, and the others
 * are wrapped to translate names, parameters and errors. Sizes and touches are converted to
 * logical pixels: `measure` estimates the pixel ratio, and the touch listeners use its result with
 * a shared `TouchUnits`. Sockets carry bytes as Base64 text.
 */
import { base64Decode, base64Encode } from '@bufbuild/protobuf/wire';
import type { AddTouchListener, Machine, RuntimeReply, RuntimeSocket } from '../Machine';
import { pickSharedCalls, type SharedCalls } from './sharedCalls';
import { TouchUnits } from './TouchUnits';

/**
 * Failures arrive as two arguments, a text and a code, so each wrapper below joins them into what
 * `Machine` expects.
 */
type RequestFunction<Options, Answer> = (
  options: Options & {
    readonly success: (answer: Answer) => void;
    readonly fail: (text: string, code: number) => void;
  },
) => { abort?(): void } | undefined;

/**
 * Each handler is a single property, so a listener that is set later replaces the earlier one.
 */
interface VivoSocket {
  onopen: () => void;
  onmessage: (event: { readonly data: string }) => void;
  onclose: (event?: { readonly code?: number; readonly reason?: string }) => void;
  onerror: (event?: { readonly data?: string }) => void;
  send(text: string): void;
  close(): void;
}

/** The calls of the vivo runtime that `openMachine` adapts. */
interface Calls extends SharedCalls {
  createCanvas(): HTMLCanvasElement;
  createImage(): HTMLImageElement;
  getSystemInfoSync(): { readonly screenWidth: number; readonly screenHeight: number; readonly pixelRatio?: number };
  getNotchHeightSync?(): { readonly height: number };
  onTouchStart: AddTouchListener;
  onTouchMove: AddTouchListener;
  onTouchEnd: AddTouchListener;
  onTouchCancel: AddTouchListener;
  getStorageSync(options: { readonly key: string }): string;
  setStorageSync(options: { readonly key: string; readonly value: string }): unknown;
  deleteStorageSync(options: { readonly key: string }): unknown;
  getStorageInfoSync(): { readonly keys: readonly string[] };
  request: RequestFunction<
    Pick<Parameters<Machine['request']>[0], 'url' | 'method' | 'header' | 'data'> & {
      readonly dataType: 'arraybuffer';
    },
    RuntimeReply
  >;
  download?: RequestFunction<{ readonly url: string }, { readonly statusCode: number; readonly tempFilePath?: string }>;
  createWebSocket(options: { readonly url: string; readonly protocols: readonly string[] }): VivoSocket;
}

/** Width of an ordinary phone in logical pixels. Gives an estimate of the pixel ratio, which vivo does not document. */
const USUAL_WIDTH = 360;
/** Smallest value for an estimated pixel ratio. */
const MIN_RATIO = 2;

/** Adapts the vivo runtime. Some of its calls have other names or parameters than WeChat's. */
export function openMachine(runtime: Calls): Machine {
  // Shared by all four touch events. Once one touch shows that the runtime reports real pixels,
  // the touches of every later event are divided too.
  const units = new TouchUnits();
  const getSystemInfoSync = () => measure(runtime);
  const createTouchListener =
    (name: 'onTouchStart' | 'onTouchMove' | 'onTouchEnd' | 'onTouchCancel'): AddTouchListener =>
    (listener) =>
      runtime[name](({ changedTouches, touches }) => {
        // Measured again for each event, so that a changed screen size counts from the next touch
        // on.
        const info = getSystemInfoSync();
        // `touches` stays in the runtime's own units, because `forwardTouches` reads only the
        // identifiers from it.
        listener({ changedTouches: changedTouches.map((touch) => units.toLogicalPixels(touch, info)), touches });
      });
  return {
    ...pickSharedCalls(runtime),
    getSystemInfoSync,
    createCanvas: () => runtime.createCanvas(),
    createImage: () => runtime.createImage(),
    onTouchStart: createTouchListener('onTouchStart'),
    onTouchMove: createTouchListener('onTouchMove'),
    onTouchEnd: createTouchListener('onTouchEnd'),
    onTouchCancel: createTouchListener('onTouchCancel'),
    getStorageSync: (key) => runtime.getStorageSync({ key }),
    setStorageSync(key, value) {
      const result = runtime.setStorageSync({ key, value });
      // A returned text other than "success" counts as a refusal. Throwing lets `MiniStore` notice
      // it and keep the value in memory.
      if (typeof result === 'string' && result !== 'success') throw new Error(`"${key}" was not stored: ${result}`);
    },
    removeStorageSync: (key) => void runtime.deleteStorageSync({ key }),
    getStorageInfoSync: () => runtime.getStorageInfoSync(),
    // The caller's `dataType` is taken out under the name `_`, because vivo expects the response
    // type in that option.
    request({ responseType, dataType: _, success, fail, ...options }) {
      const task = runtime.request({
        ...options,
        dataType: responseType,
        success,
        // A failure with the text "timeout" and the code 7 becomes "7 timeout".
        fail: (text, code) => fail({ errMsg: `${code} ${text}` }),
      });
      return { abort: () => task?.abort?.() };
    },
    downloadFile({ url, success, fail }) {
      if (runtime.download) runtime.download({ url, success, fail: (text, code) => fail(`${code} ${text}`) });
      else fail('vivo has no "download".');
      // Without a task there are no progress events and no `abort`, so `StoredFiles` ends its
      // watch at once.
      return undefined;
    },
    connectSocket: ({ url }) => textSocket(runtime, url),
  };
}

/** Returns the size of the screen in logical pixels. vivo reports real pixels. */
function measure(runtime: Calls): ReturnType<Machine['getSystemInfoSync']> {
  const { screenWidth, screenHeight, pixelRatio: reportedRatio = 0 } = runtime.getSystemInfoSync();
  const { devicePixelRatio = 0 } = globalThis as { devicePixelRatio?: number };
  // A ratio of 1 or less counts as unknown. If neither source helps, a width of 1080 gives 1080 /
  // 360 = 3, and thus a window 360 wide. A width of 600 would give 1.67, which is raised to 2, and
  // thus a window 300 wide.
  const pixelRatio =
    [reportedRatio, devicePixelRatio].find((ratio) => ratio > 1) ?? Math.max(MIN_RATIO, screenWidth / USUAL_WIDTH);
  const [right, bottom] = [screenWidth / pixelRatio, screenHeight / pixelRatio];
  // The notch is divided by the same ratio as the screen. It shortens the safe area at the top
  // only, and counts as 0 if the runtime cannot report it.
  const top = (runtime.getNotchHeightSync?.().height ?? 0) / pixelRatio;
  return { windowWidth: right, windowHeight: bottom, pixelRatio, safeArea: { left: 0, top, right, bottom } };
}

/**
 * Opens a socket that sends bytes as Base64, because vivo documents sockets for texts only. `frames=base64` in the
 * address makes the server do the same.
 */
function textSocket(runtime: Calls, url: string): RuntimeSocket {
  // An address that already has a query gets `&frames=base64`, any other gets `?frames=base64`.
  const socket = runtime.createWebSocket({ url: `${url}${url.includes('?') ? '&' : '?'}frames=base64`, protocols: [] });
  return {
    onOpen(listener) {
      socket.onopen = () => listener({});
    },
    onMessage(listener) {
      socket.onmessage = ({ data }) => listener({ data: base64Decode(data).buffer as ArrayBuffer });
    },
    onClose(listener) {
      // The default covers a runtime that calls the handler without an event, so listeners can
      // still read its fields.
      socket.onclose = (event = {}) => listener(event);
    },
    onError(listener) {
      socket.onerror = (event = {}) => listener({ errMsg: event.data });
    },
    // Texts go out unchanged, and only bytes are encoded: 1, 2, 3 becomes "AQID".
    send: ({ data }) => socket.send(typeof data === 'string' ? data : base64Encode(new Uint8Array(data))),
    close: () => socket.close(),
  };
}
