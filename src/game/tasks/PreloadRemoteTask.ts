import { fetchAhead } from '#common/fetchAhead';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { Task } from '#framework/Task';

const FOLDERS = [
  'remote/-cup/cuplist',
  'remote/-views/giftpack',
  'remote/-views/store',
  'remote/reward',
  'remote/-views/roomroadmap',
  'remote/-card/singlecard',
  'remote/-views/doublebet',
];

/** Fetches ahead what the player will open next. Folders without content yet are passed over. */
@registerClass('PreloadRemoteTask')
export class PreloadRemoteTask extends Task {
  protected async onExecute(): Promise<void> {
    const assets = Entry.getManager(AssetsManager);
    const folders = [...FOLDERS];
    fetchAhead.emit((...more) => void folders.push(...more));
    const present = folders.filter((folder) =>
      AssetBundleInfoChecker.assetBundleInfoForName(assets?.bundleNameFromDirectory(folder) ?? ''),
    );
    await Promise.all(present.map((folder) => assets?.preloadAssetBundle(folder)));
    this.onExecuteComplete(true);
  }
}
