import type { Point } from '#engine/math';
import { type Hands, isAnswered } from './PlayingBot';
import type { OpenButton } from './readScreen';

/** Whatever else can be tapped lies in a window over these. */
const SCREENS = /^\/main\/rootUIContainer\/|\/(main_view|status_bar_view|tab_view|cup_tab_view|chef_board_view)\//;
/** A word that passes by itself. */
const PASSES = /\/(main_bp|cup)_achieve_task_view\//;
/** Pages with a small board: he looks around there while he plays on it. */
const SMALL = /\/(mid_autumn_activity|yuan_xiao_board)_view\//;
/** Answered with yes and with no by turns. */
const QUESTIONS = ['common_view', 'card_task_keep_view'];
/** Whoever plays the board opens and closes it. */
const PLAY = /\/unclaimed_item_list_view\//;
/** What leads out of a window, the best way first. */
export const WAYS_OUT = [
  /close|^return(_btn)?$/i,
  /back/i,
  /^(go|ok|get|next|click|sure|enter|cancel|confirm)/i,
  /mask|^bg/i,
];
/** Where few windows reach. */
export const BESIDE: readonly Point[] = [
  { x: 375, y: 1250 },
  { x: 20, y: 667 },
  { x: 375, y: 30 },
];
export const LEAVES = /close|back|^return(_btn)?$/i;
/** What gives something. */
const GIFT = /claim|get|receive|reward|sign|free|open|take|all/i;
/** Nobody taps these out of curiosity: they end the game or lead out of it. */
export const NEVER = /log_?out|delete|cancellation|forget|restart|exit|copy|bind|service|privacy|agree|share/i;
/** The question whether to pay. */
const TILL = 'pay_view';
/** So many taps in a window that has opened; then it is left. */
const TAPS = 8;
/** Who has not come out by then is locked in. */
const LOCKED = 60;
/** What somebody looks at in one round, beside all that glows. */
const LOOKS = 6;

/** What a player knows from earlier visits: how often he has tapped what. */
export type Memory = Map<string, number>;

/** Follows red dots, takes what is offered, looks into what is new, and closes it again. */
export class Curious {
  /** How often which window was open. */
  readonly seen: Record<string, number> = {};
  /** Windows that nobody got out of. */
  readonly stuck = new Set<string>();
  private tried = new Set<string>();
  private looks = 0;
  private window = '';
  /** Steps since it opened. */
  private stay = 0;
  private readonly see: () => readonly OpenButton[];
  /** In each window, however often it opens in this round. */
  private taps: Record<string, number> = {};

  constructor(
    private readonly hands: Pick<Hands, 'tap' | 'wait' | 'aside'>,
    see: () => readonly OpenButton[],
    private readonly memory: Memory,
    private readonly pays: () => boolean,
  ) {
    this.see = () => numbered(see()).filter(({ path }) => !PASSES.test(path));
  }

  /** False when nothing here calls for a tap. */
  async act(): Promise<boolean> {
    const buttons = this.see();
    if (buttons.some(({ path }) => PLAY.test(path))) return false;
    const top = buttons.findLast(({ path }) => !SCREENS.test(path));
    const window = top ? windowOf(top.path) : '';
    if (window !== this.window) {
      this.stay = 0;
      if (window) this.seen[window] = (this.seen[window] ?? 0) + 1;
    }
    this.window = window;
    if (window) this.stay++;
    if (this.stay > LOCKED) this.stuck.add(`${window}: ${buttons.map(({ name }) => name).join(', ')}`);
    if (top && (isAnswered(top.path) || (SMALL.test(top.path) && this.stay % 2))) return false;
    const next = window ? this.inside(buttons.filter(({ path }) => windowOf(path) === window)) : this.outside(buttons);
    if (!next && !window) return false;
    if (next) {
      this.tried.add(next.path);
      this.memory.set(next.path, (this.memory.get(next.path) ?? 0) + 1);
    }
    await this.tap(next ?? BESIDE[this.stay % BESIDE.length] ?? this.hands.aside);
    return true;
  }

  private outside(buttons: readonly OpenButton[]): OpenButton | undefined {
    const news = this.untried(buttons);
    const glowing = news.find(({ glows }) => glows);
    if (glowing || this.looks >= LOOKS) return glowing;
    this.looks++;
    return news[0];
  }

  private inside(buttons: readonly OpenButton[]): OpenButton | undefined {
    if (this.window === TILL) return buttons.find(({ name }) => name === (this.pays() ? 'ok_btn' : 'close_button'));
    if (QUESTIONS.includes(this.window)) return this.leastTapped(buttons)[0];
    const taps = (this.taps[this.window] ?? 0) + 1;
    this.taps[this.window] = taps;
    if (taps <= TAPS) {
      const news = this.untried(buttons).filter(({ name }) => !LEAVES.test(name));
      const next = news.find(({ glows }) => glows) ?? news.find(({ name }) => GIFT.test(name)) ?? news[0];
      if (next) return next;
    }
    const ways = WAYS_OUT.flatMap((way) => buttons.findLast(({ name }) => way.test(name)) ?? []);
    if (ways.length && this.stay <= TAPS * 2) return ways[0];
    // That was no way out. Some things want more than one tap, and some windows close at one beside them.
    return buttons[this.stay % (buttons.length + BESIDE.length)];
  }

  private untried(buttons: readonly OpenButton[]): OpenButton[] {
    return this.leastTapped(buttons).filter(({ path, name }) => !this.tried.has(path) && !NEVER.test(name));
  }

  /** In all visits. */
  private leastTapped(buttons: readonly OpenButton[]): OpenButton[] {
    const times = ({ path }: OpenButton) => this.memory.get(path) ?? 0;
    return [...buttons].sort((a, b) => times(a) - times(b));
  }

  private async tap(place: Point): Promise<void> {
    await this.hands.tap(place);
    await this.hands.wait(0.9);
  }
}

/** Tells those apart that stand in a row: the entrances of events have one path, as the gifts of a pass do. */
export function numbered(buttons: readonly OpenButton[]): OpenButton[] {
  const counts = new Map<string, number>();
  return buttons.map((button) => {
    const count = counts.get(button.path) ?? 0;
    counts.set(button.path, count + 1);
    return count ? { ...button, path: `${button.path} ${count}` } : button;
  });
}

/** The window that a node belongs to, by its path. */
export const windowOf = (path: string): string => path.split('/')[3] ?? '';
