import { EventPageController } from '#activity/kit/EventPageController';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import type { GameStoneController } from './GameStoneController';
import type { GameStoneView } from './GameStoneView';

/** Opens the gem mine, with its maps. */
@viewController('GameStoneViewController')
export class GameStoneViewController extends EventPageController<GameStoneView> {
  protected get rules(): GameStoneController | undefined {
    return Entry.getController('GameStoneController');
  }

  /** Without a map there is nothing to show. */
  protected override async prepare(): Promise<void> {
    await this.rules?.loadLevelJson();
    if (!this.rules?.getCurLevelData()) throw new Error('None of the maps of the gem mine came.');
  }

  protected override showLevelTooLow(): void {
    TipsManager.instance?.show('UI_tishi_lowlevel');
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    GameStoneViewController: GameStoneViewController;
  }
}
