import { Logger } from '../host/Logger';
import { ports } from '../host/ports';
import { AssetBundleInfoChecker } from './AssetBundleInfoChecker';

/**
 * Finds and deletes the files of bundles that are stored on the device. In browsers there are none, because a browser
 * manages its cache itself.
 */
export class DownloadedBundles {
  static makeFolder(name: string): void {
    const { downloads } = ports;
    if (!downloads?.makeFolder) return;
    try {
      downloads.makeFolder(name);
      Logger.info(`create bundle cache folder: ${name}`);
    } catch (error) {
      Logger.error('create bundle cache folder failed: ', error);
    }
  }

  /** True if files of the bundle's current version are stored. */
  static has(name: string): boolean {
    const tag = getCurrentTag(name);
    return Boolean(tag && ports.downloads?.files().some(({ bundle }) => bundle === tag));
  }

  static delete(name: string): void {
    const tag = getCurrentTag(name);
    if (!tag) return;
    for (const { path, bundle } of ports.downloads?.files() ?? []) {
      if (bundle !== tag) continue;
      ports.downloads?.remove(path);
      Logger.info(`Delete ${tag} asset bundle from disk.`);
    }
  }

  /** Returns the paths of files whose bundle no longer exists or has another version. */
  static findObsoleteFiles(): string[] {
    return (ports.downloads?.files() ?? [])
      .filter(({ bundle }) => bundle && !isCurrent(bundle))
      .map(({ path }) => path);
  }
}

function getCurrentTag(name: string): string | undefined {
  const info = AssetBundleInfoChecker.assetBundleInfoForName(name);
  if (!info) Logger.info(`Cant find bundle info for: ${name}`);
  return info?.md5FileName;
}

function isCurrent(tag: string): boolean {
  const name = tag.slice(0, Math.max(0, tag.lastIndexOf('_')));
  return AssetBundleInfoChecker.assetBundleInfoForName(name)?.md5FileName === tag;
}
