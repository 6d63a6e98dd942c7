import { guideManager } from '#common/guides';
import type { BaseView } from '#framework/views/BaseView';

const LISTENS = 0.3;

/** Runs `run` as soon as no tutorial is running, if the page is still open. */
export function runAfterGuide(page: BaseView, run: () => void): void {
  if (!guideManager()?.isExecuting()) run();
  else page.delayCall(LISTENS, () => page.isActive() && runAfterGuide(page, run));
}
