import type { Publisher } from '#hosts/mini/douyin/Publisher';
import type { MiniGame } from '#hosts/mini/MiniGame';
import type { QuickGame } from '#hosts/mini/QuickGame';
import type { NativeBridge } from '#hosts/native/NativeBridge';
import type { ChannelSettings } from '#platform/channelSettings';
import type { Machine } from '../GamePage';

/** For each mini game its name in the engine and all that its build contains. */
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
  /** What the runtime offers the game. */
  readonly calls?: MiniGame & QuickGame;
  /** What Douyin's publisher offers. */
  readonly publisher?: Publisher;
  /** App ids and the like, which a real build brings. */
  readonly settings?: Partial<ChannelSettings>;
}

/** The app of WeChat or its like. */
export function miniGame(name: MiniGameName, { calls = {}, publisher = {}, settings }: MiniGameDoubles = {}): Machine {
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

/** An app of the game's own. `bridge` is the double of its native part, `contents` imports the agents of its build. */
export function nativeApp(bridge: NativeBridge, contents: () => Promise<unknown>): Machine {
  return {
    runtime: { platform: bridge.os === 'iOS' ? 'IOS' : 'ANDROID', isNative: true, isMiniGame: false },
    async prepare() {
      const { nativeHost } = await import('#hosts/native/NativeBridge');
      nativeHost.bridge = bridge;
      await contents();
    },
  };
}
