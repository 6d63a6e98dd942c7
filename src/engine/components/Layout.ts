import { Component } from '../Component';
import { component, stored } from '../metadata';

export enum LayoutType {
  None = 0,
  Horizontal = 1,
  Vertical = 2,
  Grid = 3,
}

export enum ResizeMode {
  /** Neither the node nor its children change their sizes. */
  None = 0,
  /** The node takes the size of its children. */
  Container = 1,
  /** The children are stretched to fill the node. */
  Children = 2,
}

export interface Padding {
  readonly left?: number;
  readonly right?: number;
  readonly top?: number;
  readonly bottom?: number;
}

/** Places the active children of its node one after another; hidden ones leave no gap. */
@component('Layout', { single: true, order: -30 })
export class Layout extends Component {
  @stored type = LayoutType.Horizontal;
  @stored resizeMode = ResizeMode.None;
  @stored spacingX = 0;
  @stored spacingY = 0;
  @stored padding: Padding = {};
  /** The first child stands right, and the next ones left of it. */
  @stored rightToLeft = false;
  /** The first child stands at the bottom, and the next ones above it. */
  @stored bottomToTop = false;
  /** Cells in a row of a grid; 0 as many as fit. */
  @stored columns = 0;
  /** Given to each child of a grid; 0 leaves them as they are. */
  @stored cellWidth = 0;
  @stored cellHeight = 0;

  /** Places the children now; otherwise it happens before the next frame is drawn. */
  updateLayout(): void {}
}
