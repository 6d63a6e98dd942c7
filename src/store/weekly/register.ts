/*
 * Connects the controller of the weekly pack to the shared entrance, popup, prefetch and new day
 * hooks. The callbacks look the controller up each time they run, so it need not exist when this
 * module is imported. Without it, the entrance stays hidden and the popup is not due.
 */
import { newDay } from '#activity/day/newDay';
import { registerEntrance } from '#activity/entrances/Entrance';
import { registerPopup } from '#activity/popups/Popup';
import { prefetchRequested } from '#common/prefetchRequested';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';

/* Registers the entrance, the automatic window and the daily reset of the weekly pack. */

const gift = () => Entry.getController('LimitGiftViewController');

registerEntrance(ClientActivityType.WEEK_LOOP_GIFT, {
  canShow: () => gift()?.canShowBtn() ?? false,
  onClick: () => gift()?.showLimintGiftView(),
  icon: () => gift()?.getIconImage() ?? '',
  figure: () => ({ fileName: gift()?.getIconSpine() ?? '' }),
});

registerPopup('LimitGiftViewTask', {
  view: 'LimitGiftViewController',
  flowAction: 'goOnWhenClosed',
  isDue: () => gift()?.canAutoPopup() ?? false,
  // This can still return false after `isDue` was true, because only `triggerShowView` checks
  // `popType`.
  open: () => gift()?.triggerShowView(),
});

prefetchRequested.attach('LimitGiftViewController', (add) => {
  if (gift()?.activity?.isOnline()) add(...(gift()?.folders ?? []));
});

newDay.attach('LimitGiftViewController', () => gift()?.resetGiftDailyUpdate());
