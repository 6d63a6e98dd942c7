import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import type { BaseBoardData } from '../data/BaseBoardData';
import { BaseBoardView } from './BaseBoardView';
import { PicnicThings } from './PicnicThings';

/** The screen of the main board. */
@registerClass('BoardView')
export class BoardView extends BaseBoardView {
  private things: PicnicThings | undefined;

  viewPrefabDirectory(): string {
    return 'gameassets/-views/board-2';
  }

  get boardData(): BaseBoardData {
    const data = PlayerManager.instance?.userData.boardData?.boardData;
    if (!data) throw new Error('The main board cannot be shown: the save has not been loaded.');
    return data;
  }

  /** Everybody's first theme is the plain cloth, which comes with the screen. */
  override get themeName(): string {
    const themes = Entry.getController('ThemeController');
    const id = themes?.chosenBoardThemeId() ?? '';
    return id === themes?.defaultBoardTheme() ? '' : (themes?.boardThemeDataWithId(id)?.themePicture ?? '');
  }

  override onBoardInit(): void {
    this.addEventListener(EventName.CHANGE_BOARD_THEME, () => void this.loadBackgroundTheme());
    this.things = new PicnicThings(this.boundNode);
    void this.things.follow();
  }

  override layoutView(): void {
    super.layoutView();
    void this.things?.follow();
  }

  override onFocusEnd(): void {
    this.gameBoardView?.onFocusEnd();
  }

  override onDestroy(): void {
    super.onDestroy();
    this.things?.release();
  }
}
