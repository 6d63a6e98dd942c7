/*
 * Remembers per event run whether the summary has appeared, and refuses to show it again.
 * `SpaceTravelController` asks `canShowGameOver` before it treats the summary as due.
 */
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { EnActivityType } from '#schema/pb';
import type { SpaceTravelGameOverView } from './SpaceTravelGameOverView';

/** Opens the summary of the space race once for each event run. */
@viewController('SpaceTravelGameOverViewController')
export class SpaceTravelGameOverViewController extends BaseViewController<SpaceTravelGameOverView> {
  private readonly seen = new SeenInRun('show_space_game_over', EnActivityType.ACTIVITY_TYPE_SPACE_TRAVEL);

  canShowGameOver(): boolean {
    return !this.seen.isSeen;
  }

  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    // The callback still runs when nothing is shown, so a caller that waits for it can continue.
    if (!this.canShowGameOver()) callback?.(this);
    else super.showView(arg, callback);
  }

  /**
   * Marked on appearing, not on request, so a summary that never became visible remains due.
   */
  override viewDidAppear(): void {
    this.seen.mark();
  }
}
