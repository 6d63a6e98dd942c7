import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';

const FLASH_HALF_TURN_SECONDS = 5;

/**
 * One reward of a ranking. It is hidden if there is no reward. `prize` in content/prefabs/kit/ranks.ts creates its
 * nodes.
 */
export class BaseRankAwardItem extends ChildView {
  initData(reward: RewardItem | undefined): void {
    this.boundNode.active = reward !== undefined;
    RewardManager.showReward(this.getComponentWithName('prop', Sprite), reward);
    this.setText('count', `×${reward?.amount ?? 0}`);
  }

  showFlash(): void {
    const flash = this.getNodeWithName('flash');
    if (!flash || flash.active) return;
    flash.active = true;
    this.setNodeActive('bg', false);
    tween(flash).by(FLASH_HALF_TURN_SECONDS, { angle: -180 }).repeatForever().start();
  }
}
