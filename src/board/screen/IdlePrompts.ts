import { guideManager, startGuide } from '#common/guides';
import { packNumber } from '#config/packNumber';
import { engine } from '#engine/Engine';
import { TouchEvent } from '#engine/Touches';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/time/TimerManager';
import { randomElement } from '#framework/utils/lists';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { ItemType } from '../items/ItemDefine';
import { getOrderManager } from '../orders';
import type { GameBoardView } from './GameBoardView';

/** The hint to hand in a ready order. If it starts, the other hints for idle players are left out. */
const READY_ORDER_GUIDE = 'checkCompleteTaskGuide';
/** Tutorials for idle players, by priority. Only the first possible tutorial starts. */
const IDLE_GUIDES = [
  'checkBuildRoomPromptGuide',
  'checkWareHouseGuide',
  'checkBoardMergeGuide',
  'checkBoardBornGuide',
  'checkFireflyFullBottleClickGuide',
  'checkChefTaskGuide',
  'checkChefGuide',
];
/** Ids of the hints that `endGuides()` ends, for example when the player touches the board. */
const PROMPT_GUIDES = ['210031', '210032', '210033', '210034', '210035', '220089'];
const PROMPTED_TYPES: ReadonlySet<number> = new Set([ItemType.Merge, ItemType.Resource]);

/**
 * Shows hints if the player has not touched the board for a few seconds, such as two equal items that move towards each
 * other.
 */
export class IdlePrompts {
  private promptTimer = 0;
  /** Increasing this number ends the loop in `animatePairs()`. */
  private round = 0;

  constructor(private readonly board: GameBoardView) {}

  get delay(): number {
    return this.board.boardData.boardType === BoardType.CHEF ? packNumber('chefHintAfter') : 3;
  }

  restartTimer(): void {
    this.cancel();
    this.promptTimer = Entry.getManager(TimerManager)?.delayCall(this.delay, () => this.prompt()) ?? 0;
  }

  cancel(): void {
    if (this.promptTimer) Entry.getManager(TimerManager)?.cancel(this.promptTimer);
    this.promptTimer = 0;
    engine.touches.screen.offAll(this);
    this.stop();
    this.endGuides();
  }

  endGuides(): void {
    for (const id of PROMPT_GUIDES) guideManager()?.finishGuideById(id);
  }

  /**
   * Returns a random group of cells with equal items that can merge. Considers only items of the types `Merge` and
   * `Resource` that no order needs.
   */
  findPromptGrids(): readonly GameBoardGrid[] {
    const { boardData, gameBoard } = this.board;
    const neededIds = new Set(getOrderManager()?.getAllNeedItemIds(boardData.boardType));
    const groups = new Map<string, GameBoardGrid[]>();
    for (const grid of gameBoard.boardGrids) {
      const row = grid.isItemValid ? grid.item?.itemConfig : undefined;
      if (!row || grid.item?.isInvisible || grid.item?.isTopOfTheLine) continue;
      if (neededIds.has(row.id) || !PROMPTED_TYPES.has(row.isCreator)) continue;
      const group = groups.get(row.id);
      if (group) group.push(grid);
      else groups.set(row.id, [grid]);
    }
    const mergeable = [...groups.values()].filter((grids) => grids.length > 1 && !grids.every((grid) => grid.isSealed));
    return randomElement(mergeable) ?? [];
  }

  private prompt(): void {
    const { board } = this;
    this.promptTimer = 0;
    if (!board.node?.activeInHierarchy) return;
    if (Entry.getController('StoreViewController')?.isViewVisible) return;
    const hasReadyOrderHint = startGuide(READY_ORDER_GUIDE);
    // Ends the hints in `PROMPT_GUIDES` at the next touch, even if this is outside the board.
    if (hasReadyOrderHint || IDLE_GUIDES.some(startGuide))
      engine.touches.screen.once(TouchEvent.Start, this.restartTimer, this);
    if (hasReadyOrderHint) return;
    void this.animatePairs();
    for (const { vector } of board.gameBoard.boardGrids.filter((grid) => grid.isItemUnlockBoxProduce)) {
      board.layers.item.itemAt(vector)?.promptJump();
    }
  }

  private async animatePairs(): Promise<void> {
    const round = ++this.round;
    // The loop also ends when the board is hidden.
    while (round === this.round && this.board.node?.activeInHierarchy) {
      const pair = choosePair(this.findPromptGrids());
      if (!pair) return;
      const [a, b] = pair;
      const { item } = this.board.layers;
      await Promise.all([item.itemAt(a.vector)?.promptNear(b), item.itemAt(b.vector)?.promptNear(a)]);
    }
  }

  private stop(): void {
    this.round++;
    for (const view of this.board.layers.item.itemViews) view.stopPrompt();
  }
}

/** Returns a random pair of these cells. If there are items under ice, one item of the pair is under ice. */
function choosePair(grids: readonly GameBoardGrid[]): readonly [GameBoardGrid, GameBoardGrid] | undefined {
  const unsealedGrids = grids.filter((grid) => !grid.isSealed);
  const first = randomElement(unsealedGrids);
  const sealed = grids.filter((grid) => grid.isSealed);
  const second = randomElement(sealed.length > 0 ? sealed : unsealedGrids.filter((grid) => grid !== first));
  return first && second ? [first, second] : undefined;
}
