/*
 * Runs on import and connects both funds from one table of button type, controller, red dot,
 * window name and view. The callbacks look up their controller at each call and answer false if
 * there is none, so the controllers needn't exist yet at import. A level gain refreshes both red
 * dots.
 */
import { registerEntrance } from '#activity/entrances/Entrance';
import { registerPopup } from '#activity/popups/Popup';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { levelGained } from '#data/saveMoments';
import { ClientButtonType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';

/* Registers the entrances, red dots and automatic windows of the funds. */

const growth = () => Entry.getController('GrowthFundViewController');
const lifelong = () => Entry.getController('LifelongFundViewController');

// The const assertion keeps the names as literal types instead of plain strings.
for (const [type, fund, redDot, window, view] of [
  [ClientButtonType.GROWTH_FUND, growth, RedDotType.GrowFund, 'GrowthFundTask', 'GrowthFundViewController'],
  [ClientButtonType.LIFELONG_FUND, lifelong, RedDotType.Lifelongfund, 'LifelongFundTask', 'LifelongFundViewController'],
] as const) {
  RedDotManager.setCondition(redDot, () => fund()?.showRedDot ?? false);
  registerEntrance(type, { canShow: () => fund()?.isCanShow() ?? false, onClick: () => fund()?.showView(), redDot });
  registerPopup(window, {
    view,
    flowAction: 'goOnWhenClosed',
    // A page that is already open isn't due again.
    isDue: () => (fund()?.isCanShow() && !fund()?.isViewVisible) ?? false,
  });
}

// A new player level can unlock a reward.
levelGained.attach('GrowthFundViewController', () => refreshRedDots(RedDotType.GrowFund, RedDotType.Lifelongfund));
