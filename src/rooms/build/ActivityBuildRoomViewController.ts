import { viewController } from '#framework/classes/decorators';
import { GameModule } from '#framework/constants/GameEnum';
import { BuildRoomViewController } from './BuildRoomViewController';

/** Controls the build window in the room of an event, which offers one piece of furniture at a time. */
@viewController('ActivityBuildRoomViewController')
export class ActivityBuildRoomViewController extends BuildRoomViewController {
  /** Always the main game, because cups have no rooms of events. */
  override get gameModule(): GameModule {
    return GameModule.Main;
  }
}
