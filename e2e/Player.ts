import type { Page } from 'playwright';
import type { FoundNode } from '#hosts/web/gameHandle';

/** What the game tells of itself; before the player is in, there is little. */
export interface State {
  /** Item ids by "x,y"; "!" and "?" mark what still lies in webs and boxes. */
  readonly board: Readonly<Record<string, string>>;
  readonly room: { readonly id: string; readonly built: readonly string[] };
  readonly guide?: string;
  readonly energy: number;
  readonly stars: number;
  readonly diamonds: number;
  readonly level: number;
}

interface Handle {
  find(name: string): FoundNode[];
  state(): State;
  idle(): Promise<void>;
}

/** In design units: the frame, the middle of the first cell, and from one cell to the next. */
const BOARD_LAYOUT = { width: 701, firstCell: 62, cellDistance: 96 } as const;
/** Seconds: a busy machine only takes longer. */
const DEFAULT_TIMEOUT_SECONDS = 120;
const POLL_INTERVAL_MS = 100;
/** Seconds in which somebody sees that nothing has heard his touch. */
const REACTION_SECONDS = 1;
/** Seconds in which whatever is on its way has come. */
const MAX_SETTLE_SECONDS = 10;
/** Lies over the whole game while its line is lost. */
export const CONNECTION_LOST_WINDOW = 'socket_tips_view';

/** Gives something once it is there. */
export type Poll<T> = () => Promise<T | undefined | false | null>;

/** Plays as a person would: looks for things on the screen, and touches them there. */
export class Player {
  constructor(protected readonly page: Page) {}

  /** Everything of that name that shows. */
  async findVisible(name: string): Promise<FoundNode[]> {
    const found = await this.page.evaluate(
      (wanted) => (window as unknown as { game?: Partial<Handle> }).game?.find?.(wanted) ?? [],
      name,
    );
    return found.filter((each) => each.visible);
  }

  /** Waits until the game can tell. */
  state(): Promise<State> {
    return this.until('the game answers', () =>
      this.page.evaluate(async () => {
        // A mini game answers by a promise.
        const state = await (window as unknown as { game?: Partial<Handle> }).game?.state?.();
        return state?.board && state.room ? state : undefined;
      }),
    );
  }

  /** Of his phone, in seconds. */
  time(): Promise<number> {
    return this.page.evaluate(() => Date.now() / 1000);
  }

  async idle(): Promise<void> {
    await this.until('the game comes to rest', () => this.becomesIdle());
  }

  /** On a busy machine things on the board begin to lean towards each other before all else rests, and go on so. */
  async settle(): Promise<void> {
    await Promise.race([this.becomesIdle(), this.pause(MAX_SETTLE_SECONDS)]);
  }

  /** False when the game has given up waiting for it. */
  private becomesIdle(): Promise<boolean> {
    return this.page.evaluate(() =>
      (window as unknown as { game: Handle }).game.idle().then(
        () => true,
        () => false,
      ),
    );
  }

  pause(seconds: number): Promise<void> {
    return this.page.waitForTimeout(seconds * 1000);
  }

  /** Waits until it shows. */
  waitFor(name: string, seconds?: number): Promise<FoundNode> {
    return this.until(`"${name}" shows`, async () => (await this.findVisible(name))[0], seconds);
  }

  /** The fonts' further files that some text has needed by now. */
  loadedExtraFonts(): Promise<readonly string[]> {
    return this.page.evaluate(() =>
      [...document.fonts]
        .filter(({ status, unicodeRange }) => status !== 'unloaded' && unicodeRange !== 'U+0-10FFFF')
        .map(({ family, weight }) => `${family} ${weight}`),
    );
  }

  async tap(name: string): Promise<void> {
    await this.touch(await this.waitFor(name));
  }

  async touch(node: FoundNode): Promise<void> {
    const { x, y } = centerOf(node);
    await this.page.touchscreen.tap(x, y);
  }

  /** Taps until it has gone: what has just appeared may not hear the first touch, and what costs hears no drumming. */
  async tapUntilGone(name: string): Promise<void> {
    await this.waitFor(name);
    await this.until(`"${name}" has gone`, async () => {
      const [seen] = await this.findVisible(name);
      if (!seen) return true;
      await this.touch(seen);
      return this.within(REACTION_SECONDS, async () => !(await this.findVisible(name)).length);
    });
  }

  async tapCell(cell: readonly [number, number]): Promise<void> {
    const { x, y } = await this.cell(cell);
    await this.page.touchscreen.tap(x, y);
  }

  async dragCell(from: readonly [number, number], to: readonly [number, number]): Promise<void> {
    await this.drag(await this.cell(from), await this.cell(to));
  }

  /** Draws a finger from one place to another, with the page's own touch events. */
  async drag(start: PagePoint, end: PagePoint): Promise<void> {
    const session = await this.page.context().newCDPSession(this.page);
    const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', points: readonly { x: number; y: number }[]) =>
      session.send('Input.dispatchTouchEvent', { type, touchPoints: [...points] });
    await send('touchStart', [start]);
    const steps = 8;
    for (let step = 1; step <= steps; step++) {
      const share = step / steps;
      await send('touchMove', [{ x: start.x + (end.x - start.x) * share, y: start.y + (end.y - start.y) * share }]);
      await this.page.waitForTimeout(16);
    }
    await send('touchEnd', []);
    await session.detach();
  }

  /** Where a cell lies on the page; the board counts from its lower left corner. */
  async cell([column, row]: readonly [number, number]): Promise<PagePoint> {
    const board = await this.waitFor('game_board');
    const unit = board.width / BOARD_LAYOUT.width;
    return {
      x: board.x + (BOARD_LAYOUT.firstCell + column * BOARD_LAYOUT.cellDistance) * unit,
      y: board.y + board.height - (BOARD_LAYOUT.firstCell + row * BOARD_LAYOUT.cellDistance) * unit,
    };
  }

  async until<T>(what: string, poll: Poll<T>, seconds = DEFAULT_TIMEOUT_SECONDS): Promise<T> {
    const found = await this.within(seconds, poll);
    if (found) return found;
    throw new Error(`Waited ${seconds} s until ${what}.`);
  }

  /** What a look finds within that time, if anything. */
  async within<T>(seconds: number, poll: Poll<T>): Promise<T | undefined> {
    const end = Date.now() + seconds * 1000;
    for (;;) {
      const found = await poll();
      if (found) return found;
      if (Date.now() > end) return undefined;
      await this.page.waitForTimeout(POLL_INTERVAL_MS);
    }
  }
}

export interface PagePoint {
  readonly x: number;
  readonly y: number;
}

const centerOf = ({ x, y, width, height }: FoundNode) => ({ x: x + width / 2, y: y + height / 2 });
