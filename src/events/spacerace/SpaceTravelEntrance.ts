import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { RaceEntrance } from '../racing/RaceEntrance';
import { RaceOpenSource } from '../racing/RacePageController';
import type {} from './SpaceCompetitionViewController';
import type { SpaceTravelController } from './SpaceTravelController';

/** Cell of the space race in the order bar. It shows the player's rank and score. */
@registerClass('SpaceTravelEntrance')
export class SpaceTravelEntrance extends RaceEntrance {
  protected readonly template = 'remote/-spaceTravel/entrance/prefab/spacetravel_entrance';

  protected get rules(): SpaceTravelController | undefined {
    return Entry.getController('SpaceTravelController');
  }

  protected openPage(): void {
    Entry.getController('SpaceCompetitionViewController')?.openFrom(RaceOpenSource.Cell, true);
  }
}
