import { PromiseError } from '#framework/async/PromiseError';
import { Logger } from '#framework/host/Logger';
import type { LaunchOptions } from '#platform/LaunchOptions';
import type { EncryptedData } from '#platform/PlatformBase';
import type { VideoHost } from './ads/VideoAd';

/*
 * This file describes the functions that the runtimes of WeChat, QQ and Douyin offer. In `MiniGame`, they are optional,
 * because no runtime has all of them.
 */

export interface Callbacks<Answer> {
  readonly success?: (answer: Answer) => void;
  /** Some runtimes pass a text and a code, others pass an object. */
  readonly fail?: (error: RuntimeError | string, errCode?: number) => void;
}

export interface RuntimeError {
  readonly errMsg?: string;
  readonly errCode?: number;
  /** Only on Douyin. */
  readonly errNo?: number;
  /** Only on WeChat. */
  readonly errno?: number;
}

type AsyncCall<Options, Answer> = (options: Options & Callbacks<Answer>) => void;

export interface ScreenRect {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

/** A button that the runtime shows above the game. */
export interface OverlayButton {
  readonly style: Partial<ScreenRect>;
  show?(): void;
  hide?(): void;
  destroy(): void;
  onTap?(listener: (answer: Readonly<Record<string, unknown>>) => void): void;
}

/** A video that the runtime shows above the game. */
export interface OverlayVideo {
  onEnded?(listener: () => void): void;
  onError?(listener: (error: RuntimeError) => void): void;
  destroy(): void;
}

interface VideoOptions {
  readonly src: string;
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  readonly autoplay: boolean;
  readonly controls: boolean;
}

interface Visit {
  readonly appId: string;
  readonly path: string;
  readonly extraData: Readonly<Record<string, string>>;
  readonly envVersion: 'trial';
}

interface OverlayOptions {
  readonly type: 'text';
  readonly text: string;
  readonly icon?: string;
  readonly image?: string;
  readonly withCredentials?: boolean;
  readonly style: Readonly<Record<string, string | number>>;
}

export interface ShareOptions {
  readonly title: string;
  readonly imageUrl: string;
  readonly query: string;
}

/** A link, or on Douyin a recorded video. */
export type SharedContent = Partial<ShareOptions> & { readonly channel?: string; readonly extra?: object };

export interface Recorder {
  onStart(listener: () => void): void;
  onStop(listener: (answer: { readonly videoPath: string }) => void): void;
  start(options: { readonly duration: number }): void;
  stop(): void;
}

export interface Settings {
  readonly authSetting?: Readonly<Record<string, boolean>>;
  readonly subscriptionsSetting?: {
    readonly mainSwitch: boolean;
    readonly itemSettings?: Readonly<Record<string, string>>;
  };
}

/** Reports whether the runtime has found and loaded a new version of the game. */
export interface Updates {
  onCheckForUpdate?(listener: (result: { readonly hasUpdate: boolean }) => void): void;
  onUpdateReady?(listener: () => void): void;
  onUpdateFailed?(listener: () => void): void;
  /** Restarts the game with the new version. */
  applyUpdate(): void;
}

/** Type of the phone's connection, such as "wifi", "4g" or "none". */
export interface NetworkReport {
  readonly networkType: string;
}

interface ModalOptions {
  readonly title: string;
  readonly content: string;
  readonly showCancel: boolean;
  readonly confirmText: string;
}

/** A payment through Midas, the payment service of WeChat and QQ. The runtime shows its own payment window. */
export interface MidasPayment {
  readonly mode: 'game';
  /** 1 for the test environment. */
  readonly env: 0 | 1;
  readonly offerId?: string;
  readonly currencyType: 'CNY';
  readonly platform: 'android';
  readonly zoneId: '1';
  readonly buyQuantity?: number;
  readonly starCurrency?: number;
  readonly prepayId?: string;
}

export interface SystemInfo {
  readonly windowWidth: number;
  readonly windowHeight: number;
  readonly appName?: string;
  /** System of the device, such as "ios", "android", "mac" or "devtools". */
  readonly platform?: string;
}

export interface MiniGame extends VideoHost {
  /** `USER_DATA_PATH` is the folder in which the game may store files. */
  readonly env?: { readonly USER_DATA_PATH?: string };
  getSystemInfoSync?(): SystemInfo;
  getLaunchOptionsSync?(): LaunchOptions;
  getStorageSync?(key: string): unknown;
  getUpdateManager?(): Updates;
  getNetworkType?: AsyncCall<object, NetworkReport>;
  onNetworkStatusChange?(listener: (report: NetworkReport) => void): void;
  offNetworkStatusChange?(listener: (report: NetworkReport) => void): void;
  showModal?: AsyncCall<ModalOptions, { readonly confirm?: boolean }>;
  onShow?(listener: (options: LaunchOptions) => void): void;
  exitMiniProgram?(options?: object): void;
  restartMiniProgram?(options: object): void;
  restartMiniProgramSync?(): void;
  vibrateShort?(options: { readonly type?: string }): void;
  setClipboardData?: AsyncCall<{ readonly data: string }, unknown>;
  getClipboardData?: AsyncCall<object, { readonly data: string }>;
  login?: AsyncCall<object, { readonly code?: string; readonly errMsg?: string }>;
  createUserInfoButton?(options: OverlayOptions): OverlayButton;
  createGameClubButton?(options: OverlayOptions): OverlayButton;
  getGameClubData?: AsyncCall<{ readonly dataTypeList: readonly unknown[] }, EncryptedData>;
  showShareMenu?(options: { readonly menus?: readonly string[]; readonly showShareItems?: readonly string[] }): void;
  onShareAppMessage?(createOptions: () => ShareOptions): void;
  shareAppMessage?: AsyncCall<SharedContent, unknown>;
  openCustomerServiceConversation?(options: Readonly<Record<string, unknown>>): void;
  downloadFile?: AsyncCall<{ readonly url: string; readonly filePath?: string }, { readonly statusCode: number }>;
  getSetting?: AsyncCall<{ readonly withSubscriptions?: boolean }, Settings>;
  authorize?: AsyncCall<{ readonly scope: string }, unknown>;
  saveImageToPhotosAlbum?: AsyncCall<{ readonly filePath: string }, unknown>;
  requestSubscribeMessage?: AsyncCall<{ readonly tmplIds: readonly string[] }, Readonly<Record<string, string>>>;
  requestMidasPayment?: AsyncCall<MidasPayment, unknown>;
  getGameRecorderManager?(): Recorder;
  addShortcut?: AsyncCall<object, unknown>;
  saveAppToDesktop?: AsyncCall<object, unknown>;
  addColorSign?: AsyncCall<object, unknown>;
  subscribeAppMsg?: AsyncCall<{ readonly subscribe: boolean }, unknown>;
  checkScene?: AsyncCall<{ readonly scene: string }, { readonly isExist: boolean }>;
  navigateToScene?: AsyncCall<{ readonly scene: string }, unknown>;
  createVideo?(options: VideoOptions): OverlayVideo;
  navigateToMiniProgram?: AsyncCall<Visit, unknown>;
}

/** Codes with which WeChat refuses a call that the studio has not declared, or refuses all calls for private data. */
const PRIVACY_CODES: readonly unknown[] = [112, 1025, 1026];

/** Logs what the studio must do if WeChat has refused a call because of the privacy guide in its console. */
export function explainPrivacyError({ errMsg = '', errno }: Pick<RuntimeError, 'errMsg' | 'errno'>): void {
  if (!PRIVACY_CODES.includes(errno) && !/privacy agreement/.test(errMsg)) return;
  Logger.error(`WeChat needs a privacy guide that declares this call. PUBLISHING.md lists what to declare. ${errMsg}`);
}

/**
 * Calls a function of the runtime that uses callbacks, and returns a promise. Rejects if the runtime lacks this
 * function.
 */
export function callRuntime<Options extends object, Answer>(
  call: AsyncCall<Options, Answer> | undefined,
  options: Options,
): Promise<Answer> {
  return new Promise((success, reject) => {
    const fail = (reason: RuntimeError | string, errCode?: number) => {
      const error = typeof reason === 'string' ? { errMsg: reason, errCode } : reason;
      explainPrivacyError(error);
      reject(Object.assign(PromiseError.errorWith(error.errMsg ?? ''), error));
    };
    if (!call) {
      fail('The runtime does not have this call.');
      return;
    }
    const answer: unknown = call({ ...options, success, fail });
    // Some runtimes return a promise instead of using the callbacks.
    if (answer instanceof Promise) answer.then(success, fail);
  });
}
