/*
 * Connects the shared race page to the balloon race by supplying its rules, its visiting condition
 * and the window to show when it is too early.
 */
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { RacePageController } from '../racing/RacePageController';
import type {} from './register';
import type { SkyCompetitionView } from './SkyCompetitionView';
import type { SkyController } from './SkyController';

/** Opens the page of the balloon race. */
@viewController('SkyCompetitionViewController')
export class SkyCompetitionViewController extends RacePageController<SkyCompetitionView> {
  /**
   * Asks the rules again on each call, and gives false while their controller is unavailable.
   */
  protected override readonly until = (): boolean => this.rules?.until() ?? false;
  protected override readonly hasOtherContent = true;

  protected get rules(): SkyController | undefined {
    return Entry.getController('SkyController');
  }

  protected override showTooEarly(): void {
    Entry.getController('SkyOpenViewController')?.showView();
  }
}
