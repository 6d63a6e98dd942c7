import { TabStage } from '#common/tabs/TabStage';
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { Question } from '#framework/Question';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';
import { rewardTypeToResType } from './rewardKinds';
import { announceUnclaimed } from './unclaimedChanged';

/** The button of the received items, while the main board shows. */
export const receivedItemsPosition = new Question<[], Point | undefined>(undefined);

/** The main board is what the player sees. */
export const isMainBoardOnTop = new Question<[], boolean>(false);

const FLYING: readonly number[] = [
  Kind.REWARD_TYPE_COIN,
  Kind.REWARD_TYPE_STAR,
  Kind.REWARD_TYPE_POWER,
  Kind.REWARD_TYPE_DIAMOND,
  Kind.REWARD_TYPE_CHEF_POWER,
];

const statusBar = () => Entry.getController('StatusBarViewController');

const boardTab = (): Point | undefined =>
  Entry.getManager('TabBarManager')?.currentTabViewController?.getTabBarItemIconWorldPosition(TabStage.Board);

/** Where a won item flies to: the button of the received items, or from elsewhere the board's tab. */
export const wonItemTarget = (): Point | undefined => receivedItemsPosition.ask() ?? boardTab();

export const isBoardViewTop = (): boolean => isMainBoardOnTop.ask();

/** Shows a reward on its way to where it is counted; it is taken into the save apart from this. */
export function playGetRewardAnimation(reward: RewardItem | undefined, startWorldPoint: Point): void {
  if (!reward) return;
  if (reward.type === Kind.REWARD_TYPE_MERGE_ITEM) playAddItemAnimation(reward, startWorldPoint);
  else if (rewardTypeToResType(reward.type) !== null) playAddResAnimation(reward, startWorldPoint);
}

export function playAddItemAnimation({ itemId }: RewardItem, startWorldPoint: Point): void {
  // Nobody sees the button beneath another window.
  const target = isBoardViewTop() ? wonItemTarget() : boardTab();
  if (target) statusBar()?.showAddProp(new Map([[itemId, startWorldPoint]]), new Map([[itemId, target]]));
  announceUnclaimed();
}

/** `fake` counts up from the number shown, for what is not in the save yet. */
export function playAddResAnimation({ type, amount }: RewardItem, startWorldPoint: Point, fake = false): void {
  const resourceType = rewardTypeToResType(type);
  if (!FLYING.includes(type) || resourceType === null) return;
  statusBar()?.showResAnimation(
    { resourceType, addValue: amount || 10, animationPoint: startWorldPoint, fake },
    undefined,
    false,
  );
}
