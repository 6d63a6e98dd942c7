/*
 * Connects the short drama to the rest of the game when this module is imported. The controller is
 * looked up again on each call, so the callbacks do nothing while there is none.
 */
import { registerEntrance } from '#activity/entrances/Entrance';
import { resourceSpent } from '#data/saveMoments';
import { ClientButtonType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { registerLocation } from '#guide/registerLocation';
import { SDKManager } from '#platform/SDKManager';
import { OpenType } from './ShortVideoViewController';

/* Registers the entrance of the short drama, and counts the energy that the player spends. */

const drama = () => Entry.getController('ShortVideoViewController');

// Comparing with `true` hides the entrance if the controller is missing, because `undefined` does
// not count as a yes.
registerEntrance(ClientButtonType.SHORT_VIDEO, {
  canShow: () => SDKManager.Pay.hasPay && drama()?.isWeChat === true && drama()?.isShowBtn() === true,
  onClick() {
    trackEvent('shortvideo_icon_click');
    drama()?.open(OpenType.Entrance);
  },
});

// Other resources, such as diamonds, are ignored.
resourceSpent.attach('ShortVideoViewController', (type, amount) => {
  if (type === ResourceType.Power) drama()?.countEnergy(amount);
});

registerLocation('ShortVideo');
