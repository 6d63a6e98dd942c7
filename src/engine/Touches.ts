import { Emitter } from './Emitter';
import { lifecycle } from './lifecycle';
import { distance, type Point } from './math';
import type { Node } from './Node';

/** Touch events of nodes. A finger that has left the node it began on when it lifts ends with `Cancel` there. */
export const TouchEvent = {
  Start: 'touch-start',
  Move: 'touch-move',
  End: 'touch-end',
  Cancel: 'touch-cancel',
} as const;
export type TouchEventType = (typeof TouchEvent)[keyof typeof TouchEvent];

/** What the host tells of one finger: its place in design units, and on the device's screen. */
export interface Finger {
  readonly id: number;
  readonly location: Point;
  readonly screen: Point;
}

/** Screen pixels that a finger may tremble. */
const MAX_STILL_TRAVEL = 10;

/** One finger from its landing to its end, as the listeners see it at one moment. */
export class Touch {
  /** The node now being asked. */
  currentTarget: Node | undefined;
  /** The topmost node that takes the touch. */
  target: Node | undefined;
  /** Set by a listener: nodes beneath hear this event too. */
  isLetThrough = false;
  /** Set by a listener: ancestors and nodes beneath do not hear this event. */
  stopped = false;
  /** The finger has left by itself: a `Cancel` tells then that it left beside the node. */
  lifted = false;

  constructor(
    readonly id: number,
    public location: Point,
    /** In pixels of the device's screen; gestures are measured here. */
    public screen: Point,
    readonly startLocation = location,
    readonly startScreen = screen,
    public previousLocation = location,
  ) {}

  get delta(): Point {
    return { x: this.location.x - this.previousLocation.x, y: this.location.y - this.previousLocation.y };
  }

  /** How far the finger is from where it landed, in screen pixels. */
  get travel(): number {
    return distance(this.screen, this.startScreen);
  }

  /** It has trembled at most. */
  get isStill(): boolean {
    return this.travel < MAX_STILL_TRAVEL;
  }

  stopPropagation(): void {
    this.stopped = true;
  }
}

interface Track {
  readonly touch: Touch;
  /** All nodes under the finger when it landed, topmost first. */
  readonly hits: readonly Node[];
  /** Those that heard the start; only they hear the rest. */
  readonly startedNodes: Set<Node>;
  /** Those around them that listen in the capture phase: they hear everything first, until another takes over. */
  readonly capturingNodes: Set<Node>;
  owner: Node | undefined;
}

/** A node may refuse touches where it is clipped away; clipping masks implement this. */
export interface TouchFilter {
  acceptsTouchAt(world: Point): boolean;
}

/** A component that makes its node a button says so: there the room around other buttons ends. */
export interface ButtonLike {
  readonly isPressable: boolean;
}

/** A component that hears touches and keeps none of them says so: a finger there means what lies beneath. */
export interface TouchObserver {
  readonly isTransparentForTouches: boolean;
}

const touchEventTypes = Object.values(TouchEvent);
const hasTouchListener = (node: Node): boolean => touchEventTypes.some((type) => node.has(type));

/**
 * Brings touches to nodes. The nodes under a finger are asked from the top: each hears the event, then its
 * ancestors, and there it ends, unless a listener lets it pass to what lies beneath.
 */
export class Touches {
  /** `Start`, `Move`, `End`, `Cancel` of every finger, whatever lies under it; before any node hears them. */
  readonly screen = new Emitter();
  multiTouch = true;
  root: Node | undefined;
  private readonly tracks = new Map<number, Track>();

  /** A finger is on the screen. */
  get isTouched(): boolean {
    return this.tracks.size > 0;
  }

  /** What a finger would meet there, topmost first. */
  under(location: Point): Node[] {
    const hits: Node[] = [];
    if (this.root) collectNodesAt(this.root, location, hits);
    return hits;
  }

  /** The first of them that keeps it. */
  meantAt(location: Point): Node | undefined {
    return this.under(location).find(
      (node) => !node.components.some((each) => (each as Partial<TouchObserver>).isTransparentForTouches),
    );
  }

  /** The first of them: quicker where the whole pile is of no interest. */
  top(location: Point): Node | undefined {
    const hits: Node[] = [];
    if (this.root) collectNodesAt(this.root, location, hits, true);
    return hits[0];
  }

  start(finger: Finger): void {
    if (this.tracks.has(finger.id)) this.cancel(finger.id);
    if (!this.multiTouch && this.tracks.size > 0) return;
    const touch = new Touch(finger.id, finger.location, finger.screen);
    const hits = this.under(touch.location);
    const track: Track = { touch, hits, startedNodes: new Set(), capturingNodes: new Set(), owner: undefined };
    this.tracks.set(finger.id, track);
    touch.target = hits[0];
    this.send(TouchEvent.Start, track);
  }

  move(finger: Finger): void {
    const track = this.updateFinger(finger);
    if (track) this.send(TouchEvent.Move, track);
  }

  end(finger: Finger): void {
    const track = this.updateFinger(finger);
    if (!track) return;
    this.tracks.delete(finger.id);
    track.touch.lifted = true;
    this.send(TouchEvent.End, track);
  }

