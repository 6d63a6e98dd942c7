// Writes the odds of all random rewards that players can reach with money. The content build adds them to the user
// agreement.
//   npx tsx content/odds.ts     prints them, for stores that show the agreement on a page of their own
import { existsSync, readdirSync } from 'node:fs';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { chancesByWeight } from '#activity/kit/rules/drawByWeight';
import type { Draw, EventOdds, OddsSection } from '#activity/kit/rules/EventOdds';
import { OFFER_COUNT, startOfSlice } from '#board/chest/drawOffers';
import { ItemType } from '#board/items/ItemDefine';
import { parseProduceConfigString } from '#board/items/producerStock';
import { resourceOfReward } from '#common/rewards/rewardKinds';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { ClientConfigManager } from '#config/ClientConfigManager';
import {
  CardBoxModel,
  ChefMergeItemModel,
  MergeItemModel,
  PackArrayModel,
  SelectedChestModel,
  SummerItemModel,
  WishCardModel,
} from '#config/generated/models';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { range } from '#framework/utils/lists';
import { EnRewardType, type RewardItem } from '#schema/pb';
import { SURE_LUCK } from '#server/cards/luck';
import { THIRD_PRIZE_ROW } from '#server/raffle/Raffles';
import { TICKETS_PER_WINNER } from '#server/raffle/ticketsPerWinner';
import { readConfig } from '#tools/schema/packConfig';
import { readTexts } from './loadTables';

const ROOT = fileURLToPath(new URL('../', import.meta.url));
const RESOURCES: Readonly<Record<number, string>> = {
  [ResourceType.Star]: '星星',
  [ResourceType.Power]: '体力',
  [ResourceType.Diamond]: '钻石',
  [ResourceType.Coin]: '金币',
  [ResourceType.Shell]: '贝壳',
};
/** Items that contain other items, and disappear when they are empty. */
const PARCELS: readonly number[] = [ItemType.DisappearProduce, ItemType.LegacyDisappearProduce, ItemType.BoxProduce];

const { TapProduce: TAPPED } = ItemType;

const LIST = new Intl.ListFormat('zh');
const texts = readTexts();
export const nameOf = (item: string): string => texts[`item_${item}`] ?? item;
const sumOf = (numbers: readonly number[]): number => numbers.reduce((sum, each) => sum + each, 0);

/** Returns the odds as a rich text. */
export async function oddsText(): Promise<string> {
  const text = (await readOdds()).map(textOf).join('\n\n');
  return text.replace(/(?<=[\u4e00-\u9fff])(?=\d)/g, ' ');
}

/** Returns the odds of all draws. Fills the config tables of the game with the tables of this folder. */
export async function readOdds(): Promise<readonly OddsSection[]> {
  ClientConfigManager.override(readConfig([`${ROOT}content/tables`]));
  const folders = readdirSync(`${ROOT}src/events`).filter((name) => existsSync(`${ROOT}src/events/${name}/odds.ts`));
  const events = await Promise.all(
    folders.map(async (name) => {
      const { odds } = (await import(pathToFileURL(`${ROOT}src/events/${name}/odds.ts`).href)) as {
        readonly odds: EventOdds;
      };
      return odds(contentsOf);
    }),
  );
  return [cards(), parcels(), chests(), producers(), store(), ...events, raffle()];
}

function textOf({ title, lines }: OddsSection): string {
  return [`<b>${title}</b>`, ...lines.map((line) => (typeof line === 'string' ? line : textOfDraw(line)))].join('\n');
}

function textOfDraw({ name, results }: Draw): string {
  const chances = new Map<string, number>();
  for (const [result, chance] of results) chances.set(result, (chances.get(result) ?? 0) + chance);
  const total = sumOf([...chances.values()]);
  const shown = [...chances].filter(([, chance]) => chance > 0);
  return `${name}：${shown.map(([result, chance]) => `${result} ${percent(chance / total)}`).join('、')}。`;
}

/** Returns a chance between 0 and 1 as a percentage with at most one decimal. */
const percent = (chance: number): string => `${Number((chance * 100).toFixed(1)) || '不到 0.1'}%`;

/** Describes a reward bundle, such as "8 体力和礼盒". */
export function contentsOf(bundle: string): string {
  return LIST.format(convertConfigPropsToPbDatas(bundle).map(describeReward));
}

function describeReward({ type, itemId, amount }: RewardItem): string {
  if (type === EnRewardType.REWARD_TYPE_MERGE_ITEM)
    return amount > 1 ? `${amount} 个${nameOf(itemId)}` : nameOf(itemId);
  if (type === EnRewardType.REWARD_TYPE_RANDOM_MATCH_CARD) return `${amount} 张 ${itemId} 星赛季卡片`;
  const name = RESOURCES[resourceOfReward(type) ?? -1];
  if (!name) throw new Error(`The user agreement has no name for the reward type ${type}. Add it to content/odds.ts.`);
  return `${amount} ${name}`;
}

