import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import type { ItemView } from '../items/ItemView';
import { GameBoardLayer } from './GameBoardLayer';

/** The items in the cells. Items of the same atlas have the same parent node, so that they are drawn together. */
export class GameBoardItemLayer extends GameBoardLayer {
  /**
   * True if items of the same atlas have their own parent node. If false, all item views have the layer as their
   * parent.
   */
  classifyItem = true;
  private readonly views: ItemView[] = [];
  private readonly itemDirContainers = new Map<string, Node>();
  private readonly itemContainers = new Map<string, Node>();

  get itemViews(): readonly ItemView[] {
    return this.views;
  }

  addItemView(itemView: ItemView): void {
    this.views.push(itemView);
    if (!itemView.boundNode.parent) this.boundNode.addChild(itemView.boundNode);
    this.classifyItemView(itemView);
  }

  itemAt(vector: Point): ItemView | null {
    const index = this.indexOf(vector);
    return index === undefined ? null : (this.itemAtIndex(index) ?? null);
  }

  itemAtIndex(index: number): ItemView | undefined {
    return this.views[index];
  }

  async refreshItemAt(vector: Point): Promise<void> {
    const view = this.itemAt(vector);
    if (!view) return;
    this.classifyItemView(view);
    await view.reload();
  }

  private classifyItemView(view: ItemView): void {
    const grid = view.boardGrid;
    if (!grid || grid.isMachine) return;
    const { boundNode } = view;
    boundNode.position = grid.rect.center;
    const container = this.containerFor(view);
    if (boundNode.parent !== container) container.addChild(boundNode);
  }

  private containerFor({ boardGrid }: ItemView): Node {
    if (!this.classifyItem) return this.boundNode;
    const item = boardGrid?.isEmpty ? undefined : boardGrid?.item;
    if (!item) return this.containerForAtlasName('empty', this.boundNode);
    return this.containerForAtlasName(item.atlasName, this.dirContainerForAtlasName(item.dirName));
  }

  private dirContainerForAtlasName(dirName: string): Node {
    const found = this.itemDirContainers.get(dirName) ?? this.container(dirName);
    this.itemDirContainers.set(dirName, found);
    return found;
  }

  /** Returns the node that contains the items of an atlas. `parent` is used only when this node is created. */
  private containerForAtlasName(atlasName: string, parent: Node): Node {
    const found = this.itemContainers.get(atlasName) ?? this.container(atlasName, parent);
    this.itemContainers.set(atlasName, found);
    return found;
  }
}
