import type { LaunchOptions } from '#platform/LaunchOptions';
import type { VideoHost } from '../ads/VideoAd';
import type { PublisherPayments } from './PublisherPayments';

export interface PublisherPlayer {
  readonly userId?: string;
  /** Secret. Proves who the player is. */
  readonly userToken?: string;
  readonly nickName?: string;
  readonly avatarUrl?: string;
}

/** The calls of the publisher's library that this game uses. All are optional, because a build can lack the library. */
export interface Publisher extends VideoHost, PublisherPayments {
  init?(options: {
    readonly gameId: string;
    readonly gameVersion: string;
    readonly logLevel: 'debug' | 'error';
    readonly orderWatchPaid: boolean;
  }): void;
  getLaunchOptionsSync?(): Pick<LaunchOptions, 'query'>;
  login?(options: { readonly autoRefresh: boolean }): Promise<PublisherPlayer>;
  getUserInfo?(options: { readonly silent: boolean }): Promise<PublisherPlayer>;
}

/** The publisher's library. Set before the game starts. */
export const publishing: { sdk: Publisher } = { sdk: {} };
