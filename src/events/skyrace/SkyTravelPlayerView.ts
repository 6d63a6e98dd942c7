import type { SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { RacerView } from '../racing/RacerView';

/** A hot-air balloon: it rises without haste, and settles on the cloud of its prize. */
export class SkyTravelPlayerView extends RacerView {
  protected readonly skins = ['Me', 'Other', 'Other2', 'Other3', 'Other4'];

  pose(isOnWay: boolean): void {
    this.setAnimation(isOnWay ? 'idle' : 'wait');
  }

  override showWaiting(): void {
    this.showPlace(undefined);
    super.showWaiting();
  }

  /** The medal of his place, while he is on his way. */
  showPlace(medal: SpriteFrame | undefined): void {
    const sprite = this.getComponentWithName('rank', Sprite);
    if (!sprite) return;
    sprite.node.active = medal !== undefined;
    if (medal) sprite.spriteFrame = medal;
  }

  async setOut(to: Point): Promise<void> {
    this.setAnimation('idle');
    await tween(this.boundNode).to(0.5, { x: to.x, y: to.y }, { easing: 'sineInOut' }).finished();
  }

  async land(at: Point): Promise<void> {
    await tween(this.boundNode).to(0.5, { x: at.x, y: at.y }, { easing: 'sineInOut' }).finished();
    this.showPlace(undefined);
    this.setAnimation('cheer');
  }

  rest(): void {
    this.showPlace(undefined);
    this.setAnimation('wait');
  }
}
