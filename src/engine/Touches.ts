import { Emitter } from './Emitter';
import { lifecycle } from './lifecycle';
import { distance, type Point } from './math';
import type { Node } from './Node';

/**
 * Events that a touch sends on nodes. If the finger is lifted outside the node, the node usually gets `Cancel` instead
 * of `End`.
 */
export const TouchEvent = {
  Start: 'touch-start',
  Move: 'touch-move',
  End: 'touch-end',
  Cancel: 'touch-cancel',
} as const;
export type TouchEventType = (typeof TouchEvent)[keyof typeof TouchEvent];

/**
 * A finger as the host reports it. `location` is in design units, with y upward. `screen` is in units of the window,
 * such as CSS pixels, with y downward.
 */
export interface Finger {
  readonly id: number;
  readonly location: Point;
  readonly screen: Point;
}

/** A finger that moves less than this distance counts as still. In units of the window, such as CSS pixels. */
const MAX_STILL_TRAVEL = 10;

/** One touch of a finger. Listeners get the same object for all events of the touch. */
export class Touch {
  /**
   * The node whose listeners are called now. Not updated for listeners of the capture phase and of `Touches.screen`.
   */
  currentTarget: Node | undefined;
  /** The touched node: the first one of `Touches.nodesAt()` at the start of the touch. */
  target: Node | undefined;
  /**
   * Set this to true in a listener to send the event to the nodes below, too. Otherwise only `target` and its ancestors
   * get the event.
   */
  isLetThrough = false;
  /**
   * True after `stopPropagation()`: no further node gets the current event. Only the `Cancel` events of `takeOver()`
   * are sent nevertheless.
   */
  stopped = false;
  /**
   * True if the player has lifted the finger. In a `Cancel` event, false means that the touch was cancelled by code or
   * by the device.
   */
  lifted = false;

  constructor(
    readonly id: number,
    public location: Point,
    /** Position in units of the window, such as CSS pixels. Used to measure gestures. */
    public screen: Point,
    readonly startLocation = location,
    readonly startScreen = screen,
    public previousLocation = location,
  ) {}

  get delta(): Point {
    return { x: this.location.x - this.previousLocation.x, y: this.location.y - this.previousLocation.y };
  }

  /** Distance from the position where the touch started, in units of the window. */
  get travel(): number {
    return distance(this.screen, this.startScreen);
  }

  /** True if the finger is still close to where the touch started. */
  get isStill(): boolean {
    return this.travel < MAX_STILL_TRAVEL;
  }

  stopPropagation(): void {
    this.stopped = true;
  }
}

interface Track {
  readonly touch: Touch;
  /** Result of `nodesAt()` at the start of the touch. */
  readonly hits: readonly Node[];
  /** Nodes that got `Start`. After `takeOver()`, only the node that has taken the touch. */
  readonly startedNodes: Set<Node>;
  /**
   * Nodes that get the events of this touch in the capture phase: ancestors of the touched nodes, but only those with a
   * listener for `Start`. Empty after a node has taken over the touch.
   */
  readonly capturingNodes: Set<Node>;
  owner: Node | undefined;
}

/** Implemented by components that block touches on a part of their node and its descendants, such as masks. */
export interface TouchFilter {
  acceptsTouchAt(world: Point): boolean;
}

/**
 * Implemented by components that make their node a button. A touch on the node goes to this button, not to a
 * neighbouring one with an enlarged touch area (`touchSize`).
 */
export interface ButtonLike {
  readonly isPressable: boolean;
}

/**
 * Implemented by components that can pass touches to the nodes below. `targetNodeAt()` skips their nodes while
 * `isTransparentForTouches` is true.
 */
export interface TouchObserver {
  readonly isTransparentForTouches: boolean;
}

const touchEventTypes = Object.values(TouchEvent);
const hasTouchListener = (node: Node): boolean => touchEventTypes.some((type) => node.has(type));

/**
 * Sends touches to the touched node and its ancestors. Other nodes under the finger get an event only if a listener
 * sets `isLetThrough`.
 */
export class Touches {
  /** Emitter for touches anywhere on the screen. Its listeners are called before those of the nodes. */
  readonly screen = new Emitter();
  multiTouch = true;
  root: Node | undefined;
  private readonly tracks = new Map<number, Track>();

  /** True while a touch is in progress. A cancelled touch has ended, even if the finger is still on the screen. */
  get isTouched(): boolean {
    return this.tracks.size > 0;
  }

  /** Returns the nodes with touch listeners that can be touched at this point. A touch goes to the first one. */
  nodesAt(location: Point): Node[] {
    const hits: Node[] = [];
    if (this.root) collectNodesAt(this.root, location, hits);
    return hits;
  }

  /** Like `topNodeAt()`, but skips nodes with a component that is `isTransparentForTouches`. */
  targetNodeAt(location: Point): Node | undefined {
    return this.nodesAt(location).find(
      (node) => !node.components.some((each) => (each as Partial<TouchObserver>).isTransparentForTouches),
    );
  }

  /** Returns the first node of `nodesAt()`, but is faster. */
  topNodeAt(location: Point): Node | undefined {
    const hits: Node[] = [];
    if (this.root) collectNodesAt(this.root, location, hits, true);
    return hits[0];
  }

  start(finger: Finger): void {
    if (this.tracks.has(finger.id)) this.cancel(finger.id);
    if (!this.multiTouch && this.tracks.size > 0) return;
    const touch = new Touch(finger.id, finger.location, finger.screen);
    const hits = this.nodesAt(touch.location);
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
    // A listener can call `cancel()` while another event of this touch is being sent. The remaining nodes must not get
    // that event any more.
    track.owner = undefined;
    track.touch.stopped = true;
  }

  /** Cancels all touches, so that nothing is pressed or dropped by accident. Keeps those of the fingers in `kept`. */
  cancelAll(kept: readonly number[] = []): void {
    for (const id of [...this.tracks.keys()]) if (!kept.includes(id)) this.cancel(id);
  }

  /**
   * Gives a touch to one node, such as a list that starts to scroll. All other nodes get `Cancel` and no further
   * events.
   */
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

/**
 * Returns `Cancel` instead of `End` if the finger has moved and was lifted outside the node. Otherwise returns `type`,
 * even if the node itself has moved away.
 */
const finalEventType = (node: Node, type: TouchEventType, touch: Touch): TouchEventType =>
  type === TouchEvent.End && !touch.isStill && !node.isTouchedAt(touch.location) ? TouchEvent.Cancel : type;

function ancestry(node: Node): Node[] {
  const chain: Node[] = [];
  for (let each: Node | undefined = node; each; each = each.parent) chain.push(each);
  return chain;
}

/**
 * Adds the nodes with touch listeners at this point to `hits`. The touch goes to the node at index 0. If `first` is
 * true, stops as soon as a node's own rectangle contains the point, and returns true.
 */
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
 * Returns the index at which a touched button is inserted into `hits`: after the last node that itself contains the
 * point, or whose centre lies on the button. The nodes after this index are touched only through their `touchSize`.
 */
function indexBelowButtons(node: Node, world: Point, hits: readonly Node[]): number {
  return (
    hits.findLastIndex(
      (above) => above.containsWorldPoint(world) || node.containsWorldPoint(above.worldBounds.center),
    ) + 1
  );
}

export const touches = new Touches();
