/*
 * Shows how far the pig has grown and what breaking it would give. `show` sets a state at once,
 * without animation. For a found card, `animateToNext` plays the step in the row and
 * `animateReward` counts the amounts up. `shown` holds the last reward, so that the count has a
 * starting point.
 */
import { SpriteAtlas } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import type { RewardItem } from '#schema/pb';

/** Position to which a found card moves, relative to the node `progress`. */
const CARD_ENTRY: Point = { x: -270, y: 500 };

/** The reward for breaking the pig. Each found card increases it. */
export interface PigReward {
  /** Number of found cards. */
  readonly times: number;
  readonly multiple: number;
  readonly rewards: readonly RewardItem[];
}

/** The row of multipliers above the pig, and the panel with the pig's current reward. */
export class MultiplierRow {
  private shown: PigReward | undefined;

  constructor(private readonly page: BaseView) {}

  get entry(): Point | undefined {
    // Converts the offset to world coordinates, so the card can fly there from a node with another
    // parent.
    return this.page.getNodeWithName('progress')?.toWorld(CARD_ENTRY);
  }

  show(reward: PigReward): void {
    this.shown = reward;
    engine.tweens.stopAllByTarget(this);
    const rowFigure = this.rowFigure;
    if (rowFigure) {
      // Removes the listener that `animateToNext` has set, so that it no longer reacts to events
      // of the figure.
      rowFigure.onEvent = undefined;
      // Holds the animation that the next card will play. With no cards found, `level2` waits
      // here, and the first card makes `animateToNext` play `level2` with `times` at 1.
      rowFigure.setAnimation(`level${reward.times + 2}`);
      rowFigure.paused = true;
    }
    this.showMultiple(reward.multiple);
    this.showAmounts(reward.rewards.map(({ amount }) => amount));
  }

  /** Animates the row to the next multiplier. Resolves when this multiplier lights up. */
  async animateToNext({ times }: PigReward): Promise<void> {
    const { rowFigure } = this;
    if (!rowFigure) return;
    const light = () => PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    playSound(AudioPath.WHEEL_CUP_SHOW);
    light();
    const shines = new Promise<void>((resolve) => {
      rowFigure.onEvent = (event) => event === 'sound' && resolve();
    });
    // The end of the animation also counts, so the wait does not depend on the event "sound" being
    // sent.
    await Promise.race([shines, rowFigure.play(`level${times + 1}`)]);
    playSound(AudioPath.PIG_LEVELUP);
    light();
  }

  async animateReward(reward: PigReward): Promise<void> {
    const from = this.shown?.rewards.map(({ amount }) => amount) ?? [];
    // The old amounts were read above, before this line replaces them.
    this.shown = reward;
    this.showMultiple(reward.multiple);
    // Nobody waits for this count. It takes 1 second, but the method resolves after the 0.7
    // seconds of the badge. Halfway from 20 to 30, it shows 25.
    tween(this)
      .progress(1, (ratio) =>
        this.showAmounts(reward.rewards.map(({ amount }, i) => (from[i] ?? 0) + (amount - (from[i] ?? 0)) * ratio)),
      )
      .start();
    const badge = this.page.getNodeWithName('power_mul');
    if (badge) await tween(badge).to(0.2, { scale: 1.5 }).to(0.5, { scale: 1 }).finished();
  }

  private get rowFigure(): Skeleton | undefined {
    return this.page.getComponentWithName('progress', Skeleton);
  }

  private showMultiple(multiple: number): void {
    const badge = this.page.getComponentWithName('power_mul', Sprite);
    const atlas = this.page.getAssetWithName('golden_pig_activity', SpriteAtlas);
    if (badge) badge.spriteFrame = atlas?.getSpriteFrame(`mult${multiple}`);
  }

  /**
   * Relies on the order of `rewardsAt`, which lists energy before stars.
   */
  private showAmounts([energy = 0, stars = 0]: readonly number[]): void {
    this.page.setText('power_count', Math.floor(energy));
    this.page.setText('star_count', Math.floor(stars));
  }
}
