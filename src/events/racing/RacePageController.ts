import { EventPageController } from '#activity/kit/EventPageController';
import { SpaceStatus } from '#activity/match/races';
import type { RaceController } from './RaceController';
import type { RacePage } from './RacePage';

/** Opens the page of a race while one can play, and after that as long as a prize waits. */
export abstract class RacePageController<Page extends RacePage> extends EventPageController<Page> {
  protected abstract override get rules(): RaceController | undefined;
  protected override readonly until = (): boolean => this.rules?.hasRewardReceive() ?? false;

  /** With `join` the next race is looked for at once, if none runs. */
  override showView(join = false, callback?: (controller: this) => void): void {
    if (join && this.rules?.isPlayable && this.rules.status === SpaceStatus.WAITFORFIGHT) void this.rules.join();
    super.showView(undefined, callback);
  }
}
