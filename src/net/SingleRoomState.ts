/**
 * Data that the server shares through the server room "SingleRoom", such as the account and the event calendar. After
 * each change, the game gets a new copy of all data. The field names must be the same as on the server.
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
  /** Digest of the server save. */
  readonly userDataSnapshotMd5?: string;
  readonly payTagData?: PayTagRecord;
  readonly storeCardList?: readonly StoreCardRecord[];
  readonly rankSettleRecordList?: readonly GameRankSettleRecord[];
}

export interface AccountRecord {
  readonly uid: string;
  /** Secret. Never log or show it. */
  readonly token: string;
  readonly avatar?: string;
  readonly nickname?: string;
  /** True if this login has created the account. */
  readonly isNew?: boolean;
  readonly openId?: string;
  readonly unionId?: string;
  /** A JSON object as text. Each of its fields is reported to the analytics as the user property "first_<field>". */
  readonly channelData?: string;
  /** User id of the player who has invited this one. */
  readonly inviteId?: string;
}

export interface PayTagRecord {
  readonly tag?: number;
  readonly rechargeAmount?: number;
}

/** A card with daily rewards or other rights for a limited time. Times are Unix times in seconds. */
export interface StoreCardRecord {
  /** An `EnStoreCardType`. */
  readonly cardType: number;
  readonly startTime: number;
  readonly endTime: number;
  readonly claimDates: readonly number[];
}

/** A live event. Times are Unix times in seconds. */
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

/** The player's result in an ended ranking, with its reward or title. */
export interface GameRankSettleRecord {
  readonly activityType: number;
  readonly rankType: number;
  readonly rank: number;
  /** Sent to the server when the reward is claimed. */
  readonly sRecordId: string;
  readonly propsId: string;
  readonly score: number;
  readonly activityParam?: string;
}
