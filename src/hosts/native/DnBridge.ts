/** The services of the DN store, as far as this game uses them. An older one lacks some. */
export interface DnBridge {
  readonly Ad?: {
    /** Places are named by the `RewardAdSpot`. */
    openAd?(place: string, done: (watched: boolean) => void): void;
    isAdReady?(place: string): boolean;
  };
  readonly Pay?: {
    /** The first value stays off. */
    orderPay6?(flag: false, order: object, done: (status: number) => void): void;
    setInventoryCallBack?(hear: (status: number, payId: string, extra: string, orderId: string) => void): void;
    isSupportExit?(): boolean;
    openExitGame?(): void;
  };
  /** Counts events. */
  readonly Tj?: {
    tJCustomEvent?(name: string): void;
    tJCustomEventHashMap?(name: string, json: string): void;
    startLevel?(level: string): void;
    finishLevel?(level: string, score: string): void;
    tJPayOnAccount?(orderId: string): void;
  };
  readonly Social?: {
    getLoginType?(): number;
    login?(type: number, done: (success: boolean) => void): void;
    getUserInfo?(type: number, done: (success: boolean, json: string) => void): void;
  };
  readonly Core?: {
    getConfigValue?(key: string): string;
    openPrivacyPolicy?(): void;
    openUserAgreement?(): void;
  };
}
