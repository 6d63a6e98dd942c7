/*
 * Fills a window with the rewards that `CandyView` passes after a successful claim, and picks the
 * medal from the record of the match. `onOpen()` draws everything at once, but each used cell
 * starts at scale 0 and grows after its own delay. The touch area that closes the window stays
 * inactive until the opening animation is complete, so an early touch can't skip the rewards.
 */
import { amountText } from '#common/rewards/amountText';
import { SpriteAtlas } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { offsetFromCenter } from './nodes';

const CELLS = [0, 1, 2, 3, 4, 5, 6, 7, 8] as const;

/** Shows the player's place in the last finished match, and the rewards. They are already in the save. */
@registerClass('CandyFinalRewardView')
export class CandyFinalRewardView extends BaseView<'remote/-candy/popupreward/prefab/candy_final_reward_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('screen', () => this.viewController?.hideView());
  }

  override onOpen(rewards: readonly RewardItem[] = []): void {
    playSound(AudioPath.FINAL_RECEIVE);
    this.setNodeActive('screen', false);
    const { record, isActivityOpen = true } = Entry.getController('CandyController') ?? {};
    // The title is different after the end of play.
    if (!isActivityOpen) this.setText('title_label', i18nManager.getLabel('candy_closed'));
    // Places are stored oldest first, so the last one belongs to the match just claimed. An empty
    // list or a missing record gives 4.
    const place = record?.rankidList.at(-1) ?? 4;
    const medal = this.getComponentWithName('place', Sprite);
    if (medal) medal.spriteFrame = this.getAssetWithName('town', SpriteAtlas)?.getSpriteFrame(String(place));
    for (const i of CELLS) this.showGift(i, rewards[i]);
    this.centerCells(rewards.length);
  }

  override onOpenAnimationComplete(): void {
    this.setNodeActive('screen', true);
    void this.getComponentWithName('castle', Skeleton)?.playInto('kaichang', 'idle');
  }

  /**
   * Spreads the used cells around the center, at the distance that the first two cells have. That
   * distance must be read before the loop, because the loop moves these two cells as well.
   */
  private centerCells(count: number): void {
    const [first, second] = [this.getNodeWithName('reward_0'), this.getNodeWithName('reward_1')];
    const step = (second?.x ?? 0) - (first?.x ?? 0);
    for (const i of CELLS) {
      const cell = this.getNodeWithName(`reward_${i}`);
      if (cell) cell.x = offsetFromCenter(i, count).x * step;
    }
  }

  private showGift(i: (typeof CELLS)[number], gift: RewardItem | undefined): void {
    const cell = this.getNodeWithName(`reward_${i}`);
    if (!cell) return;
    cell.active = gift !== undefined;
    if (!gift) return;
    RewardManager.showReward(this.getComponentWithName(`icon_${i}`, Sprite), gift);
    this.setText(`icon_${i}_num`, amountText(gift));
    // The cells appear from first to last: cell 0 starts after 0.3 seconds, and cell 8 after 0.3 +
    // 8 * 0.07 = 0.86 seconds.
    cell.scale = 0;
    tween(cell)
      .delay(0.3 + i * 0.07)
      .to(0.22, { scale: 1 }, { easing: 'backOut' })
      .start();
  }
}
