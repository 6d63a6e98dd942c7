import { registerEntrance } from '#activity/entrances/Entrance';
import { playerLevel } from '#activity/playerLevel';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import type { ClientActivityType } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { SDKManager } from '#platform/SDKManager';
import { registerSideCell } from '#tasks/bar/sideCellRows';
import { BasePassCardViewController } from './BasePassCardViewController';
import { PassEntrance } from './entrance/PassEntrance';
import { type PassCell, type PassSettings, passes } from './passes';
import { BasePassCardView } from './screen/BasePassCardView';

type Rules = () => BasePassCardViewController | undefined;

/** Entrances beside the room show from this level, before the pass can be played. */
const DISPLAY_LEVEL = 4;

/** Brings the pass of a row of passes.ts into the game; `Own` holds rules that only this one has. */
export function registerPass(
  name: keyof typeof passes,
  Own: abstract new () => BasePassCardViewController = BasePassCardViewController,
): void {
  const pass: PassSettings = passes[name];
  const controller = `${name}ViewController`;
  const rules: Rules = () => Entry.getControllerByName(controller, BasePassCardViewController);
  registerClass(controller)(
    class extends Own {
      readonly pass = pass;
    },
  );
  registerClass(`${name}View`)(class extends BasePassCardView {});
  if (pass.redDot !== undefined) {
    RedDotManager.when(pass.redDot, () => rules()?.isOnline === true && rules()?.isHasUnGeted() === true);
  }
  if (pass.entrance !== undefined) besideRoom(pass.entrance, pass, rules);
  if (pass.cell) amongOrders(pass.cell, rules);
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
  registerSideCell({ cell: Cell, boards: [BoardType.MAIN], isWanted: () => rules()?.canPlay ?? false });
}
