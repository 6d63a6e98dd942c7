import type { Page } from 'playwright';
import type { FoundNode } from '#hosts/web/gameHandle';

/** Result of `game.state()` in the page when the board and the room are loaded. */
export interface State {
  /**
   * Item ids by board cell, such as "3,4". An id ends with "?" if the item is in a box, and with "!" if it is visible
   * but cannot move yet.
   */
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

/** Width of the board, center of the first board cell, and distance between two cells, in design units. */
const BOARD_LAYOUT = { width: 701, firstCell: 62, cellDistance: 96 } as const;
/** Default timeout of `until`. It is long, because a busy machine is slow. */
const DEFAULT_TIMEOUT_SECONDS = 120;
const POLL_INTERVAL_MS = 100;
/** Seconds after which `tapUntilGone` taps again. */
const REACTION_SECONDS = 1;
const MAX_SETTLE_SECONDS = 10;
export const CONNECTION_LOST_WINDOW = 'socket_tips_view';

/** Function that is called repeatedly until its result is truthy. */
export type Poll<T> = () => Promise<T | undefined | false | null>;

/** Finds nodes of the game in a browser page, and touches them like a player. */
export class Player {
  /** True while the page has lost its connection in `loseConnection`. */
  isOffline = false;

  constructor(protected readonly page: Page) {}

  /** Returns all visible nodes with this name, or with this end of the path, such as "status/store_btn". */
  async findVisible(name: string): Promise<FoundNode[]> {
    const found = await this.page.evaluate(
      (wanted) => (window as unknown as { game?: Partial<Handle> }).game?.find?.(wanted) ?? [],
      name,
    );
    return found.filter((each) => each.visible);
  }

  /** Returns the button of the message that asks the player to restart the game, or nothing. */
  async findRestartButton(): Promise<FoundNode[]> {
    const [message] = await this.findVisible(CONNECTION_LOST_WINDOW);
    return message?.text.includes('需重启游戏') ? this.findVisible(`${CONNECTION_LOST_WINDOW}/sure_button`) : [];
  }

  /** Waits until the board and the room are loaded, and returns the state of the game. */
  state(): Promise<State> {
    return this.until('the board and the room are loaded', () =>
      this.page.evaluate(async () => {
        // In mini games and quick games, `state` returns a promise.
        const state = await (window as unknown as { game?: Partial<Handle> }).game?.state?.();
        return state?.board && state.room ? state : undefined;
      }),
    );
  }

  /** Unix time of the page in seconds. */
  time(): Promise<number> {
    return this.page.evaluate(() => Date.now() / 1000);
  }

  async idle(): Promise<void> {
    await this.until('the game is idle', () => this.becomesIdle());
  }

  /** Waits until the game is idle, but for 10 seconds at most, because animated hints can keep it busy. */
  async settle(): Promise<void> {
    await Promise.race([this.becomesIdle(), this.pause(MAX_SETTLE_SECONDS)]);
  }

  /** Resolves to false if `game.idle()` has timed out. */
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

  /** Waits until a node with this name is visible, and returns it. */
  waitFor(name: string, seconds?: number): Promise<FoundNode> {
    return this.until(`"${name}" is visible`, async () => (await this.findVisible(name))[0], seconds);
  }

  /** Returns the family and weight of each additional font file that a text has needed. */
  loadedExtraFonts(): Promise<readonly string[]> {
    return this.page.evaluate(() =>
      [...document.fonts]
        .filter(({ status, unicodeRange }) => status !== 'unloaded' && unicodeRange.toUpperCase() !== 'U+0-10FFFF')
        .map(({ family, weight }) => `${family} ${weight}`),
    );
  }

  /** Changes the size of the window, as a foldable phone does. */
  async resize(width: number, height: number): Promise<void> {
    await this.page.setViewportSize({ width, height });
  }

  /** Takes the page offline until the game reports it, and waits until the game has continued its session. */
  async loseConnection(): Promise<void> {
    this.isOffline = true;
    await this.page.context().setOffline(true);
    await this.waitFor(CONNECTION_LOST_WINDOW);
    let isConnected = false;
    this.page.once('websocket', (socket) => socket.once('framereceived', () => (isConnected = true)));
    await this.page.context().setOffline(false);
    await this.until('the game continues its session', async () => {
      const isRefused = (await this.findRestartButton()).length > 0;
      if (isRefused) throw new Error('After a lost connection, the server has not continued the session.');
      return isConnected;
    });
    this.isOffline = false;
  }

  async tap(name: string): Promise<void> {
    await this.touch(await this.waitFor(name));
  }

  async touch(node: FoundNode): Promise<void> {
    const { x, y } = centerOf(node);
    await this.page.touchscreen.tap(x, y);
  }

  /**
   * Taps the node until it disappears. One tap may not be enough, because new buttons and buttons with a price ignore
   * taps for a moment.
   */
  async tapUntilGone(name: string): Promise<void> {
    await this.waitFor(name);
    await this.until(`"${name}" has disappeared`, async () => {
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

  async dragCell(
    from: readonly [number, number],
    to: readonly [number, number],
    beforeEnd?: () => Promise<void>,
  ): Promise<void> {
    await this.drag(await this.cell(from), await this.cell(to), beforeEnd);
  }

  /**
   * Moves a finger from one point of the page to another, with real touch events. `beforeEnd` runs before the finger is
   * lifted.
   */
  async drag(start: PagePoint, end: PagePoint, beforeEnd?: () => Promise<void>): Promise<void> {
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
    await beforeEnd?.();
    await send('touchEnd', []);
    await session.detach();
  }

  /** Position of a board cell on the page. Row 0 is the lowest one. */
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
    throw new Error(`Timeout after ${seconds} s. Expected that ${what}.`);
  }

  /**
   * Calls `poll` until its result is truthy, and returns this result. Returns undefined if it takes longer than
   * `seconds`.
   */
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
