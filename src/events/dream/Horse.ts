import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import type { DreamActivityView } from './DreamActivityView';

/** Time in which the horse walks from one gift to the next. */
export const STEP_SECONDS = 0.7;

/** The horse on the path. It stands at the last gift that the player has received, or at the start of the path. */
export class Horse {
  constructor(private readonly page: DreamActivityView) {}

  stand(at?: Point): void {
    const horse = this.page.getNodeWithName('horse');
    if (horse && at) horse.position = at;
    this.play('idle');
  }

  /** Lets the horse walk to a position. Resolves when it has arrived, or when the page was destroyed. */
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
