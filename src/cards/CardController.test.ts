/*
 * Checks how card albums react when seasons start, end and repeat, and how cards that the game
 * grants are logged and saved. Before each test a new stage is opened with season `s0002` running.
 * The tests then open another season, move the event clock, or simulate a restart that passes the
 * save through serialization. The controller works out the season and the level anew on each call,
 * so a result that belongs to the time before a change must be read before that change.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { BornActionResult } from '#board/items/ItemDefine';
import { ItemFactory } from '#board/items/ItemFactory';
import { MatchCardBoxProduceItem } from '#board/items/MatchCardBoxProduceItem';
import { MatchCardBoxProduceItemProcessor } from '#board/rules/processors/MatchCardBoxProduceItemProcessor';
import { announced } from '#content/calendar';
import { TaskType } from '#data/enums/TaskType';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { SEASON_BOX, SMALL_SEASON_BOX } from './CardBoxes';
import { CardController } from './CardController';
import { CardState } from './CardDefine';
import type { CardGroupData } from './records/CardGroupData';
import { openSeason } from './testing/openSeason';
import './UserCardDataModel';

let event: OpenEvent<CardController>;
let cards: CardController;
/**
 * This is a function because `cards` is replaced before each test, and a stored save would belong
 * to an earlier stage.
 */
const save = () => cards.userCardData ?? expect.fail();
const levelUp = () => event.stage.entry.getManager(EventManager)?.dispatchEvent(EventName.UP_LEVEL);

const season = (id: string) => openSeason(event, id);

beforeEach(() => {
  event = openEvent(CardController);
  cards = event.rules;
  season('s0002');
});

describe('a season', () => {
  it('is joined if the player has the level for it, and left if the level is too low', () => {
    expect([cards.cardActivityValid, cards.curMatchData?.hadJoin, save().matchId]).toEqual([true, true, 's0002']);
    event.save.playerData.level = 17;
    levelUp();
    cards.setupCurMatchData();
    // The album has no cards, so `setupCurMatchData()` cleans it. An album with cards would stay
    // joined despite the low level.
    expect([cards.cardActivityValid, cards.curMatchData?.hadJoin]).toEqual([false, false]);
  });

  it('starts without the orders of the last season on any board', () => {
    const { taskData } = event.save;
    const boards = [taskData.getNormalTaskData(), taskData.getBoardTaskData(BoardType.CHEF) ?? expect.fail()];
    const order = ['62001', TaskType.MatchCardTask] as const;
    for (const board of boards) {
      board.updateTaskState(...order, 2, true);
      board.setTaskLimitedTimeData(...order, 9_999_999_999);
    }
    // The season is the one already stored in the save, so this call returns early and must leave
    // the orders alone.
    cards.setupCurMatchData();
    expect(boards.map((board) => board.checkTaskDoing(...order))).toEqual([true, true]);
    // A value other than 0 makes the reset by the next season visible.
    save().cardCollect = 1;
    season('s0003');
    expect(boards.map((board) => board.checkTaskDoing(...order))).toEqual([false, false]);
    expect(boards.map((board) => board.getTaskLimitedTimeData(...order))).toEqual([undefined, undefined]);
    expect([save().matchId, save().cardCollect]).toEqual(['s0003', 0]);
    expect(cards.getNeedSettleMatchData()?.matchId).toBe('s0002');
  });

  it('is in the history when it is over, and earlier seasons always are', async () => {
    const history = () => cards.getHistoryDatas().map(({ matchId }) => matchId);
    expect(history()).toEqual(['s0001']);
    await event.at(49);
    expect([cards.curMatchId, ...history()]).toEqual(['', 's0001', 's0002']);
  });

  it.each([
    [SMALL_SEASON_BOX, BornActionResult.SeasonNotBegun],
    [SEASON_BOX, BornActionResult.ActivityOffline],
  ])('refuses to open box %s after the season, with the reason', async (id, told) => {
    const box = ItemFactory.createItem(id);
    if (!(box instanceof MatchCardBoxProduceItem)) expect.fail(`${id} is no box`);
    const open = () => new MatchCardBoxProduceItemProcessor().beforeBorn(box)?.actionResult;
    // This has to run before the clock moves, because the same box is judged by the season at the
    // time of the call.
    const inSeason = open();
    await event.at(49);
    expect([inSeason, open()]).toEqual([BornActionResult.Success, told]);
  });

  it('draws cards with the given number of stars, and prefers missing ones if asked to', () => {
    const level = (id: string) => cards.getCardData(id)?.level;
    expect([level(cards.randomMatchCard(5)), cards.randomMatchCard(9)]).toEqual([5, '']);
    const [last, ...others] = (cards.curMatchData?.groupDatas ?? [])
      .flatMap((group) => group.cardDatas)
      .filter((card) => card.level === 5);
    // One card with five stars stays without a copy, so the random choice has a single possible
    // result.
    for (const card of others) card.addCount();
    expect(cards.randomMatchCardNotGot(5)).toBe(last?.id);
    // The save has no album for this id, so a season can be running while `curMatchData` is
    // undefined.
    season('s0099');
    expect([cards.curMatchId, cards.curMatchData, cards.randomMatchCard(1)]).toEqual(['s0099', undefined, '']);
  });
});

