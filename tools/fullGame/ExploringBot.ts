import type { Point } from '#engine/math';
import { type BotControls, isKnownWindow } from './PlayingBot';
import type { OpenButton } from './readScreen';

/** Views that don't count as windows. */
const BASE_VIEWS = /^\/main\/rootUIContainer\/|\/(main_view|status_bar_view|tab_view|cup_tab_view|chef_board_view)\//;
/** Notices that close by themselves. The bot ignores their buttons. */
const SHORT_NOTICES = /\/(main_bp|cup)_achieve_task_view\//;
/** Pages with a mini board. There, this bot and `PlayingBot` take turns. */
const MINI_BOARDS = /\/(mid_autumn_activity|yuan_xiao_board)_view\//;
/** Prompts in which the bot taps each button equally often. */
const PROMPTS = ['common_view', 'card_task_keep_view'];
/** The list of received items. `PlayingBot` opens and closes it. */
const ITEM_LIST = /\/unclaimed_item_list_view\//;
/** Buttons that close a window, the most likely ones first. */
export const EXIT_BUTTONS = [
  /close|^return(_btn)?$/i,
  /back/i,
  /^(go|ok|get|next|click|sure|enter|cancel|confirm)/i,
  /mask|^bg/i,
];
/** Points that few windows cover, in world coordinates. */
export const POINTS_BESIDE_WINDOWS: readonly Point[] = [
  { x: 375, y: 1250 },
  { x: 20, y: 667 },
  { x: 375, y: 30 },
];
export const CLOSE_BUTTON = /close|back|^return(_btn)?$/i;
const REWARD_BUTTON = /claim|get|receive|reward|sign|free|open|take|all/i;
/** Buttons that bots avoid, for example because they end the game. */
export const FORBIDDEN_BUTTON =
  /log_?out|delete|cancellation|forget|restart|exit|copy|bind|service|privacy|agree|share/i;
const PAYMENT_WINDOW = 'pay_view';
/** After this number of taps in a window, the bot tries to close it. */
const MAX_TAPS = 8;
/** Number of steps after which a window counts as impossible to close. */
const MAX_STEPS_IN_WINDOW = 60;
/** Maximum number of page buttons without a red dot that the bot tries in one visit. */
const MAX_LOOKS = 6;

/** Number of taps on each button, by its path. It is kept for the next visits. */
export type TapCounts = Map<string, number>;

/** Explores the game: taps buttons with red dots, claims rewards, and opens and closes new windows. */
export class ExploringBot {
  /** How often each window has opened. */
  readonly openedWindows: Record<string, number> = {};
  /** Windows that the bot could not close. */
  readonly lockedWindows = new Set<string>();
  private window = '';
  private stepsInWindow = 0;
  private readonly readButtons: () => readonly OpenButton[];

  constructor(
    private readonly controls: Pick<BotControls, 'tap' | 'wait' | 'emptyPoint'>,
    readButtons: () => readonly OpenButton[],
    private readonly tapCounts: TapCounts,
    private readonly shouldPay: () => boolean,
    /** What was explored in this visit. Pass it on if the visit continues on a new page. */
    readonly explored = { tried: new Set<string>(), lookCount: 0, tapsByWindow: {} as Record<string, number> },
  ) {
    this.readButtons = () => numberDuplicates(readButtons()).filter(({ path }) => !SHORT_NOTICES.test(path));
  }

