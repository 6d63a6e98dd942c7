import { beforeEach, describe, expect, it } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { BornActionResult } from '#board/items/ItemDefine';
import { ItemFactory } from '#board/items/ItemFactory';
import { MatchCardBoxProduceItem } from '#board/items/MatchCardBoxProduceItem';
import { MatchCardBoxProduceItemProcessor } from '#board/rules/processors/MatchCardBoxProduceItemProcessor';
import { TaskType } from '#data/TaskType';
import { BoardType } from '#framework/BoardType';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { SEASON_BOX, SMALL_SEASON_BOX } from './CardBoxes';
import { CardController } from './CardController';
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
