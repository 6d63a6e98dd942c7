import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { clamp, type Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import { AnimFrameTime } from '../CardDefine';

/** Length of the animation in seconds, at normal speed. */
const ANIMATION_SECONDS = 10;
const PULSE_SECONDS = 10 * AnimFrameTime;
/** Half width, half height and corner radius of the ring of beads. */
const [HALF_WIDTH, HALF_HEIGHT, CORNER_RADIUS] = [89, 55, 18];
/** Width of the order cell for which the ring was drawn. */
const CELL_WIDTH = 180;

/**
 * Ring of beads around an order cell. The beads disappear one after the other until the time is over, and a light marks
 * the next one.
 */
@registerClass('MatchCardTaskSpine')
export class MatchCardTaskSpine extends ChildView<'remote/-card/task/prefab/match_card_task_spine'> {
  override onInit(): void {
    const light = this.getComponentWithName('progress_spine', Opacity);
    if (!light) return;
    tween(light)
      .to(PULSE_SECONDS, { opacity: 160 }, { easing: 'sineOutIn' })
      .to(PULSE_SECONDS, { opacity: 255 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }

  startProgressAnim(totalSeconds: number, elapsedSeconds: number): void {
    const { beads } = this;
    if (!beads) return;
    this.setNodeActive('progress_spine', true);
    this.setNodeActive('spine_node', true);
    beads.setAnimation('an');
    beads.timeScale = ANIMATION_SECONDS / totalSeconds;
    if (elapsedSeconds) beads.advance(elapsedSeconds * beads.timeScale);
    this.moveLight();
  }

  stopProgressAnim(): void {
    this.setNodeActive('progress_spine', false);
    this.setNodeActive('spine_node', false);
  }

  /** Moves the light to the point that the animation of the beads has reached. */
  moveLight(): void {
    const light = this.getNodeWithName('spine_node');
    if (light && this.beads) light.position = pointOnRing(this.beads.trackTime / ANIMATION_SECONDS);
  }

  resize(width: number): void {
    this.boundNode.scaleX = width / CELL_WIDTH;
  }

  private get beads(): Skeleton | undefined {
    return this.getComponentWithName('progress_spine', Skeleton);
  }
}

/** Returns the point on the ring after `share` of its length (0 to 1), clockwise from the middle of the top edge. */
function pointOnRing(share: number): Point {
  const [w, h] = [HALF_WIDTH, HALF_HEIGHT];
  const distance = share * 4 * (w + h);
  const corners: readonly (readonly [number, Point])[] = [
    [w, { x: distance, y: h }],
    [w + 2 * h, { x: w, y: h - (distance - w) }],
    [3 * w + 2 * h, { x: w - (distance - w - 2 * h), y: -h }],
    [3 * w + 4 * h, { x: -w, y: distance - 3 * w - 3 * h }],
  ];
  const point = corners.find(([end]) => distance <= end)?.[1] ?? { x: distance - 4 * (w + h), y: h };
  // Moves points near a corner onto the rounded corner.
  const inner = {
    x: clamp(point.x, CORNER_RADIUS - w, w - CORNER_RADIUS),
    y: clamp(point.y, CORNER_RADIUS - h, h - CORNER_RADIUS),
  };
  const out = Math.hypot(point.x - inner.x, point.y - inner.y) || 1;
  const reach = Math.min(1, CORNER_RADIUS / out);
  return { x: inner.x + (point.x - inner.x) * reach, y: inner.y + (point.y - inner.y) * reach };
}
