import { type NoticeContent, showNotice } from '#activity/news/showNotice';
import { startGuide } from '#common/guides';
import { blockInput } from '#framework/views/blockInput';
import { waitAtMost } from '#framework/waitAtMost';

/** Another notice may show first, and wait for the player. */
const NOTICE_TIMEOUT_SECONDS = 2;

/** Tells the player of something new on the board; a guide may follow. Ends when he has seen it. */
export async function introduce(news: NoticeContent, guide?: string): Promise<void> {
  const notice = showNotice(news);
  await blockInput(() => waitAtMost(NOTICE_TIMEOUT_SECONDS, `The notice "${news.words}"`, notice.shown));
  await notice.gone;
  if (guide) startGuide(guide);
}
