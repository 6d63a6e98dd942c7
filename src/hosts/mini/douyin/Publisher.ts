import type { LaunchOptions } from '#platform/LaunchOptions';
import type { VideoHost } from '../ads/VideoAd';
import type { PublisherTill } from './PublisherTill';

/** Who plays, as the publisher knows him. */
export interface PublisherPlayer {
  readonly userId?: string;
  /** A credential. */
  readonly userToken?: string;
  readonly nickName?: string;
  readonly avatarUrl?: string;
}

/** What the publisher's services offer, as far as this game uses it. Some versions lack some of it. */
export interface Publisher extends VideoHost, PublisherTill {
  init?(options: {
    readonly gameId: string;
    readonly gameVersion: string;
    readonly logLevel: 'debug' | 'error';
    readonly orderWatchPaid: boolean;
  }): void;
  getLaunchOptionsSync?(): Pick<LaunchOptions, 'query'>;
  /** `autoRefresh` asks the player for name and picture at once. */
  login?(options: { readonly autoRefresh: boolean }): Promise<PublisherPlayer>;
  getUserInfo?(options: { readonly silent: boolean }): Promise<PublisherPlayer>;
}

/** Filled before the game starts, like `runtime`. */
export const publishing: { sdk: Publisher } = { sdk: {} };
