/**
 * What the services of a channel are set up with. Some of it is secret, so nothing stands here: each build brings its
 * own values, and a service that lacks them stays off.
 */
export interface ChannelSettings {
  /** Of the runtime or the channel's login. */
  appId: string;
  /** A credential. */
  appKey: string;
  /** The address at which a phone hands the answer of another app back. */
  universalLink: string;
  /** Where analytics events go, and whose they are there; without them they only go to the log. */
  analyticsUrl: string;
  analyticsAppId: string;
  gravityAppId: string;
  /** A credential. */
  gravityKey: string;
  adAppId: string;
  /** Of the game at its publisher. */
  publisherGameId: string;
  /** The rewarded video's place at the ad network, and the one to try it with. */
  adUnitId: string;
  adTestUnitId: string;
  /** By the number of the `RewardAdSpot`; that of `AdGiftBox` also stands for those without one. */
  adSpaceIds: Readonly<Record<string, number>>;
  /** Proves that the channel has signed a purchase. */
  payPublicKey: string;
  /** Of the offers that the runtime itself sells. */
  payOfferId: string;
  /** Where players reach somebody in a chat. */
  contactNumber: string;
  /** Apps that send players here: the other merge game, and the one with short dramas. */
  otherGameAppId: string;
  dramaAppId: string;
  /** Invites to the group of the game's players. */
  playerGroupUrl: string;
  /** The runtime's templates of messages to players who are away, by what they remind of: "powerRemind", ... */
  reminderTemplates: Readonly<Record<string, string>>;
}

export const channelSettings: ChannelSettings = {
  appId: '',
  appKey: '',
  universalLink: '',
  analyticsUrl: '',
  analyticsAppId: '',
  gravityAppId: '',
  gravityKey: '',
  adAppId: '',
  publisherGameId: '',
  adUnitId: '',
  adTestUnitId: '',
  adSpaceIds: {},
  payPublicKey: '',
  payOfferId: '',
  contactNumber: '',
  otherGameAppId: '',
  dramaAppId: '',
  playerGroupUrl: '',
  reminderTemplates: {},
};
