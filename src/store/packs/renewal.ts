import type { BaseView } from '#framework/views/BaseView';
import { GiftQuotaType, getNextResetTime } from './quotas';

/** Where the words "once a day" lie on their tag. */
const TAG = { soldOut: { x: 0, y: 10 }, onSale: { x: 0, y: 2 } } as const;

/** The pack that can be had once a day lies covered when it is sold out, and tells when it comes back: at midnight. */
export function showRenewal(window: BaseView, isSoldOut: boolean): void {
  window.setNodeActive('mask', isSoldOut);
  window.setNodeActive('gift_time_layout', isSoldOut);
  window.setText('gift_time_label', resetTime(getNextResetTime(GiftQuotaType.EveryDay)));
  const words = window.getNodeWithName('short_sale_label');
  if (words) words.position = isSoldOut ? TAG.soldOut : TAG.onSale;
}

const two = (value: number): string => String(value).padStart(2, '0');

/** "13时55分", in the last hour "29分45秒". */
export function resetTime(seconds: number): string {
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60];
  return hours > 0 ? `${hours}时${two(minutes)}分` : `${two(minutes)}分${two(seconds % 60)}秒`;
}
