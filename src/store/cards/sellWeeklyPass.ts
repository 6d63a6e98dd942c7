import { playerLevel } from '#activity/playerLevel';
import { WEEKLY_PASS_BUTTON, type WEEKLY_PASS_TRIGGER_SCENE } from '#common/pay/storeCards';
import { packNumber } from '#config/packNumber';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';

/** True if the player's level is high enough for the weekly pass. */
export const offersWeeklyPass = (): boolean => playerLevel() > packNumber('afterFirstSteps');

/** Starts the purchase of the weekly pass and reports the tap. `isSuccess` is true if the player has paid. */
export async function sellWeeklyPass(scene: WEEKLY_PASS_TRIGGER_SCENE): Promise<{ readonly isSuccess: boolean }> {
  const cards = Entry.getController('StoreHotSaleController');
  if (!cards) return { isSuccess: false };
  const button = cards.getweeklyPassData() ? WEEKLY_PASS_BUTTON.renewal : WEEKLY_PASS_BUTTON.pay;
  trackEvent('weeklybonus_btn_click', { btn_type: button, click_scene: scene });
  return cards.weelyPassBuy(button, scene);
}
