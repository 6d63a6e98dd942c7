import { ItemType, PropItemType } from '#board/items/ItemDefine';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { randomElement } from '#framework/utils/lists';
import { is, number } from '../../loadTables';
import type { FullCell } from '../Board';
import { tables } from '../world';
import { type Habit, isSpare } from './View';

const find = (open: readonly FullCell[], type: ItemType): FullCell | undefined =>
  open.find(({ item }) => item.is(type));

export const takeGift: Habit = ({ player, free }) => {
  const [gift] = player.received;
  const middle = player.board.cells.find(({ x, y }) => x === 3 && y === 2);
  if (!gift || !middle || free <= 3) return false;
  if (!--gift.count) player.received.shift();
  player.board.place(gift.id, middle);
  player.act('take');
  return true;
};

export const useResource: Habit = ({ player, open, free }) => {
  const hasRoom = player.energy < 60 || free < 4;
  const gift = open.find(
    ({ item }) => item.is(ItemType.Resource) && (!is(item.row.useRestype, ResourceType.Power) || hasRoom),
  );
  if (!gift) return false;
  const { useRestype, useResnum } = gift.item.row;
  if (is(useRestype, ResourceType.Star)) player.gainStars(number(useResnum));
  if (is(useRestype, ResourceType.Power)) player.energy += number(useResnum);
  if (is(useRestype, ResourceType.Diamond)) player.diamonds += number(useResnum);
  player.board.clear(gift);
  player.act('use');
  return true;
};

export const openParcel: Habit = ({ player, open, free }) => {
  const parcel = open.find((cell) => cell.item.is(ItemType.DisappearProduce) && player.canProduce(cell));
  if (!parcel || free <= 5) return false;
  player.produce(parcel);
  return true;
};

/** Opens a chest and chooses an item that an order needs, else a random one. */
export const openChest: Habit = ({ player, open, lacks }) => {
  const chest = find(open, ItemType.CustomBox);
  if (!chest) return false;
  const choices = tables.selectedChests.flatMap((row) => (row.chestId === chest.item.id ? [row.chestItem] : []));
  const missing = lacks.flatMap((lack) => lack.missing);
  const chosen = choices.find((id) => missing.includes(id)) ?? randomElement(choices, () => player.random()) ?? '';
  player.board.replace(chest, chosen);
  player.see(chosen);
  player.act('use');
  player.act('use');
  return true;
};

export const openBox: Habit = ({ player, open, free }) => {
  const box = find(open, ItemType.BoxProduce);
  if (!box) return false;
  const { item } = box;
  if (!item.readyAt && !item.store && !item.wasFilled) {
    item.readyAt = player.now + item.refillSeconds;
    player.act('use');
    return true;
  }
  if (!item.store || free <= 6) return false;
  const drawn = player.board.draw(item);
  if (!--item.store) player.board.clear(box);
  player.board.place(drawn, box);
  player.act('tap');
  return true;
};

/** Uses a wand to raise the level of a spare item. */
export const useWand: Habit = (view) => {
  const { player, open } = view;
  const wand = open.find(({ item }) => item.is(ItemType.Prop) && is(item.row.useRestype, PropItemType.Universal));
  if (!wand) return false;
  const most = wand.item.isTop ? Number.POSITIVE_INFINITY : 2 * wand.item.level;
  const [target] = open
    .filter((cell) => cell.item.is(ItemType.Merge) && !cell.item.isTop && isSpare(view, cell))
    .filter(({ item }) => item.level <= most)
    .sort((a, b) => b.item.level - a.item.level);
  if (!target) return false;
  player.board.clear(wand);
  player.board.replace(target, target.item.row.mergeTarget);
  player.act('merge');
  return true;
};
