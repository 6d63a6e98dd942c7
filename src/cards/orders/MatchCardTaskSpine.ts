import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { clamp, type Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/registry';
import { ChildView } from '#framework/views/ChildView';
import { AnimFrameTime } from '../CardDefine';

/** Length of the animation in seconds, at normal speed. */
const LENGTH = 10;
const PULSE = 10 * AnimFrameTime;
/** Half width, half height and corner radius of the ring of beads. */
const [HALF_WIDTH, HALF_HEIGHT, CORNER] = [89, 55, 18];
/** Width of the order cell for which the ring was drawn. */
const CARD = 180;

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
      .to(PULSE, { opacity: 160 }, { easing: 'sineOutIn' })
      .to(PULSE, { opacity: 255 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }

  startProgressAnim(totalSeconds: number, elapsedSeconds: number): void {
    const { beads } = this;
    if (!beads) return;
    this.setNodeActive('progress_spine', true);
    this.setNodeActive('spine_node', true);
    beads.setAnimation('an');
    beads.timeScale = LENGTH / totalSeconds;
    if (elapsedSeconds) beads.advance(elapsedSeconds * beads.timeScale);
    this.follow();
  }

  stopProgressAnim(): void {
    this.setNodeActive('progress_spine', false);
    this.setNodeActive('spine_node', false);
  }

  /** Moves the light to the next bead. Called once a second, which is enough because orders last for hours. */
  follow(): void {
    const glint = this.getNodeWithName('spine_node');
    if (glint && this.beads) glint.position = onRing(this.beads.trackTime / LENGTH);
  }

  resize(width: number): void {
    this.boundNode.scaleX = width / CARD;
  }

  private get beads(): Skeleton | undefined {
    return this.getComponentWithName('progress_spine', Skeleton);
  }
}

/** Returns the point on the ring after `share` of its length (0 to 1), clockwise from the middle of the top edge. */
function onRing(share: number): Point {
  const [w, h] = [HALF_WIDTH, HALF_HEIGHT];
  const far = share * 4 * (w + h);
  const corners: readonly (readonly [number, Point])[] = [
    [w, { x: far, y: h }],
    [w + 2 * h, { x: w, y: h - (far - w) }],
    [3 * w + 2 * h, { x: w - (far - w - 2 * h), y: -h }],
    [3 * w + 4 * h, { x: -w, y: far - 3 * w - 3 * h }],
  ];
  const at = corners.find(([end]) => far <= end)?.[1] ?? { x: far - 4 * (w + h), y: h };
  // Moves points near a corner onto the rounded corner.
  const inner = { x: clamp(at.x, CORNER - w, w - CORNER), y: clamp(at.y, CORNER - h, h - CORNER) };
  const out = Math.hypot(at.x - inner.x, at.y - inner.y) || 1;
  const reach = Math.min(1, CORNER / out);
  return { x: inner.x + (at.x - inner.x) * reach, y: inner.y + (at.y - inner.y) * reach };
}
