import { findWrongState, HOME, inTopWindow, isPageChanging, placeName } from './currentPlace';
import { CLOSE_BUTTON, EXIT_BUTTONS, FORBIDDEN_BUTTON, numberDuplicates, POINTS_BESIDE_WINDOWS } from './ExploringBot';
import { type BotControls, isKnownWindow, type PlayingBot } from './PlayingBot';
import type { OpenButton } from './readScreen';

/** What leads on from a window. */
const CONTINUE_BUTTON = /^(go|begin|initiate|play|enter|start|join)/i;
/** Buttons that lead somewhere come first; of other rows of equal ones the first is enough. */
const PAGE_BUTTON = /\/(tab_bar|btn_content)\/|entrance|center_button|\/back/;
const NUMBERED = / \d+$/;
/** What everybody takes who wants to go home. */
const HOME_BUTTON = /\/(back|back_btn|item_room)$/;
/** Taps until somebody has come through all windows to a place. */
const MAX_TAPS = 40;
/** A cross is pressed again, since other windows lie behind. */
const MAX_CLOSE_TAPS = 4;
/** Seconds until he looks again. */
const OPEN_SECONDS = 0.9;

/** Of each place: where its buttons have led, and nothing for those that nobody has tried. */
export type KnownWays = Map<string, Map<string, string | undefined>>;

/** Tries every button of every place: on through the windows behind it, to wherever that leads. */
export class ButtonTour {
  readonly faults: string[] = [];
  private readonly readButtons: () => readonly OpenButton[];

  constructor(
    private readonly controls: Pick<BotControls, 'readScreen' | 'tap' | 'wait'>,
    readButtons: () => readonly OpenButton[],
    /** Knows what to do in the middle of a guide, or with a question. */
    private readonly bot: Pick<PlayingBot, 'act'>,
    readonly ways: KnownWays = new Map(),
  ) {
    this.readButtons = () => numberDuplicates(readButtons());
  }

  /** One trip; false when all that he can reach is tried. */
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

  /** From wherever he is, by the ways that he knows, or by looking for one. */
  async returnHome(): Promise<void> {
    let place = await this.reachPlace('the way home');
    for (let trips = 0; place && place !== HOME && trips < MAX_TAPS; trips++) {
      const way =
        this.findFirstStep(place, (other) => other === HOME) ??
        this.findUntried(place, HOME_BUTTON) ??
        this.findUntried(place, PAGE_BUTTON) ??
        this.findUntried(place);
      if (way) await this.follow(place, way);
      // Yesterday's ways may lead elsewhere today.
      else this.ways.delete(place);
      place = await this.reachPlace('the way home');
    }
    if (place && place !== HOME) this.faults.push(`Nothing leads home from ${place}`);
  }

  private async follow(place: string, path: string): Promise<void> {
    const button = this.readButtons().find((each) => each.path === path);
    // It comes and goes.
    if (!button) this.ways.get(place)?.delete(path);
    if (!button) return;
    await this.controls.tap(button);
    await this.controls.wait(OPEN_SECONDS);
    const reached = await this.reachPlace(`${path} of ${place}`);
    this.ways.get(place)?.set(path, reached ?? place);
  }

  /** Through all windows, on where they lead on; nothing when he does not get out of them. */
  private async reachPlace(from: string): Promise<string | undefined> {
    const pressed = new Map<string, number>();
    const entered = new Set<string>();
    for (let taps = 0; taps < MAX_TAPS; taps++) {
      let buttons = this.readButtons();
      const place = placeName(buttons);
      if (place) {
        await this.controls.wait(OPEN_SECONDS);
        buttons = this.readButtons();
        // Pages glide, and windows open by themselves.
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
      // Whoever has come back from there would go round and round.
      const on = inside.findLast(({ name, path }) => CONTINUE_BUTTON.test(name) && !entered.has(path));
      if (on) entered.add(on.path);
      const next =
        on ?? EXIT_BUTTONS.flatMap((way) => inside.findLast(({ name }) => way.test(name)) ?? [])[0] ?? inside[0];
      // Some want more than one tap, or one beside them.
      if (next) pressed.set(next.path, (pressed.get(next.path) ?? 0) + 1);
      else pressed.clear();
      await this.controls.tap(next ?? POINTS_BESIDE_WINDOWS[taps % POINTS_BESIDE_WINDOWS.length] ?? { x: 0, y: 0 });
      await this.controls.wait(OPEN_SECONDS);
    }
    this.faults.push(`No way out after ${from}: ${this.readButtons().map(({ path }) => path)}`);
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

  /** The first step of the shortest way to such a place. */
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
