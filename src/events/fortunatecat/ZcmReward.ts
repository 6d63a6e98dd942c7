/*
 * Builds a cell with the cat of one level and the gifts it can give. `setData` adds a new node for
 * each gift and removes none, so it should run once for each cell. To show another level, create a
 * new cell, as the order icon does.
 */
import { Sprite } from '#engine/components/Sprite';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import { RewardManager } from '#shell/rewards/RewardManager';
import { giftsOf } from './catGifts';

/** A cat with its possible rewards. */
@registerClass('ZcmReward')
export class ZcmReward extends ChildView {
  setData(level: number): void {
    this.getComponentWithName('zcm_icon', Sprite)?.setFrameByName(`zcm${level}`);
    const [place, template] = [this.getNodeWithName('reward_root'), this.getPrefabWithName('cat_gift')];
    if (!place || !template) return;
    for (const { reward } of giftsOf(level)) {
      const node = instantiate(template);
      place.addChild(node);
      const cell = new CatGift(this);
      cell.bindNode(node);
      RewardManager.showReward(cell.getComponentWithName('icon', Sprite), reward);
      cell.setText('value', `x${reward.amount}`);
    }
  }

  /** Hides the cat and centers the rewards. Used on order cells, which already show the cat above. */
  centerRewards(): void {
    this.setNodeActive('zcm_icon', false);
    const ground = this.getNodeWithName('reward_bg');
    // Moves the background to the origin of its parent, because the hidden cat no longer needs
    // room beside it.
    if (ground) ground.position = { x: 0, y: 0 };
  }
}

/**
 * Declared below its use, which works because `setData` runs only after the whole module was
 * loaded.
 */
@registerClass('CatGift')
class CatGift extends ChildView {}
