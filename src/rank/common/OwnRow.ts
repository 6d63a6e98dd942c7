import { Widget } from '#engine/components/Widget';
import type { Node } from '#engine/Node';
import type { BaseRankItem } from './BaseRankItem';
import type { RankedPlayer } from './RankedPlayer';

/**
 * The player's own row while it is out of sight: it sticks to the edge behind which it lies, and to the lower one
 * without a place.
 */
export class OwnRow {
  constructor(
    private readonly up: BaseRankItem | undefined,
    private readonly down: BaseRankItem | undefined,
    /** Those of the list. */
    private readonly rows: ReadonlyMap<Node, BaseRankItem>,
  ) {}

  setData(player: RankedPlayer): void {
    for (const row of [this.up, this.down]) row?.setData(player, true);
  }

  /** Follows the list as it scrolls; without a list there is no own row. */
  update(selfRank: number | undefined): void {
    const edge = selfRank === undefined ? undefined : this.edgeOf(selfRank);
    if (this.up) this.up.boundNode.active = edge === 'up';
    if (this.down) this.down.boundNode.active = edge === 'down';
  }

  private edgeOf(selfRank: number): 'up' | 'down' | undefined {
    if (!selfRank) return 'down';
    const inView = [...this.rows.values()].filter(({ boundNode }) => boundNode.parent && boundNode.active);
    const mine = inView.find((row) => row.rankId === selfRank);
    if (!mine) return inView.some((row) => row.rankId < selfRank) ? 'down' : 'up';
    const height = worldYOf(mine);
    if (height <= worldYOf(this.down)) return 'down';
    return height - 5 < worldYOf(this.up) ? undefined : 'up';
  }
}

/** Where a row stands on the screen; a hidden one has not been moved to its edge yet. */
function worldYOf(row: BaseRankItem | undefined): number {
  row?.boundNode.getComponent(Widget)?.updateAlignment();
  return row?.boundNode.toWorld().y ?? 0;
}
