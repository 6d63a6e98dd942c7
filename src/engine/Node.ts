import type { Component } from './Component';
import { Change, changes } from './changes';
import { Emitter } from './Emitter';
import { lifecycle } from './lifecycle';
import { clamp, Matrix, type Point, Rect, type Size } from './math';
import { type ComponentClass, componentByName, type NewComponent, optionsOf } from './metadata';

export const NodeEvent = {
  /** Arguments: (active). Sent when the node becomes active or inactive in the scene, but not when it is destroyed. */
  Active: 'active-in-hierarchy-changed',
  /** Arguments: (child). Also sent on all ancestors. */
  ChildAdded: 'child-added',
  /** Arguments: (child). Also sent on all ancestors. */
  ChildRemoved: 'child-removed',
  /** Arguments: (opacity) */
  Opacity: 'opacity-changed',
  Size: 'size-changed',
  Transform: 'transform-changed',
} as const;

let nextId = 1;

/**
 * An element of the scene tree, with a position, a size, children and components.
 * y grows upward, angles are counter-clockwise, and the position is relative to the parent's anchor point.
 */
export class Node extends Emitter {
  readonly id = nextId++;
  /** Flags of `Change` for the changes that the renderer has not handled yet. */
  changeFlags = 0;
  /** Data of the renderer for this node. Only the renderer uses it. */
  view: unknown;
  /** True if this node and its descendants get no new touches. Touches that have already started continue. */
  inputPaused = false;
  /** Minimum size of the area that reacts to touches, so that small buttons are easy to hit. */
  touchSize: Size | undefined;

  private parentNode: Node | undefined;
  private readonly childList: Node[] = [];
  private readonly componentList: Component[] = [];
  private sortedChildren: readonly Node[] | undefined;
  private geometry = { x: 0, y: 0, scaleX: 1, scaleY: 1, angle: 0, width: 0, height: 0, anchorX: 0.5, anchorY: 0.5 };
  private drawPriority = 0;
  private isActive = true;
  private inHierarchy = false;
  private destroyed = false;
  /** True for the top of the scene tree, which is active without a parent. */
  private isRoot = false;

  private readonly localMatrix = new Matrix();
  private readonly worldMatrix = new Matrix();
  private isLocalStale = true;
  private isWorldStale = true;

  constructor(public name = '') {
    super();
  }

  // Parent and children

  get parent(): Node | undefined {
    return this.parentNode;
  }

  set parent(parent: Node | undefined) {
    if (parent) parent.addChild(this);
    else this.removeFromParent();
  }

  get children(): readonly Node[] {
    return this.childList;
  }

  /** The children from back to front: ordered by `priority`, then by their index. */
  get childrenInDrawOrder(): readonly Node[] {
    if (!this.childList.some((child) => child.drawPriority !== 0)) return this.childList;
    this.sortedChildren ??= [...this.childList].sort((a, b) => a.drawPriority - b.drawPriority);
    return this.sortedChildren;
  }

  /**
   * Adds a child, or moves it here from another parent. By default, its position relative to the parent stays the same.
   */
  addChild(child: Node, index = this.childList.length, keepWorldPosition = false): void {
    this.assertValid();
    child.assertValid();
    if (child === this || child.isAncestorOf(this))
      throw new Error(`Cannot add "${child.path}" to itself or its descendant "${this.path}".`);
    if (child.parentNode === this) {
      child.siblingIndex = Math.min(index, this.childList.length - 1);
      return;
    }
    const world = keepWorldPosition ? child.worldPosition : undefined;
    child.detach(this.inHierarchy);
    this.childList.splice(clamp(index, 0, this.childList.length), 0, child);
    child.parentNode = this;
    child.markWorldStale();
    this.markChildrenChanged();
    if (world) child.worldPosition = world;
    this.emitUpwards(NodeEvent.ChildAdded, child);
    if (this.inHierarchy && child.isActive && !child.inHierarchy) lifecycle.activate(child);
  }

  /** Removes the node from its parent without destroying it. It can be added again. */
  removeFromParent(): void {
    this.detach(false);
  }

  destroyAllChildren(): void {
    for (const child of [...this.childList]) child.destroy();
  }

  get siblingIndex(): number {
    return this.parentNode?.childList.indexOf(this) ?? 0;
  }

