import { STORE_NAMES } from '#hosts/native/testing/stores';
import type { MiniGameName } from '#server/scenarios/runtimes/machines';

export const MINI_GAMES = [
  'wechat',
  'qq',
  'douyin',
  'huawei',
  'vivo',
  'oppo',
] as const satisfies readonly MiniGameName[];

/** The names of all runtimes. "web" is a browser, and "none" an Android app that uses QuickGame. */
export const RUNTIMES = ['web', ...MINI_GAMES, ...STORE_NAMES] as const;
export type RuntimeName = (typeof RUNTIMES)[number];
