import { beforeEach, describe, expect, it } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { BornActionResult } from '#board/items/ItemDefine';
import { ItemFactory } from '#board/items/ItemFactory';
import { MatchCardBoxProduceItem } from '#board/items/MatchCardBoxProduceItem';
import { MatchCardBoxProduceItemProcessor } from '#board/rules/processors/MatchCardBoxProduceItemProcessor';
import { announced } from '#content/calendar';
import { TaskType } from '#data/TaskType';
import { BoardType } from '#framework/BoardType';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { TickManager } from '#framework/TickManager';
import { make } from '#schema/codec';
import { UserCardDataSchema } from '#schema/pb';
import { SEASON_BOX, SMALL_SEASON_BOX } from './CardBoxes';
import { CardController } from './CardController';
import { CardState } from './CardDefine';
import { openSeason } from './testing/openSeason';
import './UserCardDataModel';

let event: OpenEvent<CardController>;
let cards: CardController;
const save = () => cards.userCardData ?? expect.fail();
const levelUp = () => event.stage.entry.getManager(EventManager)?.dispatchEvent(EventName.UP_LEVEL);

const season = (id: string) => openSeason(event, id);

beforeEach(() => {
  event = openEvent(CardController);
  cards = event.rules;
  season('s0002');
});

describe('a season', () => {
  it('is joined with the level for it, and left below', () => {
    expect([cards.cardActivityValid, cards.curMatchData?.hadJoin, save().matchId]).toEqual([true, true, 's0002']);
    event.save.playerData.level = 17;
    levelUp();
    cards.setupCurMatchData();
    expect([cards.cardActivityValid, cards.curMatchData?.hadJoin]).toEqual([false, false]);
  });

  it('that follows another starts without its orders, also with those that no board knows yet', () => {
    const { taskData } = event.save;
    const boards = [taskData.getNormalTaskData(), taskData.getBoardTaskData(BoardType.CHEF) ?? expect.fail()];
    const order = ['62001', TaskType.MatchCardTask] as const;
    for (const board of boards) {
      board.updateTaskState(...order, 2, true);
      board.setTaskLimitedTimeData(...order, 9_999_999_999);
    }
    cards.setupCurMatchData();
    expect(boards.map((board) => board.checkTaskDoing(...order))).toEqual([true, true]);
    save().cardCollect = 1;
    season('s0003');
    expect(boards.map((board) => board.checkTaskDoing(...order))).toEqual([false, false]);
    expect(boards.map((board) => board.getTaskLimitedTimeData(...order))).toEqual([undefined, undefined]);
    expect([save().matchId, save().cardCollect]).toEqual(['s0003', 0]);
    expect(cards.getNeedSettleMatchData()?.matchId).toBe('s0002');
  });

  it('is history when it is over, and those before it always', async () => {
    const history = () => cards.getHistoryDatas().map(({ matchId }) => matchId);
    expect(history()).toEqual(['s0001']);
    await event.at(49);
    expect([cards.curMatchId, ...history()]).toEqual(['', 's0001', 's0002']);
  });

  it.each([
    [SMALL_SEASON_BOX, BornActionResult.SeasonNotBegun],
    [SEASON_BOX, BornActionResult.ActivityOffline],
  ])('opens no box %s before the next one, and says so', async (id, told) => {
    const box = ItemFactory.createItem(id);
    if (!(box instanceof MatchCardBoxProduceItem)) expect.fail(`${id} is no box`);
    const open = () => new MatchCardBoxProduceItemProcessor().beforeBorn(box)?.actionResult;
    const inSeason = open();
    await event.at(49);
    expect([inSeason, open()]).toEqual([BornActionResult.Success, told]);
  });

  it('gives cards of so many stars, missing ones first where that is wanted', () => {
    const level = (id: string) => cards.getCardData(id)?.level;
    expect([level(cards.randomMatchCard(5)), cards.randomMatchCard(9)]).toEqual([5, '']);
    const [last, ...others] = (cards.curMatchData?.groupDatas ?? [])
      .flatMap((group) => group.cardDatas)
      .filter((card) => card.level === 5);
    for (const card of others) card.addCount();
    expect(cards.randomMatchCardNotGot(5)).toBe(last?.id);
    season('s0099');
    expect([cards.curMatchId, cards.curMatchData, cards.randomMatchCard(1)]).toEqual(['s0099', undefined, '']);
  });
});

