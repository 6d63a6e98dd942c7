/*
 * Draws rewards as a table whose rows are split into one cell per layer. The constructor registers
 * the object as the table's data source, show() stores the lines and makes the table reload, and
 * the table then asks back for counts, heights and cells. Each cell is built from its layer's
 * prefab and fills the nodes listed by the prefab's NodeHolder. The cells keep no rewards
 * themselves, so the stored lines decide what a row shows.
 */
import type { Prefab } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { instantiate } from '#engine/prefab/instantiate';
import { NodeHolder } from '#framework/views/NodeHolder';
import type { QXTableView, TableViewDataSource } from '#framework/widgets/QXTableView';
import { TableViewCell } from '#framework/widgets/TableViewCell';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';

const ROW_HEIGHT = 145;

/** One layer of a row: the backgrounds, the pictures or the amounts. */
class LineCell extends TableViewCell {
  private readonly holder: NodeHolder | undefined;

  constructor(template: Prefab) {
    super();
    const node = instantiate(template);
    this.addContent(node);
    this.holder = node.getComponent(NodeHolder);
  }

  setRewards(rewards: readonly RewardItem[]): void {
    for (const node of this.holder?.nodes ?? []) {
      // The last character of a node's name is its place in the row, counted from 1, so a name
      // that ends in 3 takes rewards[2]. In a row with two rewards this gives undefined, and the
      // node is hidden below.
      const reward = rewards[Number(node?.name.slice(-1)) - 1];
      if (!node) continue;
      node.active = reward !== undefined;
      const label = node.getComponent(Label);
      if (label) label.text = `×${reward?.amount ?? 0}`;
    }
  }

  /** Shows the pictures of the rewards. Only called for the layer of pictures. */
  showPictures(rewards: readonly RewardItem[]): void {
    for (const node of this.holder?.nodes ?? []) {
      RewardManager.showReward(node?.getComponent(Sprite), rewards[Number(node?.name.slice(-1)) - 1]);
    }
  }
}

/** Shows rewards in rows of four. All backgrounds are drawn first, then all pictures, then all amounts. */
export class RewardTable implements TableViewDataSource {
  private lines: readonly (readonly RewardItem[])[] = [];

  /** `layers` are the prefabs of the backgrounds, pictures and amounts. */
  constructor(
    private readonly table: QXTableView,
    private readonly layers: readonly Prefab[],
  ) {
    table.dataSource = this;
    table.init();
  }

  get height(): number {
    // Two lines give 2 * 145 = 290, and no lines give 0.
    return this.lines.length * ROW_HEIGHT;
  }

  show(lines: readonly (readonly RewardItem[])[]): void {
    // The new lines must be in place before the reload, because the table reads its counts and
    // cells from them.
    this.lines = lines;
    this.table.recycleAllCells();
    this.table.reload();
  }

  tableViewNumberOfLayers(): number {
    return this.layers.length;
  }

  tableViewNumberOfCells(): number {
    return this.lines.length;
  }

  tableViewHeightForCellAtIndex(): number {
    return ROW_HEIGHT;
  }

  tableViewCellAtIndexInLayer(table: QXTableView, index: number, layer: number): TableViewCell {
    const template = this.layers[layer];
    if (!template) throw new Error(`Expected layer 0, 1 or 2 of a row of rewards, but got ${layer}.`);
    // A reused cell may still show the rewards of another row, so the rewards are set again below
    // for new and reused cells alike.
    const cell = table.dequeueReusableCellAt(index, layer) ?? new LineCell(template);
    const rewards = this.lines[index] ?? [];
    if (cell instanceof LineCell) {
      cell.setRewards(rewards);
      // Layer 1 holds the pictures, following the order of prefabs that the constructor expects.
      if (layer === 1) cell.showPictures(rewards);
    }
    return cell;
  }
}
