import { Entry } from '../Entry';
import { AssetsManager } from './AssetsManager';

/** Fetches the list of what lies beside an asset. Whether it comes at all, whoever loads the asset will hear. */
export async function openBundleOf(path: string): Promise<void> {
  const opening = Entry.getManager(AssetsManager)?.preloadAssetBundle(path.slice(0, path.lastIndexOf('/')));
  await opening?.catch(() => undefined);
}
