import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { OddsSection } from '#activity/kit/rules/EventOdds';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { drawOffers } from '#board/chest/drawOffers';
import { newItem } from '#board/items/newItem';
import type { ProduceItem } from '#board/items/ProduceItem';
import { createProductDraw } from '#board/rules/processors/ProducerProcessor';
import { seededRandom } from '#board/testing/RulesPlay';
import { CardBoxModel, ScratchModel } from '#config/generated/models';
import { itemConfigForId } from '#data/itemTables';
import { BingoController } from '#events/bingo/BingoController';
import { BingoResType } from '#events/bingo/BingoData';
import { drawGift, giftsOf } from '#events/fortunatecat/catGifts';
import { JackpotType, type Ring, SpecialType } from '#events/goddessday/GoddessDayArg';
import { GoddessDayController } from '#events/goddessday/GoddessDayController';
import { GoldenPigController } from '#events/goldenpig/GoldenPigController';
import { JigsawController } from '#events/jigsaw/JigsawController';
import { FIRST_PRIZE_CELL, initialPrizeLimit } from '#events/scratch/cardRules';
import { ScratchController } from '#events/scratch/ScratchController';
import { isBig } from '#events/scratch/ScratchData';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { drawCard } from '#server/cards/draw';
import events from './events.json';
import { contentsOf, nameOf, readOdds } from './odds';
import { eventGoods } from './worth';

/* Draws many rewards with the code of the game and the server, and compares them with the odds in the agreement. */

const DRAWS = 5000;

let sections: readonly OddsSection[];
beforeAll(async () => {
  sections = await readOdds();
});
afterEach(() => vi.restoreAllMocks());

/** Gives the player enough of a currency for all draws. Returns the rules of the event. */
function enrich<Rules>({ rules, save }: Pick<OpenEvent<Rules>, 'rules' | 'save'>, purse: ResourceType): Rules {
  save.resData.setResourceByType(purse, 1e9);
  return rules;
}

function spinOn(ring: Ring): () => string {
  const wheel = enrich(openEvent(GoddessDayController, { startsRules: true }), ResourceType.Shell);
  return () => {
    // New rings for each spin, on which all fields are open.
    Object.assign(wheel.record ?? {}, {
      items: [],
      outModelIds: [],
      middleModelIds: [],
      innerModelIds: [],
      curTier: ring,
    });
    wheel.rings.refresh(ring);
    const { reward = '', special = SpecialType.None } = wheel.spin()?.field ?? {};
    return ['', '箭头', '海螺', '珊瑚'][special] || contentsOf(reward);
  };
}

function scratchCard(): () => string {
  const rules = enrich(openEvent(ScratchController, { level: 10, startsRules: true }), ResourceType.ScratchCoin);
  let found: readonly string[] = [];
  return () => {
    if (!found.length) {
      rules.refreshScratchData();
      found = rules.takeAllReward().map(({ configId = '' }) => configId);
    }
    const [id = '', ...others] = found;
    found = others;
    return `${isBig(id) ? '大奖：' : ''}${contentsOf(ScratchModel.getModelById(id)?.propId ?? '')}`;
  };
}

const product = (producer: string): string => String(createProductDraw(newItem(producer) as ProduceItem).next()?.id);

