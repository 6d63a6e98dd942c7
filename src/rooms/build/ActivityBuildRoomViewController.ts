import { viewController } from '#framework/decorators';
import { GameModule } from '#framework/GameEnum';
import { BuildRoomViewController } from './BuildRoomViewController';

/** The build dialog in a live event's room, which offers one thing at a time. */
@viewController('ActivityBuildRoomViewController')
export class ActivityBuildRoomViewController extends BuildRoomViewController {
  /** Events have no rooms elsewhere. */
  override get gameModule(): GameModule {
    return GameModule.Main;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    ActivityBuildRoomViewController: ActivityBuildRoomViewController;
  }
}
