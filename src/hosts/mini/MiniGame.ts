import { PromiseError } from '#framework/PromiseError';
import type { LaunchOptions } from '#platform/LaunchOptions';
import type { EncryptedData } from '#platform/PlatformBase';
import type { VideoHost } from './ads/VideoAd';

/* What mini-game runtimes offer, as far as this game uses it. Older ones lack some of it, so everything may be missing. */

/** Most calls answer so. */
export interface Asked<Answer> {
  readonly success?: (answer: Answer) => void;
  /** Phone makers tell a text and a number. */
  readonly fail?: (error: RuntimeError | string, errCode?: number) => void;
}

export interface RuntimeError {
  readonly errMsg?: string;
  readonly errCode?: number;
  readonly errNo?: number;
}

type Ask<Options, Answer> = (options: Options & Asked<Answer>) => void;

export interface ScreenRect {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

/** A button that the runtime itself lays over the game. */
export interface OverlayButton {
  readonly style: Partial<ScreenRect>;
  show?(): void;
  hide?(): void;
  destroy(): void;
  onTap?(hear: (answer: Readonly<Record<string, unknown>>) => void): void;
}

/** A film that the runtime itself lays over the game. */
export interface OverlayFilm {
  onEnded?(hear: () => void): void;
  onError?(hear: (error: RuntimeError) => void): void;
  destroy(): void;
}

interface FilmOptions {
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

export interface ShareCard {
  readonly title: string;
  readonly imageUrl: string;
  readonly query: string;
}

export interface Recorder {
  onStart(hear: () => void): void;
  onStop(hear: (answer: { readonly videoPath: string }) => void): void;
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

/** Loads newer packages of the game. */
export interface Updates {
  onCheckForUpdate?(hear: (result: { readonly hasUpdate: boolean }) => void): void;
  onUpdateReady?(hear: () => void): void;
  onUpdateFailed?(hear: () => void): void;
  /** Restarts the game. */
  applyUpdate(): void;
}

/** "wifi", "4g", "none"... */
export interface NetworkReport {
  readonly networkType: string;
}

interface ModalOptions {
  readonly title: string;
  readonly content: string;
  readonly showCancel: boolean;
  readonly confirmText: string;
}

/** Takes money, or the credit that was bought for it, and shows its own sheet for that. */
export interface MidasPayment {
  readonly mode: 'game';
  /** 1 is for trying it out. */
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
  /** "ios", "android", "mac", "devtools"... */
  readonly platform?: string;
}

export interface MiniGame extends VideoHost {
  /** Where the game may keep files. */
  readonly env?: { readonly USER_DATA_PATH?: string };
  getSystemInfoSync?(): SystemInfo;
  getLaunchOptionsSync?(): LaunchOptions;
  getStorageSync?(key: string): unknown;
  getUpdateManager?(): Updates;
  getNetworkType?: Ask<object, NetworkReport>;
  onNetworkStatusChange?(hear: (report: NetworkReport) => void): void;
  offNetworkStatusChange?(hear: (report: NetworkReport) => void): void;
  showModal?: Ask<ModalOptions, { readonly confirm?: boolean }>;
  onShow?(hear: (options: LaunchOptions) => void): void;
  exitMiniProgram?(options?: object): void;
  restartMiniProgram?(options: object): void;
  restartMiniProgramSync?(): void;
  vibrateShort?(options: { readonly type?: string }): void;
  setClipboardData?: Ask<{ readonly data: string }, unknown>;
  getClipboardData?: Ask<object, { readonly data: string }>;
  login?: Ask<object, { readonly code?: string; readonly errMsg?: string }>;
  createUserInfoButton?(options: OverlayOptions): OverlayButton;
  createGameClubButton?(options: OverlayOptions): OverlayButton;
  getGameClubData?: Ask<{ readonly dataTypeList: readonly unknown[] }, EncryptedData>;
  showShareMenu?(options: { readonly menus?: readonly string[]; readonly showShareItems?: readonly string[] }): void;
  onShareAppMessage?(card: () => ShareCard): void;
  shareAppMessage?: Ask<Partial<ShareCard> & { readonly channel?: string; readonly extra?: object }, unknown>;
  openCustomerServiceConversation?(options: Readonly<Record<string, unknown>>): void;
  downloadFile?: Ask<{ readonly url: string; readonly filePath?: string }, { readonly statusCode: number }>;
  getSetting?: Ask<{ readonly withSubscriptions?: boolean }, Settings>;
  authorize?: Ask<{ readonly scope: string }, unknown>;
  saveImageToPhotosAlbum?: Ask<{ readonly filePath: string }, unknown>;
  requestSubscribeMessage?: Ask<{ readonly tmplIds: readonly string[] }, Readonly<Record<string, string>>>;
  requestMidasPayment?: Ask<MidasPayment, unknown>;
  getGameRecorderManager?(): Recorder;
  addShortcut?: Ask<object, unknown>;
  saveAppToDesktop?: Ask<object, unknown>;
  addColorSign?: Ask<object, unknown>;
  subscribeAppMsg?: Ask<{ readonly subscribe: boolean }, unknown>;
  checkScene?: Ask<{ readonly scene: string }, { readonly isExist: boolean }>;
  navigateToScene?: Ask<{ readonly scene: string }, unknown>;
  createVideo?(options: FilmOptions): OverlayFilm;
  navigateToMiniProgram?: Ask<Visit, unknown>;
}

/** The call as a promise; one that the runtime does not know rejects, too. */
export function ask<Options extends object, Answer>(
  call: Ask<Options, Answer> | undefined,
  options: Options,
): Promise<Answer> {
  return new Promise((success, reject) => {
    const fail = (reason: RuntimeError | string, errCode?: number) => {
      const error = typeof reason === 'string' ? { errMsg: reason, errCode } : reason;
      reject(Object.assign(PromiseError.errorWith(error.errMsg ?? ''), error));
    };
    if (!call) {
      fail('This runtime does not know the call.');
      return;
    }
    const answer: unknown = call({ ...options, success, fail });
    // Some give a promise instead.
    if (answer instanceof Promise) answer.then(success, fail);
  });
}
