/** The launcher's files; the lists carry their checksum behind the name. */
export const Bundle = {
  BundleBuildInfoFileName: 'bundle_build',
  LocalBundleInfoFileName: 'bundle_infos',
  RemoteBundleInfoFileName: 'remote_bundle_infos',
} as const;

/** The roots of asset paths, and the marks in folder names that make bundles. */
export const AssetBundleConst = {
  GameAssetRootFolder: 'gameassets/',
  RemoteAssetFolder: 'remote/',
  CodeAssetFolder: 'scripts/',
  i18nAssetFolder: 'i18n/',
  /** Folders that start with it only group bundles. */
  AssetBundleContainerFolderPrefix: '-',
  /** Before the digit that gives a bundle's priority. */
  AssetBundleContainerPrioritySplitor: '-',
} as const;
