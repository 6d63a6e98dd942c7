import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';

/** The bar's length, and how far the split of the ground goes to each side. */
const [BAR_WIDTH, HALF_STAGE_WIDTH] = [640, 345] as const;
const MOVE_SECONDS = 1;
/** So far from the middle the sign for free fans still shows whole. */
const MAX_LABEL_OFFSET = 260;

/** Who has how many fans of the round, from 0 to 1. */
export interface Shares {
  readonly player: number;
  readonly rival: number;
}

/** Where the two colours of the stage meet, from 0 to 1: a lead shows a little more than it is. */
export function splitAt({ player, rival }: Shares): number {
  const share = player + rival > 0 ? player / (player + rival) : 0.5;
  return share - (1.1 ** (0.5 - share) - 1);
}

/** The bars of both sides, their tips, and the ground behind the stars. */
export class TugOfFans {
  constructor(private readonly page: BaseView) {}

  /** Ends when everything has come to its place. */
  async move(shares: Shares, isAtOnce = false): Promise<void> {
    const seconds = isAtOnce ? 0 : MOVE_SECONDS;
    const [player, rival] = [BAR_WIDTH * shares.player, BAR_WIDTH * shares.rival];
    const slide = (name: string, to: object) => this.slide(this.page.getNodeWithName(name), to, seconds);
    await Promise.all([
      slide('round_player_prog', { width: player }),
      slide('round_ai_prog', { width: rival }),
      slide('player_particle', { x: player - BAR_WIDTH / 2 }),
      slide('ai_particle', { x: BAR_WIDTH / 2 - rival }),
      // What nobody has won yet stands over its part of the bar.
      slide('move_layer', { x: Math.min(MAX_LABEL_OFFSET, Math.max(-MAX_LABEL_OFFSET, (player - rival) / 2)) }),
      // The whole stage is his at most: behind his ground lies the rival's.
      slide('player_bg', { x: Math.min(0, 2 * HALF_STAGE_WIDTH * (splitAt(shares) - 1)) }),
    ]);
  }

  private async slide(node: Node | undefined, to: object, seconds: number): Promise<void> {
    if (!node) return;
    if (seconds) await tween(node).to(seconds, to, { easing: 'sineInOut' }).finished();
    else Object.assign(node, to);
  }
}
