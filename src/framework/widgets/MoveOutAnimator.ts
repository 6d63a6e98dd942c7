/*
 * Slides a node past one edge of the screen and back with tweens. One frame after loading, the
 * component records the node's rest position and its world position, and the movements build on
 * these two values. The point outside is computed anew for each movement, so it follows the
 * current screen size. An animator with the `Manager` agent type also registers under its group
 * name, so that one call can move the whole group. Both movements stop the running tween first and
 * start the new one in a scheduled callback.
 */
import { Component } from '#engine/Component';
import { engine } from '#engine/Engine';
import { type Point, ZERO } from '#engine/math';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { MoveOut, MoveOutAgentType } from '../constants/FrameworkDefine';
import { Entry } from '../Entry';
import type { MoveOutManager } from './MoveOutManager';

/** Distance between the edge of the screen and a node that has moved out. */
const DISTANCE_FROM_EDGE = 5;

/** Moves its node out of the screen and back. */
@component('Game/MoveOutAnimator')
export class MoveOutAnimator extends Component {
  @stored moveType = MoveOut.None;
  @stored agentType = MoveOutAgentType.Self;
  /** A node in the middle of the screen, used to find the edges of the screen. The parent by default. */
  @stored worldPointNode: Node | undefined = undefined;
  @stored groupName = 'main';
  @stored outDelayTime = 0;
  /** True if the node starts outside the screen. */
  @stored isOut = false;
  @stored backDelayTime = 0;
  @stored moveTime = 0.2;
  @stored backTime = 0.15;

  outStart: (() => void) | undefined;
  outCall: (() => void) | undefined;
  backStart: (() => void) | undefined;
  backCall: (() => void) | undefined;

  private origin: Point = ZERO;
  private worldAnchor: Point = ZERO;
  private moving: Tween<Node> | undefined;

  override onLoad(): void {
    if (this.agentType === MoveOutAgentType.Manager) this.manager?.addAnimator(this.groupName, this);
    // Waits one frame, because widgets have to set the position first.
    this.scheduleOnce(0, () => {
      this.worldAnchor = this.node.worldPosition;
      this.origin = this.node.position;
      if (this.isOut) this.node.position = this.outPoint();
    });
  }

  override onDestroy(): void {
    this.clearTween();
    // An animator that never registered can make this call too, because the manager ignores
    // animators that are not in the group.
    this.manager?.removeAnimator(this.groupName, this);
  }

  onMoveOut(): void {
    if (!this.node.active) return;
    this.clearTween();
    this.scheduleOnce(0, () => {
      // Without a direction, neither `outStart` nor `outCall` runs.
      if (this.moveType === MoveOut.None) return;
      this.outStart?.();
      const { x, y } = this.outPoint();
      this.moving = tween(this.node)
        .delay(this.outDelayTime)
        .to(this.moveTime, { x, y }, { easing: 'circOut' })
        .call(() => this.outCall?.())
        .start();
    });
  }

  onBack(): void {
    if (!this.node.active) return;
    this.clearTween();
    this.backStart?.();
    this.scheduleOnce(0, () => {
      // Jumps to the point outside first, even if the node was stopped halfway, so the way back
      // has its full length.
      this.node.position = this.outPoint();
      const { x, y } = this.origin;
      this.moving = tween(this.node)
        .delay(this.backDelayTime)
        .to(this.backTime, { x, y }, { easing: 'circOut' })
        .call(() => this.backCall?.())
        .start();
    });
  }

  clearTween(): void {
    this.moving?.stop();
    this.moving = undefined;
  }

  private get manager(): MoveOutManager | undefined {
    return Entry.getManager('MoveOutManager');
  }

  private outPoint(): Point {
    const reference = this.worldPointNode ?? this.node.parent;
    if (!reference) return ZERO;
    const { width, height } = engine.screen.visibleSize;
    const { x, y } = this.worldAnchor;
    // With a visible height of 1000 and a node 100 high, this is 500 + 50 + 5 = 555 from the
    // middle. Left and right count from the screen edges instead: with a width of 600 and a node
    // 80 wide, the world x is -45 or 645.
    const vertical = height / 2 + this.node.height / 2 + DISTANCE_FROM_EDGE;
    const horizontal = this.node.width / 2 + DISTANCE_FROM_EDGE;
    switch (this.moveType) {
      case MoveOut.Top:
        // `vertical` counts from the reference node, but `x` is a world coordinate, so the height
        // is converted to world space before the two are combined.
        return reference.toLocal({ x, y: reference.toWorld({ x: 0, y: vertical }).y });
      case MoveOut.Bottom:
        return reference.toLocal({ x, y: reference.toWorld({ x: 0, y: -vertical }).y });
      case MoveOut.Left:
        return reference.toLocal({ x: -horizontal, y });
      case MoveOut.Right:
        return reference.toLocal({ x: width + horizontal, y });
      default:
        return ZERO;
    }
  }
}
