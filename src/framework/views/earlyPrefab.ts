import { RetriedAsset } from '../assets/RetriedAsset';
import { GameUtils } from '../utils/GameUtils';
import { prefabFolderOf } from './prefabFolders';

/** Returns the path of a view's prefab, such as "<folder>/card_view" for `CardView`. */
export const prefabPathOf = (folder: string, view: string): string =>
  `${folder}${folder.endsWith('/') ? '' : '/'}${GameUtils.camelCaseToUnderScore(view)}`;

/**
 * Starts to load the prefab of a view while its code is still being loaded, so that the player does not wait for one
 * after the other. Release the result when the view itself has loaded its prefab.
 * Returns undefined if only the code knows the path.
 */
export function loadPrefabEarly(view: string): RetriedAsset<'prefab'> | undefined {
  const folder = prefabFolderOf(view);
  if (folder === undefined) return undefined;
  const prefab = new RetriedAsset('prefab', prefabPathOf(folder, view));
  void prefab.load();
  return prefab;
}
