import type { BaseBoardData } from '#board/data/BaseBoardData';
import { MarkKind } from '#board/marks/MarkKind';
import { canOpenWindowNow } from '#board/registry/automaticWindows';
import { BoardController } from '#board/registry/BoardController';
import { packNumber } from '#config/packNumber';
import type { BoardType } from '#framework/BoardType';
import { TickManager, TickTokSecond } from '#framework/TickManager';
import { trackEvent } from '#framework/trackEvent';
import type {} from '#shell/curtain/AnimationViewController';
import type { CollectingController } from './CollectingController';

/** Seconds between two looks whether one is due. */
const CHECK_INTERVAL_SECONDS = 60;
/** With so much left the player hears that it comes to its end. */
const END_NOTICE_SECONDS = { least: 50, most: 60 } as const;

/** A turn of it, with the board on which it begins. */
export type FrenzyChange = [turn: 'begins', board: BoardType] | [turn: 'endsSoon' | 'over', board?: undefined];

/**
 * For a few minutes every thing on the board carries a mark. It comes to who looks at the board when the pool is full;
 * what nobody has collected goes back into the pool.
 */
export class Frenzy {
  private isStarted = false;
  private wasOn = false;
  private isEndAnnounced = false;
  private nextCheck = 0;

  constructor(private readonly event: CollectingController) {}

  /** It goes on while the game is closed. */
  get isOn(): boolean {
    const { lastBingeTs = 0 } = this.event.record ?? {};
    return lastBingeTs > 0 && TickManager.timestamp <= lastBingeTs + packNumber(this.event.numbers.frenzy.seconds);
  }

  /** One can play from now on; one that has ended meanwhile leaves nothing behind. */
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

  /** The player has come to another board: one that runs is there, too. */
  updateBoard(board: BaseBoardData): void {
    if (this.isOn) this.addMarks(board);
    else this.removeMarks([board]);
  }

  /** Said once, and only to who looks at the board. */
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
    // Busy hands put it off for a second, not for a whole round.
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
    const things = event.itemsWithoutMark(board);
    const points = things.reduce((sum, { row }) => sum + event.pointsOn(row), 0);
    trackEvent('butterflyfrenzy_get', {
      pool_score: event.pool.points,
      use_score: points,
      item_id: idsOf(things),
    });
    for (const { item } of things) item.addMark(event.newMark(MarkKind.Frenzy));
    event.pool.spend(points);
  }

  private removeMarks(boards: readonly BaseBoardData[]): void {
    const { event } = this;
    const grids = boards.flatMap(({ gameBoard }) => gameBoard.boardGrids);
    const left = event.marked.filter(
      ({ mark, grid }) => mark.dataType === MarkKind.Frenzy && (!grid || grids.includes(grid)),
    );
    const points = (things: typeof left) => things.reduce((sum, { row }) => sum + event.pointsOn(row), 0);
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

const idsOf = (things: readonly { readonly row: { readonly id: string } }[]): string =>
  things.map(({ row }) => row.id).join();
