import { BoardController } from '#board/registry/BoardController';
import { PlayerManager } from '#data/PlayerManager';
import { Label } from '#engine/components/Label';
import { inspection } from '#engine/inspection';
import { Entry } from '#framework/Entry';
import { ResourceType } from '#framework/ResourceDefine';
import { counterPlaces, parseAmount } from '#shell/status/counters';

/** Seconds in which whatever flies has landed, and each number has run to its end. */
const MAX_DELAY_SECONDS = 8;

/** Watches that the screen tells the truth: each counter shows what the save holds, and each cell what lies in it. */
export class DisplayCheck {
  readonly faults = new Set<string>();
  /** What differs, and since when. */
  private differences = new Map<string, number>();
  private played = 0;
  /** Seconds in which the player could act: no counter tells what a wheel brings that still turns. */
  private activeSeconds = 0;

  /** After each thing that a player does, with the seconds that he has played. */
  watch(played: number): void {
    if (!inspection.busy) this.activeSeconds += played - this.played;
    this.played = played;
    const seen = [...findWrongCounters(), ...findWrongCells()];
    this.differences = new Map(
      seen.map((difference) => [difference, this.differences.get(difference) ?? this.activeSeconds]),
    );
    for (const [difference, since] of this.differences)
      if (this.activeSeconds > since + MAX_DELAY_SECONDS) this.faults.add(difference);
  }
}

/** In the status bar, as far as they show; each names the amount, so that a number that still runs is another doubt. */
function findWrongCounters(): string[] {
  const bar = Entry.getController('StatusBarViewController')?.getView();
  const save = PlayerManager.instance?.userData;
  if (!bar || !save) return [];
  const shown = (name: string) => {
    const label = name ? bar.getComponentWithName(name, Label) : undefined;
    return label?.node.activeInHierarchy ? parseAmount(label.text) : undefined;
  };
  const amounts = [...counterPlaces].map(
    ([type, { label }]) => [ResourceType[type], shown(label), save.resData.getResourceByType(type)] as const,
  );
  return [...amounts, ['level', shown('level_label'), save.level] as const].flatMap(([name, seen, held]) =>
    seen === undefined || seen === held ? [] : [`The counter of ${name} says ${seen}, not ${held}`],
  );
}

/** Things without a picture, and pictures without a thing. */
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
