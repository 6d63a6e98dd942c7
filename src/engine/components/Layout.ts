import { Component } from '../Component';
import { component, stored } from '../metadata';
import type { Node } from '../Node';

export enum LayoutType {
  None = 0,
  Horizontal = 1,
  Vertical = 2,
  Grid = 3,
}

export enum ResizeMode {
  /** The node is not resized. Its children are only resized by `cellWidth` and `cellHeight`. */
  None = 0,
  /** The node is resized to fit its children. A row only changes the width, a column only the height. */
  Container = 1,
  /** The children of a row or a column are resized to fill the node. */
  Children = 2,
}

export interface Padding {
  readonly left?: number;
  readonly right?: number;
  readonly top?: number;
  readonly bottom?: number;
}

/** Places the active children of its node in a row, a column or a grid. Inactive children leave no gap. */
@component('Layout', { single: true, order: -30 })
export class Layout extends Component {
  @stored type = LayoutType.Horizontal;
  @stored resizeMode = ResizeMode.None;
  @stored spacingX = 0;
  @stored spacingY = 0;
  @stored padding: Padding = {};
  @stored rightToLeft = false;
  /**
   * True to place the first child of a column, or the first row of a grid, at the bottom edge and the others above it.
   */
  @stored bottomToTop = false;
  /** Maximum number of children in each row of a grid. 0 for as many as fit. */
  @stored columns = 0;
  /** True to centre the children of each row horizontally. */
  @stored centred = false;
  /** Width that each child of a grid gets. 0 to keep the children's own widths. */
  @stored cellWidth = 0;
  /** Height that each child of a grid gets. 0 to keep the children's own heights. */
  @stored cellHeight = 0;

  /**
   * Values from which the last layout was calculated, such as the sizes of the children. If one of them changes, the
   * children are placed again.
   */
  private lastInputs: unknown[] = [];

  /** Places the children immediately instead of at the end of the frame. */
  updateLayout(): void {
    for (const child of this.node.children) child.getComponent(Layout)?.updateLayout();
    this.place();
  }

  override onEnable(): void {
    this.refresh();
  }

  override lateUpdate(): void {
    this.refresh();
  }

  /**
   * Places the children if something has changed. Layouts of the children come first, because they can change the
   * children's sizes.
   */
  private refresh(): void {
    const { node, lastInputs } = this;
    let at = 0;
    let same = true;
    const compareInput = (value: unknown): void => {
      if (lastInputs[at] !== value) {
        lastInputs[at] = value;
        same = false;
      }
      at++;
    };
    for (const rule of [this.type, this.resizeMode, this.spacingX, this.spacingY, this.padding, this.columns])
      compareInput(rule);
    compareInput(node.width);
    compareInput(node.height);
    for (const child of node.children) {
      if (!child.active) continue;
      const inner = child.getComponent(Layout);
      if (inner?.enabled) inner.refresh();
      compareInput(child);
      compareInput(child.width);
      compareInput(child.height);
    }
    if (same && lastInputs.length === at) return;
    lastInputs.length = at;
    this.place();
  }

  private place(): void {
    const children = this.node.children.filter((child) => child.active);
    if (this.type === LayoutType.Horizontal) this.placeRow(children);
    else if (this.type === LayoutType.Vertical) this.placeColumn(children);
    else if (this.type === LayoutType.Grid) this.placeGrid(children);
  }

  private placeRow(children: readonly Node[]): void {
    const { node, spacingX } = this;
    const { left = 0, right = 0 } = this.padding;
    const gaps = spacingX * Math.max(0, children.length - 1);
    if (this.resizeMode === ResizeMode.Children && children.length) {
      const width = (node.width - left - right - gaps) / children.length;
      for (const child of children) child.width = width;
    }
    if (this.resizeMode === ResizeMode.Container) node.width = left + right + gaps + total(children, 'width');
    this.spreadX(children);
  }

  private placeColumn(children: readonly Node[]): void {
    const { node, spacingY } = this;
    const { top = 0, bottom = 0 } = this.padding;
    const gaps = spacingY * Math.max(0, children.length - 1);
    if (this.resizeMode === ResizeMode.Children && children.length) {
      const height = (node.height - top - bottom - gaps) / children.length;
      for (const child of children) child.height = height;
    }
    if (this.resizeMode === ResizeMode.Container) node.height = top + bottom + gaps + total(children, 'height');
    this.spreadY(children.map((child) => [child]));
  }

  private placeGrid(children: readonly Node[]): void {
    const { node, spacingX, spacingY, cellWidth, cellHeight } = this;
    const { left = 0, right = 0, top = 0, bottom = 0 } = this.padding;
    for (const child of children) {
      if (cellWidth) child.width = cellWidth;
      if (cellHeight) child.height = cellHeight;
    }
    const rows = this.rowsOf(children, node.width - left - right);
    if (this.resizeMode === ResizeMode.Container) {
      const gaps = (count: number, spacing: number) => spacing * Math.max(0, count - 1);
      const widths = rows.map((row) => total(row, 'width') + gaps(row.length, spacingX));
      if (this.columns) node.width = left + right + Math.max(0, ...widths);
      const heights = rows.reduce((sum, row) => sum + tallest(row), 0);
      node.height = top + bottom + heights + gaps(rows.length, spacingY);
    }
    for (const row of rows) this.spreadX(row);
    this.spreadY(rows);
  }

  private rowsOf(children: readonly Node[], maxWidth: number): Node[][] {
    const rows: Node[][] = [];
    let used = 0;
    for (const child of children) {
      const row = rows.at(-1);
      const fits = this.columns ? (row?.length ?? 0) < this.columns : used + child.width <= maxWidth + 0.01;
      if (row && fits) row.push(child);
      else rows.push([child]);
      used = (row && fits ? used : 0) + child.width + this.spacingX;
    }
    return rows;
  }

  private spreadX(row: readonly Node[]): void {
    const { x, right, width } = this.node.bounds;
    const { left = 0, right: beyond = 0 } = this.padding;
    const taken = left + beyond + total(row, 'width') + this.spacingX * Math.max(0, row.length - 1);
    const spare = this.centred ? Math.max(0, width - taken) / 2 : 0;
    const [before, after] = [left + spare, beyond + spare];
    let edge = this.rightToLeft ? right - after : x + before;
    for (const child of row) {
      if (this.rightToLeft) edge -= child.width;
      child.x = edge + child.width * child.anchorX;
      edge += this.rightToLeft ? -this.spacingX : child.width + this.spacingX;
    }
  }

  private spreadY(rows: readonly (readonly Node[])[]): void {
    const { y, top } = this.node.bounds;
    const { top: above = 0, bottom: below = 0 } = this.padding;
    let edge = this.bottomToTop ? y + below : top - above;
    for (const row of rows) {
      const height = tallest(row);
      if (!this.bottomToTop) edge -= height;
      for (const child of row) child.y = edge + (height - child.height) / 2 + child.height * child.anchorY;
      edge += this.bottomToTop ? height + this.spacingY : -this.spacingY;
    }
  }
}

const total = (nodes: readonly Node[], side: 'width' | 'height'): number =>
  nodes.reduce((sum, node) => sum + node[side], 0);

const tallest = (row: readonly Node[]): number => Math.max(0, ...row.map((node) => node.height));
