import type { RewardItem } from '#schema/pb';
import type { Goods } from '../gifts/goods';
import { type LeagueRecord, noLeague } from '../league/LeagueRecord';
import type { MatchRun } from '../matches/MatchRun';
import type { Credit } from '../orders/credit';
import type { RaffleRun } from '../raffle/RaffleRun';
import type { RankRun } from '../rank/RankRun';
import { noRuntime, type RuntimeRecord } from '../runtimes/RuntimeRecord';
import type { SaveParts } from '../save/saveParts';
import { noSocial, type SocialRecord } from '../social/SocialRecord';

/** A change that the server made to a save; undone when the player's next save turns out not to know it. */
export interface Grant {
  readonly version: number;
  /** What it pays for, if that can be had only once. Claimed for good once the player's save holds the grant. */
  readonly claim?: string | undefined;
  /** The parts as they were before. */
  readonly before: SaveParts;
  /** The grant of before, when the player has not saved since. */
  readonly earlier?: Grant | undefined;
}

export interface StoredSave {
  readonly version: number;
  /** The client's digest of its whole save. */
  readonly sign: string;
  /** Which one sent it. */
  readonly device?: string;
  readonly parts: SaveParts;
  readonly grant?: Grant | undefined;
  /** Its version when the player last had something for good: a copy from before must not take its place. */
  readonly settled?: number | undefined;
  /** When it came, and when the one before it came: what is new in it was played since then. Seconds. */
  readonly time?: number;
  readonly since?: number | undefined;
}

export interface StoreCard {
  readonly cardType: number;
  readonly startTime: number;
  readonly endTime: number;
  readonly claimDates: readonly number[];
}

/** A reward of an ended ranking that waits to be claimed. */
export interface RankSettlement {
  readonly activityType: number;
  readonly rankType: number;
  readonly rank: number;
  readonly sRecordId: string;
  readonly propsId: string;
  readonly score: number;
  /** What the event itself has to say of it. */
  readonly activityParam?: string;
  /** The first login at which the game was told of it. Seconds. */
  readonly offeredSince?: number;
}

/** A returned one was paid for nothing: its price has become credit. */
export type OrderState = 'open' | 'paid' | 'finished' | 'returned';

export interface Order {
  readonly orderId: string;
  readonly pointType: number;
  readonly pid: string;
  /** In fen. */
  readonly amount: number;
  /** Settled when the order is made: tables may change before it is paid. */
  readonly rewards: readonly RewardItem[];
  readonly state: OrderState;
  /** When it was made, in seconds. */
  readonly time?: number;
}

/** What a player has paid so far, in fen, and the row of "payTags" that follows from it. */
export interface PayTag {
  readonly tag: number;
  readonly rechargeAmount: number;
}

export interface Ban {
  readonly code: number;
  readonly text: string;
}

/**
 * The luck of the last draw of a kind. A player who hides the answer to a draw has it taken back, and then draws with
 * the same luck.
 */
export interface CardLuck {
  /** A row of "cardBoxs", or "wish". */
  readonly kind: string;
  readonly claim: string;
  /** From 0 to 1, one for each decision. */
  readonly rolls: readonly number[];
}

/** Something that a player has given away by a link, or got by one. */
export interface Gift {
  /** As it stands in the link. */
  readonly recordId: string;
  /** Seconds. */
  readonly time: number;
  readonly claim: string;
  /** Of a gift: who has it now. Of something received: who gave it. */
  readonly takenBy?: string;
  /** The claim of the newer gift that has its place. */
  readonly leftFor?: string;
}

/** A card that went from one player to another. */
export interface CardGift extends Gift {
  readonly cardId: string;
}

/** A piece of the jigsaw. */
export interface JigsawGift extends Gift {
  readonly point: number;
}

/** What features keep of a player beside the save. A new record comes with its first value in `noRecords`. */
export interface AccountRecords {
  readonly payTag: PayTag;
  readonly storeCards: readonly StoreCard[];
  readonly ranks: readonly RankRun[];
  readonly league: LeagueRecord;
  readonly matches: readonly MatchRun[];
  readonly raffles: readonly RaffleRun[];
  readonly settlements: readonly RankSettlement[];
  readonly orders: readonly Order[];
  readonly credit: Credit;
  readonly cardLuck: readonly CardLuck[];
  readonly cardGifts: readonly CardGift[];
  readonly cardsTaken: readonly CardGift[];
  readonly jigsawGifts: readonly JigsawGift[];
  readonly jigsawsTaken: readonly JigsawGift[];
  /** Given by support, until the player's save knows of it. */
  readonly goods: readonly Goods[];
  readonly social: SocialRecord;
  readonly runtime: RuntimeRecord;
  /** Digests of the receipts that have paid an order, where receipts name none. */
  readonly receipts: readonly string[];
  /** How many lines of the ledger are his. */
  readonly gainsLogged: number;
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
  cardLuck: [],
  cardGifts: [],
  cardsTaken: [],
  jigsawGifts: [],
  jigsawsTaken: [],
  goods: [],
  social: noSocial,
  runtime: noRuntime,
  receipts: [],
  gainsLogged: 0,
};

/** All that the server keeps of a player. Never changed in place: a request makes a new one or leaves no trace. */
export interface Account extends AccountRecords {
  readonly uid: string;
  /** A credential. Signs are checked with it, so it stays the same for the life of the account. */
  readonly token: string;
  /** Digest of the channel's own id of the player; empty for a guest. */
  readonly channelKey: string;
  /** Seconds. */
  readonly created: number;
  readonly lastSeen: number;
  readonly ban?: Ban | undefined;
  /** What was paid out and arrived. */
  readonly claimed: readonly string[];
  readonly save: StoredSave;
}
