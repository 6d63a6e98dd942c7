/**
 * The state that the room "SingleRoom" keeps for its player, as plain copies: each change arrives as a new copy, so
 * whoever watches a field compares it with the copy before. The field names are the server's.
 */
export interface SingleRoomState {
  readonly player?: SingleRoomPlayer;
  readonly activityList?: readonly GameActivityConfig[];
  readonly gameVersionConfig?: GameVersionConfig;
  readonly noticeList?: readonly GameNoticeConfig[];
  readonly gameEexcelConfig?: GameExcelConfig;
}

export interface SingleRoomPlayer {
  readonly userInfo?: AccountRecord;
  /** Digest of the server's copy of the save. */
  readonly userDataSnapshotMd5?: string;
  readonly payTagData?: PayTagRecord;
  readonly storeCardList?: readonly StoreCardRecord[];
  readonly rankSettleRecordList?: readonly GameRankSettleRecord[];
}

export interface AccountRecord {
  readonly uid: string;
  /** A credential: never logged or shown. */
  readonly token: string;
  readonly avatar?: string;
  readonly nickname?: string;
  /** This login created the account. */
  readonly isNew?: boolean;
  readonly openId?: string;
  readonly unionId?: string;
  /** A JSON object; each field becomes the user property "first_<field>". */
  readonly channelData?: string;
  /** Who invited the player. */
  readonly inviteId?: string;
}

export interface PayTagRecord {
  readonly tag?: number;
  readonly rechargeAmount?: number;
}

/** Times in seconds of the game clock. */
export interface StoreCardRecord {
  /** An `EnStoreCardType`. */
  readonly cardType: number;
  readonly startTime: number;
  readonly endTime: number;
  readonly claimDates: readonly number[];
}

/** One live event; times in seconds of the game clock. */
export interface GameActivityConfig {
  readonly activityId: string;
  readonly type: number;
  readonly startTime: number;
  readonly endTime: number;
  readonly startShowTime: number;
  readonly endShowTime: number;
  readonly activityName?: string;
  readonly activityDesc?: string;
  readonly activityParam?: string;
}

export interface GameVersionConfig {
  readonly enableIap?: boolean;
  readonly enableFirstBuyPowerFree?: boolean;
  readonly enableRoomPuzzle?: boolean;
  /** Rewards may hang on the videos of a runtime without an advertiser. */
  readonly enablePlayVideos?: boolean;
}

export interface GameNoticeConfig {
  readonly id: string;
  readonly title?: string;
  readonly content?: string;
  readonly rewards?: string;
  readonly style?: number;
  readonly state?: number;
  readonly noticeType?: number;
  readonly bgImg?: string;
}

/** Digest of the server's config tables. */
export interface GameExcelConfig {
  readonly configDataSnapshotMd5?: string;
}

/** A rank reward of an ended event round that still waits. */
export interface GameRankSettleRecord {
  readonly activityType: number;
  readonly rankType: number;
  readonly rank: number;
  /** Sent back when the reward is claimed. */
  readonly sRecordId: string;
  readonly propsId: string;
  readonly score: number;
  readonly activityParam?: string;
}
