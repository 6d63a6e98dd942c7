import { PlayerManager } from '#data/PlayerManager';
import { engine } from '#engine/Engine';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import type { BaseBoardData } from '../data/BaseBoardData';
import { BaseBoardView } from './BaseBoardView';
import { Ornament } from './Ornament';

/** From this width of the screen on there is room beside the board. */
const WIDE = 960;
/** A shop of this height shows its wall above those who order. */
const AIRY = 480;

/** The screen of the main board. */
@registerClass('BoardView')
export class BoardView extends BaseBoardView {
  private ornaments: readonly Ornament[] = [];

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
    // On the cloth, which is the screen's first node; and on the wallpaper, under counter and awning.
    const things = new Ornament(
      'remote/-theme/picnic/beside',
      this.boundNode,
      1,
      () => engine.screen.visibleSize.width >= WIDE,
    );
    const shop = this.getNodeWithName('shop');
    const wall = shop && new Ornament('remote/-theme/picnic/wall', shop, 1, () => shop.height > AIRY);
    this.ornaments = wall ? [things, wall] : [things];
    for (const each of this.ornaments) void each.follow();
  }

  override layoutView(): void {
    super.layoutView();
    for (const each of this.ornaments) void each.follow();
  }

  override onFocusEnd(): void {
    this.gameBoardView?.onFocusEnd();
  }

  override onDestroy(): void {
    super.onDestroy();
    for (const each of this.ornaments) each.release();
  }
}
