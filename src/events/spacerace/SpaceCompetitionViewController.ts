import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { RacePageController } from '../racing/RacePageController';
import type { SpaceCompetitionView } from './SpaceCompetitionView';
import type { SpaceTravelController } from './SpaceTravelController';
import type {} from './SpaceTravelGameOverViewController';

/** Opens the page of the space race. */
@viewController('SpaceCompetitionViewController')
export class SpaceCompetitionViewController extends RacePageController<SpaceCompetitionView> {
  protected get rules(): SpaceTravelController | undefined {
    return Entry.getController('SpaceTravelController');
  }

  /** Shows the summary of the event run to a player who has taken part and has not seen it yet. */
  protected override showOver(): void {
    if (this.rules?.isSummaryDue) Entry.getController('SpaceTravelGameOverViewController')?.showView();
    else super.showOver();
  }
}