  set siblingIndex(index: number) {
    const siblings = this.parentNode?.childList;
    if (!siblings) return;
    const from = siblings.indexOf(this);
    const to = clamp(index, 0, siblings.length - 1);
    if (from === to) return;
    siblings.splice(from, 1);
    siblings.splice(to, 0, this);
    this.parentNode?.markChildrenChanged();
  }

  /** Makes this node the last of its siblings, so that it is drawn above the others with the same `priority`. */
  moveToEnd(): void {
    this.siblingIndex = Number.MAX_SAFE_INTEGER;
  }

  /** Siblings with a higher priority are drawn above the others. 0 by default. */
  get priority(): number {
    return this.drawPriority;
  }

  set priority(priority: number) {
    if (this.drawPriority === priority) return;
    this.drawPriority = priority;
    this.parentNode?.markChildrenChanged();
  }

  get path(): string {
    return this.parentNode ? `${this.parentNode.path}/${this.name}` : this.name;
  }

  isAncestorOf(node: Node): boolean {
    for (let each = node.parentNode; each; each = each.parentNode) if (each === this) return true;
    return false;
  }

  /**
   * Calls `visit` for this node and its descendants, parents first. If `visit` returns false, the descendants of that
   * node are skipped.
   */
  // biome-ignore lint/suspicious/noConfusingVoidType: most visitors answer nothing
  walk(visit: (node: Node) => boolean | void): void {
    if (visit(this) === false) return;
    for (const child of [...this.childList]) child.walk(visit);
  }

  /** Returns a child by its name, or a descendant by a path such as "a/b/c". */
  child(path: string): Node | undefined {
    let node: Node | undefined = this;
    for (const name of path.split('/')) node = node?.childList.find((child) => child.name === name);
    return node;
  }

  /** Returns the first descendant with this name, searched depth-first. */
  find(name: string): Node | undefined {
    for (const child of this.childList) {
      const found = child.name === name ? child : child.find(name);
      if (found) return found;
    }
    return undefined;
  }

  // Components

  get components(): readonly Component[] {
    return this.componentList;
  }

  addComponent<T extends Component>(type: NewComponent<T>): T {
    this.assertValid();
    const { single, requires } = optionsOf(type);
    const existing = single && this.componentList.find((each) => each.constructor === type);
    if (existing) return existing as T;
    for (const needed of requires ?? []) {
      if (!this.getComponent(needed)) this.addComponent(needed as NewComponent);
    }
    const component = new type();
    component.node = this;
    this.componentList.push(component);
    changes.mark(this, Change.Content);
    lifecycle.load(component);
    lifecycle.enable(component);
    return component;
  }

  /** Returns the first component of this class or a subclass. The class can be given by its registered name. */
  getComponent<T extends Component>(type: ComponentClass<T>): T | undefined;
  getComponent(type: string): Component | undefined;
  getComponent(type: ComponentClass | string): Component | undefined {
    const wanted = typeof type === 'string' ? componentByName(type) : type;
    return wanted && this.componentList.find((each) => each instanceof wanted);
  }

  getComponents<T extends Component>(type: ComponentClass<T>): T[] {
    return this.componentList.filter((each): each is T => each instanceof type);
  }

  /** Returns the first component of this class on this node or its descendants. */
  getComponentInChildren<T extends Component>(type: ComponentClass<T>): T | undefined {
    const own = this.getComponent(type);
    if (own) return own;
    for (const child of this.childList) {
      const found = child.getComponentInChildren(type);
      if (found) return found;
    }
    return undefined;
  }

  getComponentsInChildren<T extends Component>(type: ComponentClass<T>): T[] {
    const found: T[] = [];
    this.walk((node) => {
      found.push(...node.getComponents(type));
    });
    return found;
  }

  /** Returns the component of this class from this node or its nearest ancestor that has one. */
  getComponentInParents<T extends Component>(type: ComponentClass<T>): T | undefined {
    return this.getComponent(type) ?? this.parentNode?.getComponentInParents(type);
  }

  /** Removes a destroyed component from the node. Only called by `Component.destroy()`. */
  removeComponent(component: Component): void {
    const index = this.componentList.indexOf(component);
    if (index >= 0) this.componentList.splice(index, 1);
    changes.mark(this, Change.Content);
  }

  // Active and destroyed nodes

  get active(): boolean {
    return this.isActive;
  }

  set active(active: boolean) {
    if (this.isActive === active) return;
    this.isActive = active;
    changes.mark(this, Change.Active);
    if (active && (this.isRoot || this.parentNode?.inHierarchy)) lifecycle.activate(this);
    else if (!active && this.inHierarchy) lifecycle.deactivate(this);
  }

