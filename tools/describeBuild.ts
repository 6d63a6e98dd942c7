import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { BundleBuildInfo } from '#framework/assets/BundleBuildInfo';
import { BaseURLs } from '#framework/constants/ServerURLs';
import { GameUtils } from '#framework/utils/GameUtils';

const RECORD_FILE = fileURLToPath(new URL('../dist/content/assets/bundle_build.txt', import.meta.url));

/** Tells whether the game is a test build or a release with this build record, and why. */
export function describeBuild(record = readFileSync(RECORD_FILE, 'utf8')): string {
  const info = new BundleBuildInfo(record);
  AssetBundleInfoChecker.currentBundleBuildInfo = info;
  const address = `baseUrl in content/build.json is "${info.baseUrl}"`;
  const release = 'Release in src/framework/constants/ServerURLs.ts';
  return GameUtils.isTest()
    ? `This is a TEST BUILD, in which players can open the test panel: ${address}, but ${release} is "${BaseURLs.Release}".`
    : `This is a RELEASE: ${address}, the same as ${release}.`;
}
