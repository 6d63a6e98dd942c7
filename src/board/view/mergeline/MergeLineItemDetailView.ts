/*
 * Shows what a producer can give. Each opening clears the old cells, asks the controller for the
 * product rows, sizes the panel to them and adds one cell per product to the item layer.
 */
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { MergeLineItemContainerView } from './MergeLineItemContainerView';
import type { MergeLineItemDetailViewController } from './MergeLineItemDetailViewController';

const COLUMNS = 4;
const GAP = 20;
const PADDING = 50;

/** The window with the products of a producer, in centred rows. */
@registerClass('MergeLineItemDetailView')
export class MergeLineItemDetailView extends BaseView {
  private readonly cells: MergeLineItemContainerView[] = [];

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/mergeline/prefabs';
  }

  override onOpen(itemId: string): void {
    // `splice(0)` empties the list while the cells are destroyed, so reopening never destroys one
    // twice.
    for (const cell of this.cells.splice(0)) cell.destroy();
    const panel = this.getNodeWithName('bg_node_layer');
    const layer = this.getNodeWithName('item_layer');
    const template = this.getPrefabWithName('merge_line_item_container');
    const controller = this.viewController as MergeLineItemDetailViewController | undefined;
    if (!panel || !layer || !template || !controller) return;
    const products = controller.getCanProductItemDatas(itemId);
    const rows = Math.ceil(products.length / COLUMNS);
    const { width, height } = template.data.root.size
      ? { width: template.data.root.size[0], height: template.data.root.size[1] }
      : { width: 0, height: 0 };
    // With 6 products and cells 100 high, there are 2 rows: the panel is 2 * 100 + 20 + 50 = 270
    // high. The layer moves up by 110, half the block, because the rows run downward from its
    // origin.
    panel.height = rows * height + GAP * (rows - 1) + PADDING;
    layer.y = (rows * height + GAP * (rows - 1)) / 2;
    products.forEach((product, index) => {
      const row = Math.floor(index / COLUMNS);
      const column = index % COLUMNS;
      // The last row can be shorter. Of 6 products, row 1 has 2, at -0.5 and 0.5 steps from the
      // centre.
      const inRow = Math.min(COLUMNS, products.length - row * COLUMNS);
      const cell = new MergeLineItemContainerView(this);
      const node = instantiate(template);
      layer.addChild(node);
      cell.bindNode(node);
      cell.showSourceItemView(product, false);
      node.position = {
        x: (column - (inRow - 1) / 2) * (width + GAP),
        y: -height * (row + 0.5) - GAP * row,
      };
      this.cells.push(cell);
    });
  }
}
