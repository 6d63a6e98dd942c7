import { registerEntrance } from '#activity/entrances/Entrance';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { registerPopup } from '#activity/popups/Popup';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EnActivityType } from '#schema/pb';
import { RaffleResult } from './LoverRaffleData';

/*
 * Connects the raffle to its entrance and automatic window. Passes and rooms request its tickets through the hook
 * `ticketGrant`.
 */

const EVENT = EnActivityType.ACTIVITY_TYPE_RAFFLE;

const rules = () => Entry.getController('LoverRaffleController');
const page = () => Entry.getController('LoverRaffleViewController');

registerEntrance(ClientActivityType.LOVER_REWARD, {
  canShow: () => rules()?.canShowBtn() ?? false,
  onClick: () => {
    if (rules()?.checkLevelCanPlayAndShowTip()) void page()?.showViewWithJudge();
  },
});

/** Stores that the window has opened automatically for a winner. This happens at most once in each event run. */
const resultSeen = new SeenInRun('lover_raffle_view', EVENT);
registerPopup('LoverRaffleViewTask', {
  view: 'LoverRaffleViewController',
  flowAction: 'goOnWhenClosed',
  isDue: () => {
    const raffle = rules();
    return raffle?.isSettled === true && raffle.result > RaffleResult.None && !raffle.isDone && !resultSeen.isSeen;
  },
  open: () => {
    resultSeen.mark();
    page()?.showByItself();
  },
});

registerHelpWindow('LoverRaffleRuleView', {
  folder: 'remote/-activity/-lover/rafflerule',
  seenFlag: new SeenInRun('lover_raffle_rule', EVENT),
});

declare module '#framework/classes/Controllers' {
  interface Controllers {
    LoverRaffleRuleViewController: HelpWindowController;
  }
}
