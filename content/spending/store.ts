import { randomElement } from '#framework/lists';
import { ResourceType } from '#framework/ResourceDefine';
import { is, list, number } from '../loadTables';
import { pack, tables } from '../simulation/world';
import { type Guest, rowOf } from './Guest';

/** The till's ids. */
const [MONTH_CARD, WEEK_CARD, FUND] = ['170003', '170020', '170012'];
const MONTH = 30;
/** Rows of "shops": coins for nothing, and the dearest snack for coins. */
const [FREE_COINS, SNACK] = ['1090001', '1090003'];
/** The first of seven bundles for who signs in. */
const SIGN_IN = 231_037;
/** Kinds of boxes in the order in which videos open them. */
const BOXES = [1, 2, 1, 3, 1, 2];
/** Days until a pack of a type comes again. */
const AGAIN: Readonly<Record<string, number>> = { 2: 1e9, 3: 1, 4: 7, 5: 30 };
/** A pack that only offers itself beside empty energy. */
const BESIDE_ENERGY = '180018';
const YUAN = '5';

const chain = list(tables.unlimitedGiftPayLayers[0]?.giftIds).map((id) => rowOf('unlimitedGifts', id));
const slots = tables.warehouses.filter(
  ({ beginLock, unlockType }) => beginLock === '0' && is(unlockType, ResourceType.Diamond),
);

/** What the store gives and sells as the day begins. */
export function visitStore(guest: Guest, day: number): void {
  const { packs, boxes, bag } = guest.habits;
  if (day % 14 < 7) guest.take('sign-in', String(SIGN_IN + (day % 7)));
  for (let i = 0; i < boxes; i++) {
    const pool = tables.giftBoxss.filter(
      ({ type, unlockValue }) => is(type, BOXES[i % BOXES.length] ?? 0) && number(unlockValue) <= guest.level,
    );
    const box = randomElement(pool, () => guest.random());
    if (box) guest.take('videos', box.chestItem);
  }
  buyCards(guest, day);
  if (bag && day % MONTH === 3) {
    const { price, itemsnum } = rowOf('shops', bag);
    guest.paid += number(price);
    guest.gain('diamonds bought', ResourceType.Diamond, number(itemsnum));
  }
  if (day % 14 === 8) visitStall(guest);
  if (packs) buyPacks(guest, day);
  if (day % 7 === 6 && packs) guest.smashBank();
}

function buyCards(guest: Guest, day: number): void {
  const { cards = [] } = guest.habits;
  if (day % MONTH === 0)
    for (const id of cards) if (id !== WEEK_CARD) guest.paid += number(rowOf('hotsells', id).price);
  if (cards.includes(MONTH_CARD)) guest.take('month card', rowOf('hotsells', MONTH_CARD).dailyprops);
  if (!cards.includes(WEEK_CARD) || day % 7) return;
  guest.paid += number(rowOf('hotsells', WEEK_CARD).price);
  guest.fullEnergy = 120;
  guest.energyEvery = 60;
}

/** The packs of the day, the week and the month, and those that come with a level. */
function buyPacks(guest: Guest, day: number): void {
  for (const { id, actType, type, Triggertype, TriggeNum, price, props } of tables.gifts) {
    if (actType !== '1' || id === BESIDE_ENERGY) continue;
    if (Triggertype === '1' && guest.level < number(TriggeNum)) continue;
    const period = Math.floor(day / (AGAIN[type] ?? Number.NaN));
    if (guest.once(`${id} ${period}`)) guest.buy('packs', number(price), props);
  }
  const best = tables.weekCycleGifts.at(-1);
  if (best && day % 7 === 2 && guest.level >= 8) guest.buy('packs', number(best.realAmount), best.props);
}

/** The stall's chain as far as one goes without paying, or once through. */
function visitStall(guest: Guest): void {
  if (guest.level < pack('littleShopLevel')) return;
  for (const { moneyType, price, orderGift } of chain) {
    const money = moneyType === YUAN ? number(price) : 0;
    if (money && !guest.habits.packs) return;
    guest.buy('stall', money, orderGift);
  }
}

export function takeFreeCoins(guest: Guest): void {
  guest.gain('free goods', ResourceType.Coin, number(rowOf('shops', FREE_COINS).itemsnum));
}

export function useFund(guest: Guest): void {
  if (!guest.habits.packs || guest.level < pack('growthFundLevel')) return;
  if (guest.once('fund')) guest.paid += number(rowOf('hotsells', FUND).price);
  for (const { id, growLevel, growGift } of tables.growFunds.slice(1))
    if (guest.level >= number(growLevel) && guest.once(`fund ${id}`)) guest.take('fund', growGift);
}

/** Coins buy what the shelf has for energy; diamonds first buy room in the warehouse. */
export function spend(guest: Guest): void {
  const snack = rowOf('shops', SNACK);
  for (let i = 0; i < 2 && guest.coins >= number(snack.price); i++) {
    guest.coins -= number(snack.price);
    guest.receive(snack.items);
  }
  const slot = slots[guest.slots.length - 4];
  if (slot && guest.diamonds >= number(slot.unlockprice) && guest.level >= 5) {
    guest.diamonds -= number(slot.unlockprice);
    guest.slots.push(undefined);
  }
  if (!guest.habits.packs) return;
  const today = Math.floor(guest.now / 86_400);
  for (const { id, type, price, items } of tables.shops) {
    const left = guest.diamonds - number(price);
    if (!['2', '4'].includes(type) || left < 0 || !guest.once(`${id} ${today}`)) continue;
    guest.diamonds = left;
    guest.receive(items);
  }
}
