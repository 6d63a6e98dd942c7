import { EventPageController } from '#activity/kit/pages/EventPageController';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import type { GameStoneController } from './GameStoneController';
import type { GameStoneView } from './GameStoneView';

/** Opens the gem mine after its maps were loaded. */
@viewController('GameStoneViewController')
export class GameStoneViewController extends EventPageController<GameStoneView> {
  protected get rules(): GameStoneController | undefined {
    return Entry.getController('GameStoneController');
  }

  /** Loads the maps. Throws an error if the current map could not be loaded. The page does not open then. */
  protected override async prepare(): Promise<void> {
    await this.rules?.loadLevelJson();
    if (!this.rules?.getCurLevelData()) throw new Error('No map of the gem mine could be loaded.');
  }

  protected override showLevelTooLow(): void {
    TipsManager.instance?.show('UI_tishi_lowlevel');
  }
}
