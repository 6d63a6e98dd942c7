import type { RedDotType } from '#common/redDots/RedDotType';
import { BoardType } from '#framework/BoardType';
import type { ClientActivityType } from '#framework/GameEnum';
import { SDKManager } from '#platform/SDKManager';
import type { SideCell } from '#tasks/bar/SideCell';
import { registerSideCell, type SideCellClass } from '#tasks/bar/sideCellRows';
import type { BaseActivityController } from '../BaseActivityController';
import { registerEntrance } from '../entrances/Entrance';

type Rules = () => BaseActivityController | undefined;

/** The event among the orders of the main board, while it can be played. */
export const registerEventCell = (cell: SideCellClass<SideCell>, rules: Rules): void =>
  registerSideCell({
    cell,
    boards: [BoardType.MAIN],
    isWanted: () => SDKManager.Pay.hasPay && (rules()?.activityCanPlay() ?? false),
  });

interface Door {
  /** Opens the event's page, or tells why not. */
  open(): void;
  readonly redDot?: RedDotType;
}

/** The event beside the room, from a while before it begins until it ends. */
export const registerEventEntrance = (type: ClientActivityType, rules: Rules, { open, redDot }: Door): void =>
  registerEntrance(type, {
    canShow: () => SDKManager.Pay.hasPay && (rules()?.isButtonShow() ?? false),
    onClick: open,
    ...(redDot !== undefined && { redDot }),
  });
