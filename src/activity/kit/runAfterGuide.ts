import { guideManager } from '#common/guides';
import type { BaseView } from '#framework/views/BaseView';

const CHECK_INTERVAL_SECONDS = 0.3;

/** Runs `run` as soon as no tutorial is running, if the page is still open. */
export function runAfterGuide(page: BaseView, run: () => void): void {
  if (!guideManager()?.isExecuting()) run();
  else page.delayCall(CHECK_INTERVAL_SECONDS, () => page.isActive() && runAfterGuide(page, run));
}
