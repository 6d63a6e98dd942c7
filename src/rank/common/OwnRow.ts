import { Widget } from '#engine/components/Widget';
import type { Node } from '#engine/Node';
import type { BaseRankItem } from './BaseRankItem';
import type { RankedPlayer } from './RankedPlayer';

/** Shows the player's own row at the upper or lower edge of the list while the player's place is not in view. */
export class OwnRow {
  constructor(
    private readonly up: BaseRankItem | undefined,
    private readonly down: BaseRankItem | undefined,
    private readonly rows: ReadonlyMap<Node, BaseRankItem>,
  ) {}

  setData(player: RankedPlayer): void {
    for (const row of [this.up, this.down]) row?.setData(player, true);
  }

  /** Shows or hides the row. `selfRank` is 0 if the player has no place, and undefined if no list is loaded. */
  update(selfRank: number | undefined): void {
    const edge = selfRank === undefined ? undefined : this.edgeOf(selfRank);
    if (this.up) this.up.boundNode.active = edge === 'up';
    if (this.down) this.down.boundNode.active = edge === 'down';
  }

  private edgeOf(selfRank: number): 'up' | 'down' | undefined {
    if (!selfRank) return 'down';
    const inView = [...this.rows.values()].filter(({ boundNode }) => boundNode.parent && boundNode.active);
    const visibleOwnRow = inView.find((row) => row.rankId === selfRank);
    if (!visibleOwnRow) return inView.some((row) => row.rankId < selfRank) ? 'down' : 'up';
    const height = worldYOf(visibleOwnRow);
    if (height <= worldYOf(this.down)) return 'down';
    return height - 5 < worldYOf(this.up) ? undefined : 'up';
  }
}

/** Returns the world y of a row. The alignment is updated first, because a hidden row may not be at its edge yet. */
function worldYOf(row: BaseRankItem | undefined): number {
  row?.boundNode.getComponent(Widget)?.updateAlignment();
  return row?.boundNode.toWorld().y ?? 0;
}
