import type { Container } from 'pixi.js';
import type { PicturePages } from '../PicturePages';

/** Draws one component on its node. */
export interface Picture {
  /** The PixiJS object that shows the component. `update` may replace it. */
  readonly view: Container;
  /**
   * Updates the view after something that affects it has changed, such as the component, the size of its node or the
   * pixel density.
   */
  update(): void;
  destroy(): void;
}

/** Data that the pictures of texts share. */
export interface PictureContext {
  readonly pages: PicturePages;
  /** Pixels of the canvas per design unit. */
  readonly density: number;
}
