import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { BaseItem } from '#board/items/BaseItem';
import { CollectItem } from '#board/items/CollectItem';
import { Entry } from '#framework/Entry';

/* Functions that recognise the items of this event on the board. */

type ItemHolder = Pick<GameBoardGrid, 'item'>;

export const isLantern = (item: BaseItem | undefined): item is CollectItem =>
  item instanceof CollectItem && item.isFirefly;

/** True for lamps. A full lantern becomes a lamp. */
export const isLamp = ({ item }: ItemHolder): boolean =>
  Entry.getController('FireflyController')?.isFullBottleItem(item?.itemId ?? '') ?? false;

/** True for a lit producer, which gives many fireflies. */
export const isLit = ({ item }: ItemHolder): boolean => item?.payload.firefly?.inEvent ?? false;