/** Returns a function that draws once. Its result is a text from the agreement. */
const plays: readonly (readonly [title: string, name: string, start: () => () => string])[] = [
  [
    '卡包',
    '赛季卡包',
    () => {
      const box = CardBoxModel.modelsArray.find(({ itemId }) => itemId === '10248') ?? expect.fail();
      const cards = [1, 2, 3, 4, 5].map((level) => ({ row: { level }, count: 0 })) as unknown as Parameters<
        typeof drawCard
      >[0];
      return () => `${drawCard(cards, box.dropProb, Math.random(), Math.random())?.row.level} 星`;
    },
  ],
  ['包裹和信箱', '信箱', () => () => nameOf(product('10229'))],
  ['礼盒和心愿彩球', '礼盒的第 2 件', () => () => nameOf(drawOffers('10249', [])[1] ?? '')],
  ['用体力点出的物品', '6 级道具', () => () => `${itemConfigForId(product('10116'))?.lv} 级物品`],
  [
    '招财猫来了',
    '其他订单',
    () => () => {
      const drawn = drawGift(1);
      return contentsOf(giftsOf(1).find(({ reward }) => reward.type === drawn?.type)?.bundle ?? '');
    },
  ],
  ['贝壳转盘', '外圈', () => spinOn(JackpotType.Normal)],
  ['贝壳转盘', '中圈', () => spinOn(JackpotType.Middle)],
  ['贝壳转盘', '里圈', () => spinOn(JackpotType.In)],
  ['刮刮乐园', '普通卡', scratchCard],
  [
    '宾果小铺',
    '每张刮刮卡上的图案',
    () => {
      const bingo = enrich(openEvent(BingoController, { startsRules: true }), ResourceType.BingoCoin);
      const names = { [BingoResType.Seven]: '数字七', [BingoResType.Crown]: '皇冠', [BingoResType.Diamond]: '钻石' };
      return () => names[bingo.draw()?.symbol as keyof typeof names] ?? '金币';
    },
  ],
  [
    '金猪存钱罐',
    '其他金猪',
    () => {
      const pig = enrich(openEvent(GoldenPigController, { startsRules: true }), ResourceType.GoldenPig);
      Object.assign(pig.activityData ?? {}, { loop: 1, lotteryArr: [] });
      return () => {
        while (!pig.activityData?.hasReward) pig.lotteryReward();
        const multiple = pig.currentMultiple;
        pig.getLotteryReward();
        return `${multiple} 倍`;
      };
    },
  ],
  [
    '拼图时光',
    '拼图盒',
    () => {
      const { rules } = openEvent(JigsawController, { startsRules: true });
      rules.setOddsGroup(1);
      return () => {
        Object.assign(rules.record ?? {}, { boxGetCount: 0 });
        const point = rules.openBox();
        return point ? `${point} 号拼图` : '万能拼图';
      };
    },
  ],
];

test.each(plays)('%s, %s: players get what the agreement says', (title, name, start) => {
  const lines = sections.find((section) => section.title === title)?.lines ?? [];
  const draw = lines.find((line) => typeof line !== 'string' && line.name.startsWith(name));
  if (typeof draw !== 'object') return expect.fail('the agreement has no such draw');
  vi.spyOn(Math, 'random').mockImplementation(seededRandom(7));
  const play = start();
  const counts = new Map<string, number>();
  for (let i = 0; i < DRAWS; i++) {
    const result = play();
    counts.set(result, (counts.get(result) ?? 0) + 1);
  }
  const total = draw.results.reduce((sum, [, chance]) => sum + chance, 0);
  const expected = new Map<string, number>();
  for (const [result, chance] of draw.results) expected.set(result, (expected.get(result) ?? 0) + chance / total);
  for (const result of counts.keys()) expect([...expected.keys()]).toContain(result);
  for (const [result, chance] of expected) {
    const tolerance = 4 * Math.sqrt((chance * (1 - chance)) / DRAWS);
    expect(Math.abs((counts.get(result) ?? 0) / DRAWS - chance), result).toBeLessThanOrEqual(tolerance);
  }
});

test('the big prize of a scratch card appears where the agreement says', () => {
  vi.spyOn(Math, 'random').mockImplementation(seededRandom(7));
  const rules = enrich(openEvent(ScratchController, { startsRules: true }), ResourceType.ScratchCoin);
  const places = Array.from({ length: 500 }, () => {
    rules.refreshScratchData();
    for (let cell = 0; ; cell++) if (isBig(rules.takeReward(cell % 4, Math.floor(cell / 4)))) return cell + 1;
  });
  const [first, ...later] = places;
  expect(first).toBe(FIRST_PRIZE_CELL);
  expect(later.reduce((sum, place) => sum + place, 0) / later.length).toBeCloseTo(initialPrizeLimit(), 0);
});

/** Events that sell a currency, but show their rewards before the player uses it. */
const WITHOUT_DRAWS = ['彩罐派对', '宝石矿洞', '汤圆铺子'];

test('the agreement has a section for each event with a currency that is sold', () => {
  const sellers = Object.values(eventGoods).map(({ event }) => event);
  const runs = Object.values(events.events).flat();
  const names = new Set(runs.filter(({ type }) => sellers.includes(type)).map(({ name }) => name));
  const titles = sections.map(({ title }) => title);
  expect([...names].filter((name) => !titles.includes(name)).sort()).toEqual([...WITHOUT_DRAWS].sort());
});
