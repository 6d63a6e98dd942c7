import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { ItemType } from '#board/items/ItemDefine';
import { ItemHelper } from '#board/items/ItemHelper';
import { ClipPlayer } from '#engine/components/ClipPlayer';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import type { FrameAnimations } from './FrameAnimations';
import { EffectTemplates } from './templates';

const GREY = 0xcccccc;
const WHITE = 0xffffff;

/**
 * The frame around the selected cell. It is darker if the item has the highest level of its line, except for chests.
 */
export class SelectPrompt {
  private node: Node | undefined;
  private cellKey = '';

  constructor(private readonly frames: FrameAnimations) {}

  show(grid: GameBoardGrid, parent = this.frames.containerOf(EffectTemplates.selected)): void {
    this.node ??= this.frames.dequeueSingle(EffectTemplates.selected);
    const { node } = this;
    if (!node) return;
    if (parent && node.parent !== parent) parent.addChild(node);
    node.position = grid.rect.center;
    node.active = true;
    const sprite = node.getComponentInChildren(Sprite);
    if (sprite) sprite.color = isLastOfLine(grid) ? GREY : WHITE;
    const cell = this.frames.key(EffectTemplates.selected, grid.vector);
    if (cell === this.cellKey) return;
    this.cellKey = cell;
    node.name = cell;
    void node.getComponent(ClipPlayer)?.play();
  }

  /** Hides the frame. The next selection plays its animation again, even in the same cell. */
  hide(): void {
    this.cellKey = '';
    if (this.node) this.node.active = false;
  }
}

function isLastOfLine({ item }: GameBoardGrid): boolean {
  const row = item?.itemConfig;
  if (!row || row.isCreator === ItemType.CustomBox) return false;
  return row.lv === ItemHelper.itemLineConfigForId(row.ownchain)?.Maxlv;
}
