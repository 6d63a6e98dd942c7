import type { EventValue } from '#platform/analytics/AnalyticsSDKAgent';

export type Properties = Readonly<Record<string, EventValue>>;

interface AutoTrack {
  readonly appLaunch: boolean;
  readonly appShow: boolean;
  readonly appHide: boolean;
}

/** Events that the libraries of both analytics services (ThinkingData and Gravity) record automatically. */
export const AUTO_TRACK: AutoTrack = { appLaunch: true, appShow: true, appHide: true };

/** The functions of ThinkingData, the main analytics service of mini games and quick games. */
export interface ThinkingData {
  init(options: { readonly appId: string; readonly serverUrl: string; readonly autoTrack: AutoTrack }): void;
  login(uid: string): void;
  setSuperProperties(properties: Properties): void;
  userSetOnce(change: { readonly properties: Properties }): void;
  userSet(change: { readonly properties: Properties }): void;
  track(event: { readonly eventName: string; readonly properties: Properties }): void;
}

export interface GravityOptions {
  /** Secret key of the game at the service. */
  readonly accessToken: string;
  readonly clientId: string;
  readonly autoTrack: AutoTrack;
  readonly name: string;
  readonly enableLog: boolean;
  readonly debugMode: 'debug' | 'none';
}

/** The advertisement that brought a player to the game. */
export interface GravityUser {
  readonly aid?: string;
  readonly advertiser_id?: string;
  readonly click_company?: string;
  readonly channel?: string;
  readonly bytedance_v2?: { readonly project_id?: string; readonly promotion_id?: string };
}

/** Analytics service that knows which advertisement brought a player to the game. */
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

/** Libraries of the analytics services. Set before the game starts. A service without a library stays off. */
export const analyticsServices: {
  thinkingData?: ThinkingData;
  openGravity?: (options: GravityOptions) => Gravity;
} = {};
