import type { ShareType } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { randomElement } from '#framework/lists';
import { Question } from '#framework/Question';
import { trackEvent } from '#framework/trackEvent';
import { TipsManager } from '#framework/views/TipsManager';
import type { ShareMessage } from './PlatformBase';
import { device } from './page';

/** "key=value" that says who shares; every link carries it. */
export const sharerQuery = new Question('');

export const randomMessage = (messages: readonly ShareMessage[]): ShareMessage =>
  randomElement(messages) ?? { title: '', imageUrl: '', query: '' };

/** Hands a link to this page over: by the device's own dialog, or by the clipboard. The player is told which. */
export async function shareLink({ title, query }: ShareMessage, type: ShareType): Promise<void> {
  const { page } = device;
  if (!page) return;
  trackEvent('WxShare', { share_type: type });
  const url = `${page.address}?${[query, sharerQuery.ask()].filter(Boolean).join('&')}`;
  try {
    if (await page.share?.(title, url)) return;
    await page.copy(url);
    TipsManager.instance?.show('share_link_copied');
  } catch (error) {
    Logger.warn('The link could not be handed over.', error);
    TipsManager.instance?.show('share_friend_failed');
  }
}
