import type { Container } from 'pixi.js';
import type { PicturePages } from '../PicturePages';

/** What one component shows on its node. */
export interface Picture {
  /** Stands in the node's container, before the child nodes; an update may replace it. */
  readonly view: Container;
  /** After each change of the component, of its node's size or of the screen's density. */
  update(): void;
  destroy(): void;
}

/** What all pictures share. */
export interface PictureContext {
  readonly pages: PicturePages;
  /** Pixels of the canvas for one design unit. */
  readonly density: number;
}
