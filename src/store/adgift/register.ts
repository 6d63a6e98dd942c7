/*
 * Connects one controller to the registries for buttons, popups and the daily change through
 * callbacks that look it up anew on each call, so that while it is missing the button is hidden,
 * the countdown is 0 and the popup is not due.
 */
import { newDay } from '#activity/day/newDay';
import { registerEntrance } from '#activity/entrances/Entrance';
import { registerPopup } from '#activity/popups/Popup';
import { ClientButtonType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AdGiftShowType } from './AdGiftBoxViewController';

/* Registers the entrance, the automatic window and the daily reset of the gift boxes. */

const boxes = () => Entry.getController('AdGiftBoxViewController');

registerEntrance(ClientButtonType.AD_GIFT, {
  canShow: () => boxes()?.buttonCanShow() ?? false,
  onClick: () => boxes()?.showView(AdGiftShowType.SHOW),
  countDown: () => boxes()?.interval ?? 0,
});

registerPopup('AdGiftBoxTask', {
  view: 'AdGiftBoxViewController',
  flowAction: 'endAtOnce',
  isDue: () => boxes()?.isAutoShowView() ?? false,
  open: () => boxes()?.tryShowView(),
});

newDay.attach('AdGiftBoxViewController', () => boxes()?.refreshCount());
