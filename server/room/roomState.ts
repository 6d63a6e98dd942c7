/*
 * Defines the Colyseus schemas of the room state and copies the data of an account and the world
 * into them. `fillState` builds the whole tree once and ends with the two refresh functions, which
 * can be called again later when the data has changed. Both write into objects that `fillState`
 * creates, so it has to run first. Lists are replaced as a whole, not edited row by row.
 */
import { ArraySchema, defineTypes, Schema } from '@colyseus/schema';
import type { Account, RankSettlement, StoreCard } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import { nameOf } from '../accounts/nameOf';
import type { LiveEvent, Notice, World } from '../World';

/** Part of the state that Colyseus sends to the client. The game reads the fields by these names. */
class UserInfo extends Schema {
  /**
   * `declare` adds only a type. A normal class field could be defined on the instance and hide the
   * accessors that `defineTypes` installs, and Colyseus would then miss assignments to it.
   */
  declare uid: string;
  declare token: string;
  declare avatar: string;
  declare nickname: string;
  declare isNew: boolean;
  declare openId: string;
  declare unionId: string;
  declare channelData: string;
  declare inviteId: string;
}
defineTypes(UserInfo, {
  uid: 'string',
  token: 'string',
  avatar: 'string',
  nickname: 'string',
  isNew: 'boolean',
  openId: 'string',
  unionId: 'string',
  channelData: 'string',
  inviteId: 'string',
});

class PayTagState extends Schema {
  declare tag: number;
  declare rechargeAmount: number;
}
defineTypes(PayTagState, { tag: 'number', rechargeAmount: 'number' });

class StoreCardState extends Schema {
  declare cardType: number;
  declare startTime: number;
  declare endTime: number;
  declare claimDates: ArraySchema<number>;
}
defineTypes(StoreCardState, { cardType: 'number', startTime: 'number', endTime: 'number', claimDates: ['number'] });

/**
 * Has no declared fields, because the code never reads or sets them one by one. `createState`
 * assigns them all at once.
 */
class RankSettlementState extends Schema {}
defineTypes(RankSettlementState, {
  activityType: 'number',
  rankType: 'number',
  rank: 'number',
  sRecordId: 'string',
  propsId: 'string',
  score: 'number',
  activityParam: 'string',
});

class PlayerState extends Schema {
  declare userInfo: UserInfo;
  declare userDataSnapshotMd5: string;
  declare payTagData: PayTagState;
  declare storeCardList: ArraySchema<StoreCardState>;
  declare rankSettleRecordList: ArraySchema<RankSettlementState>;
}
defineTypes(PlayerState, {
  userInfo: UserInfo,
  userDataSnapshotMd5: 'string',
  payTagData: PayTagState,
  storeCardList: [StoreCardState],
  rankSettleRecordList: [RankSettlementState],
});

class LiveEventState extends Schema {}
defineTypes(LiveEventState, {
  activityId: 'string',
  type: 'number',
  startTime: 'number',
  endTime: 'number',
  startShowTime: 'number',
  endShowTime: 'number',
  activityName: 'string',
  activityDesc: 'string',
  activityParam: 'string',
});

class VersionConfigState extends Schema {}
defineTypes(VersionConfigState, {
  enableIap: 'boolean',
  enableFirstBuyPowerFree: 'boolean',
  enableRoomPuzzle: 'boolean',
});

class NoticeState extends Schema {}
defineTypes(NoticeState, {
  id: 'string',
  title: 'string',
  content: 'string',
  rewards: 'string',
  style: 'number',
  state: 'number',
  noticeType: 'number',
  bgImg: 'string',
});

class ConfigState extends Schema {
  declare configDataSnapshotMd5: string;
}
defineTypes(ConfigState, { configDataSnapshotMd5: 'string' });

export class RoomState extends Schema {
  declare player: PlayerState;
  declare activityList: ArraySchema<LiveEventState>;
  declare gameVersionConfig: VersionConfigState;
  declare noticeList: ArraySchema<NoticeState>;
  declare gameEexcelConfig: ConfigState;
}
defineTypes(RoomState, {
  player: PlayerState,
  activityList: [LiveEventState],
  gameVersionConfig: VersionConfigState,
  noticeList: [NoticeState],
  gameEexcelConfig: ConfigState,
});

