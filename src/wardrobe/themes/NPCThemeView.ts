/*
 * Lets the player switch customers on and off and saves the set. Taps change only `chosen`, the
 * page's own set; the theme controller gets the result when the button is tapped. `touchedId` is
 * kept apart from it, because the frame follows the last tap even when that tap removed a
 * character.
 */
import type { BoardThemeModel } from '#config/generated/models';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import { ThemeChildView } from './ThemeChildView';
import { ThemeModule } from './ThemeViewController';
import { ThemeNPCIconCell } from './themeCells';

const themes = () => Entry.getController('ThemeController');

/** The tab with the characters who can be customers. The player can choose several, and must choose at least one. */
export class NPCThemeView extends ThemeChildView {
  protected readonly module = ThemeModule.NPC;
  protected readonly atlasPath = 'remote/-theme/npc/texture';
  protected readonly IconCell = ThemeNPCIconCell;
  /**
   * A copy, so unsaved taps do not change the controller's list.
   */
  private readonly chosen = new Set(themes()?.chooseNPCIds());
  private touchedId = '';

  isSelected({ id }: BoardThemeModel): boolean {
    return this.chosen.has(id);
  }

  hasFrame({ id }: BoardThemeModel): boolean {
    return id === this.touchedId;
  }

  choose({ id }: BoardThemeModel): void {
    // `delete` returns false if the id was not in the set. Only then is it added, which makes each
    // tap a toggle.
    if (!this.chosen.delete(id)) this.chosen.add(id);
    this.touchedId = id;
    this.refreshChosenUI();
  }

  protected save(): void {
    // An empty set is allowed while choosing and is refused only here.
    if (!this.chosen.size) {
      TipsManager.instance?.show('UI_theme_no_npc');
      return;
    }
    themes()?.saveChosenNPCIds([...this.chosen]);
    this.refreshChosenUI();
    TipsManager.instance?.show('save_success');
  }
}
