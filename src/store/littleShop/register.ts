/*
 * Importing this module connects the little shop to the entrances, popups, prefetching and the
 * change of day. Both popups open the window through offer and share the run mark, the stored time
 * and the count of the day. The controller is looked up at each call, and without one nothing is
 * shown or opened.
 */
import { newDay } from '#activity/day/newDay';
import { registerEntrance } from '#activity/entrances/Entrance';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { isMasked } from '#activity/playerLocation';
import { registerPopup } from '#activity/popups/Popup';
import { BoardController } from '#board/registry/BoardController';
import { prefetchRequested } from '#common/prefetchRequested';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { EnActivityType } from '#schema/pb';
import { LittleShopOpening } from './LittleShopViewController';

/* Registers the entrance, the automatic windows and the daily reset of the little shop. */

const VIEW = 'LittleShopViewController';
/** Preference key for the Unix time of the last automatic opening. */
const LAST_OPENING_KEY = 'LittleShopWaitTask';

const shop = () => Entry.getController(VIEW);
/** `LittleShopGameStartTask` opens the shop only while this is not marked. Each event run has a new mark. */
const automaticOpening = new SeenInRun('little_shop', EnActivityType.ACTIVITY_TYPE_LITTLESHOP);

registerEntrance(ClientActivityType.LITTLE_SHOP, {
  canShow: () => shop()?.canShow() ?? false,
  onClick: () => shop()?.openView(LittleShopOpening.Player),
  figure: () => ({ fileName: shop()?.getIconSpine() ?? '' }),
});

/**
 * With a limit of 2, windows may open at counts 0 and 1. Openings by the player do not raise the
 * count here.
 */
function canOffer(): boolean {
  const rules = shop();
  if (!rules?.canShow() || isMasked() || BoardController.inBoard()) return false;
  return rules.popUpsToday < rules.getPopUpTimes();
}

function offer(): void {
  const rules = shop();
  if (!rules) return;
  // The time, the count and the mark are set before the view opens, so later checks already
  // include this window.
  PrefUtils.setInt(LAST_OPENING_KEY, TickManager.timestamp);
  rules.popUpsToday++;
  automaticOpening.mark();
  rules.openView(LittleShopOpening.Automatic);
}

registerPopup('LittleShopGameStartTask', {
  view: VIEW,
  flowAction: 'goOnWhenClosed',
  isDue: () => !automaticOpening.isSeen && canOffer(),
  open: offer,
});

registerPopup('LittleShopWaitTask', {
  view: VIEW,
  flowAction: 'goOnWhenClosed',
  isDue: () => {
    // This check changes state. In a new run it sets the mark even if no window can open now, and
    // from then on LittleShopGameStartTask is not due in this run. The stored 0 makes the pause as
    // long as the whole Unix time, so the interval does not delay the first window.
    if (!automaticOpening.isSeen) {
      automaticOpening.mark();
      PrefUtils.setInt(LAST_OPENING_KEY, 0);
      shop()?.resetPopUPTimes();
    }
    const pause = TickManager.timestamp - PrefUtils.getInt(LAST_OPENING_KEY, TickManager.timestamp);
    return canOffer() && pause >= (shop()?.getPopUpIntervals() ?? 0);
  },
  open: offer,
});

prefetchRequested.attach(VIEW, (add) => {
  if (shop()?.activity?.isOnline()) add(...(shop()?.folders ?? []));
});

newDay.attach(VIEW, () => shop()?.resetPopUPTimes());
