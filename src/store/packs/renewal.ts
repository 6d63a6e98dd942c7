import type { BaseView } from '#framework/views/BaseView';
import { GiftQuotaType, getNextResetTime } from './quotas';

/** Positions of the text "once a day". */
const TEXT_POSITIONS = { soldOut: { x: 0, y: 10 }, onSale: { x: 0, y: 2 } } as const;

/** Covers the daily pack if it is sold out, and shows the time until it is available again at midnight. */
export function showRenewal(window: BaseView, isSoldOut: boolean): void {
  window.setNodeActive('mask', isSoldOut);
  window.setNodeActive('gift_time_layout', isSoldOut);
  window.setText('gift_time_label', resetTime(getNextResetTime(GiftQuotaType.EveryDay)));
  const words = window.getNodeWithName('short_sale_label');
  if (words) words.position = isSoldOut ? TEXT_POSITIONS.soldOut : TEXT_POSITIONS.onSale;
}

const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** Returns a duration such as "13时55分" (hours and minutes), or "29分45秒" (minutes and seconds) in the last hour. */
export function resetTime(seconds: number): string {
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60];
  return hours > 0 ? `${hours}时${twoDigits(minutes)}分` : `${twoDigits(minutes)}分${twoDigits(seconds % 60)}秒`;
}
