import { ResourceType } from '#framework/constants/ResourceDefine';
import { pick, randomElement } from '#framework/utils/lists';
import { REWARD_COUNTS } from '#store/adgift/giftKinds';
import { SECTION, SECTION_SIZE } from '#store/goods/StoreKind';
import { GiftQuotaType } from '#store/packs/quotas';
import { is, list, number, type Row } from '../loadTables';
import { pack, tables } from '../simulation/world';
import { rowOf, type StorePlayer } from './StorePlayer';

/** Ids in the table `hotsells`. */
const [MONTH_CARD, WEEK_CARD, FUND] = ['170003', '170020', '170012'];
const MONTH = 30;
/** Ids in the table `shops`: free coins, and an item with energy that costs coins. */
const [FREE_COINS, ENERGY_FOR_COINS] = ['1090001', '1090003'];
/** Id of the bundle for the first sign-in day. The bundles of the other six days have the next ids. */
const SIGN_IN = 231_037;
/**
 * Rewards of the boxes that the player opens with videos. Rewards of the same type are distributed evenly, while the game
 * shuffles them.
 */
const BOXES = REWARD_COUNTS.flatMap(([type, count]) =>
  Array.from({ length: count }, (_, index) => ({ type, position: (index + 0.5) / count })),
)
  .sort((a, b) => a.position - b.position)
  .map(({ type }) => type);
/** Periods in days, by the column `type` of a pack. A pack can be bought once in each period. */
const PACK_PERIOD_DAYS: Readonly<Record<string, number>> = {
  [GiftQuotaType.Forever]: Number.POSITIVE_INFINITY,
  [GiftQuotaType.EveryDay]: 1,
  [GiftQuotaType.EveryWeek]: 7,
  [GiftQuotaType.EveryMonth]: MONTH,
};
/** Id of the pack for players who lack diamonds. Simulated players do not buy it. */
const BESIDE_ENERGY = '180018';
const YUAN = '5';
/** Values of `type` in the table `shops` for items that cost diamonds. */
const ITEM_SHELVES = ['2', '4'];

const chain = list(tables.unlimitedGiftPayLayers[0]?.giftIds).map((id) => rowOf('unlimitedGifts', id));
const slots = tables.warehouses.filter(
  ({ beginLock, unlockType }) => beginLock === '0' && is(unlockType, ResourceType.Diamond),
);

/** Claims free rewards, and buys what the player's habits allow. */
export function visitStore(player: StorePlayer, day: number): void {
  const { packs, boxes, bag } = player.habits;
  if (day % 14 < 7) player.take('sign-in', String(SIGN_IN + (day % 7)));
  const random = () => player.random();
  for (const kind of BOXES.slice(0, boxes)) {
    const pool = tables.giftBoxss.filter(
      ({ type, unlockValue }) => is(type, kind) && number(unlockValue) <= player.level,
    );
    const box = randomElement(pool, random);
    if (box) player.take('videos', box.chestItem);
  }
  buyCards(player, day);
  if (bag && day % MONTH === 3) {
    const { price, itemsnum } = rowOf('shops', bag);
    player.paid += number(price);
    player.gain('diamonds bought', ResourceType.Diamond, number(itemsnum));
  }
  if (day % 14 === 8) visitStall(player);
  if (packs) buyPacks(player, day);
  if (day % 7 === 6 && packs) player.smashBank();
}

function buyCards(player: StorePlayer, day: number): void {
  const { cards = [] } = player.habits;
  if (day % MONTH === 0)
    for (const id of cards) if (id !== WEEK_CARD) player.paid += number(rowOf('hotsells', id).price);
  if (cards.includes(MONTH_CARD)) player.take('month card', rowOf('hotsells', MONTH_CARD).dailyprops);
  if (!cards.includes(WEEK_CARD) || day % 7) return;
  player.paid += number(rowOf('hotsells', WEEK_CARD).price);
  player.hasWeeklyPass = true;
}

/** Buys packs that the player's level allows. Skips packs that were already bought in the current period. */
function buyPacks(player: StorePlayer, day: number): void {
  for (const { id, actType, type, Triggertype, TriggeNum, price, props } of tables.gifts) {
    if (actType !== '1' || id === BESIDE_ENERGY) continue;
    if (Triggertype === '1' && player.level < number(TriggeNum)) continue;
    const period = Math.floor(day / (PACK_PERIOD_DAYS[type] ?? Number.NaN));
    if (player.once(`${id} ${period}`)) player.buy('packs', number(price), props);
  }
  const best = tables.weekCycleGifts.at(-1);
  if (best && day % 7 === 2 && player.level >= number(best.showLevel))
    player.buy('packs', number(best.realAmount), best.props);
}

/**
 * Takes the goods of the little shop one after the other. Players who do not buy packs stop before the first goods that
 * cost money.
 */
function visitStall(player: StorePlayer): void {
  if (player.level < pack('littleShopLevel')) return;
  for (const { moneyType, price, orderGift } of chain) {
    const money = moneyType === YUAN ? number(price) : 0;
    if (money && !player.habits.packs) return;
    player.buy('stall', money, orderGift);
  }
}

export function takeFreeCoins(player: StorePlayer): void {
  player.gain('free goods', ResourceType.Coin, number(rowOf('shops', FREE_COINS).itemsnum));
}

export function useFund(player: StorePlayer): void {
  if (!player.habits.packs || player.level < pack('growthFundLevel')) return;
  if (player.once('fund')) player.paid += number(rowOf('hotsells', FUND).price);
  for (const { id, growLevel, growGift } of tables.growFunds.slice(1))
    if (player.level >= number(growLevel) && player.once(`fund ${id}`)) player.take('fund', growGift);
}

/**
 * Spends coins on energy, and diamonds on a warehouse slot. Players who buy packs spend the other diamonds on items.
 */
export function spend(player: StorePlayer): void {
  const snack = rowOf('shops', ENERGY_FOR_COINS);
  for (let i = 0; i < 2 && player.coins >= number(snack.price); i++) {
    player.coins -= number(snack.price);
    player.receive(snack.items);
  }
  const slot = slots[player.slots.length - 4];
  if (slot && player.diamonds >= number(slot.unlockprice) && player.level >= 5) {
    player.diamonds -= number(slot.unlockprice);
    player.slots.push(undefined);
  }
  if (!player.habits.packs) return;
  const today = Math.floor(player.now / 86_400);
  if (player.once(`shelves ${today}`)) player.goodsOfDay = drawShelves(player);
  for (const { id, price, items, itemsnum } of player.goodsOfDay) {
    const left = player.diamonds - number(price);
    if (left < 0 || !player.once(`${id} ${today}`)) continue;
    player.diamonds = left;
    if (items.length < 4) player.gain('diamond goods', items, number(itemsnum));
    else player.receive(items);
  }
}

/** Chooses the items that the store sells for diamonds on one day. A shelf with more than six goods shows six of them. */
function drawShelves(player: StorePlayer): readonly Row<'shops'>[] {
  const random = () => player.random();
  return ITEM_SHELVES.flatMap((shelf) => {
    const rows = tables.shops.filter(({ type }) => type === shelf);
    if (rows.length <= SECTION_SIZE) return rows;
    const isFirst = ({ first }: Row<'shops'>) => first !== '0';
    return [
      ...pick(rows.filter(isFirst), SECTION.first, random),
      ...pick(
        rows.filter((row) => !isFirst(row)),
        SECTION.others,
        random,
      ),
    ];
  });
}
