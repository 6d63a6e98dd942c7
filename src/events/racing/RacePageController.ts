import { EventPageController } from '#activity/kit/EventPageController';
import { SpaceStatus } from '#activity/match/races';
import { trackEvent } from '#framework/trackEvent';
import { type RaceController, SetOut } from './RaceController';
import type { RacePage } from './RacePage';

/** From where the page was opened, as it is reported. */
export enum Visit {
  ByItself,
  Entrance,
  Cell,
  OwnPages,
}

/** Opens the page of a race while one can play, and after that as long as a prize waits. */
export abstract class RacePageController<Page extends RacePage> extends EventPageController<Page> {
  protected abstract override get rules(): RaceController | undefined;
  protected override readonly until = (): boolean => this.rules?.hasRewardReceive() ?? false;

  /** Merges on each board are points. */
  protected override readonly earned = 'anywhere';

  /** There is something to do on the page besides racing: it opens in the last minutes, too. */
  protected readonly hasMore: boolean = false;

  /** Who is free comes to set out: not in the last minutes. With `join` the next race is looked for at once. */
  override showView(join = false, callback?: (controller: this) => void): void {
    const { rules } = this;
    if (rules?.isPlayable && rules.isFree) {
      if (!this.hasMore && rules.checkGameOverTenMinit()) {
        callback?.(this);
        return;
      }
      if (join && rules.status === SpaceStatus.WAITFORFIGHT) void rules.join(SetOut.Cell);
    }
    super.showView(undefined, callback);
  }

  /** The player has opened it, from `openType`. */
  visit(openType: Visit, join = false): void {
    this.showView(join, () => {
      if (this.isViewVisible) this.report(openType);
    });
  }

  report(openType: Visit, display = 'match'): void {
    trackEvent('match_activity_open', { open_type: openType, display });
  }
}
