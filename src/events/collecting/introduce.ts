import { type NoticeContent, showNotice } from '#activity/news/showNotice';
import { startGuide } from '#common/guides';
import { waitAtMost } from '#framework/async/waitAtMost';
import { blockInput } from '#framework/views/blockInput';

/** Input is blocked until the notice appears, but not longer than this. Another notice may be shown first. */
const NOTICE_TIMEOUT_SECONDS = 2;

/** Shows a notice. When it has closed, starts the tutorial `guide`, if there is one. */
export async function introduce(news: NoticeContent, guide?: string): Promise<void> {
  const notice = showNotice(news);
  await blockInput(() => waitAtMost(NOTICE_TIMEOUT_SECONDS, `The notice "${news.textKey}"`, notice.whenShown));
  await notice.whenClosed;
  if (guide) startGuide(guide);
}
