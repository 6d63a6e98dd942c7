/*
 * Switches the nodes of one cell between its covered and open look. `setReward` is the single
 * place where the look and `rewardId` change together, and `ScratchView` relies on that ID to
 * ignore taps on open cells. The coordinates identify the cell in the saved grid and never change.
 */
import { ScratchModel } from '#config/generated/models';
import { SpriteAtlas } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { rewardsOfRow } from './ScratchController';
import { ScratchGroup, type ScratchType } from './ScratchDefine';

type Template = 'remote/-activity/-scratch/main/prefab/scratch_item';

/** A cell of the card. It shows its cover, or the reward below it. */
@registerClass('ScratchCell')
export class ScratchCell extends ChildView<Template> {
  /** ID of a row in the table "scratchs", or '' if the cell is still covered. */
  rewardId = '';

  constructor(
    private readonly page: BaseView,
    readonly x: number,
    readonly y: number,
  ) {
    super(page);
  }

  /**
   * Uses only the first reward of the row.
   */
  get reward(): RewardItem | undefined {
    return rewardsOfRow(this.rewardId)[0];
  }

  setReward(rewardId: string, type?: ScratchType): void {
    this.rewardId = rewardId;
    const row = ScratchModel.getModelById(rewardId);
    const isBig = row?.group === ScratchGroup.BIG;
    // Must be read after `rewardId` is assigned, because the getter looks up the row by that ID.
    const { reward } = this;
    this.setNodeActive('cover', row === undefined);
    this.setNodeActive('found', row !== undefined);
    this.setNodeActive('prize', isBig);
    this.setNodeActive('reward', row !== undefined && !isBig);
    // An amount of 1 shows no number, and neither does the big prize, which has its own node.
    this.setNodeActive('count', !isBig && (reward?.amount ?? 0) > 1);
    this.showLight(false);
    if (type !== undefined) this.setPicture('cover', `item_top_${type}`);
    // A covered cell needs no reward picture, since `found` and `reward` are hidden above.
    if (!row) return;
    // The group number selects the background: a small reward, group 1, uses `bg_1`.
    this.setPicture('found', `bg_${row.group}`);
    RewardManager.showReward(this.getComponentWithName('reward', Sprite), reward);
    this.setText('count', `×${reward?.amount ?? 0}`);
  }

  showLight(isOn: boolean): void {
    this.setNodeActive('light', isOn);
  }

  private setPicture(node: 'cover' | 'found', name: string): void {
    const sprite = this.getComponentWithName(node, Sprite);
    const frame = this.page.getAssetWithName('card', SpriteAtlas)?.getSpriteFrame(name);
    // If the sprite or the frame is missing, the previous picture stays.
    if (sprite && frame) sprite.spriteFrame = frame;
  }
}
