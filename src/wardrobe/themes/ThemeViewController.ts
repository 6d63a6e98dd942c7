import type { BoardThemeModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { PrefUtils } from '#framework/host/PrefUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { ThemeView } from './ThemeView';

/** The tabs of the theme window. Pass one to `showView` to open it. */
export enum ThemeModule {
  Board = 0,
  NPC = 1,
}

export const ThemeViewOpened = 'com.game.theme.ThemeViewOpened';

const COLUMNS = 3;
const themes = () => Entry.getController('ThemeController');

/** Controls the window in which the player chooses the theme of the board, and the customers. */
@registerClass('ThemeViewController')
export class ThemeViewController extends BaseViewController<ThemeView> {
  /** Returns the themes of a tab, in rows of up to three. */
  themeTableViewDataWithModule(module: ThemeModule): readonly (readonly BoardThemeModel[])[] {
    const { allBoardThemes = [], allNPCThemes = [] } = themes() ?? {};
    const rows = module === ThemeModule.Board ? this.sortBoardThemes(allBoardThemes) : allNPCThemes;
    return Array.from({ length: Math.ceil(rows.length / COLUMNS) }, (_, row) =>
      rows.slice(row * COLUMNS, (row + 1) * COLUMNS),
    );
  }

  /** Returns a sorted copy: first the current theme, then those that the player has, then the others. */
  sortBoardThemes(rows: readonly BoardThemeModel[]): BoardThemeModel[] {
    const inUse = themes()?.chosenBoardThemeId();
    const sortGroup = ({ id }: BoardThemeModel) => {
      if (id === inUse) return 0;
      return themes()?.isBoardThemeUnlocked(id) ? 1 : 2;
    };
    return rows.toSorted((one, other) => sortGroup(one) - sortGroup(other) || Number(one.id) - Number(other.id));
  }

  override viewDidAppear(): void {
    PrefUtils.setBool(ThemeViewOpened, true);
  }

  override viewWillDisappear(): void {
    Entry.getManager(EventManager)?.dispatchEvent(EventName.CHANGE_BOARD_NPC);
    PlayerManager.sync();
  }
}