describe('when a season repeats', () => {
  const CARD = '1322101';
  // It is read once, while the tests are collected, so that the days of all visits count from the
  // same moment.
  const start = TickManager.timestamp;
  /** Simulates a start of the game, `day` days after the start of the event calendar. */
  const visit = (day: number) => {
    const now = start + day * 86_400;
    TickManager.syncTimestamp(now);
    ActivityManager.data = announced(now, start);
    event.stage.entry.getManager(ActivityManager)?.onInit();
    // The round trip drops whatever the save does not contain, as a real restart would.
    save().deserialization(save().serialization());
    cards.setupCurMatchData();
  };
  const settle = () => {
    for (const album of cards.getAllNeedSettleMatchDatas()) album.setSettled();
  };
  const due = () => cards.getAllNeedSettleMatchDatas().map((album) => [album.matchId, album.getCollectedCardCount()]);
  const history = () => cards.getHistoryDatas().map(({ matchId }) => matchId);

  // This runs after the outer `beforeEach` and replaces its state with an empty save on day 1. The
  // same card is added twice, and the tests expect a count of 2, so copies are counted and not
  // different cards.
  beforeEach(() => {
    save().deserialization(undefined);
    visit(1);
    cards.addCard(CARD);
    cards.addCard(CARD);
  });

  it('starts the season with an empty album, and keeps settled seasons in the history', () => {
    visit(29);
    expect(due()).toEqual([['s0002', 2]]);
    settle();
    cards.addCard('1330101');
    save().cardCollect = 1;
    // Day 57 falls in `s0002` again. Its album was settled on day 29, so it is emptied, and
    // `s0002` leaves the history because it is running.
    visit(57);
    settle();
    expect([cards.curMatchId, cards.getMatchCardNumber(), save().cardCollect]).toEqual(['s0002', 0, 0]);
    expect([cards.getCardData(CARD)?.state, history()]).toEqual([CardState.LOCKED, ['s0001', 's0003']]);
    cards.addCard(CARD);
    // A restart within the same run must not empty the album again: the settled mark was cleared
    // along with the old cards, so the new card remains.
    visit(58);
    expect([cards.getMatchCardNumber(), due()]).toEqual([1, []]);
  });

  it('continues the album if the player missed the season in between', () => {
    // Without a visit in between, nothing has settled the album. It keeps its 2 copies, and the
    // card added next makes 3.
    visit(57);
    cards.addCard('1322102');
    expect([due(), cards.getMatchCardNumber()]).toEqual([[], 3]);
    visit(85);
    expect(due()).toEqual([['s0002', 3]]);
  });
});

describe('a card as a reward', () => {
  // Source 2 is translated by `GET_TYPE_BY_SOURCE`; 28 has no entry there and is logged unchanged.
  it.each([
    [2, 33],
    [28, 28],
  ])('from source %i is logged as %i until the server has saved it', (source, logged) => {
    cards.addCard('1322101', source);
    expect(event.save.operationData.serialization().data?.length).toBeGreaterThan(0);
    // The log is read after `serialization()`, which shows that writing the save does not empty
    // it. `Reflect.get` reaches the field without a type check.
    const log = JSON.stringify(Reflect.get(event.save.operationData, 'pending'));
    expect(JSON.parse(log)).toEqual([{ prop: 8, value: '1322101', source: logged, change: 1 }]);
  });

  it('opens its closed group, so that the card is saved', () => {
    cards.addCard('1300201', 28);
    const { mainDatas } = save().serialization();
    expect(mainDatas[0]?.cardGroupDatas[1]?.data).toBe('100000|1,0,0,0,0,0');
  });

  it('is kept if the player does not have the level for its season yet', () => {
    event.save.playerData.level = 17;
    levelUp();
    cards.setupCurMatchData();
    // The season was left, so its album is missing from the save until a card is added.
    expect(save().serialization().matchDatas).toEqual([]);
    cards.addCard('1322101', 8);
    // The level is still too low here, but the album now has a card and must not be cleaned.
    cards.setupCurMatchData();
    const saved = save().serialization();
    expect(save().deserialization(saved).cardDataMap.get('1322101')?.count).toBe(1);
  });
});

it('offers the rewards of complete groups in the permanent albums and the current season, but not of past seasons', () => {
  const offered: string[] = [];
  const showViewWithData = ({ id }: CardGroupData) => offered.push(id);
  // Every controller lookup gets this one fake. It needs no market methods, because `offerMarket`
  // is false below and the check stops before it asks the market.
  vi.spyOn(Entry, 'getController').mockReturnValue({ showViewWithData } as never);
  const complete = (groupId: string) => {
    for (const id of cards.getGroupCardIds(groupId)) cards.addCard(id);
    return cards.checkGroupCardAllGet(undefined, false);
  };
  const [past, current, permanent] = ['1310101', '1310201', '1310001'];
  // The order matters, since no reward is claimed in between. Permanent groups are searched first,
  // so a complete permanent group would be offered again in place of the season's group if it came
  // earlier.
  expect([past, current, permanent].map(complete)).toEqual([false, true, true]);
  expect(offered).toEqual([current, permanent]);
});
