/*
 * Shows one achievement with its progress and lets the player claim its star reward. setData()
 * stores the achievement and draws it, and a click passes it to `onClaim` with the place of the
 * star. The cell does not change the achievement itself, so its owner must call updateView() after
 * a claim.
 */
import { opacityOf } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { type Point, ZERO } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import type { CupAchieveData } from './CupAchieveData';

/** An entry in the list of achievements. The player claims the reward there. */
@registerClass('AchieveCell')
export class AchieveCell extends ChildView<'remote/-cup/intro/prefab/achieve_cell'> {
  onClaim: ((data: CupAchieveData, from: Point) => void) | undefined;
  data: CupAchieveData | undefined;

  override onInit(): void {
    this.addClickEventListenerByName('click_btn', () => {
      const from = this.getNodeWithName('star_icon')?.worldPosition ?? ZERO;
      // Checked at the time of the click, so a click on an unfinished or already claimed entry
      // does nothing.
      if (this.data?.canReward()) this.onClaim?.(this.data, from);
    });
  }

  setData(data: CupAchieveData): void {
    this.data = data;
    this.updateView();
  }

  updateView(): void {
    const { data } = this;
    if (!data) return;
    const [isDue, isDone] = [data.canReward(), data.isRewarded()];
    this.setNodeActive('achieve_reward_bg', isDue);
    this.setNodeActive('achieve_normal_bg', !isDue);
    this.getComponentWithName('icon', Sprite)?.setFrameByName(`achieve_icon_${data.type}`);
    const name = this.getComponentWithName('name', i18nLabel);
    if (name) name.string = data.name;
    const bar = this.getComponentWithName('progress_bar', ProgressBar);
    // The bar stops at full, but the text below can show a value above the limit, such as "12/10".
    if (bar) bar.progress = Math.min(1, data.getProgress());
    this.setText('progress_text', `${data.value}/${data.limit}`);
    this.setText('star_count', `×${data.bonus}`);
    this.setNodeActive('done', isDone);
    this.setNodeActive('star_icon', !isDone);
    const container = this.getNodeWithName('container');
    const opacity = container && opacityOf(container);
    if (opacity) opacity.opacity = isDone ? 100 : 255;
    this.pulseStar(isDue);
  }

  private pulseStar(isDue: boolean): void {
    const star = this.getNodeWithName('star_icon');
    if (!star) return;
    // updateView() can run many times. Without this stop, a second endless pulse would start on
    // the same star, and a claimed star would go on pulsing.
    engine.tweens.stopAllByTarget(star);
    star.scale = 1;
    if (isDue) tween(star).to(0.5, { scale: 1.2 }).to(0.5, { scale: 1 }).repeatForever().start();
  }
}
