import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { RacePageController } from '../racing/RacePageController';
import type { SpaceCompetitionView } from './SpaceCompetitionView';
import type { SpaceTravelController } from './SpaceTravelController';

/** Opens the space race. */
@viewController('SpaceCompetitionViewController')
export class SpaceCompetitionViewController extends RacePageController<SpaceCompetitionView> {
  protected get rules(): SpaceTravelController | undefined {
    return Entry.getController('SpaceTravelController');
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    SpaceCompetitionViewController: SpaceCompetitionViewController;
  }
}
