import type { RewardItem } from '#schema/pb';
import { type LeagueRecord, noLeague } from '../league/LeagueRecord';
import type { MatchRun } from '../matches/MatchRun';
import type { RaffleRun } from '../raffle/RaffleRun';
import type { RankRun } from '../rank/RankRun';
import { noRuntime, type RuntimeRecord } from '../runtimes/RuntimeRecord';
import type { SaveParts } from '../save/saveParts';
import { noSocial, type SocialRecord } from '../social/SocialRecord';

export interface StoredSave {
  readonly version: number;
  /**
   * `nowSign` of the last upload. Empty if the server has changed the save since and the game must load it before the
   * next upload.
   */
  readonly sign: string;
  readonly parts: SaveParts;
  /** Unix time in seconds of the last upload, or of the account's creation. */
  readonly time?: number;
  /** Value of `time` before the last upload. */
  readonly since?: number | undefined;
}

export interface StoreCard {
  readonly cardType: number;
  readonly startTime: number;
  readonly endTime: number;
  readonly claimDates: readonly number[];
}

/** A result of an ended ranking, usually with a reward to claim. */
export interface RankSettlement {
  readonly activityType: number;
  readonly rankType: number;
  readonly rank: number;
  readonly sRecordId: string;
  readonly propsId: string;
  readonly score: number;
  /** Id of the honour that the player has won, such as "1_0". undefined for other results. */
  readonly activityParam?: string;
  /** Unix time in seconds at which the server began to offer the reward to the player. */
  readonly offeredSince?: number;
}

/**
 * "returned": the price was refunded, because the player owned the goods already, or because the goods could not be
 * delivered.
 */
export type OrderState = 'open' | 'paid' | 'finished' | 'returned';

export interface Order {
  readonly orderId: string;
  readonly pointType: number;
  readonly pid: string;
  /** Price in fen, a hundredth of a yuan. */
  readonly amount: number;
  /** Stored with the purchase, because the tables may change before the payment. */
  readonly rewards: readonly RewardItem[];
  readonly state: OrderState;
  /** Unix time in seconds at which the player started the purchase. */
  readonly time: number;
  /** True if the player has no payment service, so that only play money can pay the order. */
  readonly isForPlayMoney?: boolean;
}

/**
 * `rechargeAmount` is the sum of the player's payments in fen. `tag` is the id of the matching row in the table
 * `payTags`.
 */
export interface PayTag {
  readonly tag: number;
  readonly rechargeAmount: number;
}

export interface Ban {
  readonly code: number;
  readonly text: string;
}

/** Something that a player has given away or received through a link. */
export interface Gift {
  /** Id of the gift in the link. */
  readonly recordId: string;
  /** Unix time in seconds at which the player gave or received the gift. */
  readonly time: number;
  /** In the giver's list: uid of the player who took the gift. In the receiver's list: uid of the giver. */
  readonly takenBy?: string;
}

export interface CardGift extends Gift {
  readonly cardId: string;
}

/** A jigsaw piece that one player gives to another. `point` is the number of the piece. */
export interface JigsawGift extends Gift {
  readonly point: number;
}

/** Data that features store for a player outside the save. Add the initial value of a new field to `noRecords`. */
export interface AccountRecords {
  readonly payTag: PayTag;
  readonly storeCards: readonly StoreCard[];
  /** Scores in the rankings of live events. */
  readonly ranks: readonly RankRun[];
  readonly league: LeagueRecord;
  readonly matches: readonly MatchRun[];
  readonly raffles: readonly RaffleRun[];
  readonly settlements: readonly RankSettlement[];
  readonly orders: readonly Order[];
  /** Money that the player has paid to WeChat and not spent yet. */
  readonly credit: { readonly fen: number };
  /** Goods for which the server has asked the player to pay on WeChat. They are sold unchanged when the money arrives. */
  readonly offers: readonly Order[];
  readonly cardGifts: readonly CardGift[];
  /** Cards that the player has received from friends. */
  readonly cardsTaken: readonly CardGift[];
  readonly jigsawGifts: readonly JigsawGift[];
  /** Jigsaw pieces that the player has received from friends. */
  readonly jigsawsTaken: readonly JigsawGift[];
  readonly social: SocialRecord;
  readonly runtime: RuntimeRecord;
  /** Hashes of used payment receipts. The same receipt cannot pay again. */
  readonly receipts: readonly string[];
  /** Number of lines in the player's ledger file. */
  readonly gainsLogged: number;
  /** Earlier tokens of the account. They stay valid, because the game may not have received a newer one. */
  readonly oldTokens: readonly string[];
}

export const noRecords: AccountRecords = {
  payTag: { tag: 1290008, rechargeAmount: 0 },
  storeCards: [],
  ranks: [],
  league: noLeague,
  matches: [],
  raffles: [],
  settlements: [],
  orders: [],
  credit: { fen: 0 },
  offers: [],
  cardGifts: [],
  cardsTaken: [],
  jigsawGifts: [],
  jigsawsTaken: [],
  social: noSocial,
  runtime: noRuntime,
  receipts: [],
  gainsLogged: 0,
  oldTokens: [],
};

/** All tokens with which the player can sign requests and tickets. */
export const tokensOf = ({ token, oldTokens }: Account): readonly string[] => [token, ...oldTokens];

/** Data that the server stores for a player. Immutable: a request creates a new object. */
export interface Account extends AccountRecords {
  readonly uid: string;
  /** Secret with which requests are signed. Only tests change it (`answerStrictly`). */
  readonly token: string;
  /** Hash of the player's id in the channel. Empty for a guest. */
  readonly channelKey: string;
  /** Unix time in seconds. */
  readonly created: number;
  readonly lastSeen: number;
  readonly ban?: Ban | undefined;
  /** Unix time in seconds at which the player has deleted the account. undefined if the player still has the game. */
  readonly deletionTime?: number | undefined;
  /** Keys of granted rewards. Each can be claimed only once. */
  readonly claimed: readonly string[];
  readonly save: StoredSave;
}
