import { findWrongState, HOME, inTopWindow, isPageChanging, placeName } from './currentPlace';
import { CLOSE_BUTTON, EXIT_BUTTONS, FORBIDDEN_BUTTON, numberDuplicates, POINTS_BESIDE_WINDOWS } from './ExploringBot';
import { type BotControls, isKnownWindow, type PlayingBot } from './PlayingBot';
import type { OpenButton } from './readScreen';

/** Names of buttons that usually lead from a window to another page. */
const CONTINUE_BUTTON = /^(go|begin|initiate|play|enter|start|join)/i;
/**
 * Paths of buttons that usually lead to other pages. The tour tries these buttons first, even if several have the same
 * path. Of all other buttons with the same path, it tries only one.
 */
const PAGE_BUTTON = /\/(tab_bar|btn_content)\/|entrance|center_button|\/back/;
const NUMBERED = / \d+$/;
/** Buttons that usually lead back to the room. */
const HOME_BUTTON = /\/(back|back_btn|item_room)$/;
/** Maximum number of steps to leave all windows, and to return to the room. */
const MAX_TAPS = 40;
/** Number of taps on a close button after which other buttons are tried. */
const MAX_CLOSE_TAPS = 4;
/** Seconds until a window or a page is open. */
const OPEN_SECONDS = 0.9;

/**
 * The buttons of each place, such as the room or the board. The inner map has the path of each button, and the place to
 * which it leads: undefined if the button was not tried yet.
 */
export type KnownWays = Map<string, Map<string, string | undefined>>;

/** Taps the buttons of the pages that it reaches. Adds a fault if it can't leave a window or return to the room. */
export class ButtonTour {
  readonly faults: string[] = [];
  private readonly readButtons: () => readonly OpenButton[];

  constructor(
    private readonly controls: Pick<BotControls, 'readScreen' | 'tap' | 'wait'>,
    readButtons: () => readonly OpenButton[],
    /** Plays tutorials, and taps the right button in known windows. */
    private readonly bot: Pick<PlayingBot, 'act'>,
    readonly ways: KnownWays = new Map(),
  ) {
    this.readButtons = () => numberDuplicates(readButtons());
  }

  /**
   * Taps a button that was not tried yet, or a button on the way there. Returns false if no such button can be reached.
   */
  async tryNextButton(): Promise<boolean> {
    const place = await this.reachPlace('the beginning');
    if (!place) return false;
    const next = (kind?: RegExp) =>
      this.findUntried(place, kind) ??
      this.findFirstStep(place, (other) => this.findUntried(other, kind) !== undefined);
    const way = next(PAGE_BUTTON) ?? next();
    if (!way) return false;
    await this.follow(place, way);
    return true;
  }

  /** Goes back to the room, with known buttons if possible. */
  async returnHome(): Promise<void> {
    let place = await this.reachPlace('the way home');
    for (let trips = 0; place && place !== HOME && trips < MAX_TAPS; trips++) {
      const way =
        this.findFirstStep(place, (other) => other === HOME) ??
        this.findUntried(place, HOME_BUTTON) ??
        this.findUntried(place, PAGE_BUTTON) ??
        this.findUntried(place);
      if (way) await this.follow(place, way);
      // The known buttons don't lead to the room any more, so the place is explored again.
      else this.ways.delete(place);
      place = await this.reachPlace('the way home');
    }
    if (place && place !== HOME) this.faults.push(`No way back to the room from ${place}`);
  }

  private async follow(place: string, path: string): Promise<void> {
    const button = this.readButtons().find((each) => each.path === path);
    // Forgets a button that is not visible now. It is added again when it is visible.
    if (!button) this.ways.get(place)?.delete(path);
    if (!button) return;
    await this.controls.tap(button);
    await this.controls.wait(OPEN_SECONDS);
    const reached = await this.reachPlace(`${path} of ${place}`);
    this.ways.get(place)?.set(path, reached ?? place);
  }

  /** Leaves all open windows. Returns the name of the page that is reached, or undefined if a window can't be left. */
  private async reachPlace(from: string): Promise<string | undefined> {
    const pressed = new Map<string, number>();
    const entered = new Set<string>();
    for (let taps = 0; taps < MAX_TAPS; taps++) {
      let buttons = this.readButtons();
      const place = placeName(buttons);
      if (place) {
        await this.controls.wait(OPEN_SECONDS);
        buttons = this.readButtons();
        // The page may still be moving, or a window may have opened by itself.
        if (placeName(buttons) !== place) continue;
        this.faults.push(...findWrongState(buttons).map((fault) => `After ${from}: ${fault}`));
        this.rememberButtons(place, buttons);
        return place;
      }
      const top = inTopWindow(buttons);
      if ((await this.controls.readScreen()).guide || top.some(({ path }) => isKnownWindow(path))) {
        await this.bot.act();
        continue;
      }
      if (isPageChanging(buttons)) {
        await this.controls.wait(OPEN_SECONDS);
        continue;
      }
      const inside = top.filter(
        (each) => (pressed.get(each.path) ?? 0) < (CLOSE_BUTTON.test(each.name) ? MAX_CLOSE_TAPS : 1),
      );
      // Prefers a button that leads to another page, but each one only once. Otherwise the bot could go in circles.
      const on = inside.findLast(({ name, path }) => CONTINUE_BUTTON.test(name) && !entered.has(path));
      if (on) entered.add(on.path);
      const next =
        on ?? EXIT_BUTTONS.flatMap((way) => inside.findLast(({ name }) => way.test(name)) ?? [])[0] ?? inside[0];
      // If all buttons were tapped and the window is still open, the bot taps beside it, and then tries the buttons
      // again. Some windows need several taps, or a tap beside them.
      if (next) pressed.set(next.path, (pressed.get(next.path) ?? 0) + 1);
      else pressed.clear();
      await this.controls.tap(next ?? POINTS_BESIDE_WINDOWS[taps % POINTS_BESIDE_WINDOWS.length] ?? { x: 0, y: 0 });
      await this.controls.wait(OPEN_SECONDS);
    }
    this.faults.push(`No way out of the windows after ${from}: ${this.readButtons().map(({ path }) => path)}`);
    return undefined;
  }

  private rememberButtons(place: string, buttons: readonly OpenButton[]): void {
    const known = this.ways.get(place) ?? new Map<string, string | undefined>();
    for (const { path, name } of buttons) {
      const isNew = !known.has(path) && !FORBIDDEN_BUTTON.test(name);
      if (isNew && (PAGE_BUTTON.test(path) || !NUMBERED.test(path))) known.set(path, undefined);
    }
    this.ways.set(place, known);
  }

  private findUntried(place: string, kind = /./): string | undefined {
    return [...(this.ways.get(place) ?? [])].find(([path, reached]) => reached === undefined && kind.test(path))?.[0];
  }

  /** Returns the first button on the shortest way to a place for which `isWanted` returns true. */
  private findFirstStep(start: string, isWanted: (place: string) => boolean): string | undefined {
    const steps = new Map([[start, '']]);
    for (const [place, first] of steps) {
      for (const [path, reached] of this.ways.get(place) ?? []) {
        if (reached === undefined || steps.has(reached)) continue;
        steps.set(reached, first || path);
        if (isWanted(reached)) return first || path;
      }
    }
    return undefined;
  }
}
