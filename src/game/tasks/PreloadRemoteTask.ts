import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Question } from '#framework/Question';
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

/** Folders that a live event will need soon; each event that is online answers with its own. */
export const foldersOfEvents = new Question<[], readonly string[]>([]);

/** Fetches ahead what the player will open next. Folders without content yet are passed over. */
@registerClass('PreloadRemoteTask')
export class PreloadRemoteTask extends Task {
  protected async onExecute(): Promise<void> {
    const assets = Entry.getManager(AssetsManager);
    const folders = [...FOLDERS, ...foldersOfEvents.ask()].filter((folder) =>
      AssetBundleInfoChecker.assetBundleInfoForName(assets?.bundleNameFromDirectory(folder) ?? ''),
    );
    await Promise.all(folders.map((folder) => assets?.preloadAssetBundle(folder)));
    this.onExecuteComplete(true);
  }
}
