import type { Publisher } from '#hosts/mini/douyin/Publisher';
import type { MiniGame } from '#hosts/mini/MiniGame';
import type { QuickGame } from '#hosts/mini/QuickGame';
import type { NativeBridge } from '#hosts/native/NativeBridge';
import type { ChannelSettings } from '#platform/channelSettings';
import type { GameRuntime } from '../GamePage';

/** For each mini game and quick game, its platform name in the engine and the modules of its build. */
const BUILDS = {
  wechat: ['WECHAT_GAME', () => import('#hosts/mini/wechat/everything')],
  qq: ['WECHAT_GAME', () => import('#hosts/mini/qq/everything')],
  douyin: ['BYTEDANCE_MINI_GAME', () => import('#hosts/mini/douyin/everything')],
  huawei: ['HUAWEI_QUICK_GAME', () => import('#hosts/mini/huawei/everything')],
  vivo: ['VIVO_MINI_GAME', () => import('#hosts/mini/vivo/everything')],
  oppo: ['OPPO_MINI_GAME', () => import('#hosts/mini/oppo/everything')],
} as const;

export type MiniGameName = keyof typeof BUILDS;

export interface MiniGameDoubles {
  /** Test doubles of the runtime's functions. */
  readonly calls?: MiniGame & QuickGame;
  /** Test doubles of the functions of the publisher's SDK. Only the Douyin build uses them. */
  readonly publisher?: Publisher;
  /** Settings of a real build, such as app ids. */
  readonly settings?: Partial<ChannelSettings>;
}

/** Simulates a mini game or quick game for `openPage`: sets the test doubles, then imports the modules of its build. */
export function miniGame(
  name: MiniGameName,
  { calls = {}, publisher = {}, settings }: MiniGameDoubles = {},
): GameRuntime {
  const [platform, contents] = BUILDS[name];
  return {
    runtime: { platform, isNative: false, isMiniGame: true },
    async prepare() {
      const { runtime } = await import('#hosts/mini/runtime');
      Object.assign(runtime, { game: calls, quick: calls });
      const { publishing } = await import('#hosts/mini/douyin/Publisher');
      publishing.sdk = publisher;
      const { channelSettings } = await import('#platform/channelSettings');
      Object.assign(channelSettings, settings);
      await contents();
    },
  };
}

/**
 * A runtime for `openPage`: an app for phones. `bridge` is the test double of its native part, `contents` imports the
 * modules of its build.
 */
export function nativeApp(bridge: NativeBridge, contents: () => Promise<unknown>): GameRuntime {
  return {
    runtime: { platform: bridge.os === 'iOS' ? 'IOS' : 'ANDROID', isNative: true, isMiniGame: false },
    async prepare() {
      const { nativeHost } = await import('#hosts/native/NativeBridge');
      nativeHost.bridge = bridge;
      await contents();
    },
  };
}
