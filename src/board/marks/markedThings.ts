import { PlayerManager } from '#data/PlayerManager';
import type { BaseBoardData } from '../data/BaseBoardData';
import type { BaseItem } from '../items/BaseItem';

/* Where things can carry the marks of live events. */

const SUMMER_CUP = '1450001';

const save = () => PlayerManager.instance?.userData;
const there = <T>(things: readonly (T | undefined)[]): T[] => things.filter((thing) => thing !== undefined);

export const mainBoard = (): readonly BaseBoardData[] => there([save()?.boardData?.boardData]);

/** The board of the summer cup takes part, too, once the player has one. */
export const boardsOfEvents = (): readonly BaseBoardData[] => [
  ...mainBoard(),
  ...there([save()?.cupData?.getCupData(SUMMER_CUP)?.boardData]),
];

export const storedItems = (): readonly BaseItem[] => {
  const { wareHouseDatas = [], vipWareHouseDatas = [] } = save()?.unclaimedData ?? {};
  return there([...wareHouseDatas, ...vipWareHouseDatas].map(({ itemData }) => itemData));
};
