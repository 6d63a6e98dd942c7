import { PlayerManager } from '#data/PlayerManager';
import type { BaseBoardData } from '../data/BaseBoardData';
import type { BaseItem } from '../items/BaseItem';

/* This file finds the boards and the stored items that can have marks of live events. */

const save = () => PlayerManager.instance?.userData;
const withoutUndefined = <T>(values: readonly (T | undefined)[]): T[] => values.filter((value) => value !== undefined);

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
