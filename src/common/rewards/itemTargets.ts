import { TabStage } from '#common/tabs/TabStage';
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { Question } from '#framework/hooks/Question';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';
import { rewardTypeToResType } from './rewardKinds';
import { dispatchUnclaimedChange } from './unclaimedChanged';

/** World position of the received items button on the page of the main board. undefined while this page is hidden. */
export const receivedItemsPosition = new Question<[], Point | undefined>(undefined);

/** True if the board page of the main game or of the cups is visible, and no window with a mask is open or loading. */
export const isMainBoardOnTop = new Question<[], boolean>(false);

const ANIMATED_KINDS: readonly number[] = [
  Kind.REWARD_TYPE_COIN,
  Kind.REWARD_TYPE_STAR,
  Kind.REWARD_TYPE_POWER,
  Kind.REWARD_TYPE_DIAMOND,
  Kind.REWARD_TYPE_CHEF_POWER,
];

const statusBar = () => Entry.getController('StatusBarViewController');

const getBoardTabPosition = (): Point | undefined =>
  Entry.getManager('TabBarManager')?.currentTabViewController?.getTabBarItemIconWorldPosition(TabStage.Board);

/**
 * World position to which a new item moves: the received items button, or the tab of the board while the page of the
 * main board is hidden.
 */
export const wonItemTarget = (): Point | undefined => receivedItemsPosition.ask() ?? getBoardTabPosition();

export const isBoardViewTop = (): boolean => isMainBoardOnTop.ask();

/**
 * Animates an item or a resource from `startWorldPoint` to its target, such as its counter. Some rewards have no
 * animation. Does not change the save.
 */
export function playGetRewardAnimation(reward: RewardItem | undefined, startWorldPoint: Point): void {
  if (!reward) return;
  if (reward.type === Kind.REWARD_TYPE_MERGE_ITEM) playAddItemAnimation(reward, startWorldPoint);
  else if (rewardTypeToResType(reward.type) !== null) playAddResAnimation(reward, startWorldPoint);
}

export function playAddItemAnimation({ itemId }: RewardItem, startWorldPoint: Point): void {
  // A window may cover the received items button. Then the item moves to the tab of the board.
  const target = isBoardViewTop() ? wonItemTarget() : getBoardTabPosition();
  if (target) statusBar()?.showAddProp(new Map([[itemId, startWorldPoint]]), new Map([[itemId, target]]));
  dispatchUnclaimedChange();
}

/**
 * Moves a resource from `startWorldPoint` to the status bar. Does nothing for rewards that `ANIMATED_KINDS` does not
 * list.
 * `fake`: if true, the counter first goes up by `amount`, even if the save has not changed. After the animation, it
 * shows the saved amount.
 */
export function playAddResAnimation({ type, amount }: RewardItem, startWorldPoint: Point, fake = false): void {
  const resourceType = rewardTypeToResType(type);
  if (!ANIMATED_KINDS.includes(type) || resourceType === null) return;
  statusBar()?.showResAnimation(
    { resourceType, addValue: amount || 10, animationPoint: startWorldPoint, fake },
    undefined,
    false,
  );
}
