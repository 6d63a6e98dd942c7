import type { EventValue } from '#platform/analytics/AnalyticsSDKAgent';

export type Properties = Readonly<Record<string, EventValue>>;

interface AutoTrack {
  readonly appLaunch: boolean;
  readonly appShow: boolean;
  readonly appHide: boolean;
}

/** These both services see for themselves. */
export const AUTO_TRACK: AutoTrack = { appLaunch: true, appShow: true, appHide: true };

/** The main analytics, as a mini game uses them. */
export interface ThinkingData {
  init(options: { readonly appId: string; readonly serverUrl: string; readonly autoTrack: AutoTrack }): void;
  login(uid: string): void;
  setSuperProperties(properties: Properties): void;
  userSetOnce(change: { readonly properties: Properties }): void;
  userSet(change: { readonly properties: Properties }): void;
  track(event: { readonly eventName: string; readonly properties: Properties }): void;
}

export interface GravityOptions {
  /** A credential. */
  readonly accessToken: string;
  readonly clientId: string;
  readonly autoTrack: AutoTrack;
  readonly name: string;
  readonly enableLog: boolean;
  readonly debugMode: 'debug' | 'none';
}

/** The advertisement that has brought a player. */
export interface GravityUser {
  readonly aid?: string;
  readonly advertiser_id?: string;
  readonly click_company?: string;
  readonly channel?: string;
  readonly bytedance_v2?: { readonly project_id?: string; readonly promotion_id?: string };
}

/** Knows which advertisements bring players. */
export interface Gravity {
  init(): unknown;
  register(player: Readonly<Record<string, string | number>>): Promise<unknown>;
  registerEvent(): void;
  loginEvent(): void;
  queryUser(): Promise<{ readonly data?: { readonly user_list?: readonly GravityUser[] } }>;
  setSuperProperties(properties: Properties): void;
  payEvent(fen: number, currency: string, orderId: string, reason: string, method: string): void;
  track(name: string, properties: Properties): void;
}

/** Libraries of these services that a build brings along; filled before the game starts. A missing one stays off. */
export const analyticsServices: {
  thinkingData?: ThinkingData;
  openGravity?: (options: GravityOptions) => Gravity;
} = {};