/** Creates a record without its empty fields. Colyseus does not send them, so the game must not need them. */
function createState<T extends Schema>(type: new () => T, fields: object): T {
  // For example, `{ tag: 0, rechargeAmount: 6 }` becomes `{ rechargeAmount: 6 }`.
  const filledFields: object = Object.fromEntries(Object.entries(fields).filter(([, value]) => !isEmpty(value)));
  return new type().assign(filledFields);
}
/**
 * `false` is not empty, so flags such as `isNew` are kept. Neither is a plain array without
 * elements, only an `ArraySchema`.
 */
const isEmpty = (value: unknown): boolean =>
  value === '' || value === 0 || (value instanceof ArraySchema && value.length === 0);
const list = <T extends Schema>(type: new () => T, rows: readonly object[]): ArraySchema<T> =>
  new ArraySchema(...rows.map((row) => createState(type, row)));

/** Fills the empty state of a new server room. */
export function fillState(state: RoomState, account: Account, world: World, isNew: boolean): void {
  const { uid, token, payTag } = account;
  // These are all empty, so `createState` drops them again and the player's record does not
  // contain them.
  const nothing = { avatar: '', openId: '', unionId: '', channelData: '', inviteId: '' };
  state.player = new PlayerState();
  state.player.userInfo = createState(UserInfo, { ...nothing, uid, token, nickname: nameOf(uid), isNew });
  state.player.payTagData = createState(PayTagState, payTag);
  // `VersionConfigState` has no field for `enableIosReview`, so it is taken out before the rest is
  // assigned.
  const { enableIosReview: _, ...versionConfig } = world.versionConfig;
  state.gameVersionConfig = createState(VersionConfigState, versionConfig);
  // Stays empty until `refreshWorld` sets the hash below.
  state.gameEexcelConfig = new ConfigState();
  // Without `shown`, the lists are compared with undefined, so both are built.
  refreshAccount(state, account);
  refreshWorld(state, world);
}

/**
 * Updates the token, the hash of the save, the special cards and the results of rankings in the state. `shown` is the account from
 * which the state was last updated.
 */
export function refreshAccount({ player }: RoomState, account: Account, shown?: Account): void {
  const { token, save, storeCards, settlements, claimed } = account;
  player.userInfo.token = token;
  player.userDataSnapshotMd5 = save.sign;
  // Compares the arrays by identity. This relies on accounts being replaced rather than changed in
  // place: a card pushed into the same array would not reach the state.
  if (storeCards !== shown?.storeCards) player.storeCardList = list(StoreCardState, storeCards.map(storeCardFields));
  // `due` leaves out settlements that were granted, so a new `claimed` must also rebuild the list,
  // even if the settlements are the same.
  if (settlements !== shown?.settlements || claimed !== shown?.claimed) {
    player.rankSettleRecordList = list(RankSettlementState, due(account));
  }
}

/**
 * Builds both lists anew at each call, without the comparison that `refreshAccount` makes.
 */
export function refreshWorld(state: RoomState, world: World): void {
  state.activityList = list<LiveEventState>(LiveEventState, world.events satisfies readonly LiveEvent[]);
  state.noticeList = list<NoticeState>(NoticeState, world.notices satisfies readonly Notice[]);
  state.gameEexcelConfig.configDataSnapshotMd5 = world.configDigest;
}

/**
 * The schema field needs an `ArraySchema` instead of a plain array. It also lets `isEmpty`
 * recognise a card without claims, which is then sent without `claimDates`.
 */
const storeCardFields = (card: StoreCard) => ({ ...card, claimDates: new ArraySchema(...card.claimDates) });

/**
 * A settlement with the `sRecordId` "a1" is looked up as "rank:a1", so a claim must be recorded
 * under exactly that name to remove it from the list.
 */
const due = (account: Account): readonly RankSettlement[] =>
  account.settlements.filter(({ sRecordId }) => !isGranted(account, `rank:${sRecordId}`));
