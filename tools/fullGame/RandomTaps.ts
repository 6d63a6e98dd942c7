import { BoardController } from '#board/registry/BoardController';
import { Label } from '#engine/components/Label';
import { ScrollView } from '#engine/components/ScrollView';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { lerp, type Point, ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { randomElement, range } from '#framework/utils/lists';
import { Mask } from '#framework/views/Mask';
import { FORBIDDEN_BUTTON, windowOf } from './ExploringBot';
import type { HeadlessGame } from './HeadlessGame';
import { buttonOf } from './InventoryCheck';

/** Distance in design units between neighbouring points in `SCREEN_POINTS`. */
const GRID_STEP = 68;
const SCREEN_POINTS: readonly Point[] = range(0, 11).flatMap((column) =>
  range(0, 20).map((row) => ({ x: 35 + column * GRID_STEP, y: 20 + row * GRID_STEP })),
);
const { Diamond, Star, Coin, CupStar, Lover_star, Exp } = ResourceType;
/** Currencies whose payments need a visible price. Other resources, such as energy, are spent without one. */
const PRICED_CURRENCIES: readonly ResourceType[] = [Diamond, Star, Coin, CupStar, Lover_star];
/** All resources except experience, which also becomes less when the player reaches a new level. */
const CURRENCIES = Object.values(ResourceType).filter(
  (type) => typeof type === 'number' && type !== Exp,
) as ResourceType[];
/**
 * A payment is a fault if its price was visible for a shorter time than this, unless the player has scrolled. Usually,
 * the game ignores taps on a new price for half a second, but a closing window may cover the price at first.
 * A frame takes 0.1 s. This value is between two frames, because engine times have rounding errors.
 */
const MIN_VISIBLE_SECONDS = 0.25;
/**
 * Number of taps that are planned in advance. Until a tap happens, its point is watched, to know how long a price has
 * been visible.
 */
const PLANNED_TAPS = 4;
/** Number of random points of which the least tapped one is chosen. */
const CANDIDATES = 4;
/**
 * Probabilities: to choose only among points where a price was seen, to tap a point three times, and to drag instead of
 * tapping.
 */
const [PRICE_SHARE, REPEAT_SHARE, DRAG_SHARE] = [0.4, 0.4, 0.1];
/** Positions of the finger during a drag, as shares of the way. */
const DRAG_STEPS = [0.2, 0.6, 1];
/** Time in which a purchase must change the screen. */
const CHANGE_TIMEOUT_SECONDS = 3;
/** Views that cover the whole screen, but can let touches through to the views below. */
const TRANSPARENT_VIEWS = ['tutorial_view', 'screen_touch_view'];
/** Name of the status bar. It is ignored, because its counters change with payments and don't show what was bought. */
const STATUS_BAR = 'status_bar_view';
const CLOCK_TEXT = /\d:\d\d/;
const PRICE_TEXT = /^\d+$/;

interface PlannedTap {
  readonly place: Point;
  /**
   * Path of the node at `place`. `since` is the engine time at which it was first seen there, and `before` is the
   * previous node.
   */
  target: string;
  since: number;
  before: string;
  /** The list at `place` that the player was scrolling in the last frame. */
  scrolledList?: ScrollView | undefined;
  /** True if `target` has moved to `place` because the player has scrolled. */
  isScrolledHere?: boolean;
}

interface VisibleContent {
  readonly texts: readonly (readonly [window: string, text: string])[];
  readonly pictures: readonly string[];
}

/**
 * Taps random points, whatever opens in the meantime. Each purchase must have a visible price, and must change the
 * screen.
 */
export class RandomTaps {
  readonly faults = new Set<string>();
  payments = 0;
  private readonly taps = new Map<string, number>();
  /** Points at which `checkTouchTargets` has found a price. */
  private readonly pricePoints = new Set<Point>();

  constructor(private readonly game: HeadlessGame) {}

  /** Starts and cancels a touch at each point in `SCREEN_POINTS`. Adds a fault if a covered view receives the touch. */
  checkTouchTargets(where: string): void {
    for (const place of SCREEN_POINTS) {
      const button = buttonOf(engine.touches.topNodeAt(place) ?? engine.root);
      if (button?.getComponentsInChildren(Label).some(({ text }) => PRICE_TEXT.test(text))) this.pricePoints.add(place);
      const finger = this.game.press(place);
      this.checkReceivers(where, finger);
      engine.touches.cancel(finger);
    }
  }

  /** Taps random points. `on` limits them to nodes with this text in their path. */
  async tapRandomly(where: string, taps: number, on = ''): Promise<void> {
    const places = SCREEN_POINTS.filter((place) => targetAt(place).includes(on));
    const plannedTaps = Array.from({ length: PLANNED_TAPS }, () => this.planTap(places));
    await this.wait(PLANNED_TAPS + 1, plannedTaps);
    for (let done = 0; done < taps; ) {
      const [planTap, next] = plannedTaps;
      if (!planTap || !next) return;
      const times = Math.random() < REPEAT_SHARE ? 3 : 1;
      if (Math.random() < DRAG_SHARE) await this.drag(planTap.place, next.place, plannedTaps);
      else for (let tap = 0; tap < times; tap++) await this.tap(where, planTap, plannedTaps);
      done += times;
      plannedTaps.shift();
      plannedTaps.push(this.planTap(places));
    }
  }

  private async drag(from: Point, to: Point, plannedTaps: readonly PlannedTap[]): Promise<void> {
    const finger = this.game.press(from);
    for (const share of DRAG_STEPS) {
      await this.wait(1, plannedTaps);
      this.game.move(finger, { x: lerp(from.x, to.x, share), y: lerp(from.y, to.y, share) });
    }
    await this.wait(1, plannedTaps);
    this.game.lift(finger, to);
  }

  private async tap(where: string, planTap: PlannedTap, plannedTaps: readonly PlannedTap[]): Promise<void> {
    const { game } = this;
    updateTarget(planTap);
    const met = { ...planTap, seen: engine.time - planTap.since };
    if (FORBIDDEN_BUTTON.test(met.target)) return;
    this.taps.set(met.target, (this.taps.get(met.target) ?? 0) + 1);
    const [before, sight] = [this.currencies, readVisibleContent()];
    const finger = game.press(planTap.place);
    this.checkReceivers(where, finger);
    await this.wait(1, plannedTaps);
    game.lift(finger, planTap.place);
    await this.wait(1 + Math.floor(Math.random() * 3), plannedTaps);
    const after = this.currencies;
    for (const [i, type] of CURRENCIES.entries()) {
      const price = (before[i] ?? 0) - (after[i] ?? 0);
      if (price <= 0) continue;
      this.payments++;
      const faults = [
        PRICED_CURRENCIES.includes(type) && findPriceFault(price, met, sight),
        !(await this.hasChanged(sight)) && 'but nothing on the screen has changed',
      ];
      for (const fault of faults) {
        if (fault) this.faults.add(`${where}: ${price} of ${ResourceType[type]} paid to ${met.target}, ${fault}`);
      }
    }
  }

  private async hasChanged(before: VisibleContent): Promise<boolean> {
    for (let waited = 0; waited < CHANGE_TIMEOUT_SECONDS; waited += 0.5) {
      if (JSON.stringify(readVisibleContent()) !== JSON.stringify(before)) return true;
      await this.game.wait(0.5);
    }
    return false;
  }

  private checkReceivers(where: string, finger: number): void {
    const tracks: ReadonlyMap<number, { readonly hits: readonly Node[]; readonly heard: ReadonlySet<Node> }> =
      Reflect.get(engine.touches, 'tracks');
    const { hits = [], heard = [] } = tracks.get(finger) ?? {};
    const isSolid = (node: Node) => !TRANSPARENT_VIEWS.includes(windowOf(node.path));
    // Ignores nodes that are no longer in the scene, because the touch may have closed a hint.
    const top = hits.find((node) => engine.root.isAncestorOf(node) && isSolid(node));
    for (const node of heard) {
      if (!top || !isSolid(node) || viewOf(node) === viewOf(top)) continue;
      this.faults.add(`${where}: ${node.path} receives a touch although ${windowOf(top.path)} covers it`);
    }
  }

  private planTap(places: readonly Point[]): PlannedTap {
    const pricePoints = Math.random() < PRICE_SHARE ? places.filter((place) => this.pricePoints.has(place)) : [];
    const plannedTaps = Array.from({ length: CANDIDATES }, () => {
      const place = randomElement(pricePoints) ?? randomElement(places) ?? ZERO;
      return { place, target: targetAt(place), since: engine.time, before: '' };
    });
    const times = ({ target }: PlannedTap) => this.taps.get(target) ?? 0;
    return plannedTaps.reduce((least, each) => (times(each) < times(least) ? each : least));
  }

  private get currencies(): readonly number[] {
    return CURRENCIES.map((type) => this.game.save.resData.getResourceByType(type));
  }

  private async wait(frames: number, plannedTaps: readonly PlannedTap[]): Promise<void> {
    for (let frame = 0; frame < frames; frame++) {
      await this.game.wait(0.1);
      plannedTaps.forEach(updateTarget);
    }
  }
}

/** Returns what is wrong with a payment, or false if its price was visible for long enough. */
function findPriceFault(
  price: number,
  { target, before, seen, isScrolledHere }: PlannedTap & { readonly seen: number },
  { texts }: VisibleContent,
) {
  const isShown = texts.some(([window, text]) => window === windowOf(target) && numbersIn(text).includes(price));
  if (!isShown) return 'but no price was visible';
  // The player may scroll to a price and tap it at once.
  if (isScrolledHere) return false;
  return seen < MIN_VISIBLE_SECONDS && `${seen.toFixed(1)} s after ${before} was at the same point`;
}

function updateTarget(planTap: PlannedTap): void {
  const node = visibleNodeAt(planTap.place);
  const scrolledList = scrolledListAround(node);
  const target = describeNode(node, planTap.place);
  if (target !== planTap.target) {
    // The list may have stopped in this frame.
    const isScrolledHere = Boolean(scrolledList ?? (node && planTap.scrolledList?.node.isAncestorOf(node)));
    Object.assign(planTap, { target, since: engine.time, before: planTap.target, isScrolledHere });
  }
  planTap.scrolledList = scrolledList;
}

/** Returns the list around this node that moves because the player scrolls it. */
function scrolledListAround(node: Node | undefined): ScrollView | undefined {
  for (let each = node; each; each = each.parent) {
    const list = each.getComponent(ScrollView);
    if (list?.isScrolledByHand) return list;
  }
  return undefined;
}

/** Returns the top node at this point. Invisible masks are ignored. */
function visibleNodeAt(place: Point): Node | undefined {
  const isUnseen = (node: Node | undefined) => node && viewOf(node).getComponent(Mask)?.isDimming === false;
  const first = engine.touches.topNodeAt(place);
  return isUnseen(first) ? engine.touches.nodesAt(place).find((node) => !isUnseen(node)) : first;
}

/** Returns a text that identifies what is visible at this point. */
const targetAt = (place: Point): string => describeNode(visibleNodeAt(place), place);

/** Returns a text that identifies `top`, the visible node at `place`. On the board, it contains the item's id. */
function describeNode(top: Node | undefined, place: Point): string {
  if (!top) return '';
  const board = BoardController.getCurBoard();
  if (!board?.isActive() || !board.boundNode.isAncestorOf(top)) return (buttonOf(top) ?? top).path;
  return `${top.path} ${board.gameBoard.touchTest(board.convertWorldPositionToLocal(place))?.item?.itemId}`;
}

/** Returns the window, page or mask to which a node belongs. */
function viewOf(node: Node): Node {
  let root = node;
  while (root.parent?.parent?.parent?.parent) root = root.parent;
  return root;
}

function readVisibleContent(): VisibleContent {
  const texts: [string, string][] = [];
  const pictures: string[] = [];
  engine.root.walk((node) => {
    if (!node.activeInHierarchy || node.name === STATUS_BAR) return false;
    const text = node.getComponent(Label)?.text;
    if (text && !CLOCK_TEXT.test(text)) texts.push([viewOf(node).name, text]);
    const picture = node.getComponent(Sprite)?.spriteFrame?.name;
    if (picture) pictures.push(picture);
    return true;
  });
  return { texts, pictures };
}

const numbersIn = (text: string): number[] => (text.match(/\d+/g) ?? []).map(Number);
