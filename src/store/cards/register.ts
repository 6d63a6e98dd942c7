/*
 * Takes effect on import and exports nothing. The registrations pass callbacks that look up the
 * controllers when they run, so the answers follow the current cards and clock. Whatever sells a
 * card checks `hasPay` first. The windows for the cards share one view, and `StoreCardView`
 * selects its page.
 */
import { registerEntrance } from '#activity/entrances/Entrance';
import { isInBoard, isInRoomButNotBuild, isMasked } from '#activity/playerLocation';
import { registerPopup } from '#activity/popups/Popup';
import { StoreCardView as Page, type StoreCardOpening, WEEKLY_PASS_ENTRENCE } from '#common/pay/storeCards';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { ClientButtonType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { SDKManager } from '#platform/SDKManager';
import { offersWeeklyPass } from './sellWeeklyPass';

/* Registers the entrances, the red dot and the automatic windows of the special cards. */

const VIEW = 'StoreHotSaleQuickViewController';

/**
 * Looked up at each call, so the controller need not exist yet when this module loads.
 */
const cards = () => Entry.getController('StoreHotSaleController');
const quickView = () => Entry.getController(VIEW);
const hasPay = () => SDKManager.Pay.hasPay;
const show = (opening: StoreCardOpening) => quickView()?.showView(opening);

/** Returns the card that the entrance offers, and its icon. */
function firstMissingCard(): readonly [page: Page, icon: string] {
  // A trial card counts as bought even after its end, so it is offered only before the first
  // purchase. The other cards are offered again once they are no longer valid. With a used trial
  // and a valid VIP card but no ad card, the result is the ad page.
  if (!cards()?.isTryCardBuied()) return [Page.Try, 'icon_ex'];
  if (!cards()?.isVipValid()) return [Page.Vip, 'icon_fun'];
  return cards()?.isSkipAdCardValid() ? [Page.WeelyPass, ''] : [Page.Ad, 'icon_ad'];
}

registerEntrance(ClientButtonType.HOT_SALE, {
  canShow: () => hasPay() && (cards()?.townViewHotSaleButtonVisible() ?? false),
  icon: () => firstMissingCard()[1],
  // Chooses the card again at the tap, because it may have changed since the icon was drawn.
  onClick: () => show({ StoreCardView: firstMissingCard()[0] }),
});

registerEntrance(ClientButtonType.WEEKLY_PASS, {
  redDot: RedDotType.WeeklyPass,
  canShow: () => hasPay() && offersWeeklyPass(),
  onClick: () => show({ StoreCardView: Page.WeelyPass, entrence: WEEKLY_PASS_ENTRENCE.activeOpening }),
});

RedDotManager.setCondition(
  RedDotType.WeeklyPass,
  () => hasPay() && offersWeeklyPass() && (cards()?.isWeeklyPassRed() ?? false),
);

registerPopup('VipRewardViewTask', {
  view: 'VipRewardViewController',
  flowAction: 'goOnWhenClosed',
  isDue: () => quickView()?.satisify() ?? false,
});

registerPopup('StoreHotSaleQuickViewTask', {
  view: VIEW,
  flowAction: 'goOnWhenClosed',
  // The same window serves both reminders: buying a VIP card after a trial, and renewing one.
  isDue: () => hasPay() && Boolean(cards()?.shouldRemindUserBuyVip() || cards()?.shouldRemindUserRenewalVip()),
  open: () => quickView()?.showRenewalView(),
});

registerPopup('WeeklyPassTask', {
  view: VIEW,
  flowAction: 'goOnWhenClosed',
  isDue: () => hasPay() && (cards()?.isWeeklyPassAutoShow() ?? false),
  // Asking for the opening also records the reminder as shown, so this belongs here and not in
  // `isDue`, which may run without opening a window.
  open: () => {
    const opening = cards()?.getWeeklyPassViewOpenData();
    // Returns false if there is nothing to show, since no window was opened then.
    return opening ? show(opening) : false;
  },
});

registerPopup('StoreHotSaleQuickViewOnlineTask', {
  view: VIEW,
  flowAction: 'goOnWhenClosed',
  isDue: () => {
    // The comparisons with `false` and `true` matter: without the controller both sides give
    // undefined, and the window is not due.
    const isTime = quickView()?.popupToday() === false && quickView()?.isOnlineTimeEnough() === true;
    const isUncovered = (isInBoard() || isInRoomButNotBuild()) && !isMasked();
    // Without a guide manager no guide counts as running, so the window may open.
    return isTime && isUncovered && hasPay() && Entry.getManager('GuideManager')?.isExecuting() !== true;
  },
  open: () => quickView()?.showRightsWhenOnlineIntervalEnough(),
});

/** Automatic windows that offer one special card each. */
const offers = {
  TryCardViewTask: [Page.Try, () => !cards()?.isVipValid() && !cards()?.isTryCardBuied()],
  VipViewTask: [Page.Vip, () => !cards()?.isVipValid()],
  SkipCardViewTask: [Page.Ad, () => !cards()?.isSkipAdCardValid()],
} as const;
for (const [name, [page, isWanted]] of Object.entries(offers)) {
  registerPopup(name, {
    view: VIEW,
    flowAction: 'endAtOnce',
    // `isWanted` runs at each check, so an offer stops as soon as the player has the card.
    isDue: () => hasPay() && isWanted(),
    open: () => show({ StoreCardView: page }),
  });
}

registerPopup('VipServiceViewTask', {
  view: 'VipServiceViewController',
  flowAction: 'goOnWhenClosed',
  isDue: () => Entry.getController('VipServiceViewController')?.canAutoPopup() ?? false,
});
