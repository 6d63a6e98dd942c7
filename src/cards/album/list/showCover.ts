import type { LayerView } from './LayerView';

/** A part whose picture is loaded later than the other parts. */
interface Cover {
  /** Resolves with true when the picture is visible. */
  showCover(): Promise<boolean>;
}

const isCover = (view: object): view is Cover => 'showCover' in view;

/**
 * Loads the picture of `cover`, then hides `placeholder`. If one of them shows another group or season by then, the
 * placeholder stays.
 */
export async function showCover<Item>(cover: LayerView<Item>, placeholder: LayerView<Item> | undefined): Promise<void> {
  if (!isCover(cover) || !(await cover.showCover())) return;
  if (placeholder?.isValid() && placeholder.isForSameAs(cover)) placeholder.updateView();
}
