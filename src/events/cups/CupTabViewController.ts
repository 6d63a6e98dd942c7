import { Entry } from '#framework/Entry';
import { GameModule } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { BaseTabViewController } from '#shell/tabs/BaseTabViewController';
import type { CupTabView } from './CupTabView';

/** Controls the tabs inside a cup: its room, its board, and pages that the main game has, too. */
@registerClass('CupTabViewController')
export class CupTabViewController extends BaseTabViewController<CupTabView> {
  override onInit(): void {
    Entry.getManager('TabBarManager')?.registerTabViewController(GameModule.Cup, this);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CupTabViewController: CupTabViewController;
  }
}
