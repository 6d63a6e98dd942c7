/*
 * Ties the button and the popup to one controller, which is looked up by name at each call and not
 * at import. While there is none, nothing is shown or due, and `run` still returns true.
 */
import { registerEntrance } from '#activity/entrances/Entrance';
import { registerPopup } from '#activity/popups/Popup';
import { ClientButtonType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';

/* Registers the entrance and the automatic window of the pack for new players. */

const offer = () => Entry.getController('PluginActivityController');

registerEntrance(ClientButtonType.WxRActivityPlugin, {
  canShow: () => (offer()?.canShwo() && offer()?.isShowButton) ?? false,
  onClick: () => offer()?.showView(),
  icon: () => `icon_client_btn_${ClientButtonType.LEVEL_GIFT}`,
});

registerPopup('PluginActivityAutoTask', {
  isUrgent: true,
  isDue: () => offer()?.isDue() ?? false,
  async run() {
    await offer()?.popUp();
    return true;
  },
});
