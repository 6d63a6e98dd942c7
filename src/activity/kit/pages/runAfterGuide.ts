import { guideManager } from '#common/guides';
import type { BaseView } from '#framework/views/BaseView';

const CHECK_INTERVAL_SECONDS = 0.3;

/** Calls `run` at once, or after the current tutorial if the page is still open then. */
export function runAfterGuide(page: BaseView, run: () => void): void {
  if (!guideManager()?.isExecuting()) run();
  else page.delayCall(CHECK_INTERVAL_SECONDS, () => page.isActive() && runAfterGuide(page, run));
}
