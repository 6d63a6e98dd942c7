/*
 * Builds one cell for each reward of two bundles, using a separate template for the reward of the
 * player's own place. `onOpen` rebuilds the list and remembers which reward each cell stands for.
 * When the window is about to disappear, its controller calls `animateRewards`, which needs the
 * cells to be alive because the animations start at their positions.
 */
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { playGetRewardAnimation } from '#common/rewards/itemTargets';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { setLabelText } from '#framework/views/setLabelText';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { FireflyReceiveViewType, type ReceivedReward } from './FireflyReceiveViewController';

/** The window that shows the reward of a match. The reward was granted before the window opens. */
@registerClass('FireflyReceiveView')
export class FireflyReceiveView extends BaseView<'remote/-firefly/receiveview/firefly_receive_view'> {
  /**
   * Filled by `add` and emptied by `animateRewards`, so a second call does not play the animations
   * again.
   */
  private readonly shown = new Map<Node, RewardItem>();

  override onInit(): void {
    this.addClickEventListenerByName('btn_close', () => this.getViewController()?.hideView());
  }

  override onOpen(received?: ReceivedReward): void {
    // Without an argument there are no reward ids and `viewType` is undefined, which shows the
    // failed view.
    const { viewType, groupReward = '', rankReward = '' } = received ?? {};
    this.setNodeActive('wind_view', viewType === FireflyReceiveViewType.WinView);
    this.setNodeActive('failed_view', viewType !== FireflyReceiveViewType.WinView);
    const list = this.getNodeWithName('rewards');
    // Loops over a copy, because destroying a node can change the list of children during the
    // loop.
    for (const old of [...(list?.children ?? [])]) old.destroy();
    // The destroyed cells must leave the map too, or their rewards would be animated from nodes
    // that no longer exist.
    this.shown.clear();
    this.add(groupReward, 'firefly_receive_reward_item');
    this.add(rankReward, 'firefly_receive_reward_item_self');
    playSound(AudioPath.BUTTERFLY_SHOW);
  }

  /** Animates the rewards from this window to their targets, such as a counter. */
  animateRewards(): void {
    for (const [cell, reward] of this.shown) playGetRewardAnimation(reward, cell.worldPosition);
    this.shown.clear();
  }

  /**
   * Adds the cells of one bundle. The calls in `onOpen` decide the order: team reward first, then
   * the reward for the player's place.
   */
  private add(bundle: string, template: string): void {
    const prefab = this.getPrefabWithName(template);
    if (!prefab) return;
    for (const reward of FunctionsUtils.convertConfigPropsToPbDatas(bundle)) {
      const cell = instantiate(prefab);
      this.getNodeWithName('rewards')?.addChild(cell);
      RewardManager.showReward(cell.child('icon')?.getComponent(Sprite), reward);
      setLabelText(cell.child('amount'), `×${reward.amount}`);
      this.shown.set(cell, reward);
    }
  }
}
