import { EventPageController } from '#activity/kit/pages/EventPageController';
import { SpaceStatus } from '#activity/match/races';
import { trackEvent } from '#framework/hooks/trackEvent';
import { JoinSource, type RaceController } from './RaceController';
import type { RacePage } from './RacePage';

/** From where the page was opened. The number is sent as `open_type` of the report "match_activity_open". */
export enum RaceOpenSource {
  ByItself,
  Entrance,
  Cell,
  OwnPages,
}

/** Base class for controllers that open the page of a race. If requested, the player also joins the next race. */
export abstract class RacePageController<Page extends RacePage> extends EventPageController<Page> {
  protected abstract override get rules(): RaceController | undefined;
  protected override readonly until = (): boolean => this.rules?.hasRewardReceive() ?? false;

  /** Merges on cup boards give points, too. So `goToBoard` does not leave a board that is already open. */
  protected override readonly earningBoard = 'anywhere';

  /** True if the page has other content besides the race. It then opens even if it is too late to join a race. */
  protected readonly hasOtherContent: boolean = false;

  /**
   * Opens the page. If `join` is true, a player whose last race is over also joins the next one. If it is too late to
   * join a race, the page can stay closed (see `hasOtherContent`).
   */
  override showView(join = false, callback?: (controller: this) => void): void {
    const { rules } = this;
    if (rules?.isPlayable && rules.canJoinRace) {
      if (!this.hasOtherContent && rules.checkGameOverTenMinit()) {
        callback?.(this);
        return;
      }
      if (join && rules.status === SpaceStatus.WAITFORFIGHT) void rules.join(JoinSource.Cell);
    }
    super.showView(undefined, callback);
  }

  /** Opens the page and reports from where it was opened. */
  openFrom(openType: RaceOpenSource, join = false): void {
    this.showView(join, () => {
      if (this.isViewVisible) this.report(openType);
    });
  }

  report(openType: RaceOpenSource, display = 'match'): void {
    trackEvent('match_activity_open', { open_type: openType, display });
  }
}
