import { engine } from '#engine/Engine';
import { lifecycle } from '#engine/lifecycle';
import { clamp, type Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { AssetBundleInfoChecker } from '../assets/AssetBundleInfoChecker';
import { createInstance } from '../classes/registry';
import { BaseURLs } from '../constants/ServerURLs';
import { Logger } from '../host/Logger';
import { ports } from '../host/ports';

const twoDigits = (value: number): string => String(value).padStart(2, '0');

const HTTP_TIMEOUT_MS = 12_000;

const decodeUtf8 = (bytes: Uint8Array): string =>
  decodeURIComponent(Array.from(bytes, (byte) => `%${byte.toString(16).padStart(2, '0')}`).join(''));

export class GameUtils {
  /** True if the width of the screen is 0.75 to 1.3 times its height, like on a tablet. */
  static isRoughiPad(): boolean {
    const { width, height } = engine.screen.visibleSize;
    // Rounded, so that a screen of 1000 x 1334 pixels (ratio 0.7496) counts as a tablet, too.
    const ratio = Math.round((width / height) * 100) / 100;
    return ratio >= 0.75 && ratio <= 1.3;
  }

  /** Returns the file name for a class name, such as "tutorial_view" for "TutorialView". */
  static camelCaseToUnderScore(text: string): string {
    return text.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`).replace(/^_/, '');
  }

  static underScoreToCamelCase(text: string): string {
    const [first = '', ...others] = text.split('_');
    return first + others.map((piece) => piece.charAt(0).toUpperCase() + piece.slice(1)).join('');
  }

  /** Returns a random id of 32 hexadecimal digits. */
  static UUID(): string {
    let time = ports.clock.now();
    return 'xxxxxxxxxxxx4xxxyxxxxxxxxxxxxxxx'.replace(/[xy]/g, (place) => {
      const digit = Math.floor((time + 16 * Math.random()) % 16);
      time = Math.floor(time / 16);
      return (place === 'x' ? digit : (digit & 7) | 8).toString(16);
    });
  }

  static clamp(value: number, min: number, max: number): number {
    return clamp(value, min, max);
  }

  /**
   * Returns a random whole number from `a` to below `b`, or from 0 to below `a` if `b` is missing. Returns `a` if both
   * are equal, and 0 if `b` is less than `a`.
   */
  static randomInt(a: number, b?: number): number {
    if (b === undefined) return Math.floor(Math.random() * a);
    return b < a ? 0 : Math.floor(Math.random() * (b - a)) + a;
  }

  /** Returns a text such as "02:05", or "01:02:05" from one hour on. */
  static formatSeconds(seconds: number): string {
    const rest = `${twoDigits(Math.floor((seconds % 3600) / 60))}:${twoDigits(Math.floor(seconds % 60))}`;
    return seconds < 3600 ? rest : `${twoDigits(Math.floor(seconds / 3600))}:${rest}`;
  }

  static readonly createInstance = createInstance;

  static getNumberStr(value: number): string {
    return value < 10 ? `0${value}` : String(value);
  }

  /** Returns a text such as "9999", "12.35K" or "1.00M". */
  static formatNumber(value: number): string {
    const unit = GameUtils.getUnit(value);
    if (!unit) return String(value);
    return (value / { B: 1e9, M: 1e6, K: 1e3 }[unit]).toFixed(2) + unit;
  }

  static getUnit(value: number): 'B' | 'M' | 'K' | '' {
    if (value >= 1e9) return 'B';
    if (value >= 1e6) return 'M';
    return value >= 1e4 ? 'K' : '';
  }

  /** False only if the build uses the server `BaseURLs.Release`. */
  static isTest(): boolean {
    return AssetBundleInfoChecker.currentBundleBuildInfo?.baseUrl !== BaseURLs.Release;
  }

  /**
   * Returns a function that wraps click handlers. After one of these handlers has run, all of them ignore further calls
   * for `ms` milliseconds.
   */
  static buttonCool(ms = 1000) {
    let last = 0;
    return <This, Args extends unknown[]>(handler: (this: This, ...args: Args) => void) =>
      function (this: This, ...args: Args): void {
        const now = ports.clock.now();
        if (last !== 0 && now - last <= ms) {
          Logger.debug('buttonCool');
          return;
        }
        last = now;
        handler.apply(this, args);
      };
  }

  /** Converts a point from the coordinates of one node to those of another. */
  static transformPos(from: Node, to: Node, point: Point = { x: 0, y: 0 }): Point {
    return to.toLocal(from.toWorld(point));
  }

  /**
   * Posts a form. Calls `callback` with false if this fails or the response is empty.
   * Logs the URL without its query, which may contain secrets.
   */
  static httpRequest(url: string, body: string, callback: (ok: boolean, text: string | null) => void): void {
    const address = url.replace(/[?#].*/s, '');
    const call = ports.http?.post(url, body);
    if (!call) {
      Logger.warn(`POST ${address}: this host has no HTTP transport.`);
      callback(false, null);
      return;
    }
    let isFinished = false;
    const finish = (text: string, outcome: string) => {
      if (isFinished) return;
      isFinished = true;
      stopWaiting();
      Logger.info(`POST ${address}: ${outcome}`);
      callback(text !== '', text || null);
    };
    const stopWaiting = ports.clock.after(HTTP_TIMEOUT_MS, () => {
      call.abort();
      finish('', '请求超时');
    });
    call.reply
      .then(({ status, bytes }) => [status >= 200 && status <= 207 ? decodeUtf8(bytes) : '', String(status)] as const)
      .catch(() => ['', 'no response'] as const)
      .then(([text, outcome]) => finish(text, outcome));
  }
}

/** Waits for `seconds` of game time, calls `fn` if there is one, then resolves. */
export function delayPromise(seconds: number, fn?: () => void): Promise<void> {
  return new Promise<void>((resolve) => {
    lifecycle.scheduler.once(seconds, () => resolve());
  }).then(fn);
}

export const nextFramePromise = (fn?: () => void): Promise<void> => delayPromise(0, fn);

export function timeTaken<T>(fn: () => T, label = fn.name): T {
  const start = ports.clock.now();
  try {
    return fn();
  } finally {
    Logger.debug(`timeTaken_${label}: ${ports.clock.now() - start}ms`);
  }
}
