import { showComingSoon } from '#activity/entrances/ActivityBtnData';
import { Entry } from '#framework/Entry';
import { PassReward } from '#pass/PassReward';
import type {} from '#store/eventPacks/register';
import { GiftPackController } from '#store/packs/GiftPackController';

/** Offers the pack or the pass of the event to a player who needs more coins. `triggerType` is for reports. */
export function offerCoins(triggerType: number): void {
  const packs = Entry.getController('ActivityGiftpackViewController');
  const pass = Entry.getController('ScratchPassCardViewController');
  const row = packs?.isShowActivityBtn() ? packs.getNormalGiftpack() : undefined;
  const isLeft = row !== undefined && (Entry.getController(GiftPackController)?.leftOf(row) ?? 0) > 0;
  if (!isLeft && pass?.getUnlockStateByType(PassReward.High) === false) pass.showView();
  else if (row) packs?.showView({ triggerType });
  else showComingSoon();
}
