import type { RedDotType } from '#common/redDots/RedDotType';
import { BoardType } from '#framework/BoardType';
import type { ClientActivityType } from '#framework/GameEnum';
import type { SideCell } from '#tasks/bar/SideCell';
import { registerSideCell, type SideCellClass } from '#tasks/bar/sideCellRows';
import type { Until } from '../Activity';
import type { BaseActivityController } from '../BaseActivityController';
import { registerEntrance } from '../entrances/Entrance';

type Rules = () => BaseActivityController | undefined;

interface CellPlace {
  /** Only the main board when nothing is said. */
  readonly boards?: readonly BoardType[];
  /** The end of play when nothing is said. */
  readonly until?: Until;
}

/** The event among the orders. */
export const registerEventCell = (
  cell: SideCellClass<SideCell>,
  rules: Rules,
  { boards = [BoardType.MAIN], until = 'endOfPlay' }: CellPlace = {},
): void => registerSideCell({ cell, boards, isWanted: () => rules()?.canVisit(until) ?? false });

interface Door {
  /** Opens the event's page, or tells why not. */
  open(): void;
  readonly redDot?: RedDotType;
  /** The end of play when nothing is said. */
  readonly until?: Until;
}

/** The event beside the room, from a while before it begins. */
export const registerEventEntrance = (
  type: ClientActivityType,
  rules: Rules,
  { open, redDot, until = 'endOfPlay' }: Door,
): void =>
  registerEntrance(type, {
    canShow: () => rules()?.isButtonShow(until) ?? false,
    onClick: open,
    ...(redDot !== undefined && { redDot }),
  });
