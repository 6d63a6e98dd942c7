import { clamp } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';

const [BAR_WIDTH, HALF_STAGE_WIDTH] = [640, 345] as const;
const MOVE_SECONDS = 1;
/** The label for the remaining fans stays within this distance from the center, so that it is completely visible. */
const MAX_LABEL_OFFSET = 260;

/** The share of the round's fans that each side has, from 0 to 1. */
export interface Shares {
  readonly player: number;
  readonly opponent: number;
}

/**
 * Returns where the two colors of the stage meet: 0 is the left edge, 1 the right edge. The side with more fans gets a
 * little more than its share.
 */
export function splitAt({ player, opponent }: Shares): number {
  const share = player + opponent > 0 ? player / (player + opponent) : 0.5;
  return share - (1.1 ** (0.5 - share) - 1);
}

/** Shows how many fans both sides have: two bars that grow towards each other, and the colors of the stage. */
export class FansBar {
  constructor(private readonly page: BaseView) {}

  /** Moves the bars and the colors to the new shares. Resolves when all animations have ended. */
  async move(shares: Shares, isAtOnce = false): Promise<void> {
    const seconds = isAtOnce ? 0 : MOVE_SECONDS;
    const [player, opponent] = [BAR_WIDTH * shares.player, BAR_WIDTH * shares.opponent];
    const slide = (name: string, to: object) => this.slide(this.page.getNodeWithName(name), to, seconds);
    await Promise.all([
      slide('round_player_prog', { width: player }),
      slide('round_ai_prog', { width: opponent }),
      slide('player_particle', { x: player - BAR_WIDTH / 2 }),
      slide('ai_particle', { x: BAR_WIDTH / 2 - opponent }),
      // The label for the remaining fans is above the unfilled part of the bar.
      slide('move_layer', { x: clamp((player - opponent) / 2, -MAX_LABEL_OFFSET, MAX_LABEL_OFFSET) }),
      // The opponent's background lies behind that of the player, so only the player's background moves.
      slide('player_bg', { x: Math.min(0, 2 * HALF_STAGE_WIDTH * (splitAt(shares) - 1)) }),
    ]);
  }

  private async slide(node: Node | undefined, to: object, seconds: number): Promise<void> {
    if (!node) return;
    if (seconds) await tween(node).to(seconds, to, { easing: 'sineInOut' }).finished();
    else Object.assign(node, to);
  }
}
