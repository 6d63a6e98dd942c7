/** The calls of the DN store's library that this game uses. All are optional, because older versions lack some. */
export interface DnBridge {
  readonly Ad?: {
    /** `place` is the name of a `RewardAdSpot`. */
    openAd?(place: string, done: (watched: boolean) => void): void;
    isAdReady?(place: string): boolean;
  };
  readonly Pay?: {
    orderPay6?(flag: false, order: object, done: (status: number) => void): void;
    setInventoryCallBack?(listener: (status: number, payId: string, extra: string, orderId: string) => void): void;
    isSupportExit?(): boolean;
    openExitGame?(): void;
  };
  /** Analytics of the store. */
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
