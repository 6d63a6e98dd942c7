import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import type { SaveParts } from '#server/save/saveParts';
import { createPlayerSave } from '../players/playerOptions';
import { createGift, GIFT_CARD } from './eveningTroubles';
import { GameEnvironment } from './GameEnvironment';
import type { HeadlessGame } from './HeadlessGame';
import { MiniGamePhone } from './MiniGamePhone';
import { Phone } from './Phone';
import type { RuntimeName } from './runtimes';

/* The player opens links with cards from friends, but the game ends or is left before their windows have opened. */

// Pictures and figures are not drawn, so they need no browser.
vi.mock('#hosts/web/textures', () => ({
  pageOf: ({ width, height }: { readonly width: number; readonly height: number }) => ({ width, height, image: {} }),
  freePage: () => {},
}));
vi.mock('#hosts/web/skeletonOf', () => ({ skeletonOf: ({ json }: { readonly json: unknown }) => json }));

type Link = Readonly<Record<string, string>>;

class LinkTrial {
  private readonly folder = mkdtempSync(join(tmpdir(), 'links-'));
  private readonly environment: GameEnvironment;
  private readonly phone: Phone;
  readonly mini: MiniGamePhone;
  private game: HeadlessGame | undefined;
  private readonly gifts: string[] = [];

  constructor(runtime: RuntimeName, played: SaveParts) {
    this.environment = new GameEnvironment(this.folder, { played });
    this.phone = new Phone(runtime, this.environment);
    this.mini = new MiniGamePhone(runtime, this.environment);
    this.phone.moreCalls = this.mini.calls;
  }

  begin(): Promise<void> {
    return this.environment.server.start();
  }

  async end(): Promise<void> {
    await this.game?.close();
    await this.environment.server.stop();
    rmSync(this.folder, { recursive: true });
  }

  async createLink(): Promise<Link> {
    const link = await createGift(this.environment);
    this.gifts.push(link.recordId);
    return link;
  }

  /** Ends the game, and starts it again. Waits `seconds`, or by default until the first page is open. */
  async open(query: Link = {}, seconds?: number): Promise<void> {
    this.game?.endAbruptly();
    this.mini.launchOptions = { query };
    const game = await this.phone.createGame();
    this.game = game;
    await this.mini.connect(game);
    const { playStart } = await import('./playStart');
    if (seconds === undefined) {
      expect(await playStart(game)).toBe('open');
      return;
    }
    await game.start();
    await game.wait(seconds);
  }

  set player(name: string) {
    this.phone.behaviour.player = name;
  }

  /** Waits a minute, and closes each window with a card. Returns the number of these windows. */
  async countWindows(): Promise<number> {
    const { BaseViewController } = await import('#framework/views/BaseViewController');
    const { Entry } = await import('#framework/Entry');
    const window = Entry.getControllerByName('GetCardViewController', BaseViewController);
    let windows = 0;
    for (let seconds = 0; seconds < 60; seconds++) {
      await this.game?.wait(1);
      if (!window?.isViewVisible) continue;
      windows++;
      window.hideView();
    }
    return windows;
  }

  /** Returns how many copies of the friends' card the player has. */
  async countCopies(): Promise<number | undefined> {
    const { CardController } = await import('#cards/CardController');
    return CardController.instance?.getCardData(GIFT_CARD)?.count;
  }

  /** Ids of the gifts that nobody has claimed. */
  get waitingGifts(): readonly string[] {
    const { accounts } = this.environment.server;
    return this.gifts.filter((id) => !accounts.find(id.split('-')[0] ?? '')?.cardGifts[0]?.takenBy);
  }
}

let trial: LinkTrial;

afterEach(() => trial.end());

test.each(['wechat', 'qq', 'douyin'] as const)(
  '%s: the player gets all cards from friends, whenever the game is left or ended',
  { timeout: 300_000 },
  async (runtime) => {
    const played = await createPlayerSave({ level: '18', guides: 'done' });
    trial = new LinkTrial(runtime, played ?? expect.fail('The options describe no save.'));
    await trial.begin();
    const { mini } = trial;
    // The phone ends the game before and after the login, and directly after the first page has appeared.
    for (const seconds of [0, 0.1, 0.2, 0.3, 0.4, 0.5]) await trial.open(await trial.createLink(), seconds);
    // The player leaves the game while it loads, and returns without a link, and then with another one.
    await trial.open(await trial.createLink(), 0.1);
    for (const query of [{}, await trial.createLink()]) {
      mini.hide();
      mini.show({ query });
    }
    // The game restarts, and the player opens it with a new link.
    const { PlatformManager } = await import('#platform/PlatformManager');
    PlatformManager.instance.platform?.restartGame();
    await trial.open(await trial.createLink());
    await trial.countWindows();
    expect([await trial.countCopies(), trial.waitingGifts]).toEqual([9, []]);
    // Links that were handled are not opened again.
    await trial.open();
    expect([await trial.countWindows(), await trial.countCopies()]).toEqual([0, 9]);
  },
);

test('douyin: the next player of the phone does not get the cards of the last one', { timeout: 300_000 }, async () => {
  const played = await createPlayerSave({ level: '18', guides: 'done' });
  trial = new LinkTrial('douyin', played ?? expect.fail('The options describe no save.'));
  await trial.begin();
  await trial.open();
  await trial.open(await trial.createLink(), 0);
  trial.player = 'Li';
  await trial.open();
  expect([await trial.countWindows(), trial.waitingGifts.length]).toEqual([0, 1]);
  trial.player = 'Mei';
  await trial.open();
  expect([await trial.countWindows(), trial.waitingGifts]).toEqual([1, []]);
});
