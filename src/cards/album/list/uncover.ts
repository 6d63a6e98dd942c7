import type { LayerView } from './LayerView';

/** A picture that is put on while the list rests. */
interface Cover {
  /** True when it shows. */
  showCover(): Promise<boolean>;
}

const isCover = (view: object): view is Cover => 'showCover' in view;

/** Puts the cover on. What stands in its place until then goes when it has come, and not before. */
export async function uncover<Item>(cover: LayerView<Item>, placeholder: LayerView<Item> | undefined): Promise<void> {
  if (!isCover(cover) || !(await cover.showCover())) return;
  if (placeholder?.isValid() && placeholder.isForSameAs(cover)) placeholder.updateView();
}
