import { ItemHelper } from '#board/items/ItemHelper';
import { PlayerManager } from '#data/PlayerManager';
import type { TaskData } from '#data/parts/TaskData';
import type { UnlockConditions } from '../orders/BaseGroupTask';

/**
 * True if the player's level, discovered items and completed orders are sufficient for the order. The item id "0" means
 * no condition.
 */
export function isUnlocked(order: UnlockConditions, saved: TaskData | undefined): boolean {
  const save = PlayerManager.instance?.userData;
  if (!save || save.playerData.level < order.levelLimit) return false;
  const isDiscovered = (id: string) =>
    id === '0' || !save.statisticData.isNewMergeItemId(id) || ItemHelper.isItemOrSameLineHigherItemUnlocked(id);
  return order.unlockProduceItems.every(isDiscovered) && (saved?.checkTasksComplete(order.unlockIds) ?? false);
}
