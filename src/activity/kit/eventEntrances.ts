import type { RedDotType } from '#common/redDots/RedDotType';
import { nameOf } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import type { ClientActivityType } from '#framework/constants/GameEnum';
import type { EnActivityType } from '#schema/pb';
import type { SideCell } from '#tasks/bar/SideCell';
import { registerSideCell, type SideCellClass } from '#tasks/bar/sideCellRows';
import { TaskView } from '#tasks/bar/TaskView';
import type { VisitEnd } from '../Activity';
import type { BaseActivityController } from '../BaseActivityController';
import { registerEntrance } from '../entrances/Entrance';
import { goToBoard } from './board/goToBoard';

type Rules = () => BaseActivityController | undefined;

interface CellOptions {
  /** Boards whose order bar shows the cell. Only the main board by default. */
  readonly boards?: readonly BoardType[];
  /** How long the cell is visible. 'endOfPlay' by default. */
  readonly until?: VisitEnd;
}

const cells = new Map<string, Rules>();

/** Adds a cell for the event to the order bar. It is visible while the event can be visited. */
export function registerEventCell(
  cell: SideCellClass<SideCell>,
  rules: Rules,
  { boards = [BoardType.MAIN], until = 'endOfPlay' }: CellOptions = {},
): void {
  registerSideCell({ cell, boards, isWanted: () => rules()?.canVisit(until) ?? false });
  cells.set(nameOf(cell) ?? '', rules);
}

/** Opens the main board. If the event has a cell, the order bar scrolls to it. */
export function goToEventCell(event: EnActivityType): void {
  const [name] = [...cells].find(([, rules]) => rules()?.activityType === event) ?? [];
  if (name) TaskView.requestScrollTo(name);
  goToBoard();
}

interface EntranceOptions {
  /** Called when the player taps the entrance. */
  open(): void;
  readonly redDot?: RedDotType;
  /** How long the entrance is visible. 'endOfPlay' by default. */
  readonly until?: VisitEnd;
}

/** Adds an entrance for the event beside the room. It can already be visible before the event starts. */
export const registerEventEntrance = (
  type: ClientActivityType,
  rules: Rules,
  { open, redDot, until = 'endOfPlay' }: EntranceOptions,
): void =>
  registerEntrance(type, {
    canShow: () => rules()?.isButtonShow(until) ?? false,
    onClick: open,
    ...(redDot !== undefined && { redDot }),
  });
