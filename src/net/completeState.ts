/*
 * Fills gaps in the records of a room state's lists. `completeState` copies the state and the
 * player and hands each list with its default record to `complete`, so the input stays unchanged.
 */
import type {
  GameActivityConfig,
  GameNoticeConfig,
  GameRankSettleRecord,
  SingleRoomState,
  StoreCardRecord,
} from './SingleRoomState';

/**
 * Completed records that lack `claimDates` share this one array, so changing it in place would
 * affect them all.
 */
const STORE_CARD: StoreCardRecord = { cardType: 0, startTime: 0, endTime: 0, claimDates: [] };
const EVENT_RUN: GameActivityConfig = {
  activityId: '',
  type: 0,
  startTime: 0,
  endTime: 0,
  startShowTime: 0,
  endShowTime: 0,
};
const NOTICE: GameNoticeConfig = { id: '', noticeType: 0 };
const RANK_RESULT: GameRankSettleRecord = {
  activityType: 0,
  rankType: 0,
  rank: 0,
  sRecordId: '',
  propsId: '',
  score: 0,
};

/** Adds the missing fields to the records in the lists. Colyseus leaves out each field that the server has never set. */
export function completeState({ player, activityList, noticeList, ...others }: SingleRoomState): SingleRoomState {
  return {
    ...others,
    activityList: complete(activityList, EVENT_RUN),
    noticeList: complete(noticeList, NOTICE),
    player: player && {
      ...player,
      storeCardList: complete(player.storeCardList, STORE_CARD),
      rankSettleRecordList: complete(player.rankSettleRecordList, RANK_RESULT),
    },
  };
}

/**
 * The row is spread last, so its own values win: `{ id: 'a' }` becomes `{ id: 'a', noticeType: 0
 * }`. A missing list stays undefined.
 */
const complete = <Row>(rows: readonly Row[] | undefined, empty: Row): readonly Row[] | undefined =>
  rows?.map((row) => ({ ...empty, ...row }));
