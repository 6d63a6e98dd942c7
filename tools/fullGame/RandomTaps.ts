import { BoardController } from '#board/registry/BoardController';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { type Point, ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { randomElement, range } from '#framework/lists';
import { ResourceType } from '#framework/ResourceDefine';
import { Mask } from '#framework/views/Mask';
import { NEVER, windowOf } from './ExploringBot';
import type { Session } from './HeadlessGame';
import { buttonOf } from './InventoryCheck';

/** Design units from one place to the next. */
const STEP = 68;
const GRID: readonly Point[] = range(0, 11).flatMap((column) =>
  range(0, 20).map((row) => ({ x: 35 + column * STEP, y: 20 + row * STEP })),
);
const { Diamond, Star, Coin, CupStar, Lover_star, Exp } = ResourceType;
/** What things are bought with; other purses are spent by the moves of a game, which show no price. */
const MONEY: readonly ResourceType[] = [Diamond, Star, Coin, CupStar, Lover_star];
/** Experience turns into levels. */
const PURSES = Object.values(ResourceType).filter((type) => typeof type === 'number' && type !== Exp) as ResourceType[];
/** Of the half second that a price has to stand, a window that fades over it may take some. */
const READ = 0.3;
/** He looks at a place so many taps before his finger gets there: for longer than it takes to read. */
const AHEAD = 4;
/** Of so many places he takes the one where he has tapped least. */
const CHOICE = 4;
/** Of his touches, so many go where he has once seen a price, come three times, or pull. */
const [DEAR, REPEATS, PULLS] = [0.4, 0.4, 0.1];
/** Seconds until a thing that was bought can be seen. */
const SHOWN = 3;
/** They lie over everything, and let fingers through: the words of a guide, and what a finger leaves behind. */
const SEE_THROUGH = ['tutorial_view', 'screen_touch_view'];
/** What is counted there is not what was bought. */
const COUNTERS = 'status_bar_view';
const CLOCK = /\d:\d\d/;
const PRICE = /^\d+$/;

interface Aim {
  readonly place: Point;
  /** What can be seen there, since when, and what was there before. */
  thing: string;
  since: number;
  before: string;
}

interface Glimpse {
  readonly words: readonly (readonly [window: string, text: string])[];
  readonly pictures: readonly string[];
}

/** Touches any place of the screen, and goes on in its rhythm whatever opens meanwhile. */
export class StrayFinger {
  readonly faults = new Set<string>();
  payments = 0;
  private readonly taps = new Map<string, number>();
  /** Where prices stand at times. */
  private readonly dear = new Set<Point>();

  constructor(private readonly session: Session) {}

  /** Touches every place without pressing anything: only what lies on top may feel it. */
  feel(where: string): void {
    for (const place of GRID) {
      const button = buttonOf(engine.touches.top(place) ?? engine.root);
      if (button?.getComponentsInChildren(Label).some(({ text }) => PRICE.test(text))) this.dear.add(place);
      const finger = this.session.press(place);
      this.checkHearing(where, finger);
      engine.touches.cancel(finger);
    }
  }

  /** `on`: only where such things lie at the beginning. */
  async drum(where: string, taps: number, on = ''): Promise<void> {
    const places = GRID.filter((place) => thingAt(place).includes(on));
    const aims = Array.from({ length: AHEAD }, () => this.aim(places));
    await this.wait(AHEAD + 1, aims);
    for (let done = 0; done < taps; ) {
      const [aim, next] = aims;
      if (!aim || !next) return;
      const times = Math.random() < REPEATS ? 3 : 1;
      if (Math.random() < PULLS) await this.session.drag(aim.place, next.place);
      else for (let tap = 0; tap < times; tap++) await this.tap(where, aim, aims);
      done += times;
      aims.shift();
      aims.push(this.aim(places));
    }
  }

  private async tap(where: string, aim: Aim, aims: readonly Aim[]): Promise<void> {
    const { session } = this;
    watch(aim);
    const met = { ...aim, seen: engine.time - aim.since };
    if (NEVER.test(met.thing)) return;
    this.taps.set(met.thing, (this.taps.get(met.thing) ?? 0) + 1);
    const [before, sight] = [this.purses, glimpse()];
    const finger = session.press(aim.place);
    this.checkHearing(where, finger);
    await this.wait(1, aims);
    session.lift(finger, aim.place);
    await this.wait(1 + Math.floor(Math.random() * 3), aims);
    const after = this.purses;
    for (const [i, type] of PURSES.entries()) {
      const price = (before[i] ?? 0) - (after[i] ?? 0);
      if (price <= 0) continue;
      this.payments++;
      const faults = [
        MONEY.includes(type) && unseen(price, met, sight),
        !(await this.hasChanged(sight)) && 'for nothing',
      ];
      for (const fault of faults) {
        if (fault) this.faults.add(`${where}: ${price} of ${ResourceType[type]} paid to ${met.thing}, ${fault}`);
      }
    }
  }

  private async hasChanged(before: Glimpse): Promise<boolean> {
    for (let waited = 0; waited < SHOWN; waited += 0.5) {
      if (JSON.stringify(glimpse()) !== JSON.stringify(before)) return true;
      await this.session.wait(0.5);
    }
    return false;
  }

  private checkHearing(where: string, finger: number): void {
    const tracks: ReadonlyMap<number, { readonly hits: readonly Node[]; readonly heard: ReadonlySet<Node> }> =
      Reflect.get(engine.touches, 'tracks');
    const { hits = [], heard = [] } = tracks.get(finger) ?? {};
    const isSolid = (node: Node) => !SEE_THROUGH.includes(windowOf(node.path));
    // A hint may go with the touch that it has waited for.
    const top = hits.find((node) => engine.root.isAncestorOf(node) && isSolid(node));
    for (const node of heard) {
      if (!top || !isSolid(node) || rootOf(node) === rootOf(top)) continue;
      this.faults.add(`${where}: ${node.path} hears a finger through ${windowOf(top.path)}`);
    }
  }

  private aim(places: readonly Point[]): Aim {
    const dear = Math.random() < DEAR ? places.filter((place) => this.dear.has(place)) : [];
    const aims = Array.from({ length: CHOICE }, () => {
      const place = randomElement(dear) ?? randomElement(places) ?? ZERO;
      return { place, thing: thingAt(place), since: engine.time, before: '' };
    });
    const times = ({ thing }: Aim) => this.taps.get(thing) ?? 0;
    return aims.reduce((least, each) => (times(each) < times(least) ? each : least));
  }

  private get purses(): readonly number[] {
    return PURSES.map((type) => this.session.save.resData.getResourceByType(type));
  }

  private async wait(frames: number, aims: readonly Aim[]): Promise<void> {
    for (let frame = 0; frame < frames; frame++) {
      await this.session.wait(0.1);
      aims.forEach(watch);
    }
  }
}

/** What is wrong with a price; nothing when it stood there for long enough. */
function unseen(price: number, { thing, before, seen }: Aim & { readonly seen: number }, { words }: Glimpse) {
  const isShown = words.some(([window, text]) => window === windowOf(thing) && numbersIn(text).includes(price));
  if (!isShown) return 'without a price';
  return seen < READ && `${seen.toFixed(1)} s after ${before} lay there`;
}

function watch(aim: Aim): void {
  const thing = thingAt(aim.place);
  if (thing !== aim.thing) Object.assign(aim, { thing, since: engine.time, before: aim.thing });
}

/** What can be seen there; a mask that only keeps fingers off cannot. */
function thingAt(place: Point): string {
  const isUnseen = (node: Node | undefined) => node && rootOf(node).getComponent(Mask)?.isDimming === false;
  const first = engine.touches.top(place);
  const top = isUnseen(first) ? engine.touches.under(place).find((node) => !isUnseen(node)) : first;
  if (!top) return '';
  const board = BoardController.getCurBoard();
  if (!board?.isActive() || !board.boundNode.isAncestorOf(top)) return (buttonOf(top) ?? top).path;
  return `${top.path} ${board.gameBoard.touchTest(board.convertWorldPositionToLocal(place))?.item?.itemId}`;
}

/** The window, page or mask to which a node belongs. */
function rootOf(node: Node): Node {
  let root = node;
  while (root.parent?.parent?.parent?.parent) root = root.parent;
  return root;
}

function glimpse(): Glimpse {
  const words: [string, string][] = [];
  const pictures: string[] = [];
  engine.root.walk((node) => {
    if (!node.activeInHierarchy || node.name === COUNTERS) return false;
    const text = node.getComponent(Label)?.text;
    if (text && !CLOCK.test(text)) words.push([rootOf(node).name, text]);
    const picture = node.getComponent(Sprite)?.spriteFrame?.name;
    if (picture) pictures.push(picture);
    return true;
  });
  return { words, pictures };
}

const numbersIn = (text: string): number[] => (text.match(/\d+/g) ?? []).map(Number);
