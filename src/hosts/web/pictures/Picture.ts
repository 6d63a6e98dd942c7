import type { Container } from 'pixi.js';
import type { PicturePages } from '../PicturePages';

/** Draws one component on its node. */
export interface Picture {
  /** The drawn component. It is added to the node's container before the child nodes. `update` may replace it. */
  readonly view: Container;
  /** Called after each change of the component, of its node's size or of the pixel density. */
  update(): void;
  destroy(): void;
}

/** Data that all pictures share. */
export interface PictureContext {
  readonly pages: PicturePages;
  /** Pixels of the canvas per design unit. */
  readonly density: number;
}
