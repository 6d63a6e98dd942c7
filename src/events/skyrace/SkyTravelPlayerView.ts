/*
 * Plays the animations of one balloon: waiting, leaving the start, travelling and arriving at the
 * reward. The two moves return promises that end with their half-second tween, so a caller can
 * wait for them. The medal is hidden while the balloon waits for the race and once it is at the
 * reward.
 */
import type { SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { RacerView } from '../racing/RacerView';

/** A hot-air balloon in the balloon race. */
export class SkyTravelPlayerView extends RacerView {
  protected readonly skins = ['Me', 'Other', 'Other2', 'Other3', 'Other4'];

  showIdle(isOnWay: boolean): void {
    this.setAnimation(isOnWay ? 'idle' : 'wait');
  }

  override showWaiting(): void {
    this.showMedal(undefined);
    super.showWaiting();
  }

  /** Shows the medal for the balloon's current rank, or hides it if `medal` is undefined. */
  showMedal(medal: SpriteFrame | undefined): void {
    // A balloon without a "rank" sprite is left as it is.
    const sprite = this.getComponentWithName('rank', Sprite);
    if (!sprite) return;
    sprite.node.active = medal !== undefined;
    if (medal) sprite.spriteFrame = medal;
  }

  async leaveStart(to: Point): Promise<void> {
    this.setAnimation('idle');
    await tween(this.boundNode).to(0.5, { x: to.x, y: to.y }, { easing: 'sineInOut' }).finished();
  }

  /**
   * The medal stays visible during the flight. It disappears on arrival, when the cheering starts.
   */
  async moveToReward(at: Point): Promise<void> {
    await tween(this.boundNode).to(0.5, { x: at.x, y: at.y }, { easing: 'sineInOut' }).finished();
    this.showMedal(undefined);
    this.setAnimation('cheer');
  }

  showAtReward(): void {
    this.showMedal(undefined);
    this.setAnimation('wait');
  }
}
