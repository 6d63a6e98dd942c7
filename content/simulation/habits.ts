import { ItemState, ItemType, PropItemType } from '#board/items/ItemDefine';
import { ResourceType } from '#framework/ResourceDefine';
import { is, number } from '../loadTables';
import type { FullCell } from './Board';
import type { Lack } from './Orders';
import type { Player } from './Player';
import { gives, levelOf, lineOf, sizeOf, tables } from './world';

/** What a player sees as he thinks of the next thing to do. */
interface View {
  readonly player: Player;
  /** Cells whose things can be moved. */
  readonly open: readonly FullCell[];
  /** How many cells are free. */
  readonly free: number;
  /** Things that no order needs. */
  readonly spare: ReadonlyMap<string, number>;
  readonly lacks: readonly Lack[];
}

/** Does one thing, if there is reason for it. */
type Habit = (view: View) => boolean;

const find = (open: readonly FullCell[], type: ItemType): FullCell | undefined =>
  open.find(({ thing }) => thing.is(type));
const isSpare = ({ spare }: View, { thing }: FullCell): boolean => (spare.get(thing.id) ?? 0) > 0;

/** Sealed twins first, then what orders need, then anything when room gets short. */
const merge: Habit = (view) => {
  const { player, open, lacks, free, spare } = view;
  /** Lines, each with the highest level that an order lacks. */
  const wanted = new Map<string, number>();
  for (const id of lacks.flatMap(({ missing }) => missing))
    wanted.set(lineOf(id), Math.max(wanted.get(lineOf(id)) ?? 0, levelOf(id)));
  const isTight = free < (player.isCareless ? 3 : 14) || player.energy < 1;
  let best: { readonly score: number; readonly from: FullCell; readonly to: FullCell } | undefined;
  const offer = (score: number, from: FullCell, to: FullCell) => {
    if (score > (best?.score ?? 0)) best = { score, from, to };
  };
  for (const from of open.filter(({ thing }) => !thing.isTop)) {
    const { thing } = from;
    const isGood = thing.is(ItemType.Merge);
    const loose = isGood && !player.isCareless ? (spare.get(thing.id) ?? 0) : 2;
    if (loose < 1) continue;
    const sealed = player.board.cells.find(
      (cell): cell is FullCell => cell.thing?.state === ItemState.Sealed && player.board.canMerge(from, cell),
    );
    if (sealed) offer(90 - thing.level, from, sealed);
    const twin = open.find((cell) => player.board.canMerge(from, cell));
    if (!twin || loose < 2) continue;
    const lasts = thing.produces && !thing.is(ItemType.DisappearProduce, ItemType.BoxProduce);
    if (lasts) offer(95, from, twin);
    else if ((wanted.get(thing.row.ownchain) ?? 0) > thing.level) offer(80 - thing.level, from, twin);
    else if (isTight || !isGood) offer(60 - thing.level, from, twin);
  }
  if (!best) return false;
  player.merge(best.from, best.to);
  return true;
};

const takeGift: Habit = ({ player, free }) => {
  const [gift] = player.received;
  const middle = player.board.cells.find(({ x, y }) => x === 3 && y === 2);
  if (!gift || !middle || free <= 3) return false;
  if (!--gift.count) player.received.shift();
  player.board.place(gift.id, middle);
  player.act('take');
  return true;
};

const useResource: Habit = ({ player, open, free }) => {
  const hasRoom = player.energy < 60 || free < 4;
  const gift = open.find(
    ({ thing }) => thing.is(ItemType.Resource) && (!is(thing.row.useRestype, ResourceType.Power) || hasRoom),
  );
  if (!gift) return false;
  const { useRestype, useResnum } = gift.thing.row;
  if (is(useRestype, ResourceType.Star)) player.gainStars(number(useResnum));
  if (is(useRestype, ResourceType.Power)) player.energy += number(useResnum);
  if (is(useRestype, ResourceType.Diamond)) player.diamonds += number(useResnum);
  player.board.clear(gift);
  player.act('use');
  return true;
};

const openParcel: Habit = ({ player, open, free }) => {
  const parcel = open.find((cell) => cell.thing.is(ItemType.DisappearProduce) && player.canProduce(cell));
  if (!parcel || free <= 5) return false;
  player.produce(parcel);
  return true;
};

/** Chooses what an order lacks. */
const openChest: Habit = ({ player, open, lacks }) => {
  const chest = find(open, ItemType.CustomBox);
  if (!chest) return false;
  const choices = tables.selectedChests.flatMap((row) => (row.chestId === chest.thing.id ? [row.chestItem] : []));
  const missing = lacks.flatMap((lack) => lack.missing);
  const chosen =
    choices.find((id) => missing.includes(id)) ?? choices[Math.floor(player.random() * choices.length)] ?? '';
  player.board.replace(chest, chosen);
  player.see(chosen);
  player.act('use');
  player.act('use');
  return true;
};

