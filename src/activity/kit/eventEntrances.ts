import type { RedDotType } from '#common/redDots/RedDotType';
import { BoardType } from '#framework/BoardType';
import type { ClientActivityType } from '#framework/GameEnum';
import { nameOf } from '#framework/registry';
import type { EnActivityType } from '#schema/pb';
import type { SideCell } from '#tasks/bar/SideCell';
import { registerSideCell, type SideCellClass } from '#tasks/bar/sideCellRows';
import { TaskView } from '#tasks/bar/TaskView';
import type { VisitEnd } from '../Activity';
import type { BaseActivityController } from '../BaseActivityController';
import { registerEntrance } from '../entrances/Entrance';
import { goToBoard } from './goToBoard';

type Rules = () => BaseActivityController | undefined;

interface CellPlace {
  /** Only the main board when nothing is said. */
  readonly boards?: readonly BoardType[];
  /** The end of play when nothing is said. */
  readonly until?: VisitEnd;
}

const cells = new Map<string, Rules>();

/** The event among the orders. */
export function registerEventCell(
  cell: SideCellClass<SideCell>,
  rules: Rules,
  { boards = [BoardType.MAIN], until = 'endOfPlay' }: CellPlace = {},
): void {
  registerSideCell({ cell, boards, isWanted: () => rules()?.canVisit(until) ?? false });
  cells.set(nameOf(cell) ?? '', rules);
}

/** To the board, where whoever was invited to an event looks for it: among the orders. */
export function goToEventCell(event: EnActivityType): void {
  const [name] = [...cells].find(([, rules]) => rules()?.activityType === event) ?? [];
  if (name) TaskView.requestScrollTo(name);
  goToBoard();
}

interface Door {
  /** Opens the event's page, or tells why not. */
  open(): void;
  readonly redDot?: RedDotType;
  /** The end of play when nothing is said. */
  readonly until?: VisitEnd;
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
