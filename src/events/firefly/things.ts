import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { BaseItem } from '#board/items/BaseItem';
import { CollectItem } from '#board/items/CollectItem';
import { Entry } from '#framework/Entry';

/* Things of the fireflies on the board. */

type Place = Pick<GameBoardGrid, 'item'>;

/** It takes fireflies in. */
export const isLantern = (item: BaseItem | undefined): item is CollectItem =>
  item instanceof CollectItem && item.isFirefly;

/** A full lantern has become it. */
export const isLamp = ({ item }: Place): boolean =>
  Entry.getController('FireflyController')?.isFullBottleItem(item?.itemId ?? '') ?? false;

/** A producer that gives many fireflies. */
export const isLit = ({ item }: Place): boolean => item?.payload.firefly?.inEvent ?? false;
