/*
 * Supplies what the shared board page needs for the main board: the data from the save, the
 * picture of the chosen theme and the decorations. The data is read from the player's save at each
 * access, so a replaced save is picked up. A change of theme reloads the background through an
 * event.
 */
import { PlayerManager } from '#data/PlayerManager';
import { engine } from '#engine/Engine';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import type { BaseBoardData } from '../data/BaseBoardData';
import { BaseBoardView } from './BaseBoardView';
import { Ornament } from './Ornament';

const MIN_ORNAMENT_SCREEN_WIDTH = 960;

/** The page of the main board. */
@registerClass('BoardView')
export class BoardView extends BaseBoardView {
  override viewPrefabDirectory(): string {
    return 'gameassets/-views/board-2';
  }

  get boardData(): BaseBoardData {
    const data = PlayerManager.instance?.userData.boardData?.boardData;
    if (!data) throw new Error('The main board cannot be shown: the save has not been loaded.');
    return data;
  }

  /** Name of the selected theme's picture; "" for the default theme. */
  override get themeName(): string {
    const themes = Entry.getController('ThemeController');
    const id = themes?.chosenBoardThemeId() ?? '';
    // A theme without data is treated like the default one.
    return id === themes?.defaultBoardTheme() ? '' : (themes?.boardThemeDataWithId(id)?.themePicture ?? '');
  }

  override onBoardInit(): void {
    this.addEventListener(EventName.CHANGE_BOARD_THEME, () => void this.loadBackgroundTheme());
  }

  /** Returns decorations beside the board and on the wall behind the customers. */
  protected override createOrnaments(): readonly Ornament[] {
    // The condition needs the default theme and a wide screen: a visible width of 960 passes, 959
    // doesn't.
    const besideBoard = new Ornament(
      'remote/-theme/picnic/beside',
      this.boundNode,
      1,
      () => !this.themeName && engine.screen.visibleSize.width >= MIN_ORNAMENT_SCREEN_WIDTH,
    );
    return [besideBoard, ...this.createWallOrnaments('remote/-theme/picnic/wall')];
  }

  override onFocusEnd(): void {
    this.gameBoardView?.onFocusEnd();
  }
}
