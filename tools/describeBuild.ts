import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { BundleBuildInfo } from '#framework/assets/BundleBuildInfo';
import { BaseURLs } from '#framework/constants/ServerURLs';
import { GameUtils } from '#framework/utils/GameUtils';
import { buildSettings } from '#platform/buildSettings';
import { PUBLISHED_RECORD } from './content/catalogue';

const RECORD_FILE = fileURLToPath(new URL(`../dist/content/${PUBLISHED_RECORD}`, import.meta.url));
/** Matches the company and the addresses that belong to nobody. */
const EXAMPLE_VALUE = /^野餐小铺工作室$|\.example\b/;

/** Returns the build record for published games. */
export const readPublishedRecord = (): string => readFileSync(RECORD_FILE, 'utf8');

/**
 * Tells whether the game is a test build or a release with this build record, and why. Also names the `settings` that
 * still have example values.
 */
export function describeBuild(
  record = readPublishedRecord(),
  settings: Readonly<Record<string, string>> = buildSettings,
): string {
  const info = new BundleBuildInfo(record);
  AssetBundleInfoChecker.currentBundleBuildInfo = info;
  const address = `baseUrl in content/build.json is "${info.baseUrl}"`;
  const release = 'Release in src/framework/constants/ServerURLs.ts';
  const kind = GameUtils.isTest()
    ? `This is a TEST BUILD, in which players can open the test panel: ${address}, but ${release} is "${BaseURLs.Release}".`
    : `This is a RELEASE: ${address}, the same as ${release}.`;
  const examples = Object.keys(settings).filter((name) => EXAMPLE_VALUE.test(settings[name] ?? ''));
  return examples.length
    ? `${kind}\nThese settings in src/platform/buildSettings.ts still have EXAMPLE VALUES: ${examples.join(', ')}.`
    : kind;
}
