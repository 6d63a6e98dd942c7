import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import type { DreamActivityView } from './DreamActivityView';

/** Seconds from one gift to the next. */
export const STEP_SECONDS = 0.7;

/** The little horse, which stands where the last gift was taken. */
export class Horse {
  constructor(private readonly page: DreamActivityView) {}

  stand(at?: Point): void {
    const horse = this.page.getNodeWithName('horse');
    if (horse && at) horse.position = at;
    this.play('idle');
  }

  /** Over when it has arrived, or gone with its page. */
  async walkTo(to: Point): Promise<void> {
    const horse = this.page.getNodeWithName('horse');
    const side = this.page.getNodeWithName('horse_scale');
    if (!horse) return;
    if (side && to.x !== horse.x) side.scaleX = to.x > horse.x ? -1 : 1;
    this.play('walk');
    await tween(horse).to(STEP_SECONDS, { x: to.x, y: to.y }).finished();
  }

  private play(animation: 'idle' | 'walk'): void {
    const spine = this.page.getComponentWithName('horse_spine', Skeleton);
    if (spine && spine.animation !== animation) spine.setAnimation(animation, true);
  }
}