const openBox: Habit = ({ player, open, free }) => {
  const box = find(open, ItemType.BoxProduce);
  if (!box) return false;
  const { thing } = box;
  if (!thing.readyAt && !thing.store && !thing.wasFilled) {
    thing.readyAt = player.now + thing.pause;
    player.act('use');
    return true;
  }
  if (!thing.store || free <= 6) return false;
  const drawn = player.board.draw(thing);
  if (!--thing.store) player.board.clear(box);
  player.board.place(drawn, box);
  player.act('tap');
  return true;
};

/** Makes the best spare thing grow. */
const useWand: Habit = (view) => {
  const { player, open } = view;
  const wand = open.find(({ thing }) => thing.is(ItemType.Prop) && is(thing.row.useRestype, PropItemType.Universal));
  if (!wand) return false;
  const most = wand.thing.isTop ? Number.POSITIVE_INFINITY : 2 * wand.thing.level;
  const [target] = open
    .filter((cell) => cell.thing.is(ItemType.Merge) && !cell.thing.isTop && isSpare(view, cell))
    .filter(({ thing }) => thing.level <= most)
    .sort((a, b) => b.thing.level - a.thing.level);
  if (!target) return false;
  player.board.clear(wand);
  player.board.replace(target, target.thing.row.mergeTarget);
  player.act('merge');
  return true;
};

function tapSome(player: Player, cell: FullCell, times: number): boolean {
  for (let i = 0; i < times && player.canProduce(cell) && (i === 0 || player.board.free.length > 2); i++)
    player.produce(cell);
  return true;
}

/** A handful for the order that pays best for what it still lacks. */
const tapBaskets: Habit = ({ player, open, free, lacks }) => {
  if (!free) return false;
  const baskets = open.filter((cell) => cell.thing.is(ItemType.TapProduce) && player.canProduce(cell));
  if (player.isCareless && baskets.length) {
    // Or just whatever basket is nearest the thumb.
    const any = baskets[Math.floor(player.random() * baskets.length)];
    return any !== undefined && tapSome(player, any, 12);
  }
  const priceOf = ({ order, size }: Lack) => size / order.stars;
  for (const id of [...lacks].sort((a, b) => priceOf(a) - priceOf(b)).flatMap(({ missing }) => missing)) {
    const [basket] = baskets
      .filter(({ thing }) => gives(thing.id, lineOf(id)))
      .sort((a, b) => b.thing.level - a.thing.level);
    if (basket) return tapSome(player, basket, Math.min(sizeOf(id), 4 + Math.floor(player.random() * 9)));
  }
  const any = open.find((cell) => cell.thing.is(ItemType.TapProduce, ItemType.AutoProduce) && player.canProduce(cell));
  return free > 6 && any !== undefined && tapSome(player, any, 6);
};

/** Stores something good, else lets the cheapest thing go. */
const makeRoom: Habit = (view) => {
  const { player, open, free } = view;
  if (free >= 2) return false;
  player.story.full++;
  const goods = open
    .filter(({ thing }) => thing.is(ItemType.Merge))
    .sort((a, b) => sizeOf(a.thing.id) - sizeOf(b.thing.id));
  const junk = goods.filter((cell) => isSpare(view, cell));
  const slot = player.slots.indexOf(undefined);
  const best = junk.at(-1);
  if (slot >= 0 && best) {
    player.slots[slot] = best.thing.id;
    player.board.clear(best);
    player.act('take');
    return true;
  }
  const cheapest = junk[0] ?? goods[0];
  if (!cheapest) return false;
  player.gainStars(Math.max(0, number(cheapest.thing.row.sellPrice)));
  player.board.clear(cheapest);
  player.act('sell');
  player.story.sold++;
  return true;
};

const takeFreeEnergy: Habit = ({ player }) => {
  if (player.energy >= 1 || !player.hasFreeEnergy) return false;
  player.hasFreeEnergy = false;
  player.energy += number(tables.shops.find(({ id }) => id === '1090113')?.itemsnum);
  player.act('build');
  player.say('free energy');
  return true;
};

const waitForBasket: Habit = ({ player, open }) => {
  const isAlmostReady = ({ thing }: FullCell) => thing.readyAt > 0 && thing.readyAt < player.now + 60;
  if (player.energy < 1 || !open.some((cell) => cell.thing.is(ItemType.TapProduce) && isAlmostReady(cell)))
    return false;
  player.pass(10);
  player.story.dry += 10;
  return true;
};

const HABITS: readonly Habit[] = [
  merge,
  takeGift,
  useResource,
  openParcel,
  openChest,
  openBox,
  useWand,
  tapBaskets,
  makeRoom,
  takeFreeEnergy,
  waitForBasket,
];

/** What the player does next; false when nothing is left to do. */
export function nextStep(player: Player): boolean {
  const { ready, spare, lacks } = player.orders.plan();
  if (ready) {
    player.handIn(ready);
    return true;
  }
  const { plan } = player;
  if (plan && player.stars >= plan.price) {
    player.build(plan);
    return true;
  }
  const free = player.board.free.length;
  player.story.free.push(free);
  const view = { player, open: player.board.open, free, spare, lacks };
  if (HABITS.some((habit) => habit(view))) return true;
  if (player.energy >= 1 && !player.board.free.length) player.stuck++;
  return false;
}
