import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { RacerView } from '../racing/RacerView';

export enum SpacePlayerAnimation {
  /** For a ship that waits at its start, or that was placed on its reward without a jump. */
  WalkIdle = 'idle1',
  JumpDown = 'idle2',
  Swimming = 'idle3',
  JumpUp = 'idle4',
  StandIdle = 'idle5',
  TravelIdle = 'idle',
  TravelWalk = 'walk',
}

/** Delay until the ship starts to move, and duration of its jump. */
const [JUMP_DELAY_SECONDS, JUMP_SECONDS] = [0.3, 0.35];
/** The ship jumps along a Bézier curve. This is the height of the curve's control point above the target. */
const JUMP_HEIGHT = 100;

/** A ship in the space race. It jumps from its start into the river of stars, and from there to its reward. */
export class SpaceTravelPlayerView extends RacerView {
  /** The pilot is different in each skin. */
  protected readonly skins = ['White', 'Purple', 'Purple2', 'Purple3', 'Purple4'];

  showIdle(isOnWay: boolean): void {
    this.setAnimation(isOnWay ? SpacePlayerAnimation.Swimming : SpacePlayerAnimation.WalkIdle);
  }

  async leaveStart(to: Point): Promise<void> {
    playSound(AudioPath.PENGUIN_DIVING);
    await this.jump(SpacePlayerAnimation.JumpDown, to);
    this.setAnimation(SpacePlayerAnimation.Swimming);
  }

  async moveToReward(to: Point): Promise<void> {
    playSound(AudioPath.PENGUIN_JUMP);
    await this.jump(SpacePlayerAnimation.JumpUp, to);
    this.setAnimation(SpacePlayerAnimation.StandIdle);
  }

  showAtReward(): void {
    this.setAnimation(SpacePlayerAnimation.WalkIdle);
  }

  private async jump(animation: SpacePlayerAnimation, to: Point): Promise<void> {
    this.figure?.setAnimation(animation);
    this.showSplash();
    const { boundNode: ship } = this;
    const { x, y } = ship.position;
    await tween(ship)
      .delay(JUMP_DELAY_SECONDS)
      .progress(JUMP_SECONDS, (t) => {
        const [left, arc] = [(1 - t) ** 2, 2 * t * (1 - t)];
        ship.position = { x: left * x + (arc + t * t) * to.x, y: left * y + arc * (to.y + JUMP_HEIGHT) + t * t * to.y };
      })
      .finished();
  }

  private showSplash(): void {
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
