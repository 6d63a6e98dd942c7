import { HOME, inTopWindow, isOnTheWay, misplaced, placeName } from './currentPlace';
import { BESIDE, LEAVES, NEVER, numbered, WAYS_OUT } from './ExploringBot';
import { type Evening, type Hands, isAnswered } from './PlayingBot';
import type { OpenButton } from './readScreen';

/** What leads on from a window. */
const ON = /^(go|begin|initiate|play|enter|start|join)/i;
/** Buttons that lead somewhere come first; of other rows of equal ones the first is enough. */
const DOOR = /\/(tab_bar|btn_content)\/|entrance|center_button|\/back/;
const REPEATED = / \d+$/;
/** What everybody takes who wants to go home. */
const HOMEWARD = /\/(back|back_btn|item_room)$/;
/** Taps until somebody has come through all windows to a place. */
const PATIENCE = 40;
/** A cross is pressed again, since other windows lie behind. */
const CROSSES = 4;
/** Seconds until he looks again. */
const GLANCE = 0.9;

/** Of each place: where its buttons have led, and nothing for those that nobody has tried. */
export type Ways = Map<string, Map<string, string | undefined>>;

/** Tries every button of every place: on through the windows behind it, to wherever that leads. */
export class Tour {
  readonly faults: string[] = [];
  private readonly see: () => readonly OpenButton[];

  constructor(
    private readonly hands: Pick<Hands, 'look' | 'tap' | 'wait'>,
    see: () => readonly OpenButton[],
    /** Knows what to do in the middle of a guide, or with a question. */
    private readonly player: Pick<Evening, 'act'>,
    readonly ways: Ways = new Map(),
  ) {
    this.see = () => numbered(see());
  }

  /** One trip; false when all that he can reach is tried. */
  async go(): Promise<boolean> {
    const place = await this.arrive('the beginning');
    if (!place) return false;
    const next = (kind?: RegExp) =>
      this.untried(place, kind) ?? this.wayFrom(place, (other) => this.untried(other, kind) !== undefined);
    const way = next(DOOR) ?? next();
    if (!way) return false;
    await this.follow(place, way);
    return true;
  }

  /** From wherever he is, by the ways that he knows, or by looking for one. */
  async comeHome(): Promise<void> {
    let place = await this.arrive('the way home');
    for (let trips = 0; place && place !== HOME && trips < PATIENCE; trips++) {
      const way =
        this.wayFrom(place, (other) => other === HOME) ??
        this.untried(place, HOMEWARD) ??
        this.untried(place, DOOR) ??
        this.untried(place);
      if (way) await this.follow(place, way);
      // Yesterday's ways may lead elsewhere today.
      else this.ways.delete(place);
      place = await this.arrive('the way home');
    }
    if (place && place !== HOME) this.faults.push(`Nothing leads home from ${place}`);
  }

  private async follow(place: string, path: string): Promise<void> {
    const button = this.see().find((each) => each.path === path);
    // It comes and goes.
    if (!button) this.ways.get(place)?.delete(path);
    if (!button) return;
    await this.hands.tap(button);
    await this.hands.wait(GLANCE);
    const reached = await this.arrive(`${path} of ${place}`);
    this.ways.get(place)?.set(path, reached ?? place);
  }

  /** Through all windows, on where they lead on; nothing when he does not get out of them. */
  private async arrive(from: string): Promise<string | undefined> {
    const pressed = new Map<string, number>();
    const entered = new Set<string>();
    for (let taps = 0; taps < PATIENCE; taps++) {
      let buttons = this.see();
      const place = placeName(buttons);
      if (place) {
        await this.hands.wait(GLANCE);
        buttons = this.see();
        // Pages glide, and windows open by themselves.
        if (placeName(buttons) !== place) continue;
        this.faults.push(...misplaced(buttons).map((fault) => `After ${from}: ${fault}`));
        this.learn(place, buttons);
        return place;
      }
      const top = inTopWindow(buttons);
      if ((await this.hands.look()).guide || top.some(({ path }) => isAnswered(path))) {
        await this.player.act();
        continue;
      }
      if (isOnTheWay(buttons)) {
        await this.hands.wait(GLANCE);
        continue;
      }
      const inside = top.filter((each) => (pressed.get(each.path) ?? 0) < (LEAVES.test(each.name) ? CROSSES : 1));
      // Whoever has come back from there would go round and round.
      const on = inside.findLast(({ name, path }) => ON.test(name) && !entered.has(path));
      if (on) entered.add(on.path);
      const next = on ?? WAYS_OUT.flatMap((way) => inside.findLast(({ name }) => way.test(name)) ?? [])[0] ?? inside[0];
      // Some want more than one tap, or one beside them.
      if (next) pressed.set(next.path, (pressed.get(next.path) ?? 0) + 1);
      else pressed.clear();
      await this.hands.tap(next ?? BESIDE[taps % BESIDE.length] ?? { x: 0, y: 0 });
      await this.hands.wait(GLANCE);
    }
    this.faults.push(`No way out after ${from}: ${this.see().map(({ path }) => path)}`);
    return undefined;
  }

  private learn(place: string, buttons: readonly OpenButton[]): void {
    const known = this.ways.get(place) ?? new Map<string, string | undefined>();
    for (const { path, name } of buttons) {
      const isNew = !known.has(path) && !NEVER.test(name);
      if (isNew && (DOOR.test(path) || !REPEATED.test(path))) known.set(path, undefined);
    }
    this.ways.set(place, known);
  }

  private untried(place: string, kind = /./): string | undefined {
    return [...(this.ways.get(place) ?? [])].find(([path, reached]) => reached === undefined && kind.test(path))?.[0];
  }

  /** The first step of the shortest way to such a place. */
  private wayFrom(start: string, isWanted: (place: string) => boolean): string | undefined {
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
