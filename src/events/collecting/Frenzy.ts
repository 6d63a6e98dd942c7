import type { BaseBoardData } from '#board/data/BaseBoardData';
import { MarkKind } from '#board/marks/MarkKind';
import { canOpenWindowNow } from '#board/registry/automaticWindows';
import { BoardController } from '#board/registry/BoardController';
import { packNumber } from '#config/packNumber';
import type { BoardType } from '#framework/constants/BoardType';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager, TickTokSecond } from '#framework/time/TickManager';
import type {} from '#shell/curtain/AnimationViewController';
import type { CollectingController } from './CollectingController';

/** If no frenzy is due, the game checks again after this many seconds. */
const CHECK_INTERVAL_SECONDS = 60;
/** The player is told that a frenzy will soon end while its remaining time is between these two values. */
const END_NOTICE_SECONDS = { least: 50, most: 60 } as const;

/** What has changed about a frenzy. If it begins, the second value is the type of its board. */
export type FrenzyChange = [turn: 'begins', board: BoardType] | [turn: 'endsSoon' | 'over', board?: undefined];

/**
 * A frenzy puts a mark on all suitable items of the board. At its end, the marks that were not collected disappear, and
 * their points return to the pool.
 */
export class Frenzy {
  private isStarted = false;
  private wasOn = false;
  private isEndAnnounced = false;
  private nextCheck = 0;

  constructor(private readonly event: CollectingController) {}

  /** True while a frenzy runs. Its time continues while the game is closed. */
  get isOn(): boolean {
    const { lastBingeTs = 0 } = this.event.record ?? {};
    return lastBingeTs > 0 && TickManager.timestamp <= lastBingeTs + packNumber(this.event.numbers.frenzy.seconds);
  }

  /**
   * Starts the timer that begins and ends frenzies. If no frenzy is running, first removes the marks that an earlier
   * one has left.
   */
  start(): void {
    this.stop();
    if (!this.isOn) this.removeMarks(this.event.boards());
    this.wasOn = this.isOn;
    this.nextCheck = 0;
    this.isStarted = true;
    TickManager.registerTickTokListener(TickTokSecond.S, this.onSecond, this);
  }

  stop(): void {
    if (this.isStarted) TickManager.unregisterTickTokListener(TickTokSecond.S, this.onSecond, this);
    this.isStarted = false;
  }

  /**
   * If a frenzy is running, adds its marks to this board. Otherwise, removes the marks that are left from an earlier
   * frenzy.
   */
  updateBoard(board: BaseBoardData): void {
    if (this.isOn) this.addMarks(board);
    else this.removeMarks([board]);
  }

  /**
   * Tells the player if the frenzy will soon end. Does nothing if they were already told, or if no board is visible.
   */
  announceEnd(): void {
    const { lastBingeTs = 0 } = this.event.record ?? {};
    const left = lastBingeTs + packNumber(this.event.numbers.frenzy.seconds) - TickManager.timestamp;
    const isSoon = this.isOn && left > END_NOTICE_SECONDS.least && left <= END_NOTICE_SECONDS.most;
    if (!isSoon || this.isEndAnnounced || !this.event.isPlayable || !BoardController.isTabBoardViewTop()) return;
    this.isEndAnnounced = true;
    this.event.showFrenzyChange('endsSoon');
  }

  private onSecond(): void {
    if (!this.event.isPlayable) return;
    if (this.isOn) {
      this.wasOn = true;
      this.announceEnd();
      return;
    }
    if (this.wasOn) this.end();
    if (TickManager.timestamp < this.nextCheck) return;
    const board = this.event.boardInPlay();
    const isDue = board && this.isDue(board);
    // If a frenzy is due but no window can open now, the next check comes after a second instead of a minute.
    if (isDue && !canOpenWindowNow()) return;
    this.nextCheck = TickManager.timestamp + CHECK_INTERVAL_SECONDS;
    if (isDue) this.begin(board);
  }

  private isDue(board: BaseBoardData): boolean {
    const { first, pause, itemCount, pool } = this.event.numbers.frenzy;
    const { lastBingeTs = 0 } = this.event.record ?? {};
    const isTime = lastBingeTs
      ? TickManager.timestamp - lastBingeTs >= packNumber(pause)
      : TickManager.onlineTime >= packNumber(first);
    return (
      isTime &&
      this.event.pool.points >= packNumber(pool) &&
      this.event.itemsWithoutMark(board).length > packNumber(itemCount) &&
      BoardController.isTabBoardViewTop()
    );
  }

  private begin(board: BaseBoardData): void {
    const { record } = this.event;
    if (!record) return;
    record.lastBingeTs = TickManager.timestamp;
    this.isEndAnnounced = false;
    this.addMarks(board);
    this.event.showFrenzyChange('begins', board.boardType);
  }

  private end(): void {
    this.wasOn = false;
    this.nextCheck = 0;
    this.removeMarks(this.event.boards());
    this.event.showFrenzyChange('over');
  }

  private addMarks(board: BaseBoardData): void {
    const { event } = this;
    const items = event.itemsWithoutMark(board);
    const points = items.reduce((sum, { row }) => sum + event.pointsOn(row), 0);
    trackEvent('butterflyfrenzy_get', {
      pool_score: event.pool.points,
      use_score: points,
      item_id: idsOf(items),
    });
    for (const { item } of items) item.addMark(event.newMark(MarkKind.Frenzy));
    event.pool.spend(points);
  }

  private removeMarks(boards: readonly BaseBoardData[]): void {
    const { event } = this;
    const grids = boards.flatMap(({ gameBoard }) => gameBoard.boardGrids);
    const left = event.markedItems.filter(
      ({ mark, grid }) => mark.dataType === MarkKind.Frenzy && (!grid || grids.includes(grid)),
    );
    const points = (items: typeof left) => items.reduce((sum, { row }) => sum + event.pointsOn(row), 0);
    const onBoard = left.filter(({ grid }) => grid);
    trackEvent('butterflyfrenzy_lose', {
      pool_score: event.pool.points,
      return_score: points(onBoard),
      item_id: idsOf(onBoard),
    });
    for (const { item } of left) item.payload.clear(event.markName);
    event.pool.add(points(left));
  }
}

const idsOf = (items: readonly { readonly row: { readonly id: string } }[]): string =>
  items.map(({ row }) => row.id).join();
