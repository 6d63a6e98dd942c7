import { opacityOf } from '#engine/components/Opacity';
import { Widget } from '#engine/components/Widget';
import { engine } from '#engine/Engine';
import type { Easing } from '#engine/easing';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';

interface Movement {
  /** The node starts this far above its end position, or below it if the value is negative. */
  readonly from: number;
  readonly delay?: number;
  /**
   * Optional first part of the movement. The node first moves to the distance `to` above its end position, then to the
   * end position.
   */
  readonly rise?: { readonly to: number; readonly seconds: number };
}

const SETTLE_SECONDS = 0.35;
const FADE_SECONDS = 0.25;

/** Moves a node to its normal position. Works also if an earlier animation of the node was interrupted. */
function moveIntoPlace(node: Node | undefined, { from, delay = 0, rise }: Movement): void {
  if (!node) return;
  engine.tweens.stopAllByTarget(node);
  const align = () => node.getComponent(Widget)?.updateAlignment();
  align();
  const { y } = node;
  node.y = y + from;
  const movement = tween(node).delay(delay);
  if (rise) movement.to(rise.seconds, { y: y + rise.to }, { easing: 'sineOut' });
  // Aligns the node again, because the screen may have been rotated during the animation.
  movement.to(SETTLE_SECONDS, { y }, { easing: 'backOut' }).call(align).start();
}

function fadeIn(node: Node | undefined, easing: Easing = 'linear'): void {
  if (!node) return;
  const opacity = opacityOf(node);
  engine.tweens.stopAllByTarget(opacity);
  opacity.opacity = 0;
  tween(opacity).to(FADE_SECONDS, { opacity: 255 }, { easing }).start();
}

interface StoreParts {
  readonly wall: Node | undefined;
  readonly page: Node | undefined;
  readonly awning: Node | undefined;
  readonly counter: Node | undefined;
  readonly shade: Node | undefined;
}

/** Opening animation of the store: the background fades in, the awning moves down and the shop counter moves up. */
export function playOpeningAnimation({ wall, page, awning, counter, shade }: StoreParts): void {
  const half = engine.screen.visibleSize.height / 2;
  fadeIn(wall);
  fadeIn(page);
  moveIntoPlace(awning, { from: half + 400, delay: 0.3 });
  moveIntoPlace(counter, { from: -half, rise: { to: 100, seconds: 0.3 } });
  moveIntoPlace(shade, { from: -half, delay: 0.15, rise: { to: 100, seconds: 0.2 } });
}
