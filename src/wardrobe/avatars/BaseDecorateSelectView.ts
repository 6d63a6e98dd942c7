import { PlayerManager } from '#data/PlayerManager';
import { ScrollView } from '#engine/components/ScrollView';
import { instantiate } from '#engine/prefab/instantiate';
import { EventName } from '#framework/constants/GameEnum';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { TipsManager } from '#framework/views/TipsManager';
import type { DecorateCardView } from './DecorateCardView';
import type { DecorateCell } from './DecorateCell';
import { type DecorationType, getSavedId, isOwned, ownedIds, setSavedId } from './ownedDecorations';

/**
 * A tab of the window in which the player chooses an avatar, a frame or a card. Its first cell is the default. A button
 * saves the selection.
 */
export abstract class BaseDecorateSelectView extends ChildView {
  protected abstract readonly type: DecorationType;
  protected abstract readonly template: string;
  protected abstract readonly saveButton: string;
  protected abstract readonly columns: number;
  /** Space between two rows. If undefined, it is the same as between two columns. */
  protected readonly rowGap: number | undefined = undefined;
  /** True if the list is visible even if it contains only the default cell. */
  protected readonly alwaysShowsList: boolean = false;
  private readonly cells: DecorateCell[] = [];
  private ids: readonly string[] = [];
  private pickedId = '';

  constructor(
    parent: BaseView,
    protected readonly decorateCard: DecorateCardView,
  ) {
    super(parent);
  }

  protected abstract makeCell(): DecorateCell;
  /** Returns the ids for the cells after the default cell. */
  protected candidates(): readonly string[] {
    return ownedIds(this.type).toReversed();
  }

  protected abstract showCell(cell: DecorateCell, id: string): void;
  /** Shows the selection on the player's card, without saving it. */
  protected abstract preview(id: string): void;

  override onInit(): void {
    this.addClickEventListenerByName(this.saveButton, () => this.save());
  }

  /** Updates the cells, and selects what is currently saved. */
  updateView(): void {
    this.decorateCard.showUserInfoView();
    this.ids = ['', ...this.candidates()];
    const hasChoice = this.alwaysShowsList || this.ids.length > 1;
    this.setNodeActive('no_data_view', !hasChoice);
    this.setNodeActive('scroll_view', hasChoice);
    this.setNodeActive(this.saveButton, hasChoice);
    if (!hasChoice) return;
    this.fillGrid();
    this.pickedId = getSavedId(this.type);
    this.updateMarks();
  }

  private fillGrid(): void {
    const scroll = this.getComponentWithName('scroll_view', ScrollView);
    const content = scroll?.content;
    if (!scroll || !content) return;
    const { columns, ids } = this;
    for (const [index, cell] of this.cells.entries()) cell.boundNode.active = index < ids.length;
    while (this.cells.length < ids.length) {
      const cell = this.makeCell();
      const prefab = this.getPrefabWithName(this.template);
      if (!prefab) throw new Error(`The window for avatars and frames has no prefab "${this.template}".`);
      const node = instantiate(prefab);
      content.addChild(node);
      cell.bindNode(node);
      this.cells.push(cell);
    }
    const side = this.cells[0]?.height ?? 0;
    const { width, height } = scroll.node;
    const gap = (width - columns * side) / (columns + 1);
    const rowGap = this.rowGap ?? gap;
    const rows = Math.ceil(ids.length / columns);
    content.height = Math.max(height, side * rows + rowGap * (rows + 1));
    ids.forEach((id, index) => {
      const cell = this.cells[index];
      if (!cell) return;
      const [column, row] = [index % columns, Math.floor(index / columns)];
      cell.boundNode.position = {
        x: -width / 2 + side * (column + 0.5) + gap * (column + 1),
        y: -side * (row + 0.5) - rowGap * (row + 1),
      };
      cell.onClick = () => this.pick(id);
      this.showCell(cell, id);
    });
    void scroll.scrollTo({ x: 0, y: 0 });
  }

  protected pick(id: string): void {
    this.pickedId = id;
    this.preview(id);
    this.updateMarks();
  }

  private save(): void {
    const { pickedId, type } = this;
    if (!isOwned(type, pickedId)) {
      TipsManager.instance?.show('UI_no_decorate');
      this.updateMarks();
      return;
    }
    setSavedId(type, pickedId);
    PlayerManager.sync();
    this.preview(pickedId);
    this.updateMarks();
    this.eventManager?.dispatchEvent(EventName.USER_DECORATE_CHANGE);
    TipsManager.instance?.show('UI_decorate_save_success');
  }

  /**
   * Updates the marks and the grey colour of all cells, because a frame or a card can expire while the window is open.
   */
  private updateMarks(): void {
    const savedId = getSavedId(this.type);
    for (const [index, id] of this.ids.entries()) {
      const cell = this.cells[index];
      cell?.updateSelectNodeVisible(id === this.pickedId);
      cell?.updateSelectIconVisible(id === savedId);
      cell?.updateFrameStatus(isOwned(this.type, id));
    }
  }
}
