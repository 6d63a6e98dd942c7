/*
 * Provides the table, the save button and the picture loading that the theme tabs share. A table
 * row is built from several cells, one per layer, each drawing its part of up to three themes.
 * Subclasses decide what is selected, framed and saved, and call `refreshChosenUI` after a change.
 * The atlas arrives later than the first cells, so the icons are redrawn once it is there.
 */
import type { BoardThemeModel } from '#config/generated/models';
import type { Prefab, SpriteAtlas } from '#engine/assets/assets';
import { RetriedAsset } from '#framework/assets/RetriedAsset';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { QXTableView, type TableViewDataSource } from '#framework/widgets/QXTableView';
import type { ThemeModule, ThemeViewController } from './ThemeViewController';
import {
  ThemeBackgroudCell,
  type ThemeCellClass,
  ThemeChosenCell,
  ThemeClockCell,
  ThemeCoverCell,
  ThemeNameCell,
  ThemeSelectCell,
  ThemeViewCell,
} from './themeCells';

const ROW_HEIGHT = 280;

/**
 * Each value is a position in `layers` and has to change with the order there. The layers without
 * a value are not redrawn on their own.
 */
enum Layer {
  Background = 0,
  Icon = 1,
  Select = 3,
  Chosen = 4,
}

/** A tab of the theme window. It shows up to three themes in each row, and a button that saves the selection. */
export abstract class ThemeChildView
  extends ChildView<'remote/-theme/view/theme_board_view'>
  implements TableViewDataSource
{
  protected abstract readonly module: ThemeModule;
  protected abstract readonly atlasPath: string;
  protected abstract readonly IconCell: ThemeCellClass;
  atlas: SpriteAtlas | undefined;
  /**
   * Kept as a field so that `onDestroy` can release the atlas even while it is still loading.
   */
  private pictures: RetriedAsset<'spriteAtlas'> | undefined;
  protected rows: readonly (readonly BoardThemeModel[])[] = [];

  constructor(
    parent: BaseView,
    protected readonly controller: ThemeViewController,
  ) {
    super(parent);
  }

  /** True if the theme is selected. */
  abstract isSelected(theme: BoardThemeModel): boolean;
  /** True if the theme has a frame. Ignored for themes that are not available yet. */
  abstract hasFrame(theme: BoardThemeModel): boolean;
  abstract choose(theme: BoardThemeModel): void;
  protected abstract save(): void;

  override onInit(): void {
    this.addClickEventListenerByName('saveBtn', () => this.save());
    // The rows have to be there before the table is initialised, as the table takes its row count
    // and cell contents from this object.
    this.rows = this.controller.themeTableViewDataWithModule(this.module);
    const { table } = this;
    if (table) {
      table.dataSource = this;
      table.init();
    }
    this.refresh();
    void this.loadPictures();
  }

  override onDestroy(): void {
    this.pictures?.release();
    this.atlas = undefined;
  }

  /**
   * Rebuilds the whole table and goes back to the top. `rows` is not read again, so the order of
   * the themes stays as it was when the tab was created.
   */
  refresh(): void {
    this.table?.recycleAllCells();
    this.table?.reload();
    this.table?.scrollToIndex(0);
  }

  /**
   * Redraws existing cells in place, without a reload or a change of scroll position.
   */
  refreshChosenUI(): void {
    this.redraw(Layer.Background, Layer.Select, Layer.Chosen);
  }

  refreshSelectUI(): void {
    this.redraw(Layer.Select);
  }

  /**
   * Layers multiply the cells: 7 themes make 3 rows, and with 7 layers that is up to 21 cells.
   */
  tableViewNumberOfLayers(): number {
    return this.layers.length;
  }

  tableViewNumberOfCells(): number {
    return this.rows.length;
  }

  tableViewHeightForCellAtIndex(): number {
    return ROW_HEIGHT;
  }

  tableViewCellAtIndexInLayer(table: QXTableView, index: number, layer: number): ThemeViewCell {
    const reusedCell = table.dequeueReusableCellAt(index, layer);
    // A new cell is made only if the table has none to reuse for this layer. New or reused, it
    // gets the themes of its row next, so nothing of an earlier row remains.
    const cell = reusedCell instanceof ThemeViewCell ? reusedCell : this.makeCell(layer);
    cell.setThemeDatas(this.rows[index] ?? []);
    return cell;
  }

  protected get table(): QXTableView | undefined {
    return this.getComponentWithName('tableView', QXTableView);
  }

  /** Prefab and class of each layer of the table rows, from the background to the front. */
  private get layers(): readonly (readonly [template: string, Cell: ThemeCellClass])[] {
    return [
      ['theme_cell_bg', ThemeBackgroudCell],
      ['theme_cell_img', this.IconCell],
      ['theme_cell_cover', ThemeCoverCell],
      ['theme_cell_sel', ThemeSelectCell],
      ['theme_cell_chosen', ThemeChosenCell],
      ['theme_cell_name', ThemeNameCell],
      ['theme_cell_clock', ThemeClockCell],
    ];
  }

  private makeCell(layer: number): ThemeViewCell {
    const [template = '', Cell] = this.layers[layer] ?? [];
    const prefab: Prefab | undefined = this.getPrefabWithName(template);
    // A layer outside the list also ends here, with an empty template name in the message.
    if (!Cell || !prefab) throw new Error(`The theme window has no prefab "${template}" for layer ${layer}.`);
    return new Cell(prefab, this);
  }

  private redraw(...layers: readonly Layer[]): void {
    for (const layer of layers) {
      // The table hands out only the cells that it holds at the moment. Without a table the loop
      // does nothing.
      for (const cell of this.table?.cellsAtLayer(layer) ?? []) if (cell instanceof ThemeViewCell) cell.redraw();
    }
  }

  private async loadPictures(): Promise<void> {
    this.pictures = new RetriedAsset('spriteAtlas', this.atlasPath);
    const atlas = await this.pictures.load();
    // The tab may have been closed during the load. Without this check the atlas would be set
    // after `onDestroy` had cleared it.
    if (!atlas || !this.isValid()) return;
    this.atlas = atlas;
    this.redraw(Layer.Icon);
  }
}
