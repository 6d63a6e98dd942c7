import { registerEntrance } from '#activity/entrances/Entrance';
import { playerLevel } from '#activity/playerLevel';
import { registerPopup } from '#activity/popups/Popup';
import { RedDotManager } from '#common/redDots/RedDotManager';
import type { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { packNumber } from '#config/packNumber';
import { levelGained } from '#data/saveMoments';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import type { ClientActivityType } from '#framework/GameEnum';
import { PrefUtils } from '#framework/PrefUtils';
import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { SDKManager } from '#platform/SDKManager';
import { registerSideCell } from '#tasks/bar/sideCellRows';
import { BasePassCardViewController } from './BasePassCardViewController';
import { PassEntrance } from './entrance/PassEntrance';
import { PassReward } from './PassReward';
import { type PassCell, type PassReminder, type PassSettings, passes } from './passes';
import { BasePassCardView } from './screen/BasePassCardView';

type Rules = () => BasePassCardViewController | undefined;

const HOUR = 3600;
/** Entrances beside the room show from this level, before the pass can be played. */
const DISPLAY_LEVEL = 4;

/** Brings the pass of a row of passes.ts into the game; `Own` holds rules that only this one has, `Screen` its own looks. */
export function registerPass(
  name: keyof typeof passes,
  Own: abstract new () => BasePassCardViewController = BasePassCardViewController,
  Screen: abstract new () => BasePassCardView = BasePassCardView,
): void {
  const pass: PassSettings = passes[name];
  const controller = `${name}ViewController`;
  const rules: Rules = () => Entry.getControllerByName(controller, BasePassCardViewController);
  registerClass(controller)(
    class extends Own {
      readonly pass = pass;
    },
  );
  registerClass(`${name}View`)(class extends Screen {});
  if (pass.redDot !== undefined) announceGifts(controller, pass.redDot, rules);
  if (pass.entrance !== undefined) besideRoom(pass.entrance, pass, rules);
  if (pass.cell) amongOrders(pass.cell, rules);
  if (pass.reminder) remind(pass, pass.reminder, rules);
}

/** The entrance shows before the pass can be entered; until then its first gift calls nobody. */
function announceGifts(controller: string, redDot: RedDotType, rules: Rules): void {
  RedDotManager.when(redDot, () => {
    const pass = rules();
    return pass?.levelOK === true && pass.isOnline && pass.isHasUnGeted();
  });
  levelGained.attach(controller, () => refreshRedDots(redDot));
}

const besideRoom = (entrance: ClientActivityType, { redDot }: PassSettings, rules: Rules): void =>
  registerEntrance(entrance, {
    canShow: () => SDKManager.Pay.hasPay && playerLevel() >= DISPLAY_LEVEL && rules()?.isOnline === true,
    onClick: () => rules()?.enter(),
    ...(redDot !== undefined && { redDot }),
  });

function amongOrders(cell: PassCell, rules: Rules): void {
  const Cell = class extends PassEntrance {
    protected readonly cell = cell;
    protected get rules(): BasePassCardViewController | undefined {
      return rules();
    }
  };
  registerClass(cell.name)(Cell);
  registerSideCell({ cell: Cell, boards: [BoardType.MAIN], isWanted: () => rules()?.isPlayable ?? false });
}

/** While results still show, at most once an hour. */
function remind({ event, button }: PassSettings, { popup, key, from = '30128' }: PassReminder, rules: Rules): void {
  registerPopup(popup, {
    view: 'PassCardRemindViewController',
    ends: 'endWhenClosed',
    isDue() {
      const pass = rules();
      const isRested = TickManager.timestamp - PrefUtils.getInt(key) >= HOUR;
      const isWorthIt =
        pass?.isOver === true && pass.reached >= packNumber(from, 10) && pass.missing !== PassReward.None;
      return isRested && isWorthIt && SDKManager.Pay.hasPay;
    },
    open() {
      PrefUtils.setInt(key, TickManager.timestamp);
      Entry.getController('PassCardRemindViewController')?.showView(
        button ? { clientBtnId: button } : { activity: event },
      );
    },
  });
}