  /** True if this node is part of the scene tree, and this node and all its ancestors are active. */
  get activeInHierarchy(): boolean {
    return this.inHierarchy;
  }

  /** Sets whether the node is active in the scene. Only called by the engine. Use `active` to show or hide a node. */
  setActiveInHierarchy(active: boolean): void {
    if (this.inHierarchy === active) return;
    this.inHierarchy = active;
    changes.mark(this, Change.Active);
    this.emit(NodeEvent.Active, active);
  }

  /** Makes this node the top of the scene tree. Only called by the engine. */
  runAsRoot(): void {
    this.isRoot = true;
    if (this.isActive) lifecycle.activate(this);
  }

  get isValid(): boolean {
    return !this.destroyed;
  }

  /** Destroys the node with its descendants, their components, listeners and timers. */
  destroy(): void {
    if (this.destroyed) return;
    const components: Component[] = [];
    const nodes: Node[] = [];
    this.walk((node) => {
      node.destroyed = true;
      nodes.push(node);
      components.push(...node.componentList);
    });
    for (const component of components) component.state.destroyed = true;
    for (const component of components) lifecycle.disable(component);
    for (const component of components) lifecycle.destroy(component);
    this.detach(false);
    for (const node of nodes) {
      node.inHierarchy = false;
      node.offAll();
      changes.mark(node, Change.Active);
    }
  }

  // Position, size and coordinates

  get x(): number {
    return this.geometry.x;
  }

  set x(x: number) {
    if (this.geometry.x === x) return;
    this.geometry.x = x;
    this.markMoved();
  }

  get y(): number {
    return this.geometry.y;
  }

  set y(y: number) {
    if (this.geometry.y === y) return;
    this.geometry.y = y;
    this.markMoved();
  }

  get position(): Point {
    return { x: this.geometry.x, y: this.geometry.y };
  }

  set position({ x, y }: Point) {
    this.x = x;
    this.y = y;
  }

  get scaleX(): number {
    return this.geometry.scaleX;
  }

  set scaleX(scale: number) {
    if (this.geometry.scaleX === scale) return;
    this.geometry.scaleX = scale;
    this.markMoved();
  }

  get scaleY(): number {
    return this.geometry.scaleY;
  }

  set scaleY(scale: number) {
    if (this.geometry.scaleY === scale) return;
    this.geometry.scaleY = scale;
    this.markMoved();
  }

  /** Sets `scaleX` and `scaleY`. Returns `scaleX`. */
  get scale(): number {
    return this.geometry.scaleX;
  }

  set scale(scale: number) {
    this.scaleX = scale;
    this.scaleY = scale;
  }

  /** Rotation in degrees, counter-clockwise. */
  get angle(): number {
    return this.geometry.angle;
  }

  set angle(angle: number) {
    if (this.geometry.angle === angle) return;
    this.geometry.angle = angle;
    this.markMoved();
  }

  get width(): number {
    return this.geometry.width;
  }

  set width(width: number) {
    if (this.geometry.width === width) return;
    this.geometry.width = width;
    this.markResized();
  }

  get height(): number {
    return this.geometry.height;
  }

  set height(height: number) {
    if (this.geometry.height === height) return;
    this.geometry.height = height;
    this.markResized();
  }

  get size(): Size {
    return { width: this.geometry.width, height: this.geometry.height };
  }

  set size({ width, height }: Size) {
    this.width = width;
    this.height = height;
  }

  /** Horizontal position of the anchor point, from 0 (left edge) to 1 (right edge). */
  get anchorX(): number {
    return this.geometry.anchorX;
  }

  set anchorX(anchor: number) {
    if (this.geometry.anchorX === anchor) return;
    this.geometry.anchorX = anchor;
    this.markResized();
  }

  /** Vertical position of the anchor point, from 0 (bottom edge) to 1 (top edge). */
  get anchorY(): number {
    return this.geometry.anchorY;
  }

  set anchorY(anchor: number) {
    if (this.geometry.anchorY === anchor) return;
    this.geometry.anchorY = anchor;
    this.markResized();
  }

  /** The node's rectangle in its own coordinates, in which the anchor point is at (0, 0). */
  get bounds(): Rect {
    const { width, height, anchorX, anchorY } = this.geometry;
    return new Rect(-width * anchorX, -height * anchorY, width, height);
  }

