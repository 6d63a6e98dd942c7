import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';
import { RacerView } from '../racing/RacerView';

const SKINS = ['Me', 'Other', 'Other2', 'Other3', 'Other4'];

/** A hot-air balloon: it rises without haste, and settles on the cloud of its prize. */
export class SkyTravelPlayerView extends RacerView {
  constructor(
    page: BaseView,
    private readonly slot: number,
  ) {
    super(page);
  }

  override onInit(): void {
    const { skeleton } = this;
    if (skeleton) skeleton.skin = SKINS[this.slot] ?? 'Other';
  }

  pose(isOnWay: boolean): void {
    this.play(isOnWay ? 'idle' : 'wait');
  }

  async setOut(to: Point): Promise<void> {
    this.play('idle');
    await tween(this.boundNode).to(0.5, { x: to.x, y: to.y }, { easing: 'sineInOut' }).finished();
  }

  async land(at: Point): Promise<void> {
    await tween(this.boundNode).to(0.5, { x: at.x, y: at.y }, { easing: 'sineInOut' }).finished();
    this.play('cheer');
  }

  rest(): void {
    this.play('wait');
  }

  private play(animation: string): void {
    if (this.skeleton?.animation !== animation) this.skeleton?.setAnimation(animation, true);
  }

  private get skeleton(): Skeleton | undefined {
    return this.getComponentWithName('spine', Skeleton);
  }
}
