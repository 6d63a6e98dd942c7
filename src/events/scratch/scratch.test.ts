import { beforeEach, describe, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { eventTakesResource } from '#board/boardMoments';
import { newItem } from '#board/items/newItem';
import type { ResourceItem } from '#board/items/ResourceItem';
import { BoardExtraBornController } from '#board/rules/BoardExtraBornController';
import { gainResource } from '#board/screen/resourceGain';
import { ZERO } from '#engine/math';
import { BoardType } from '#framework/BoardType';
import { ResourceType } from '#framework/ResourceDefine';
import { classByName, type NewClass } from '#framework/registry';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import '#pass/rows';
import { GameAdManager } from '#platform/ad/GameAdManager';
import { foundRewards } from './foundRewards';
import './rows';
import { ScratchController } from './ScratchController';
import { isBig, isSmall, ScratchData } from './ScratchData';
import { ScratchType } from './ScratchDefine';

let event: OpenEvent<ScratchController>;
let rules: ScratchController;
const data = () => rules.scratchData ?? expect.fail();
const amount = (type: ResourceType) => event.save.resData.getResourceByType(type);
const have = (type: ResourceType, count: number) => event.save.resData.setResourceByType(type, count);
/** Opens so many cells, one after another. */
const open = (count: number) =>
  data()
    .covered.slice(0, count)
    .map((place) => rules.takeReward(place % 4, Math.floor(place / 4)));

function begin(level = 12): void {
  event = openEvent(ScratchController, { level });
  rules = event.rules;
  have(ResourceType.ScratchCoin, 100);
  rules.checkRefreshData();
}

beforeEach(() => begin());

describe('coins', () => {
  const passOf = ({ stage }: OpenEvent<ScratchController>) => {
    const pass = stage.controller(classByName('ScratchPassCardViewController') as NewClass<BasePassCardViewController>);
    pass.gameStart();
    return pass;
  };
  const COIN = { type: ResourceType.ScratchPassValue, count: 1 };

  it('fall beside the basket of the main board, each time after the same energy', () => {
    vi.spyOn(Math, 'random').mockReturnValue(0.5);
    const { board, rules, stage } = openEvent(ScratchController, { board: true, started: true });
    board.lay({ '3,4': '10111' });
    board.energy = 100;
    const fallen = () => board.free.filter(({ item }) => item?.itemId === '10265').length;
    // The first tap selects it; ten productions are counted, the next one brings the coin.
    for (let tap = 0; tap <= 10; tap++) board.tap(board.at('3,4'));
    expect(fallen()).toBe(0);
    board.tap(board.at('3,4'));
    expect(fallen()).toBe(1);
    vi.restoreAllMocks();
    const asked = Array.from({ length: 50 }, () => rules.tryExtraBornItem(BoardType.CUP));
    expect(asked.filter(Boolean)).toEqual([]);
    expect(stage.entry.getController(BoardExtraBornController)).toBeDefined();
  });

  it('count for the card and for the pass, after play only for the card', async () => {
    const pass = passOf(event);
    gainResource(COIN, 'item', ZERO);
    expect([rules.scratchCoinCount, pass.passCardValue]).toEqual([101, 1]);
    await event.at(49);
    const coin = newItem('10265') as ResourceItem;
    expect(eventTakesResource.ask(coin)).toBe(true);
    gainResource(COIN, 'item', ZERO);
    expect([rules.scratchCoinCount, pass.passCardValue]).toEqual([102, 1]);
    await event.at(73);
    expect(eventTakesResource.ask(coin)).toBe(false);
  });
});

describe('a card', () => {
  it('gives the big prize of a run with the fourth cell, later only when its limit lets it join', () => {
    expect(open(4).map(isBig)).toEqual([false, false, false, true]);
    expect([data().hadSecondPrize, data().prizeLimit, rules.cardPrice]).toEqual([true, 16, 'free']);
    rules.refreshScratchData();
    const found = open(16);
    expect(found.map(isBig).lastIndexOf(true)).toBe(15);
    expect([data().prizeLimit, rules.canReward, data().covered]).toEqual([12, false, []]);
    for (let card = 0; card < 30; card++) {
      rules.checkRefreshData();
      have(ResourceType.ScratchCoin, 16);
      const limit = data().prizeLimit;
      const at = open(16).findIndex(isBig);
      expect(at).toBeGreaterThanOrEqual(limit - 1);
      expect(at).toBeLessThan(16);
    }
  });

  it('never brings three small rewards in a row while it hides others', () => {
    const found = open(16);
    found.forEach((id, i) => {
      const others = found.slice(i).some((each) => !isSmall(each) && !isBig(each));
      if (i > 1 && isSmall(id) && isSmall(found[i - 1] ?? '') && isSmall(found[i - 2] ?? ''))
        expect(others).toBe(false);
    });
    expect(found.filter(isSmall)).toHaveLength(8);
  });

  it.each([
    [16, 13],
    [15, 12],
    [10, 8],
    [5, 4],
    [1, 1],
  ])('opens the last %i cells for %i coins, all or none', (left, price) => {
    open(16 - left);
    const limit = data().prizeLimit;
    const hadPrize = data().hadGotPrize;
    have(ResourceType.ScratchCoin, price - 1);
    expect([rules.takeAllReward(), data().covered.length]).toEqual([[], left]);
    have(ResourceType.ScratchCoin, price);
    expect(rules.takeAllReward().filter(({ configId = '' }) => isBig(configId))).toHaveLength(hadPrize ? 0 : 1);
    expect([rules.scratchCoinCount, data().covered, data().hadSecondPrize, data().prizeLimit]).toEqual([
      0,
      [],
      true,
      limit,
    ]);
    expect(foundRewards.entries.length).toBeGreaterThanOrEqual(16);
  });

  it('pays what was found once, and takes no coin for nothing', () => {
    const wealth = () => [ResourceType.Power, ResourceType.Coin, ResourceType.Diamond].map(amount);
    const before = wealth();
    data().rewardConfigs = ['2360001', '2360005'];
    vi.spyOn(Math, 'random').mockReturnValue(0);
    open(1);
    vi.restoreAllMocks();
    const after = wealth();
    expect(after).not.toEqual(before);
    expect([rules.takeReward(0, 0), rules.scratchCoinCount]).toEqual(['', 99]);
    have(ResourceType.ScratchCoin, 0);
    expect([rules.takeReward(1, 0), wealth()]).toEqual(['', after]);
  });

  it('is a better one after three others, from level 15 on, also when the game starts anew between them', () => {
    const kinds = (level: number) => {
      begin(level);
      return Array.from({ length: 5 }, () => {
        const { type } = data();
        const stored = data().serialization();
        data().deserialization(stored);
        rules.takeAllReward();
        rules.checkRefreshData();
        return type;
      });
    };
    const { NORMAL, CARD } = ScratchType;
    expect(kinds(14)).toEqual([NORMAL, NORMAL, NORMAL, NORMAL, NORMAL]);
    expect(kinds(15)).toEqual([NORMAL, NORMAL, NORMAL, CARD, NORMAL]);
  });

  it('survives the save as it lies there', () => {
    open(5);
    const copy = new ScratchData().deserialization(data().serialization());
    expect(copy).toEqual(data());
  });
});

describe('a new card', () => {
  it('costs a video at first, then more and more diamonds; without videos diamonds from the start', () => {
    have(ResourceType.Diamond, 1000);
    expect(rules.cardPrice).toBe(5);
    const videos = event.stage.entry.addManager(GameAdManager);
    vi.spyOn(videos, 'getHasVideoByAdSpot').mockReturnValue(true);
    expect(rules.cardPrice).toBe('video');
    rules.refreshScratchData();
    const prices = Array.from({ length: 12 }, () => {
      const price = Number(rules.cardPrice);
      rules.buyCard(price);
      return price;
    });
    expect(prices).toEqual([5, 10, 15, 20, 25, 30, 35, 40, 45, 50, 50, 50]);
    expect(amount(ResourceType.Diamond)).toBe(1000 - 375);
  });

  it('is not drawn when the diamonds are missing, and begins anew at midnight', async () => {
    have(ResourceType.Diamond, 4);
    const before = [...data().rewardConfigs];
    expect([rules.buyCard(5), data().rewardConfigs, amount(ResourceType.Diamond)]).toEqual([false, before, 4]);
    have(ResourceType.Diamond, 5);
    rules.buyCard(5);
    expect(data().paidToday).toBe(1);
    await event.at(24);
    expect(data().paidToday).toBe(0);
  });
});

describe('a run', () => {
  it('begins with four coins and the prize ahead, also for whoever comes after play', async () => {
    open(4);
    event.begin(2);
    expect([rules.scratchCoinCount, data().hadSecondPrize, data().prizeLimit, rules.canReward]).toEqual([
      4,
      false,
      12,
      false,
    ]);
    have(ResourceType.ScratchCoin, 30);
    data().activityId = '1';
    await event.at(49);
    rules.$onActivityGameStart();
    expect([rules.scratchCoinCount, rules.canVisit('endOfShow'), rules.isPlayable]).toEqual([4, true, false]);
    rules.checkRefreshData();
    expect(open(1)).not.toEqual(['']);
    await event.at(73);
    expect(rules.canVisit('endOfShow')).toBe(false);
  });
});
