import { BoardController } from '#board/registry/BoardController';
import { PlayerManager } from '#data/PlayerManager';
import { Label } from '#engine/components/Label';
import { inspection } from '#engine/inspection';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { LoadingManager } from '#framework/views/LoadingManager';
import { counterNodes, parseAmount } from '#shell/status/counters';

/** Seconds until animations have ended and each counter shows its final number. */
const MAX_DELAY_SECONDS = 8;

/** Checks that the screen shows what the save contains: the counters in the status bar, and the items on the board. */
export class DisplayCheck {
  readonly faults = new Set<string>();
  /** Current differences, and the value of `activeSeconds` at which each of them has appeared. */
  private differences = new Map<string, number>();
  private played = 0;
  private wasLoading = false;
  /**
   * Seconds in which the game was not busy and showed no loading indicator. In other moments, for example while a wheel
   * turns or a request has no response yet, the counters may be behind the save.
   */
  private activeSeconds = 0;

  /** Call this regularly. `played` is the number of seconds since the start of the visit. */
  watch(played: number): void {
    const isLoading = LoadingManager.instance?.isLoading ?? false;
    if (!inspection.busy && !isLoading && !this.wasLoading) this.activeSeconds += played - this.played;
    this.played = played;
    this.wasLoading = isLoading;
    const seen = [...findWrongCounters(), ...findWrongCells()];
    this.differences = new Map(
      seen.map((difference) => [difference, this.differences.get(difference) ?? this.activeSeconds]),
    );
    for (const [difference, since] of this.differences)
      if (this.activeSeconds > since + MAX_DELAY_SECONDS) this.faults.add(difference);
  }
}

/** Returns a text for each counter of the status bar that differs from the save. The text contains the shown amount. */
function findWrongCounters(): string[] {
  const bar = Entry.getController('StatusBarViewController')?.getView();
  const save = PlayerManager.instance?.userData;
  if (!bar || !save) return [];
  const shown = (name: string) => {
    const label = name ? bar.getComponentWithName(name, Label) : undefined;
    return label?.node.activeInHierarchy ? parseAmount(label.text) : undefined;
  };
  const amounts = [...counterNodes].map(
    ([type, { label }]) => [ResourceType[type], shown(label), save.resData.getResourceByType(type)] as const,
  );
  return [...amounts, ['level', shown('level_label'), save.level] as const].flatMap(([name, seen, held]) =>
    seen === undefined || seen === held ? [] : [`The counter of ${name} says ${seen}, not ${held}`],
  );
}

/** Finds cells whose item is hidden, and cells that show an item although they are empty. */
function findWrongCells(): string[] {
  const board = BoardController.getCurBoard();
  if (!board?.isActive()) return [];
  const { animation, item: views } = board.layers;
  return board.gameBoard.boardGrids.flatMap((grid) => {
    if (grid.isMachine || animation.isBoardGridItemDragging(grid)) return [];
    const picture = views.itemAt(grid.vector)?.node?.child('content');
    const isThere = !grid.isEmpty && !grid.item?.isInvisible;
    if (!picture || picture.activeInHierarchy === isThere) return [];
    const { x, y } = grid.vector;
    return [`The cell ${x}, ${y} ${isThere ? `hides ${grid.item?.itemId}` : 'shows something that is not there'}`];
  });
}
