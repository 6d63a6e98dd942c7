/*
 * Draws one item line of the collection book as a title, a description and a grid of cells, and
 * lets the player claim rewards there. `setData` stores the line and calls `updateView`, which
 * puts the old cells into a pool and places one cell per item. A cell has three parents: its own
 * node goes into this view, its two icons into the shared `layers`. Clicks come back to
 * `onItemClick`, which records the claim in the area data, pays through the cell and then calls
 * `onReward`.
 */
import { explainItem } from '#board/items/explainItem';
import { PlayerManager } from '#data/PlayerManager';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { i18nManager } from '#framework/texts/i18nManager';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { AtlasState, AtlasType } from './AtlasDefine';
import type { ItemAtlasAreaData } from './ItemAtlasAreaData';
import { ItemAtlasView } from './ItemAtlasView';

const COLUMNS = 4;
/** Height of the name and description above the items. */
const HEADER_HEIGHT = 116;
const CELL_SIZE = 111;
const [COLUMN_GAP, ROW_GAP] = [35, 15];
/** Title of the chef event's item line for waste. */
const TRASH_LINE_TITLE = 'chain_title_trash';

/** An item line in the collection book. */
export class ItemAtlasAreaView extends ChildView<'remote/-views/atlas/item_area'> {
  private areaData: ItemAtlasAreaData | undefined;
  private cells: readonly ItemAtlasView[] = [];
  private readonly unusedCells: ItemAtlasView[] = [];

  constructor(
    private readonly book: BaseView,
    private readonly layers: { readonly reward: Node | undefined; readonly icon: Node | undefined },
    private readonly onReward: () => void,
  ) {
    super(book);
  }

  setData(area: ItemAtlasAreaData): void {
    this.areaData = area;
    // These chef lines get their first three items marked as discovered. This has to come before
    // `updateView`, which reads the state of each item.
    if (area.type === AtlasType.CHEF && area.maxLev === 1 && area.name !== TRASH_LINE_TITLE) {
      const statistic = PlayerManager.instance?.userData.statisticData;
      for (const id of area.allItemIds.slice(0, 3)) statistic?.addNewMergeItemId(id);
    }
    this.updateView();
  }

  updateView(): void {
    const { areaData: area } = this;
    if (!area) return;
    this.recycle();
    this.setText('title', i18nManager.getLabel(area.name));
    this.showDescription(area);
    this.cells = area.allItemIds.map((id, index) => this.placeCell(area, id, index));
  }

  remove(): void {
    this.recycle();
    this.boundNode.removeFromParent();
  }

  private placeCell(area: ItemAtlasAreaData, id: string, index: number): ItemAtlasView {
    const cell = this.unusedCells.pop() ?? this.makeCell();
    const [column, row] = [index % COLUMNS, Math.floor(index / COLUMNS)];
    // The columns are centered on x = 0, at -219, -73, 73 and 219. The rows go down from the
    // header: the first is at y = -171.5, the second at -297.5.
    const position = {
      x: (column - (COLUMNS - 1) / 2) * (CELL_SIZE + COLUMN_GAP),
      y: -HEADER_HEIGHT - (row + 0.5) * CELL_SIZE - row * ROW_GAP,
    };
    // The icons are not children of this node, so its position is added for them. If the node
    // moves later, the icons stay behind until the next `updateView`.
    const { x, y } = this.boundNode;
    this.getNodeWithName('item_container')?.addChild(cell.boundNode);
    this.layers.icon?.addChild(cell.itemIcon);
    this.layers.reward?.addChild(cell.rewardIcon);
    cell.moveTo(position, { x: position.x + x, y: position.y + y });
    // The id has to be set before `updateState`, which loads the picture of the item with this id.
    cell.id = id;
    cell.updateState(area.getItemState(id));
    const isLast = column === COLUMNS - 1 || index === area.itemCount - 1;
    cell.showDiection(!isLast && area.type !== AtlasType.CHEF);
    return cell;
  }

  private makeCell(): ItemAtlasView {
    const template = this.getPrefabWithName('atlas_item');
    if (!template) throw new Error('The collection book has no prefab "atlas_item".');
    const cell = new ItemAtlasView(this.book, this.book.getSpriteFrameWithName('handbook_02'), (each) =>
      this.onItemClick(each),
    );
    cell.bindNode(instantiate(template));
    return cell;
  }

  private onItemClick(cell: ItemAtlasView): void {
    const { areaData: area } = this;
    if (!area) return;
    if (cell.state === AtlasState.UNLOCK) {
      // The claim is recorded first, so that `showDescription` below sees a line that has just
      // become complete. The new state also makes a second click on the cell pay nothing.
      area.setIdReward(cell.id);
      cell.updateState(AtlasState.REWARD);
      cell.takeReward();
      this.showDescription(area);
      this.onReward();
    } else if (cell.state === AtlasState.REWARD && area.type === AtlasType.CHEF) {
      explainItem(cell.id);
    }
  }

  /** Shows the description of the item line. The text changes when all rewards of the line are claimed. */
  private showDescription({ name, isComplete }: ItemAtlasAreaData): void {
    const words = i18nManager.getLabel(`${name}_${isComplete ? 'end' : 'd'}`);
    this.setText('item_words', words.startsWith(name) ? '' : words);
  }

  private recycle(): void {
    // Removed cells are kept for `placeCell`, which takes them from the pool before it makes new
    // ones.
    for (const cell of this.cells) {
      cell.remove();
      this.unusedCells.push(cell);
    }
    this.cells = [];
  }
}
