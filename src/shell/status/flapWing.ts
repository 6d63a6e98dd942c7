import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';

const [CLOSE, OPEN] = [7 / 30, 8 / 30];

/** Animation of a wing that closes and opens three times. */
export const flapWing = (wing: Node): Tween<Node> =>
  tween(wing).to(CLOSE, { scaleX: 0.1 }, { easing: 'sineIn' }).to(OPEN, { scaleX: 1 }, { easing: 'sineOut' }).repeat(3);
