/*
 * Turns a `PassLook` into everything a player can see of a pass: page, red dot, entrance, side
 * cell and reminder window. Apart from the page, each part is registered only if the look defines
 * it. The parts share the `rules` function, which fetches the controller whenever a callback runs,
 * so no part keeps a controller of its own. The import of passRules has no names because it is
 * needed for its effect: it registers the controllers that `rules` looks up.
 */
import { registerEntrance } from '#activity/entrances/Entrance';
import { playerLevel } from '#activity/playerLevel';
import { registerPopup } from '#activity/popups/Popup';
import { RedDotManager } from '#common/redDots/RedDotManager';
import type { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { packNumber } from '#config/packNumber';
import { levelGained } from '#data/saveMoments';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { type ClientActivityType, ClientButtonType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { SDKManager } from '#platform/SDKManager';
import { registerSideCell } from '#tasks/bar/sideCellRows';
import { BasePassCardViewController } from './BasePassCardViewController';
import { PassEntrance } from './entrance/PassEntrance';
import './passRules';
import { type PassCell, type PassLook, type PassReminder, setLook } from './PassLook';
import { PassReward } from './PassReward';
import { type PassName, type PassSettings, passes } from './passes';
import { BasePassCardView } from './screen/BasePassCardView';

type Rules = () => BasePassCardViewController | undefined;

const HOUR = 3600;
/**
 * Minimum level of the player to see the entrance of a pass. The pass itself may need a higher level. Not used if
 * `isShownAfterEnd` is set.
 */
const DISPLAY_LEVEL = 4;

/** Registers how a pass looks, and how players reach it. The controller of the pass is registered in passRules.ts. */
export function registerPass(name: PassName, look: PassLook): void {
  const pass = passes[name];
  const controller = `${name}ViewController`;
  // Returns undefined while there is no such controller, so callers must handle that case.
  const rules: Rules = () => Entry.getControllerByName(controller, BasePassCardViewController);
  const { screen: Screen = BasePassCardView, redDot, entrance, cell, reminder } = look;
  setLook(pass, look);
  // Makes a new subclass for each pass, so that passes sharing the same screen class are still
  // registered as separate classes under their own names.
  registerClass(`${name}View`)(class extends Screen {});
  if (redDot !== undefined) registerRedDot(controller, redDot, rules);
  if (entrance !== undefined) registerPassEntrance(entrance, look, rules);
  if (cell) registerPassCell(cell, rules);
  if (reminder) registerReminder(pass, reminder, rules);
}

/**
 * Registers the red dot of a pass. It stays hidden while the player's level is too low for the pass, even if the
 * entrance is visible.
 */
function registerRedDot(controller: string, redDot: RedDotType, rules: Rules): void {
  RedDotManager.setCondition(redDot, () => {
    const pass = rules();
    // An ended pass still shows the dot as long as it has unclaimed rewards.
    return pass?.levelOK === true && (pass.isOpen || pass.isOver) && pass.isHasUnGeted();
  });
  // The condition depends on the player's level, so the dot has to be evaluated again when the
  // level rises.
  levelGained.attach(controller, () => refreshRedDots(redDot));
}

function registerPassEntrance(
  entrance: ClientActivityType,
  { redDot, isShownAfterEnd, figure }: PassLook,
  rules: Rules,
): void {
  // Without `isShownAfterEnd`, the entrance needs level 4 and an online event, even if the pass
  // itself is still locked. With it, the level of the pass counts, and the callback decides
  // whether an ended pass stays visible.
  const isShown = (pass: BasePassCardViewController): boolean => {
    if (!isShownAfterEnd) return playerLevel() >= DISPLAY_LEVEL && pass.isOnline;
    return pass.levelOK && (pass.isOpen || (pass.isOver && isShownAfterEnd()));
  };
  registerEntrance(entrance, {
    canShow() {
      const pass = rules();
      return pass !== undefined && SDKManager.Pay.hasPay && isShown(pass);
    },
    onClick: () => rules()?.enter(),
    ...(figure && { figure }),
    ...(redDot !== undefined && { redDot }),
  });
}

function registerPassCell(cell: PassCell, rules: Rules): void {
  // Gives `PassEntrance` its cell settings and its controller through overridden members. The
  // getter asks again on each access.
  const Cell = class extends PassEntrance {
    protected readonly cell = cell;
    protected get rules(): BasePassCardViewController | undefined {
      return rules();
    }
  };
  registerClass(cell.name)(Cell);
  const { boards = [BoardType.MAIN] } = cell;
  registerSideCell({ cell: Cell, boards, isWanted: () => rules()?.isPlayable ?? false });
}

/**
 * Registers the window that offers the unbought tracks. It can open after the end of the event, while rewards can still
 * be claimed.
 */
function registerReminder({ event, run }: PassSettings, reminder: PassReminder, rules: Rules): void {
  const {
    popup,
    key,
    from = 'passReminderFrom',
    minPauseSeconds = HOUR,
    when,
    always = false,
    pausesBeforeEventEnd = false,
    allowsMoreWindows,
  } = reminder;
  registerPopup(popup, {
    view: 'PassCardRemindViewController',
    isShared: true,
    flowAction: allowsMoreWindows ? 'goOnWhenClosed' : 'endWhenClosed',
    isUrgent: always,
    // Has a side effect with `pausesBeforeEventEnd`: a check that passes the other conditions
    // starts the pause anew, even if the event is still running and the window stays closed. With
    // the default pause, a check at 10000 seconds blocks the window until 13600.
    isDue() {
      const pass = rules();
      const isWorthIt =
        pass !== undefined && pass.reachedLevels >= packNumber(from) && pass.unboughtTracks !== PassReward.None;
      const isPauseOver = TickManager.timestamp - PrefUtils.getInt(key) >= minPauseSeconds;
      // A missing `when` yields undefined, which is not false, so it doesn't block the window.
      if (!isWorthIt || !isPauseOver || !SDKManager.Pay.hasPay || when?.() === false) return false;
      if (pausesBeforeEventEnd) PrefUtils.setInt(key, TickManager.timestamp);
      // The window is offered only once the pass is over.
      return pass.isOver;
    },
    open() {
      // Starts the pause when the window opens, so that it can't be due again before
      // `minPauseSeconds` have passed.
      PrefUtils.setInt(key, TickManager.timestamp);
      // A pass with `run` is identified by its button, because another pass may have the same
      // event type.
      Entry.getController('PassCardRemindViewController')?.showView(
        run === undefined ? { activity: event } : { clientBtnId: ClientButtonType.MAIN_LINE_BP },
      );
    },
  });
}
