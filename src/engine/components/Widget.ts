import { Component } from '../Component';
import { EngineEvent, engine } from '../Engine';
import type { Size } from '../math';
import { component, stored } from '../metadata';
import { type Node, NodeEvent } from '../Node';

export enum AlignMode {
  /**
   * The node is aligned when it becomes active for the first time, when the screen size has changed, and when code
   * calls `updateAlignment()`.
   */
  Once = 0,
  /**
   * Like `Once`, but also each time the node becomes active, and when the size of the node or of its parent changes.
   */
  Always = 1,
}

/** A distance in design units, or in percent of the parent's size. */
export type Distance = number | `${number}%`;

/**
 * Places its node relative to the edges or the centre of the parent. `left` and `right` together also set its width,
 * `top` and `bottom` its height.
 * After changing a distance in code, call `updateAlignment()`.
 */
@component('Widget', { single: true, order: -40 })
export class Widget extends Component {
  @stored top: Distance | undefined = undefined;
  @stored bottom: Distance | undefined = undefined;
  @stored left: Distance | undefined = undefined;
  @stored right: Distance | undefined = undefined;
  /** Distance by which the node's centre is to the right of the parent's centre. */
  @stored horizontalCenter: Distance | undefined = undefined;
  /** Distance by which the node's centre is above the parent's centre. */
  @stored verticalCenter: Distance | undefined = undefined;
  private alignMode = AlignMode.Once;
  /** Screen size at the last alignment. If it has changed while the node was inactive, the node is aligned again. */
  private alignedFor: Size | undefined;
  private watchedParent: Node | undefined;

  @stored
  get mode(): AlignMode {
    return this.alignMode;
  }

  set mode(mode: AlignMode) {
    this.alignMode = mode;
    if (this.state.running) this.watch();
  }

  override onEnable(): void {
    engine.events.on(EngineEvent.Resize, this.updateAlignment, this);
    this.watch();
    const { width, height } = engine.screen.visibleSize;
    const isPlaced = this.alignedFor?.width === width && this.alignedFor.height === height;
    if (!isPlaced || this.mode === AlignMode.Always) this.updateAlignment();
  }

  override onDisable(): void {
    engine.events.off(EngineEvent.Resize, this.updateAlignment, this);
    this.unwatch();
  }

  updateAlignment(): void {
    const { node } = this;
    const parent = node.parent;
    if (!parent) return;
    this.alignedFor = engine.screen.visibleSize;
    if (this.watchedParent && this.watchedParent !== parent) this.watch();
    const { x, y, width, height } = parent.bounds;
    // A mirrored node has a negative scale, but covers the same area.
    const [scaleX, scaleY] = [Math.abs(node.scaleX), Math.abs(node.scaleY)];
    const across = span(this.left, this.right, this.horizontalCenter, width, node.width * scaleX);
    const upward = span(this.bottom, this.top, this.verticalCenter, height, node.height * scaleY);
    if (across) {
      if (scaleX) node.width = across.length / scaleX;
      node.x = x + across.start + across.length * (node.scaleX < 0 ? 1 - node.anchorX : node.anchorX);
    }
    if (upward) {
      if (scaleY) node.height = upward.length / scaleY;
      node.y = y + upward.start + upward.length * (node.scaleY < 0 ? 1 - node.anchorY : node.anchorY);
    }
  }

  private watch(): void {
    this.unwatch();
    if (this.alignMode !== AlignMode.Always) return;
    this.watchedParent = this.node.parent;
    this.watchedParent?.on(NodeEvent.Size, this.updateAlignment, this);
    this.node.on(NodeEvent.Size, this.updateAlignment, this);
  }

  private unwatch(): void {
    this.watchedParent?.off(NodeEvent.Size, this.updateAlignment, this);
    this.watchedParent = undefined;
    this.node.off(NodeEvent.Size, this.updateAlignment, this);
  }
}

/** Aligns the enabled widgets on this node and its descendants, parents first. */
export function alignWidgets(root: Node): void {
  for (const widget of root.getComponentsInChildren(Widget)) if (widget.enabled) widget.updateAlignment();
}

function span(
  low: Distance | undefined,
  high: Distance | undefined,
  middle: Distance | undefined,
  parentLength: number,
  length: number,
): { start: number; length: number } | undefined {
  if (middle !== undefined) return { start: (parentLength - length) / 2 + toUnits(middle, parentLength), length };
  if (low !== undefined && high !== undefined) {
    const start = toUnits(low, parentLength);
    return { start, length: Math.max(0, parentLength - start - toUnits(high, parentLength)) };
  }
  if (low !== undefined) return { start: toUnits(low, parentLength), length };
  if (high !== undefined) return { start: parentLength - toUnits(high, parentLength) - length, length };
  return undefined;
}

const toUnits = (distance: Distance, parentLength: number): number =>
  typeof distance === 'number' ? distance : (Number.parseFloat(distance) / 100) * parentLength;
