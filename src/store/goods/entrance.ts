import { opacityOf } from '#engine/components/Opacity';
import { Widget } from '#engine/components/Widget';
import { engine } from '#engine/Engine';
import type { Easing } from '#engine/easing';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';

interface Way {
  /** Distance above the end position at which the node starts. Negative if it starts below. */
  readonly from: number;
  readonly delay?: number;
  /** Optional first part of the movement, to a position `to` above the end position. */
  readonly rise?: { readonly to: number; readonly seconds: number };
}

const SETTLE = 0.35;
const FADE = 0.25;

/** Moves a node to its normal position. Works also if an earlier animation of the node was interrupted. */
function bring(node: Node | undefined, { from, delay = 0, rise }: Way): void {
  if (!node) return;
  engine.tweens.stopAllByTarget(node);
  const align = () => node.getComponent(Widget)?.updateAlignment();
  align();
  const { y } = node;
  node.y = y + from;
  const way = tween(node).delay(delay);
  if (rise) way.to(rise.seconds, { y: y + rise.to }, { easing: 'sineOut' });
  // Aligns the node again, because the screen may have been rotated during the animation.
  way.to(SETTLE, { y }, { easing: 'backOut' }).call(align).start();
}

function fadeIn(node: Node | undefined, easing: Easing = 'linear'): void {
  if (!node) return;
  const opacity = opacityOf(node);
  engine.tweens.stopAllByTarget(opacity);
  opacity.opacity = 0;
  tween(opacity).to(FADE, { opacity: 255 }, { easing }).start();
}

interface Stall {
  readonly wall: Node | undefined;
  readonly page: Node | undefined;
  readonly awning: Node | undefined;
  readonly counter: Node | undefined;
  readonly shade: Node | undefined;
}

/** Opening animation of the store: the background fades in, the awning moves down and the counter moves up. */
export function playEntrance({ wall, page, awning, counter, shade }: Stall): void {
  const half = engine.screen.visibleSize.height / 2;
  fadeIn(wall);
  fadeIn(page);
  bring(awning, { from: half + 400, delay: 0.3 });
  bring(counter, { from: -half, rise: { to: 100, seconds: 0.3 } });
  bring(shade, { from: -half, delay: 0.15, rise: { to: 100, seconds: 0.2 } });
}
