/*
 * Flies the picture of an item from a world position to the icon of the board tab, then makes that
 * icon beat. A temporary node on the top layer carries the picture, which may still be loading
 * during the flight. The promise resolves after the node has arrived and been destroyed, or
 * without any animation if the layer is missing.
 */
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { loadItemPicture } from '#common/rewards/itemPicture';
import { TabStage } from '#common/tabs/TabStage';
import { Sprite } from '#engine/components/Sprite';
import { clamp, distance, type Point, ZERO } from '#engine/math';
import { Node } from '#engine/Node';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import { RewardManager } from '../rewards/RewardManager';
import { TabBarManager } from '../tabs/TabBarManager';

const SPEED = 750;
const ARC_HEIGHT = 300;

export async function flyToBoardTab(itemId: string, from: Point): Promise<void> {
  const layer = Entry.instance?.viewContainerForLayer(ViewLayer.Top);
  if (!layer) return;
  const tabs = Entry.getManager(TabBarManager)?.currentTabViewController;
  const node = new Node('get_merge_item_animation');
  showPicture(itemId, node.addComponent(Sprite));
  layer.addChild(node);
  const start = layer.toLocal(from);
  const end = layer.toLocal(tabs?.getTabBarItemIconWorldPosition(TabStage.Board) ?? ZERO);
  node.position = start;
  // At 750 units per second, a path of 375 units takes 0.5 seconds. Paths below 247.5 units stay
  // at 0.33 seconds, and paths above 495 units at 0.66.
  const seconds = clamp(distance(start, end) / SPEED, 0.33, 0.66);
  const above = { x: (start.x + end.x) / 2, y: start.y + ARC_HEIGHT };
  await TweenUtils.bezierTo(node, seconds, start, above, end, { easing: 'circOut' }).start().finished();
  tabs?.playTabBarItemHeartbeatAtIndex(TabStage.Board);
  node.destroy();
}

function showPicture(itemId: string, sprite: Sprite): void {
  // The ID is first converted as a reward config. If that gives no reward, the item picture loader
  // is asked.
  const [reward] = FunctionsUtils.convertConfigPropsToPbDatas(itemId);
  if (reward) {
    RewardManager.showReward(sprite, reward);
    return;
  }
  loadItemPicture
    .ask(itemId)
    ?.then((frame) => {
      // The flight can end and destroy the node before the picture has loaded.
      if (sprite.isValid) sprite.spriteFrame = frame;
    })
    .catch((error: unknown) => Logger.error(`The picture of item ${itemId} could not be loaded.`, error));
}
