import type { VideoHost } from './ads/VideoAd';
import type { Asked } from './MiniGame';

type Ask<Options, Answer> = (options: Options & Asked<Answer>) => void;

/** Who plays on a phone of Huawei. */
export interface HuaweiPlayer {
  readonly playerId?: string;
  readonly displayName?: string;
  readonly playerLevel?: string | number;
  readonly imageUri?: string;
  readonly hiResImageUri?: string;
  /** A credential. */
  readonly gameAuthSign?: string;
  readonly ts?: string | number;
}

/** An order of the game server with its proof; one maker wants it as a text. */
export interface QuickPayment {
  readonly orderInfo?: string;
  readonly appId?: string;
  readonly orderNo?: string;
  readonly token?: string;
  readonly timestamp?: string;
  readonly paySign?: string;
  /** Called by vivo instead of `fail` when the player cancels. */
  readonly cancel?: () => void;
}

/** A purchase of one maker's service, as a text, and the proof that the maker wrote it. */
export interface Purchase {
  readonly inAppPurchaseData: string;
  readonly inAppDataSignature: string;
}

export interface OwnedPurchases {
  readonly itemList?: readonly unknown[];
  /** There are more. */
  readonly continuationToken?: string;
}

/** What the quick-game runtimes of phone makers offer, as far as this game uses it. */
export interface QuickGame extends VideoHost {
  /** The token is a credential. */
  login?: Ask<
    object,
    { readonly data?: { readonly token?: string }; readonly errMsg?: string; readonly errCode?: number }
  >;
  gameLoginWithReal?: Ask<{ readonly forceLogin: number; readonly appid: string }, HuaweiPlayer>;
  onUpdateReady?(hear: (state: number) => void): void;
  applyUpdate?(): void;
  vibrateShort?(): void;
  vibrateLong?(): void;
  setClipboardData?: Ask<{ readonly data?: string; readonly text?: string }, unknown>;
  exitApplication?(options?: object): void;
  getLaunchOptionsSync?(): Readonly<Record<string, string>>;
  hasShortcutInstalled?: Ask<object, boolean>;
  installShortcut?: Ask<object, unknown>;
  getSystemInfoSync?(): { readonly platformVersionCode?: string | number };
  pay?: Ask<QuickPayment, unknown>;
  isEnvReady?: Ask<{ readonly isEnvReadyReq: object }, unknown>;
  createPurchaseIntent?: Ask<
    { readonly purchaseIntentReq: { readonly productId: string; readonly developerPayload: string } },
    Purchase
  >;
  consumeOwnedPurchase?: Ask<{ readonly consumeOwnedPurchaseReq: { readonly purchaseToken: string } }, unknown>;
  obtainOwnedPurchases?: Ask<{ readonly ownedPurchasesReq: { readonly continuationToken: string } }, OwnedPurchases>;
}