describe('when the calendar comes round again', () => {
  const CARD = '1322101';
  const start = TickManager.timestamp;
  /** Starts the game on the given day of the event calendar. */
  const visit = (day: number) => {
    const now = start + day * 86_400;
    TickManager.syncTimestamp(now);
    ActivityManager.data = announced(now, start);
    event.stage.entry.getManager(ActivityManager)?.onInit();
    save().deserialization(save().serialization());
    cards.setupCurMatchData();
  };
  const settle = () => {
    for (const album of cards.getAllNeedSettleMatchDatas()) album.setSettled();
  };
  const due = () => cards.getAllNeedSettleMatchDatas().map((album) => [album.matchId, album.getCollectedCardCount()]);
  const history = () => cards.getHistoryDatas().map(({ matchId }) => matchId);

  beforeEach(() => {
    save().deserialization(undefined);
    visit(1);
    cards.addCard(CARD);
    cards.addCard(CARD);
  });

  it('a season begins with an empty album, and those that were paid out are history', () => {
    visit(29);
    expect(due()).toEqual([['s0002', 2]]);
    settle();
    cards.addCard('1330101');
    save().cardCollect = 1;
    visit(57);
    settle();
    expect([cards.curMatchId, cards.getMatchCardNumber(), save().cardCollect]).toEqual(['s0002', 0, 0]);
    expect([cards.getCardData(CARD)?.state, history()]).toEqual([CardState.LOCKED, ['s0001', 's0003']]);
    cards.addCard(CARD);
    visit(58);
    expect([cards.getMatchCardNumber(), due()]).toEqual([1, []]);
  });

  it('who was away for the whole other season is still paid for the old album, and fills a new one', () => {
    visit(57);
    cards.addCard(CARD);
    visit(58);
    expect([due(), cards.getMatchCardNumber()]).toEqual([[['s0002', 2]], 1]);
    settle();
    visit(85);
    expect(due()).toEqual([['s0002', 1]]);
  });

  it.each([
    ['was paid out', { isSettle: true }, 's0002', 0, []],
    ['waits while another season was played', {}, 's0003', 0, [['s0002', 2]]],
    ['is that of the season played last', {}, 's0002', 2, []],
  ])('an album of an older save that %s finds its place', (_name, more, matchId, count, left) => {
    const saved = save().serialization();
    const matchDatas = saved.matchDatas.map((album) => ({ ...album, activityId: undefined, ...more }));
    save().deserialization(make(UserCardDataSchema, { ...saved, matchId, matchDatas }));
    visit(57);
    expect([cards.getMatchCardNumber(), due()]).toEqual([count, left]);
  });
});

describe('a card that comes as a reward', () => {
  it.each([
    [2, 33],
    [28, 28],
  ])('from source %i is logged under %i until the server has booked it', (source, logged) => {
    cards.addCard('1322101', source);
    expect(event.save.operationData.serialization().data?.length).toBeGreaterThan(0);
    const log = JSON.stringify(Reflect.get(event.save.operationData, 'pending'));
    expect(JSON.parse(log)).toEqual([{ prop: 8, value: '1322101', source: logged, change: 1 }]);
  });

  it('opens a closed group, and so is there after the next load', () => {
    cards.addCard('1300201', 28);
    const { mainDatas } = save().serialization();
    expect(mainDatas[0]?.cardGroupDatas[1]?.data).toBe('100000|1,0,0,0,0,0');
  });

  it('is kept when the player has not the level for its season yet', () => {
    event.save.playerData.level = 17;
    levelUp();
    cards.setupCurMatchData();
    expect(save().serialization().matchDatas).toEqual([]);
    cards.addCard('1322101', 8);
    cards.setupCurMatchData();
    const saved = save().serialization();
    expect(save().deserialization(saved).cardDataMap.get('1322101')?.count).toBe(1);
  });
});
