import { Logger } from '../Logger';
import { ports } from '../ports';
import { AssetBundleInfoChecker } from './AssetBundleInfoChecker';

/** The bundle files that the machine keeps from run to run. A browser has none to look after: it keeps them itself. */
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

  /** Whether files of the current version are there. */
  static has(name: string): boolean {
    const tag = currentTag(name);
    return Boolean(tag && ports.downloads?.files().some(({ bundle }) => bundle === tag));
  }

  static delete(name: string): void {
    const tag = currentTag(name);
    if (!tag) return;
    for (const { path, bundle } of ports.downloads?.files() ?? []) {
      if (bundle !== tag) continue;
      ports.downloads?.remove(path);
      Logger.info(`Delete ${tag} asset bundle from disk.`);
    }
  }

  /** Files of bundles that are gone or have a newer version. */
  static obsolete(): string[] {
    return (ports.downloads?.files() ?? [])
      .filter(({ bundle }) => bundle && !isCurrent(bundle))
      .map(({ path }) => path);
  }
}

function currentTag(name: string): string | undefined {
  const info = AssetBundleInfoChecker.assetBundleInfoForName(name);
  if (!info) Logger.info(`Cant find bundle info for: ${name}`);
  return info?.md5FileName;
}

function isCurrent(tag: string): boolean {
  const name = tag.slice(0, Math.max(0, tag.lastIndexOf('_')));
  return AssetBundleInfoChecker.assetBundleInfoForName(name)?.md5FileName === tag;
}