function cards(): OddsSection {
  const boxes = new Map(
    CardBoxModel.modelsArray.map(({ itemId, dropProb, seasonId }) => {
      const isSame = CardBoxModel.modelsArray.every(
        (box) => box.itemId !== itemId || `${box.dropProb}` === `${dropProb}`,
      );
      const name = isSame ? nameOf(itemId) : `${nameOf(itemId)}（${texts[`season_name_${seasonId}`]}）`;
      return [name, dropProb] as const;
    }),
  );
  const wishes = WishCardModel.modelsArray.map(({ level, weight }) => `${level} 星 ${weight}%`);
  return {
    title: '卡包',
    lines: [
      '打开一个卡包，得到一张卡片。',
      ...[...boxes].map(([name, odds]) => ({
        name,
        results: odds.map((chance, i) => [`${i + 1} 星`, chance] as const),
      })),
      '星级相同的卡片中，您还没有的卡片，概率是已有卡片的两倍。如果某个星级暂时没有可以得到的卡片，其他星级的概率按比例提高。',
      `用三张卡片许愿时，得到想要的卡片的概率至少是：${wishes.join('、')}。没有如愿会增加幸运值，幸运值越高，概率越高，到 ${SURE_LUCK} 时一定如愿。`,
    ],
  };
}

function parcels(): OddsSection {
  const rows = MergeItemModel.modelsArray.filter(({ isCreator }) => PARCELS.includes(isCreator));
  return {
    title: '包裹和信箱',
    lines: rows.map(({ id, outPut, storeNum, createData }) => ({
      name: `${nameOf(id)}里有 ${outPut * storeNum} 件物品，每件`,
      results: dropsOf(createData).map(({ itemId, chance }) => [nameOf(itemId), chance]),
    })),
  };
}

function chests(): OddsSection {
  const ids = [...new Set(SelectedChestModel.modelsArray.map(({ chestId }) => chestId))];
  return {
    title: ids.map(nameOf).join('和'),
    lines: [
      `打开后出现 ${OFFER_COUNT} 件物品，您选其中一件。`,
      ...ids.flatMap((chest) => {
        const items = SelectedChestModel.modelsArray.filter(({ chestId }) => chestId === chest);
        return range(OFFER_COUNT).map((slice) => ({
          name: `${nameOf(chest)}的第 ${slice + 1} 件`,
          results: items
            .slice(startOfSlice(items.length, OFFER_COUNT, slice), startOfSlice(items.length, OFFER_COUNT, slice + 1))
            .map(({ chestItem }) => [nameOf(chestItem), 1] as const),
        }));
      }),
      '如果其中有订单需要的物品，第 1 件一定是这样的物品，其他几件从剩下的物品中随机选出。',
    ],
  };
}

/**
 * Describes producers that use energy. Most producers of a level give items of the same levels, so they share a line.
 */
function producers(): OddsSection {
  const items: readonly MergeItemModel[] = [MergeItemModel, SummerItemModel, ChefMergeItemModel].flatMap(
    (type) => type.modelsArray as readonly MergeItemModel[],
  );
  const levels = new Map(items.map(({ id, lv }) => [id, lv]));
  const groups = new Map<string, Draw & { readonly lv: number; readonly ids: string[] }>();
  for (const { id, lv, createData } of items.filter(({ isCreator, energyUse }) => energyUse && isCreator === TAPPED)) {
    const results = dropsOf(createData).map(({ itemId, chance }) => [`${levels.get(itemId)} 级物品`, chance] as const);
    const key = JSON.stringify([lv, results]);
    const group = groups.get(key) ?? { lv, ids: [], name: '', results };
    group.ids.push(id);
    groups.set(key, group);
  }
  const sorted = [...groups.values()].sort((a, b) => a.lv - b.lv || a.ids.length - b.ids.length);
  return {
    title: '用体力点出的物品',
    lines: [
      '面包篮等道具，每点一次用掉体力，给出一件物品。道具的等级决定物品的等级：',
      ...sorted.map(({ lv, ids, results }, i) => {
        const isLargest = sorted[i + 1]?.lv !== lv;
        const hasOthers = isLargest && sorted[i - 1]?.lv === lv;
        return { name: isLargest ? `${hasOthers ? '其他 ' : ''}${lv} 级道具` : ids.map(nameOf).join('、'), results };
      }),
      '开启双倍体力时，物品的等级高一级。',
    ],
  };
}

const store = (): OddsSection => ({
  title: '商店',
  lines: ['花钻石换一批商品时，新商品随机选出。商品的内容和价格，您在购买前都能看到。'],
});

function raffle(): OddsSection {
  const [bundle = ''] = PackArrayModel.getModelById(THIRD_PRIZE_ROW)?.unlockprice ?? [];
  return {
    title: '河边抽奖',
    lines: [
      `每张奖券中奖的概率是 ${percent(1 / TICKETS_PER_WINNER)}。只要有一张中奖，您的每张奖券都送${contentsOf(String(bundle))}。`,
    ],
  };
}

function dropsOf(createData: readonly string[]): readonly { readonly itemId: string; readonly chance: number }[] {
  const drops = createData.flatMap((text) => parseProduceConfigString(text) ?? []);
  const chances = chancesByWeight(drops, ({ rate }) => rate);
  return drops.map(({ itemId }, i) => ({ itemId, chance: chances[i] ?? 0 }));
}

if (process.argv[1] && fileURLToPath(import.meta.url) === process.argv[1]) console.log(await oddsText());