  /** Makes one tap. Returns false if there is nothing to explore, or if `PlayingBot` must act. */
  async act(): Promise<boolean> {
    const buttons = this.readButtons();
    if (buttons.some(({ path }) => ITEM_LIST.test(path))) return false;
    const top = buttons.findLast(({ path }) => !BASE_VIEWS.test(path));
    const window = top ? windowOf(top.path) : '';
    if (window !== this.window) {
      this.stepsInWindow = 0;
      if (window) this.openedWindows[window] = (this.openedWindows[window] ?? 0) + 1;
    }
    this.window = window;
    if (window) this.stepsInWindow++;
    if (this.stepsInWindow > MAX_STEPS_IN_WINDOW)
      this.lockedWindows.add(`${window}: ${buttons.map(({ name }) => name).join(', ')}`);
    if (top && (isKnownWindow(top.path) || (MINI_BOARDS.test(top.path) && this.stepsInWindow % 2))) return false;
    const next = window
      ? this.chooseInWindow(buttons.filter(({ path }) => windowOf(path) === window))
      : this.chooseOnPage(buttons);
    if (!next && !window) return false;
    if (next) {
      this.explored.tried.add(next.path);
      this.tapCounts.set(next.path, (this.tapCounts.get(next.path) ?? 0) + 1);
    }
    await this.tap(
      next ?? POINTS_BESIDE_WINDOWS[this.stepsInWindow % POINTS_BESIDE_WINDOWS.length] ?? this.controls.emptyPoint,
    );
    return true;
  }

  private chooseOnPage(buttons: readonly OpenButton[]): OpenButton | undefined {
    const news = this.untried(buttons);
    const glowing = news.find(({ hasRedDot }) => hasRedDot);
    if (glowing || this.explored.lookCount >= MAX_LOOKS) return glowing;
    this.explored.lookCount++;
    return news[0];
  }

  private chooseInWindow(buttons: readonly OpenButton[]): OpenButton | undefined {
    if (this.window === PAYMENT_WINDOW)
      return buttons.find(({ name }) => name === (this.shouldPay() ? 'ok_btn' : 'close_button'));
    if (PROMPTS.includes(this.window)) return this.sortByTaps(buttons)[0];
    const tapsByWindow = (this.explored.tapsByWindow[this.window] ?? 0) + 1;
    this.explored.tapsByWindow[this.window] = tapsByWindow;
    if (tapsByWindow <= MAX_TAPS) {
      const news = this.untried(buttons).filter(({ name }) => !CLOSE_BUTTON.test(name));
      const next =
        news.find(({ hasRedDot }) => hasRedDot) ?? news.find(({ name }) => REWARD_BUTTON.test(name)) ?? news[0];
      if (next) return next;
    }
    const ways = EXIT_BUTTONS.flatMap((way) => buttons.findLast(({ name }) => way.test(name)) ?? []);
    if (ways.length && this.stepsInWindow <= MAX_TAPS * 2) return ways[0];
    // Taps all buttons and some points beside the window in turn, because no exit button has closed it. Some windows
    // need several taps, and others close at a tap beside them.
    return buttons[this.stepsInWindow % (buttons.length + POINTS_BESIDE_WINDOWS.length)];
  }

  private untried(buttons: readonly OpenButton[]): OpenButton[] {
    return this.sortByTaps(buttons).filter(
      ({ path, name }) => !this.explored.tried.has(path) && !FORBIDDEN_BUTTON.test(name),
    );
  }

  /** Sorts the buttons by their number of taps in all visits, lowest first. */
  private sortByTaps(buttons: readonly OpenButton[]): OpenButton[] {
    const times = ({ path }: OpenButton) => this.tapCounts.get(path) ?? 0;
    return [...buttons].sort((a, b) => times(a) - times(b));
  }

  private async tap(place: Point): Promise<void> {
    await this.controls.tap(place);
    await this.controls.wait(0.9);
  }
}

/** Adds a number to each repeated path. For example, all entrances in a column have the same path. */
export function numberDuplicates(buttons: readonly OpenButton[]): OpenButton[] {
  const counts = new Map<string, number>();
  return buttons.map((button) => {
    const count = counts.get(button.path) ?? 0;
    counts.set(button.path, count + 1);
    return count ? { ...button, path: `${button.path} ${count}` } : button;
  });
}

/** Returns the name of the window to which a node with this path belongs. */
export const windowOf = (path: string): string => path.split('/')[3] ?? '';
