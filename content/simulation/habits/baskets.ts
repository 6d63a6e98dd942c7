import { ItemType } from '#board/items/ItemDefine';
import { randomElement } from '#framework/utils/lists';
import { number } from '../../loadTables';
import type { FullCell } from '../Board';
import type { UnfilledOrder } from '../Orders';
import type { Player } from '../Player';
import { gives, lineOf, sizeOf, tables } from '../world';
import { type Habit, isSpare } from './View';

function tapSome(player: Player, cell: FullCell, times: number): boolean {
  for (let i = 0; i < times && player.canProduce(cell) && (i === 0 || player.board.emptyCells.length > 2); i++)
    player.produce(cell);
  return true;
}

/** Taps a producer up to 12 times. Careful players choose a producer that drops items for an order, if possible. */
export const tapBaskets: Habit = ({ player, open, free, lacks }) => {
  if (!free) return false;
  const baskets = open.filter((cell) => cell.item.is(ItemType.TapProduce) && player.canProduce(cell));
  if (player.isCareless && baskets.length) {
    const any = randomElement(baskets, () => player.random());
    return any !== undefined && tapSome(player, any, 12);
  }
  const priceOf = ({ order, size }: UnfilledOrder) => size / order.stars;
  for (const id of [...lacks].sort((a, b) => priceOf(a) - priceOf(b)).flatMap(({ missing }) => missing)) {
    const [basket] = baskets
      .filter(({ item }) => gives(item.id, lineOf(id)))
      .sort((a, b) => b.item.level - a.item.level);
    if (basket) return tapSome(player, basket, Math.min(sizeOf(id), 4 + Math.floor(player.random() * 9)));
  }
  const any = open.find((cell) => cell.item.is(ItemType.TapProduce, ItemType.AutoProduce) && player.canProduce(cell));
  return free > 6 && any !== undefined && tapSome(player, any, 6);
};

/** If the board is nearly full, moves the best spare item to the warehouse, or sells an item. */
export const freeCells: Habit = (view) => {
  const { player, open, free } = view;
  if (free >= 2) return false;
  player.stats.full++;
  const goods = open
    .filter(({ item }) => item.is(ItemType.Merge))
    .sort((a, b) => sizeOf(a.item.id) - sizeOf(b.item.id));
  const junk = goods.filter((cell) => isSpare(view, cell));
  const slot = player.slots.indexOf(undefined);
  const best = junk.at(-1);
  if (slot >= 0 && best) {
    player.slots[slot] = best.item.id;
    player.board.clear(best);
    player.act('take');
    return true;
  }
  const cheapest = junk[0] ?? goods[0];
  if (!cheapest) return false;
  player.gainStars(Math.max(0, number(cheapest.item.row.sellPrice)));
  player.board.clear(cheapest);
  player.act('sell');
  player.stats.sold++;
  return true;
};

export const takeFreeEnergy: Habit = ({ player }) => {
  if (player.energy >= 1 || !player.hasFreeEnergy) return false;
  player.hasFreeEnergy = false;
  player.energy += number(tables.shops.find(({ id }) => id === '1090113')?.itemsnum);
  player.act('build');
  player.say('free energy');
  return true;
};

export const waitForBasket: Habit = ({ player, open }) => {
  const isAlmostReady = ({ item }: FullCell) => item.readyAt > 0 && item.readyAt < player.now + 60;
  if (player.energy < 1 || !open.some((cell) => cell.item.is(ItemType.TapProduce) && isAlmostReady(cell))) return false;
  player.spendTime(10);
  player.stats.waitedSeconds += 10;
  return true;
};
