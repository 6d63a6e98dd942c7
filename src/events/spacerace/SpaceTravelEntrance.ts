import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { RaceEntrance } from '../racing/RaceEntrance';
import { Visit } from '../racing/RacePageController';
import type {} from './SpaceCompetitionViewController';
import type { SpaceTravelController } from './SpaceTravelController';

/** The space race among the orders: the player's medal, and how far he is. */
@registerClass('SpaceTravelEntrance')
export class SpaceTravelEntrance extends RaceEntrance {
  protected readonly template = 'remote/-spaceTravel/entrance/prefab/spacetravel_entrance';

  protected get rules(): SpaceTravelController | undefined {
    return Entry.getController('SpaceTravelController');
  }

  protected openPage(): void {
    Entry.getController('SpaceCompetitionViewController')?.visit(Visit.Cell, true);
  }
}