  cancel(id: number): void {
    const track = this.tracks.get(id);
    if (!track) return;
    this.tracks.delete(id);
    this.send(TouchEvent.Cancel, track);
    // A listener that hears of its landing or a move may have cancelled it: nobody else hears of that then.
    track.owner = undefined;
    track.touch.stopped = true;
  }

  /** Something has come between the fingers and what they hold: nothing is pressed or dropped. */
  cancelAll(): void {
    for (const id of [...this.tracks.keys()]) this.cancel(id);
  }

  /** One node takes the touch over: all others that heard it get `Cancel`, and only it hears the rest. */
  takeOver(touch: Touch, node: Node): void {
    const track = this.tracks.get(touch.id);
    if (!track || track.owner === node) return;
    track.owner = node;
    for (const each of [...track.startedNodes]) {
      if (each !== node && each.isValid) this.emitOn(each, TouchEvent.Cancel, touch);
    }
    for (const each of track.capturingNodes) {
      if (each !== node && each.isValid) lifecycle.guard(() => each.runCapture(TouchEvent.Cancel, touch));
    }
    track.capturingNodes.clear();
    track.startedNodes.clear();
    track.startedNodes.add(node);
  }

  reset(): void {
    this.tracks.clear();
    this.screen.offAll();
    this.multiTouch = true;
  }

  private updateFinger(finger: Finger): Track | undefined {
    const track = this.tracks.get(finger.id);
    if (!track) return undefined;
    track.touch.previousLocation = track.touch.location;
    track.touch.location = finger.location;
    track.touch.screen = finger.screen;
    return track;
  }

  private send(type: TouchEventType, track: Track): void {
    const { touch } = track;
    touch.stopped = false;
    lifecycle.guard(() => this.screen.emit(type, touch));
    if (touch.stopped) return;
    const starts = type === TouchEvent.Start;
    const visited = new Set<Node>();
    if (!starts) {
      this.capture(type, track, [...track.capturingNodes]);
      if (touch.stopped) return;
    }
    for (const hit of track.owner ? [track.owner] : track.hits) {
      if (visited.has(hit) || !hit.isValid) continue;
      if (!starts && !track.startedNodes.has(hit)) continue;
      touch.isLetThrough = false;
      touch.stopped = false;
      const chain = ancestry(hit);
      if (starts) this.capture(type, track, chain.slice(1).reverse());
      for (const node of chain) {
        if (touch.stopped || track.owner) break;
        if (visited.has(node) || !hasTouchListener(node)) continue;
        if (!starts && !track.startedNodes.has(node)) continue;
        visited.add(node);
        if (starts) track.startedNodes.add(node);
        this.emitOn(node, finalEventType(node, type, touch), touch);
      }
      if (track.owner?.isValid && !visited.has(track.owner)) {
        visited.add(track.owner);
        this.emitOn(track.owner, type, touch);
      }
      if (touch.stopped || !touch.isLetThrough) return;
    }
  }

  private capture(type: TouchEventType, track: Track, nodes: readonly Node[]): void {
    for (const node of nodes) {
      if (track.owner || track.touch.stopped) return;
      if (!node.isValid || !node.has(type) || (type === TouchEvent.Start && track.capturingNodes.has(node))) continue;
      track.capturingNodes.add(node);
      lifecycle.guard(() => node.runCapture(type, track.touch));
    }
  }

  private emitOn(node: Node, type: TouchEventType, touch: Touch): void {
    touch.currentTarget = node;
    lifecycle.guard(() => node.emit(type, touch));
  }
}

/** A finger that rests presses what it landed on, also when that has slid away beneath it. */
const finalEventType = (node: Node, type: TouchEventType, touch: Touch): TouchEventType =>
  type === TouchEvent.End && !touch.isStill && !node.isTouchedAt(touch.location) ? TouchEvent.Cancel : type;

function ancestry(node: Node): Node[] {
  const chain: Node[] = [];
  for (let each: Node | undefined = node; each; each = each.parent) chain.push(each);
  return chain;
}

/** The nodes with touch listeners under a point, topmost first; true when only the `first` was wanted and is known. */
function collectNodesAt(node: Node, world: Point, hits: Node[], first = false): boolean {
  if (!node.active || node.inputPaused) return false;
  for (const component of node.components) {
    const filter = component as Partial<TouchFilter>;
    if (component.enabled && filter.acceptsTouchAt && !filter.acceptsTouchAt(world)) return false;
  }
  const children = node.childrenInDrawOrder;
  for (let index = children.length - 1; index >= 0; index--) {
    const child = children[index];
    if (child && collectNodesAt(child, world, hits, first)) return true;
  }
  if (!hasTouchListener(node) || !node.isTouchedAt(world)) return false;
  const isOn = node.containsWorldPoint(world);
  hits.splice(isOn && isButton(node) ? indexBelowButtons(node, world, hits) : hits.length, 0, node);
  return first && isOn;
}

const isButton = ({ components }: Node): boolean =>
  components.some((each) => each.enabled && (each as Partial<ButtonLike>).isPressable);

/**
 * The room around a button is for fingers that miss it: who touches another one means that, though it lies beneath. What
 * the first one stands on is its ground, and no other one.
 */
function indexBelowButtons(node: Node, world: Point, hits: readonly Node[]): number {
  return (
    hits.findLastIndex(
      (above) => above.containsWorldPoint(world) || node.containsWorldPoint(above.worldBounds.center),
    ) + 1
  );
}

export const touches = new Touches();
