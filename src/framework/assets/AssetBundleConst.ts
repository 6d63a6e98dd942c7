/**
 * File names of the build record and of the two lists of bundles, without ".txt". The names of the lists continue with
 * a checksum.
 */
export const Bundle = {
  BundleBuildInfoFileName: 'bundle_build',
  LocalBundleInfoFileName: 'bundle_infos',
  RemoteBundleInfoFileName: 'remote_bundle_infos',
} as const;

/** Top folders of assets and code, and characters with a special meaning in folder names. */
export const AssetBundleConst = {
  GameAssetRootFolder: 'gameassets/',
  RemoteAssetFolder: 'remote/',
  CodeAssetFolder: 'scripts/',
  i18nAssetFolder: 'i18n/',
  /** A folder whose name starts with this character is no bundle, but contains bundles. */
  AssetBundleContainerFolderPrefix: '-',
  /** Comes before the priority in a folder name, such as "common-5". */
  AssetBundleContainerPrioritySplitor: '-',
} as const;
