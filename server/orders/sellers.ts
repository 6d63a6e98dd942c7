import { createReward, drawRandomAmounts, rewardOfGoods, withZodiacSigns } from '#common/rewards/bundles';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnErrorCode } from '#schema/apiMsg';
import { EnRewardType as Kind, EnPayPointType as Point, type RewardItem } from '#schema/pb';
import { OrderFault, orderFault } from '#store/delivery/orderFault';
import type { Account } from '../accounts/Account';
import { Albums } from '../cards/Albums';
import type { GameTables } from '../GameTables';
import { Refusal } from '../Refusal';
import { readPart } from '../save/readPart';
import { SaveChange } from '../save/SaveChange';
import { ownsTrack, runNumber } from './passTracks';
import { isBoughtForGood, rewardTypeOf } from './rights';

/** The goods that a player wants to buy, and what is needed to check them. */
export interface GoodsRequest {
  readonly pid: string;
  /**
   * Contents that the game has sent with the request, such as the cards that the player has chosen. Most goods ignore
   * them.
   */
  readonly chosen: readonly RewardItem[];
  readonly account: Account;
  readonly tables: GameTables;
  readonly random: () => number;
  /** Album of the current card season. undefined if there is none. */
  readonly season: string | undefined;
}

export interface Goods {
  /** In yuan. */
  readonly price: number;
  readonly rewards: readonly RewardItem[];
}

/** Returns price and contents. undefined if the player cannot buy the goods. */
export type Seller = (request: GoodsRequest) => Goods | undefined;

/** Functions that sell goods, one for each type. To sell a new type, add a line. */
const sellers: Readonly<Partial<Record<Point, Seller>>> = {
  [Point.POINT_SHOP]: shopGoods,
  [Point.POINT_HOT_SELL]: cardOrPass,
  [Point.POINT_GIFT]: giftPack,
  [Point.LITTLE_SHOPE]: stallGoods,
  [Point.PIGGY_BANK]: piggyBank,
  [Point.MARKET_CARD]: marketCards,
  [Point.RANDOM_GIFT]: giftPack,
  [Point.WEEK_LOOP_GIFT]: weeklyGift,
  [Point.ACTIVITY_GIFT]: eventGift,
  [Point.WISH_GIFT]: openedWish,
};

/**
 * Id of the goods that contain the remaining rewards of a wish, after the player has got one of its rewards for free.
 */
const OPENED_WISH_ID = '180096';
const MARKET_PRICES = '9990005';
/** Ids of the goods that the card market sells: one card, two cards and three cards. */
const MARKET_IDS: readonly string[] = ['180025', '180026', '180027'];

/** Returns price and contents of the goods. Throws if they are not for sale or cannot be delivered. */
export function goodsOf(point: number, request: GoodsRequest): Goods {
  const goods = sellers[point as Point]?.(request);
  if (!goods || !(goods.price > 0)) {
    throw new Refusal(
      EnErrorCode.CODE_IAP_INVALID_INFO,
      `goods "${request.pid}" of point type ${point} are not for sale`,
    );
  }
  const fault = orderFault(goods.rewards, (id) => request.tables.row('mergeItems', id) !== undefined);
  if (fault === OrderFault.None && goods.rewards.length > 0) return goods;
  throw new Refusal(
    EnErrorCode.CODE_INVALID_REWARD,
    `goods "${request.pid}" of point type ${point} cannot be delivered: order fault ${fault}`,
  );
}

/** Price of goods in yuan. undefined if no goods with this id are sold for money. */
export function priceOf(pid: string, tables: GameTables): number | undefined {
  const cards = MARKET_IDS.indexOf(pid);
  if (cards >= 0) return Number(tables.row('packArrays', MARKET_PRICES)?.unlockprice[cards]);
  const row =
    soldForMoney(tables.row('shops', pid)) ??
    soldForMoney(tables.row('unlimitedGifts', pid)) ??
    tables.row('gifts', pid) ??
    tables.row('hotsells', pid) ??
    tables.row('banks', pid);
  return row?.price ?? tables.row('weekCycleGifts', pid)?.realAmount ?? tables.row('bubbleGifts', pid)?.realPrice;
}

const soldForMoney = <Row extends { readonly moneyType: number }>(row: Row | undefined): Row | undefined =>
  row?.moneyType === ResourceType.Money ? row : undefined;

function shopGoods({ pid, tables }: GoodsRequest): Goods | undefined {
  const row = tables.row('shops', pid);
  if (row?.moneyType !== ResourceType.Money) return undefined;
  return { price: row.price, rewards: [rewardOfGoods(row.items, Number(row.itemsnum))] };
}

function cardOrPass({ pid, tables, account }: GoodsRequest): Goods | undefined {
  const row = tables.row('hotsells', pid);
  if (!row || isBoughtForGood(account, pid) || ownsTrack(account, pid)) return undefined;
  const rewards = bundle(tables, row.props).map((reward) =>
    reward.type === Kind.REWARD_TYPE_NATIONAL_PASS ? createReward(reward.type, pid, runNumber(account, pid)) : reward,
  );
  return { price: row.price, rewards };
}

function giftPack({ pid, tables, random }: GoodsRequest): Goods | undefined {
  const row = tables.row('gifts', pid);
  return row && { price: row.price, rewards: withDrawnRewards(bundle(tables, row.props), tables, random) };
}

