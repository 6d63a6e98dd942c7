/*
 * Lets the player select one board theme and save it, and lets a tutorial do the same by name.
 * `selectedId` holds the selection, which reaches the theme controller only in `save`. For the
 * tutorial, `shape` returns the area to point at and `execute` performs the step. Both find the
 * theme with `isOwnedButUnused` in the first row, so the theme pointed at is also the one
 * selected.
 */
import type { BoardThemeModel } from '#config/generated/models';
import { Rect } from '#engine/math';
import { Entry } from '#framework/Entry';
import { hideAndWait } from '#framework/views/hideAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import { ThemeChildView } from './ThemeChildView';
import { ThemeModule } from './ThemeViewController';
import { ThemeBoardIconCell, ThemeViewCell } from './themeCells';

const themes = () => Entry.getController('ThemeController');
const EMPTY_RECT = new Rect(0, 0, 0, 0);

/** The tab with the themes of the board. A tutorial points at a theme here and selects it. */
export class BoardThemeView extends ThemeChildView {
  protected readonly module = ThemeModule.Board;
  protected readonly atlasPath = 'remote/-theme/board/texture';
  protected readonly IconCell = ThemeBoardIconCell;
  private selectedId = themes()?.chosenBoardThemeId() ?? '';

  override onInit(): void {
    super.onInit();
    const guides = Entry.getManager('GuideManager');
    for (const name of ['BoardThemeLocation', 'SaveBoardThemeLocation']) guides?.registerGuideDataSource(name, this);
    for (const name of ['SelectBoardThemeAction', 'SaveBoardThemeAction']) guides?.registerGuideDelegate(name, this);
  }

  /** Updates the tab. If the player no longer has the selected theme, selects the current theme of the board. */
  override refresh(): void {
    // A theme can be lost while it is selected, so this check comes before the cells are drawn
    // again.
    if (!themes()?.isBoardThemeUnlocked(this.selectedId)) this.selectedId = themes()?.chosenBoardThemeId() ?? '';
    super.refresh();
  }

  isSelected({ id }: BoardThemeModel): boolean {
    return id === this.selectedId;
  }

  hasFrame(theme: BoardThemeModel): boolean {
    return this.isSelected(theme);
  }

  choose({ id, themeOpen }: BoardThemeModel): void {
    if (themes()?.isBoardThemeUnlocked(id)) {
      this.selectedId = id;
      // Only the selection layers are redrawn, so the list keeps its scroll position.
      this.refreshChosenUI();
    } else if (themeOpen >= 0) TipsManager.instance?.show('UI_theme_board_locked');
  }

  shape(name: string): Rect {
    if (!this.isActive()) return EMPTY_RECT;
    if (name === 'SaveBoardThemeLocation') return this.getNodeWithName('saveBtn')?.visibleWorldBounds ?? EMPTY_RECT;
    // The first row starts with the theme that was in use when the tab was created, followed by
    // the owned ones. In a row of current, owned, locked, the result is 1. It is -1 if no theme
    // fits.
    const at = this.rows[0]?.findLastIndex(isOwnedButUnused) ?? -1;
    const cell = name === 'BoardThemeLocation' ? this.table?.cellAtIndex(0, 0) : undefined;
    // `nodeOf` counts from 1, so index 1 becomes node 2. An unknown name, a missing cell or no
    // fitting theme gives the empty rectangle.
    return (at >= 0 && cell instanceof ThemeViewCell && cell.nodeOf(at + 1)?.worldBounds) || EMPTY_RECT;
  }

  async execute(name: unknown): Promise<void> {
    if (name === 'SelectBoardThemeAction') {
      const theme = this.rows[0]?.findLast(isOwnedButUnused);
      if (theme) this.choose(theme);
    }
    if (name === 'SaveBoardThemeAction') {
      this.save();
      // The step ends only when the window is hidden, so the caller can await it before going on.
      await hideAndWait(this.controller);
    }
  }

  /** Saves the selected theme if the player still has it. */
  protected save(): void {
    if (themes()?.isBoardThemeUnlocked(this.selectedId)) {
      themes()?.saveChosenThemeId(this.selectedId);
      TipsManager.instance?.show('save_success');
      this.refreshChosenUI();
    } else this.refresh();
  }
}

/**
 * Needs `themeOpen` above 0, so an owned theme with the value 0 can be tapped but is not used by
 * the tutorial.
 */
const isOwnedButUnused = ({ id, themeOpen }: BoardThemeModel): boolean =>
  themeOpen > 0 && id !== themes()?.chosenBoardThemeId() && themes()?.isBoardThemeUnlocked(id) === true;
