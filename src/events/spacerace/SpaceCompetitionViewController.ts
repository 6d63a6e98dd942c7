import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { RacePageController } from '../racing/RacePageController';
import type { SpaceCompetitionView } from './SpaceCompetitionView';
import type { SpaceTravelController } from './SpaceTravelController';
import type {} from './SpaceTravelGameOverViewController';

/** Opens the space race. */
@viewController('SpaceCompetitionViewController')
export class SpaceCompetitionViewController extends RacePageController<SpaceCompetitionView> {
  protected get rules(): SpaceTravelController | undefined {
    return Entry.getController('SpaceTravelController');
  }

  /** Whoever has raced looks back. */
  protected override showOver(): void {
    if (this.rules?.isLookBackDue) Entry.getController('SpaceTravelGameOverViewController')?.showView();
    else super.showOver();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    SpaceCompetitionViewController: SpaceCompetitionViewController;
  }
}