function stallGoods({ pid, tables }: GoodsRequest): Goods | undefined {
  const row = tables.row('unlimitedGifts', pid);
  if (row?.moneyType !== ResourceType.Money) return undefined;
  return { price: row.price, rewards: bundle(tables, String(row.orderGift)) };
}

/** Sells diamonds from the piggy bank. The player cannot buy more than the piggy bank in the save contains. */
function piggyBank({ pid, chosen, account, tables }: GoodsRequest): Goods | undefined {
  const row = tables.row('banks', pid);
  const wanted = chosen[0]?.amount ?? 0;
  if (!row || chosen.length !== 1 || wanted < row.buyScore || wanted > row.limitScore) return undefined;
  if (wanted > (eventsOf(account).bankData?.value ?? 0)) return undefined;
  return { price: row.price, rewards: [createReward(Kind.REWARD_TYPE_DIAMOND, '', wanted)] };
}

const eventsOf = ({ save }: Account) => readPart(save.parts, 'activityData');

/** Sells cards of the current season that the player does not have. */
function marketCards({ pid, chosen, tables, account, season }: GoodsRequest): Goods | undefined {
  const ids = [...new Set(chosen.map(({ itemId }) => itemId))];
  const price = Number(tables.row('packArrays', MARKET_PRICES)?.unlockprice[chosen.length - 1]);
  if (MARKET_IDS[chosen.length - 1] !== pid || ids.length !== chosen.length) return undefined;
  const albums = new Albums(new SaveChange(account.save.parts), tables);
  const isSold = (id: string) => {
    const card = albums.card(id);
    return card !== undefined && card.count === 0 && card.group.album === season;
  };
  return ids.every(isSold)
    ? { price, rewards: ids.map((id) => createReward(Kind.REWARD_TYPE_CARD, id, 1)) }
    : undefined;
}

/**
 * Sells the rest of a wish. A wish contains several rewards: the player gets one for free, and can buy the others
 * together.
 * If the wish contains a card, the request can name any card of the current season with the required number of stars.
 */
function openedWish({ pid, chosen, account, tables, season }: GoodsRequest): Goods | undefined {
  const row = tables.row('gifts', pid);
  const { wishPropId = '', rewards: kept = [] } = eventsOf(account).skyData ?? {};
  if (pid !== OPENED_WISH_ID || !row || !wishPropId || kept.length !== 1) return undefined;
  const nameOf = wishNames(account, tables, season);
  const isCard = ({ type }: RewardItem) => type === Kind.REWARD_TYPE_CARD;
  const free = kept.map(nameOf);
  const left = bundle(tables, wishPropId)
    // If the request contains no card, the wish is sold without its random card.
    .filter(({ type }) => type !== Kind.REWARD_TYPE_RANDOM_MATCH_CARD || chosen.some(isCard))
    .filter((reward) => !free.includes(nameOf(reward)));
  const isWhole = left.length === chosen.length && left.every((each, i) => nameOf(each) === nameOf(chosen[i] ?? each));
  return isWhole
    ? { price: row.price, rewards: chosen.map(({ type, itemId, amount }) => createReward(type, itemId, amount)) }
    : undefined;
}

/**
 * Returns a function that names the rewards of a wish. A card of the season has the same name as a random card with its
 * number of stars.
 */
export function wishNames(account: Account, tables: GameTables, season: string | undefined) {
  const albums = new Albums(new SaveChange(account.save.parts), tables);
  return ({ type, itemId, amount }: RewardItem): string => {
    if (type !== Kind.REWARD_TYPE_CARD) return `${type}:${itemId}:${amount}`;
    const card = albums.card(itemId);
    return `${Kind.REWARD_TYPE_RANDOM_MATCH_CARD}:${card?.group.album === season ? card?.row.level : ''}:${amount}`;
  };
}

function weeklyGift({ pid, tables }: GoodsRequest): Goods | undefined {
  const row = tables.row('weekCycleGifts', pid);
  return row && { price: row.realAmount, rewards: bundle(tables, row.props) };
}

function eventGift({ pid, chosen, tables, random }: GoodsRequest): Goods | undefined {
  const bubble = tables.row('bubbleGifts', pid);
  const row = tables.row('gifts', pid);
  const sold = bubble ? { price: bubble.realPrice, props: bubble.propId } : row;
  if (!sold) return undefined;
  const picked = chosen.filter(({ type }) => type === Kind.REWARD_TYPE_ZODIAC).map(({ itemId }) => itemId);
  const rewards = withZodiacSigns(bundle(tables, sold.props), picked, tables.rows('zodiacs'), random);
  return { price: sold.price, rewards: withDrawnRewards(rewards, tables, random) };
}

/**
 * Rewards of a bundle. In the tables, special cards, funds and passes have the same type, so `rewardTypeOf` sets the
 * real one.
 */
function bundle(tables: GameTables, id: string): readonly RewardItem[] {
  return (tables.bundle(id) ?? []).map((reward) =>
    reward.type === Kind.REWARD_TYPE_HOTSALE_CARD
      ? createReward(rewardTypeOf(reward.itemId), reward.itemId, 1)
      : reward,
  );
}

const withDrawnRewards = (
  rewards: readonly RewardItem[],
  tables: GameTables,
  random: () => number,
): readonly RewardItem[] => drawRandomAmounts(rewards, (id) => tables.row('randomitems', id), random);
