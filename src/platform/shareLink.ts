import type { ShareType } from '#framework/constants/GameEnum';
import { Question } from '#framework/hooks/Question';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { randomElement } from '#framework/utils/lists';
import { TipsManager } from '#framework/views/TipsManager';
import type { ShareMessage } from './PlatformBase';
import { device } from './page';

/** Query parameter with the id of the player who shares a link, such as "inviteUid=7". "" by default. */
export const sharerQuery = new Question('');

export const randomMessage = (messages: readonly ShareMessage[]): ShareMessage =>
  randomElement(messages) ?? { title: '', imageUrl: '', query: '' };

/**
 * Shares a link to this page with the device's share dialog. If that fails, copies the link and tells the player. Resolves
 * with false if both have failed, or if the player has closed the dialog.
 */
export async function shareLink({ title, query }: ShareMessage, type: ShareType): Promise<boolean> {
  const { page } = device;
  if (!page) return false;
  trackEvent('WxShare', { share_type: type });
  const url = `${page.address}?${[query, sharerQuery.ask()].filter(Boolean).join('&')}`;
  try {
    const result = await page.share?.(title, url);
    if (result === 'shared' || result === 'cancelled') return result === 'shared';
    await page.copy(url);
    TipsManager.instance?.show('share_link_copied');
    return true;
  } catch (error) {
    Logger.warn('The link could not be shared.', error);
    TipsManager.instance?.show('share_friend_failed');
    return false;
  }
}
