import { Entry } from '../Entry';
import { AssetsManager } from './AssetsManager';

/** Loads the bundle of an asset. Ignores errors, because loading the asset itself will report them. */
export async function openBundleOf(path: string): Promise<void> {
  const opening = Entry.getManager(AssetsManager)?.preloadAssetBundle(path.slice(0, path.lastIndexOf('/')));
  await opening?.catch(() => undefined);
}
