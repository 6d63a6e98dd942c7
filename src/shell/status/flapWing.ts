import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';

const [CLOSE_SECONDS, OPEN_SECONDS] = [7 / 30, 8 / 30];

/** Animation of a wing that closes and opens three times. */
export const flapWing = (wing: Node): Tween<Node> =>
  tween(wing)
    .to(CLOSE_SECONDS, { scaleX: 0.1 }, { easing: 'sineIn' })
    .to(OPEN_SECONDS, { scaleX: 1 }, { easing: 'sineOut' })
    .repeat(3);
