import { PlayerManager } from '#data/PlayerManager';
import type { BaseBoardData } from '../data/BaseBoardData';
import type { BaseItem } from '../items/BaseItem';

/* The boards and items that can have marks of live events. */

const save = () => PlayerManager.instance?.userData;
const withoutUndefined = <T>(things: readonly (T | undefined)[]): T[] => things.filter((thing) => thing !== undefined);

export const getMainBoard = (): readonly BaseBoardData[] => withoutUndefined([save()?.boardData?.boardData]);

/** The main board and the boards of all cups. */
export const getBoardsWithMarks = (): readonly BaseBoardData[] => [
  ...getMainBoard(),
  ...(save()?.cupData?.cupDatas ?? []).map(({ boardData }) => boardData),
];

export const getStoredItems = (): readonly BaseItem[] => {
  const { wareHouseDatas = [], vipWareHouseDatas = [] } = save()?.unclaimedData ?? {};
  return withoutUndefined([...wareHouseDatas, ...vipWareHouseDatas].map(({ itemData }) => itemData));
};
