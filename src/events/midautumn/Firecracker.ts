import type { GameBoard } from '#board/grid/GameBoard';
import { getFestivalLevel } from '#board/items/festivalItems';
import { ItemInitialState } from '#board/items/ItemDefine';
import { newItem } from '#board/items/newItem';
import type { BoardInPlay } from '#board/rules/moves/BoardInPlay';
import { placeItem } from '#board/rules/moves/placeItem';
import type { PutResult } from '#board/rules/PutResult';
import { rewardsOfBundle } from '#common/rewards/bundles';
import { CrackerModel, PropsModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { TickManager } from '#framework/time/TickManager';
import { GameUtils } from '#framework/utils/GameUtils';
import type { MidAutumnData } from './MidAutumnData';

/**
 * Number of firecrackers in a stage. The next stage begins when the top item is handed in. The last stage repeats its
 * firecrackers.
 */
const CRACKERS_PER_STAGE = 4;
const LAST_STAGE = 5;
/** ID of the first stage's group of firecrackers in the table. The ID increases by 1 with each stage. */
const FIRST_GROUP = 1770001;
const NO_CRACKER_LEFT = -1;

/** Result of a burst: the items that were placed on the board. */
export interface Burst {
  readonly row: CrackerModel;
  /** True if some of the items are frozen. */
  readonly hasSealedItems: boolean;
  readonly placements: readonly PutResult[];
}

/**
 * The firecracker next to the mini board. When its countdown has ended, it can burst, which places items on the board.
 * Merges sometimes shorten the countdown.
 */
export class Firecracker {
  private merges = 0;
  private readonly mergeVariation = GameUtils.randomInt(packNumber('crackerMergesSpread'));

  constructor(private readonly record: () => MidAutumnData | undefined) {}

  /** Number of empty cells that a burst needs. */
  get requiredCells(): number {
    return packNumber('crackerEmptyCells');
  }

  hasEnoughCells(board: GameBoard): boolean {
    return board.validGridCount >= this.requiredCells;
  }

  /** Seconds until the firecracker can burst. */
  get secondsLeft(): number {
    return Math.max(0, this.burstTime - TickManager.timestamp);
  }

  get isBurning(): boolean {
    return this.secondsLeft > 0;
  }

  /** True if there is a firecracker, even if its countdown has ended. */
  get exists(): boolean {
    return this.row !== undefined && this.burstTime !== NO_CRACKER_LEFT;
  }

  /** Starts the first firecracker of an event run. */
  startFirst(): void {
    if (this.record()?.bangerBoomOverTime === 0) this.startFuse(0, 0);
  }

  /** Delays the burst. Called each second during a tutorial, so that the countdown stands still. */
  pauseFor(seconds: number): void {
    const record = this.record();
    if (record && this.exists) record.bangerBoomOverTime += seconds;
  }

  /** Called after a merge on the mini board. Returns true if this merge has shortened the countdown. */
  shortenFuse(itemId: string | undefined): boolean {
    const record = this.record();
    if (getFestivalLevel(itemId) > 0) this.merges++;
    if (!record || !this.isBurning || !this.row) return false;
    const mean = packNumber('crackerMerges');
    if (this.merges < GameUtils.randomInt(mean - this.mergeVariation, mean + this.mergeVariation + 1)) return false;
    this.merges = 0;
    record.bangerBoomOverTime = Math.max(TickManager.timestamp, this.burstTime - packNumber('crackerSecondsPerMerge'));
    return true;
  }

  /**
   * Places the items of the firecracker on the board, and starts the next firecracker if there is one. Returns
   * undefined if it cannot burst now.
   */
  burst(board: BoardInPlay, from: Point): Burst | undefined {
    const { row, stage, index } = this;
    const { gameBoard } = board.boardData;
    if (!row || this.isBurning || this.burstTime === NO_CRACKER_LEFT || !this.hasEnoughCells(gameBoard))
      return undefined;
    const { completions } = this;
    const isSame = completions === stage || completions >= LAST_STAGE;
    const next = stage >= LAST_STAGE ? (index + 1) % CRACKERS_PER_STAGE : index + 1;
    this.startFuse(completions, isSame ? next : 0);
    // Adds no frozen items if the board already has some.
    const sealed = gameBoard.hasLockedItems() ? [] : itemsOf(row.lockitems);
    const items = [
      ...sealed.map((id) => newItem(id, ItemInitialState.Sealed)),
      ...itemsOf(row.unlockitems).map((id) => newItem(id)),
    ];
    const placements = items.flatMap((item) => (item ? [placeItem(board, item, from)] : []));
    PlayerManager.sync();
    return { row, hasSealedItems: sealed.length > 0, placements };
  }

  /**
   * Called when the top item was handed in. Starts the first firecracker of the next stage, unless this stage has
   * already started. In the last stage, starts the firecracker with the next index instead.
   */
  onCompleted(): void {
    const { completions, stage, index } = this;
    if (completions >= LAST_STAGE) this.startFuse(completions, (index + 1) % CRACKERS_PER_STAGE);
    else if (completions !== stage) this.startFuse(completions, 0);
  }

  private get burstTime(): number {
    return this.record()?.bangerBoomOverTime ?? 0;
  }

  private get completions(): number {
    return this.record()?.getRewardCount ?? 0;
  }

  private get stage(): number {
    return Number(this.record()?.curBangerIdentity.split('_')[0]) || 0;
  }

  private get index(): number {
    return Number(this.record()?.curBangerIdentity.split('_')[1]) || 0;
  }

  private get row(): CrackerModel | undefined {
    if (this.index >= CRACKERS_PER_STAGE) return undefined;
    const group = String(FIRST_GROUP + Math.min(this.stage, LAST_STAGE));
    return CrackerModel.modelsArray.filter(({ MidAtumBonus }) => MidAtumBonus === group)[this.index];
  }

  private startFuse(stage: number, index: number): void {
    const record = this.record();
    if (!record) return;
    record.curBangerIdentity = `${stage}_${index}`;
    record.bangerBoomOverTime = this.row ? TickManager.timestamp + this.row.countdown : NO_CRACKER_LEFT;
  }
}

/** Returns the item IDs of a reward bundle. An ID is repeated if the bundle has several of the same item. */
function itemsOf(bundle: string): readonly string[] {
  const row = PropsModel.getModelById(bundle);
  return row ? rewardsOfBundle(row).flatMap(({ itemId, amount }) => Array<string>(amount).fill(itemId)) : [];
}
