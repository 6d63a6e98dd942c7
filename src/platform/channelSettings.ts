/** Settings for the services of a channel. All are empty here, because some are secret. Builds can add their values. */
export interface ChannelSettings {
  /** App id at the runtime or at the login service of the channel. */
  appId: string;
  /** Secret key of the game at the same service as `appId`. */
  appKey: string;
  /** Address through which another app on an iPhone returns to the game. */
  universalLink: string;
  /** Server of the main analytics. */
  analyticsUrl: string;
  analyticsAppId: string;
  gravityAppId: string;
  /** Secret key of the game at the analytics service Gravity. */
  gravityKey: string;
  adAppId: string;
  publisherGameId: string;
  /** Id of the ad unit for rewarded videos at the ad network. */
  adUnitId: string;
  adTestUnitId: string;
  /** Ids of ad spaces, by the number of the `RewardAdSpot`. */
  adSpaceIds: Readonly<Record<string, number>>;
  /** Public key for payments on Huawei. */
  payPublicKey: string;
  /** Id for offers that WeChat itself shows. */
  payOfferId: string;
  /** QQ number of the support. */
  contactNumber: string;
  /** App id of another game that sends players to this one. */
  otherGameAppId: string;
  /** App id of the mini game in which a partner shows the short drama. */
  dramaAppId: string;
  /** Id of the short drama at the partner. */
  dramaPlayId: string;
  /** Id of the game's offer for the short drama at the partner. */
  dramaPromotionId: string;
  /** Secret key that signs the links to the short drama. */
  dramaKey: string;
  playerGroupUrl: string;
  /**
   * Ids of the reminders that the runtime can send to players who are away. The keys are the kinds of reminders, such
   * as "powerRemind".
   */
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
  dramaPlayId: '',
  dramaPromotionId: '',
  dramaKey: '',
  playerGroupUrl: '',
  reminderTemplates: {},
};