  get worldTransform(): Matrix {
    if (this.isLocalStale) {
      const { x, y, scaleX, scaleY, angle } = this.geometry;
      this.localMatrix.setTransform(x, y, scaleX, scaleY, angle);
      this.isLocalStale = false;
    }
    if (!this.parentNode) {
      this.isWorldStale = false;
      return this.localMatrix;
    }
    if (this.isWorldStale) {
      this.worldMatrix.setProduct(this.parentNode.worldTransform, this.localMatrix);
      this.isWorldStale = false;
    }
    return this.worldMatrix;
  }

  /**
   * Converts a point from the node's own coordinates to world coordinates. Without an argument, returns the anchor
   * point.
   */
  toWorld({ x, y }: Point = { x: 0, y: 0 }): Point {
    return this.worldTransform.apply(x, y);
  }

  toLocal({ x, y }: Point): Point {
    return this.worldTransform.applyInverse(x, y);
  }

  get worldPosition(): Point {
    return this.toWorld();
  }

  set worldPosition(world: Point) {
    this.position = this.parentNode ? this.parentNode.toLocal(world) : world;
  }

  /** The smallest rectangle in world coordinates that contains the whole node. Descendants are not included. */
  get worldBounds(): Rect {
    const { x, y, right, top } = this.bounds;
    const corners = [
      this.toWorld({ x, y }),
      this.toWorld({ x: right, y }),
      this.toWorld({ x, y: top }),
      this.toWorld({ x: right, y: top }),
    ];
    const left = Math.min(...corners.map((corner) => corner.x));
    const bottom = Math.min(...corners.map((corner) => corner.y));
    return new Rect(
      left,
      bottom,
      Math.max(...corners.map((corner) => corner.x)) - left,
      Math.max(...corners.map((corner) => corner.y)) - bottom,
    );
  }

  /** The same as `worldBounds`, or undefined if the node is not active in the scene. */
  get visibleWorldBounds(): Rect | undefined {
    return this.activeInHierarchy ? this.worldBounds : undefined;
  }

  containsWorldPoint(world: Point): boolean {
    return this.worldTransform.determinant !== 0 && this.bounds.contains(this.toLocal(world));
  }

  /** True if the point is in the area that reacts to touches. `touchSize` can make this area larger than the node. */
  isTouchedAt(world: Point): boolean {
    if (!this.touchSize || this.worldTransform.determinant === 0) return this.containsWorldPoint(world);
    const { center, width, height } = this.bounds;
    const point = this.toLocal(world);
    return (
      Math.abs(point.x - center.x) * 2 <= Math.max(width, this.touchSize.width) &&
      Math.abs(point.y - center.y) * 2 <= Math.max(height, this.touchSize.height)
    );
  }

  /** Calls only the listeners that were added with `capture`. Used by `Touches`. */
  runCapture(type: string, event: unknown): void {
    this.run(type, true, [event]);
  }

  private assertValid(): void {
    if (this.destroyed) throw new Error(`The node "${this.path}" is destroyed.`);
  }

  /**
   * Removes the node from its parent. `staysActive` is true if the next parent is active too, so that the components
   * are not disabled in between.
   */
  private detach(staysActive: boolean): void {
    const parent = this.parentNode;
    if (!parent) return;
    parent.childList.splice(parent.childList.indexOf(this), 1);
    this.parentNode = undefined;
    this.markWorldStale();
    parent.markChildrenChanged();
    parent.emitUpwards(NodeEvent.ChildRemoved, this);
    if (!staysActive && this.inHierarchy && !this.destroyed) lifecycle.deactivate(this);
  }

  private markChildrenChanged(): void {
    this.sortedChildren = undefined;
    changes.mark(this, Change.Children);
  }

  private emitUpwards(type: string, child: Node): void {
    for (let each: Node | undefined = this; each; each = each.parentNode) each.emit(type, child);
  }

  private markMoved(): void {
    this.isLocalStale = true;
    this.markWorldStale();
    changes.mark(this, Change.Transform);
    if (this.has(NodeEvent.Transform)) this.emit(NodeEvent.Transform);
  }

  private markResized(): void {
    changes.mark(this, Change.Size);
    if (this.has(NodeEvent.Size)) this.emit(NodeEvent.Size);
  }

  /**
   * Marks the world transforms of this node and its descendants as outdated. Stops at a node that is already marked,
   * because its descendants are marked, too.
   */
  private markWorldStale(): void {
    if (this.isWorldStale) return;
    this.isWorldStale = true;
    for (const child of this.childList) child.markWorldStale();
  }
}
