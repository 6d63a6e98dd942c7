import type { VideoHost } from './ads/VideoAd';
import type { Callbacks } from './MiniGame';

type AsyncCall<Options, Answer> = (options: Options & Callbacks<Answer>) => void;

export interface HuaweiPlayer {
  readonly playerId?: string;
  readonly displayName?: string;
  readonly playerLevel?: string | number;
  readonly imageUri?: string;
  readonly hiResImageUri?: string;
  /** Secret. Proves who the player is. */
  readonly gameAuthSign?: string;
  readonly ts?: string | number;
}

export interface TokenAnswer {
  /** `token` is secret. It proves who the player is. */
  readonly data?: { readonly token?: string };
  readonly errMsg?: string;
  readonly errCode?: number;
}

/**
 * Data for a payment, with the signature of the game server. vivo uses only `orderInfo` and `cancel`, OPPO uses the
 * other fields.
 */
export interface QuickPayment {
  readonly orderInfo?: string;
  readonly appId?: string;
  readonly orderNo?: string;
  readonly token?: string;
  readonly timestamp?: string;
  readonly paySign?: string;
  /** Called by vivo when the player cancels the payment. */
  readonly cancel?: () => void;
}

/** A purchase at Huawei as JSON, and Huawei's signature of this text. */
export interface Purchase {
  readonly inAppPurchaseData: string;
  readonly inAppDataSignature: string;
}

export interface OwnedPurchases {
  readonly itemList?: readonly Purchase[];
  /** Needed to request the next part of the list. Missing in the last part. */
  readonly continuationToken?: string;
}

/** Calls of the quick-game runtimes: Huawei, vivo and OPPO. */
export interface QuickGame extends VideoHost {
  login?: AsyncCall<object, TokenAnswer>;
  gameLoginWithReal?: AsyncCall<{ readonly forceLogin: number; readonly appid: string }, HuaweiPlayer>;
  onUpdateReady?(listener: (state: number) => void): void;
  applyUpdate?(): void;
  vibrateShort?(): void;
  vibrateLong?(): void;
  setClipboardData?: AsyncCall<{ readonly data?: string; readonly text?: string }, unknown>;
  exitApplication?(options?: object): void;
  getLaunchOptionsSync?(): Readonly<Record<string, string>>;
  hasShortcutInstalled?: AsyncCall<object, boolean>;
  installShortcut?: AsyncCall<object, unknown>;
  getSystemInfoSync?(): { readonly platformVersionCode?: string | number };
  pay?: AsyncCall<QuickPayment, unknown>;
  isEnvReady?: AsyncCall<{ readonly isEnvReadyReq: object }, unknown>;
  createPurchaseIntent?: AsyncCall<
    { readonly purchaseIntentReq: { readonly productId: string; readonly developerPayload: string } },
    Purchase
  >;
  consumeOwnedPurchase?: AsyncCall<{ readonly consumeOwnedPurchaseReq: { readonly purchaseToken: string } }, unknown>;
  obtainOwnedPurchases?: AsyncCall<
    { readonly ownedPurchasesReq: { readonly continuationToken: string } },
    OwnedPurchases
  >;
}
