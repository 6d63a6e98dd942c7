import { vi } from 'vitest';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import type { MiniGame } from '#hosts/mini/MiniGame';
import type { QuickGame } from '#hosts/mini/QuickGame';
import { type StoreBehaviour, showPaymentWindow, storeDouble } from '#hosts/native/testing/stores';
import type { channelSettings as emptySettings } from '#platform/channelSettings';
import type { GameRuntime } from '#server/scenarios/GamePage';
import { type MiniGameName, miniGame, nativeApp } from '#server/scenarios/runtimes/machines';
import { miniLogins } from '#server/scenarios/runtimes/miniLogins';
import { miniStores } from '#server/scenarios/runtimes/miniStores';
import { VideoAdDouble } from '#server/scenarios/runtimes/VideoAdDouble';
import { WECHAT_REMINDERS } from '#social/reminders/kinds';
import type { GameEnvironment } from './GameEnvironment';
import type { HeadlessGame, RuntimePage } from './HeadlessGame';
import { RuntimeCalls } from './RuntimeCalls';
import { MINI_GAMES, type RuntimeName } from './runtimes';

/** Settings that a real build has. */
const SETTINGS: Partial<typeof emptySettings> = {
  appId: 'app',
  appKey: 'key',
  universalLink: 'https://link',
  adAppId: 'ads',
  adUnitId: 'unit',
  reminderTemplates: Object.fromEntries(WECHAT_REMINDERS.map((kind) => [kind, kind])),
};
const VIDEO_MS = 15_000;

/**
 * A phone with the game. Its player and its storage stay the same when the game is opened again. The test doubles of
 * its runtime have working logins, real-name checks, payments and videos.
 */
export class Phone {
  /** What the player and the store do. */
  readonly behaviour: StoreBehaviour = { player: 'Mei' };
  /** The game's calls of the runtime. Each can fail. */
  readonly calls = new RuntimeCalls(this.behaviour);
  /** More functions of a mini game's runtime. */
  moreCalls: MiniGame & QuickGame = {};
  /** System that a mini game sees. */
  system: 'android' | 'ios' = 'android';
  /** Id of the player who pays. Set it before the first payment. */
  uid = '';
  private readonly payments: ReturnType<typeof miniStores>;

  constructor(
    readonly name: RuntimeName,
    readonly environment: GameEnvironment,
  ) {
    const { controls } = environment.server;
    const payOrder = (orderId: string) => controls.pay(this.uid, orderId);
    this.behaviour.onPaid = payOrder;
    this.payments = miniStores({
      payOrder,
      topUp: (fen, paymentId) => controls.topUp(this.uid, fen, paymentId),
      show: ({ pay, answer }) => showPaymentWindow(this.behaviour, pay, answer),
    });
  }

  /** Deletes the game with its storage, and installs it again. */
  reinstall(): void {
    this.environment.store = new MemoryStore();
  }

  /**
   * Creates a game on this phone, with newly loaded modules. `open` of the game starts it. Close the game before you
   * create the next one.
   */
  async createGame(): Promise<HeadlessGame> {
    this.calls.reset();
    vi.resetModules();
    const { HeadlessGame } = await import('./HeadlessGame');
    return new HeadlessGame(this.environment, false, (page) => this.createRuntime(page));
  }

  private createRuntime(page: RuntimePage): GameRuntime | undefined {
    const { name, behaviour, calls } = this;
    behaviour.onExit = page.leave;
    calls.after = page.after;
    if (name === 'web') return undefined;
    if (!isMiniGame(name)) {
      const { app, dn } = storeDouble(name, behaviour);
      return nativeApp(calls.wrapApp(app), async () => {
        const { nativeHost } = await import('#hosts/native/NativeBridge');
        if (dn) nativeHost.dn = calls.wrapDn(dn);
        const { channelSettings } = await import('#platform/channelSettings');
        Object.assign(channelSettings, SETTINGS);
        await import('#hosts/native/everything');
      });
    }
    const { calls: login, publisher } = miniLogins(
      behaviour.player ?? '',
      (answer) =>
        ({ success }) =>
          success?.(answer),
    )[name];
    const createRewardedVideoAd = () => new SelfEndingVideo(behaviour, page.after);
    return miniGame(name, {
      calls: calls.wrapMini({
        ...this.payments.calls,
        ...login,
        ...this.moreCalls,
        createRewardedVideoAd,
        getSystemInfoSync: () => ({ windowWidth: 375, windowHeight: 667, platform: this.system }),
        restartMiniProgram: page.leave,
        restartMiniProgramSync: page.leave,
        exitMiniProgram: page.leave,
        exitApplication: page.leave,
      }),
      publisher: calls.wrapMini({ ...this.payments.publisher, ...publisher, createRewardedVideoAd }),
      settings: SETTINGS,
    });
  }
}

const isMiniGame = (name: RuntimeName): name is MiniGameName => (MINI_GAMES as readonly string[]).includes(name);

/** A video that ends by itself. `behaviour.video` decides if the player watches it. */
class SelfEndingVideo extends VideoAdDouble {
  constructor(
    private readonly behaviour: StoreBehaviour,
    private readonly after: RuntimePage['after'],
  ) {
    super();
  }

  override show(): void {
    super.show();
    const { video } = this.behaviour;
    if (video !== 'silent') this.after(VIDEO_MS, () => this.close(video !== 'broken off'));
  }
}
