import { guideManager } from '#common/guides';
import type { BaseView } from '#framework/views/BaseView';

/** Seconds between two looks. */
const LISTENS = 0.3;

/** For a page that has something to explain: the guide that has led here speaks to its end first. */
export function runAfterGuide(page: BaseView, run: () => void): void {
  if (!guideManager()?.isExecuting()) run();
  else page.delayCall(LISTENS, () => page.isActive() && runAfterGuide(page, run));
}
