import { registerClass } from '#framework/classes/registry';
import { GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { BaseTabViewController } from '#shell/tabs/BaseTabViewController';
import type { CupTabView } from './CupTabView';

/** Controls the tabs inside a cup: its room, its board, and pages that the main game has, too. */
@registerClass('CupTabViewController')
export class CupTabViewController extends BaseTabViewController<CupTabView> {
  override onInit(): void {
    Entry.getManager('TabBarManager')?.registerTabViewController(GameModule.Cup, this);
  }
}
