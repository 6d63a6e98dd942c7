/*
 * Hooks the little shop into the game when the module is imported. The entrance opens the window
 * on a tap, while two popups open it automatically, one for the start of a run and one after a
 * pause. Both depend on mayOffer and record each opening in offer, so they share one daily limit.
 */
import { newDay } from '#activity/day/newDay';
import { registerEntrance } from '#activity/entrances/Entrance';
import { SeenInRun } from '#activity/kit/SeenInRun';
import { registerPopup } from '#activity/popups/Popup';
import { isMasked } from '#activity/popups/where';
import { BoardController } from '#board/registry/BoardController';
import { prefetchRequested } from '#common/prefetchRequested';
import { Entry } from '#framework/Entry';
import { ClientActivityType } from '#framework/GameEnum';
import { PrefUtils } from '#framework/PrefUtils';
import { TickManager } from '#framework/TickManager';
import { EnActivityType } from '#schema/pb';
import { LittleShopOpening } from './LittleShopViewController';

/* Registers the entrance, the automatic windows and the daily reset of the little shop. */

const VIEW = 'LittleShopViewController';
/** Preference key for the Unix time of the last automatic opening. */
const LAST = 'LittleShopWaitTask';

const shop = () => Entry.getController(VIEW);
/** Records whether the shop has opened automatically in this event run. */
const isOpened = new SeenInRun('little_shop', EnActivityType.ACTIVITY_TYPE_LITTLESHOP);

registerEntrance(ClientActivityType.LITTLE_SHOP, {
  canShow: () => shop()?.canShow() ?? false,
  onClick: () => shop()?.openView(LittleShopOpening.Player),
  figure: () => ({ fileName: shop()?.getIconSpine() ?? '' }),
});

function mayOffer(): boolean {
  const rules = shop();
  // A missing controller also ends here, because the negated undefined is true.
  if (!rules?.canShow() || isMasked() || BoardController.inBoard()) return false;
  return rules.popUpsToday < rules.getPopUpTimes();
}

function offer(): void {
  const rules = shop();
  if (!rules) return;
  PrefUtils.setInt(LAST, TickManager.timestamp);
  rules.popUpsToday++;
  isOpened.mark();
  rules.openView(LittleShopOpening.Itself);
}

registerPopup('LittleShopGameStartTask', {
  view: VIEW,
  ends: 'goOnWhenClosed',
  // The mark is tested first, so after one automatic opening this popup stays silent until the
  // next run.
  isDue: () => !isOpened.isSeen && mayOffer(),
  open: offer,
});

registerPopup('LittleShopWaitTask', {
  view: VIEW,
  ends: 'goOnWhenClosed',
  isDue: () => {
    // Here the mark is set by the check itself, before any window opens, so it does not prove an
    // opening. Storing 0 removes the wait for the first window of the run.
    if (!isOpened.isSeen) {
      isOpened.mark();
      PrefUtils.setInt(LAST, 0);
      shop()?.resetPopUPTimes();
    }
    // If no time is stored, the default is the current time and the pause is 0. With 1000 stored
    // and 4600 now, the pause is 3600 seconds.
    const pause = TickManager.timestamp - PrefUtils.getInt(LAST, TickManager.timestamp);
    return mayOffer() && pause >= (shop()?.getPopUpIntervals() ?? 0);
  },
  open: offer,
});

prefetchRequested.attach(VIEW, (add) => {
  // Folders are requested only while the event is online.
  if (shop()?.activity?.isOnline()) add(...(shop()?.folders ?? []));
});

newDay.attach(VIEW, () => shop()?.resetPopUPTimes());
