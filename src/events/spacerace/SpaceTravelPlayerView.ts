import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { RacerView } from '../racing/RacerView';

/** What a ship does. */
export enum SpacePlayerAnimation {
  /** Stands on its pad, or rests on its prize. */
  WalkIdle = 'idle1',
  JumpDown = 'idle2',
  Swimming = 'idle3',
  JumpUp = 'idle4',
  StandIdle = 'idle5',
  TravelIdle = 'idle',
  TravelWalk = 'walk',
}

/** Seconds until it leaves the ground, and of its flight. */
const [DELAY, FLIGHT] = [0.3, 0.35];
/** How high its bow goes. */
const HIGH = 100;

/** A ship of the space race: it sets out from its pad into the star river, and lands on its prize. */
export class SpaceTravelPlayerView extends RacerView {
  /** Each has its own pilot. */
  protected readonly skins = ['White', 'Purple', 'Purple2', 'Purple3', 'Purple4'];

  pose(isOnWay: boolean): void {
    this.setAnimation(isOnWay ? SpacePlayerAnimation.Swimming : SpacePlayerAnimation.WalkIdle);
  }

  /** From the pad into the river. */
  async setOut(to: Point): Promise<void> {
    playSound(AudioPath.PENGUIN_DIVING);
    await this.jump(SpacePlayerAnimation.JumpDown, to);
    this.setAnimation(SpacePlayerAnimation.Swimming);
  }

  /** Out of the river, onto a prize. */
  async land(to: Point): Promise<void> {
    playSound(AudioPath.PENGUIN_JUMP);
    await this.jump(SpacePlayerAnimation.JumpUp, to);
    this.setAnimation(SpacePlayerAnimation.StandIdle);
  }

  rest(): void {
    this.setAnimation(SpacePlayerAnimation.WalkIdle);
  }

  private async jump(animation: SpacePlayerAnimation, to: Point): Promise<void> {
    this.figure?.setAnimation(animation);
    this.splash();
    const { boundNode: ship } = this;
    const { x, y } = ship.position;
    await tween(ship)
      .delay(DELAY)
      .progress(FLIGHT, (t) => {
        const [left, arc] = [(1 - t) ** 2, 2 * t * (1 - t)];
        ship.position = { x: left * x + (arc + t * t) * to.x, y: left * y + arc * (to.y + HIGH) + t * t * to.y };
      })
      .finished();
  }

  private splash(): void {
    const node = this.getNodeWithName('warter_spine');
    if (!node) return;
    node.active = true;
    void node
      .getComponent(Skeleton)
      ?.play('effects')
      .then(() => {
        if (node.isValid) node.active = false;
      });
  }
}
