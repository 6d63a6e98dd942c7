import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { vi } from 'vitest';
import type { GameServer } from '#server/GameServer';
import type { SaveParts } from '#server/save/saveParts';
import { createGift, GIFT_CARD } from './eveningTroubles';
import { GameEnvironment } from './GameEnvironment';
import type { HeadlessGame } from './HeadlessGame';
import { MiniGamePhone } from './MiniGamePhone';
import { Phone } from './Phone';
import { PhoneNetwork } from './PhoneNetwork';
import type { RuntimeName } from './runtimes';

type Link = Readonly<Record<string, string>>;

/** A player of a mini game who sends links to friends and opens theirs. The phone can end the game at any moment. */
export class LinkTrial {
  private readonly folder = mkdtempSync(join(tmpdir(), 'links-'));
  /** True if the phone ends the game as soon as the game opens the window for sharing. */
  isEndedBySharing = false;
  /** Text keys of the short messages that the player has read. */
  readonly messages: string[] = [];
  readonly mini: MiniGamePhone;
  private readonly environment: GameEnvironment;
  private readonly phone: Phone;
  private currentGame: HeadlessGame | undefined;
  private currentNetwork: PhoneNetwork | undefined;
  private readonly gifts: string[] = [];

  constructor(runtime: RuntimeName, played: SaveParts) {
    this.environment = new GameEnvironment(this.folder, { played, playMoney: true });
    this.phone = new Phone(runtime, this.environment);
    this.mini = new MiniGamePhone(runtime, this.environment);
    const { calls } = this.mini;
    this.phone.moreCalls = {
      ...calls,
      shareAppMessage: (options) => {
        if (this.isEndedBySharing) this.game.endAbruptly();
        else calls.shareAppMessage?.(options);
      },
    };
  }

  get game(): HeadlessGame {
    if (!this.currentGame) throw new Error('The game was not opened yet.');
    return this.currentGame;
  }

  get network(): PhoneNetwork {
    if (!this.currentNetwork) throw new Error('The game was not opened yet.');
    return this.currentNetwork;
  }

  get server(): GameServer {
    return this.environment.server;
  }

  begin(): Promise<void> {
    return this.server.start();
  }

  async end(): Promise<void> {
    await this.currentGame?.close();
    await this.server.stop();
    rmSync(this.folder, { recursive: true });
  }

  async createLink(): Promise<Link> {
    const link = await createGift(this.environment);
    this.gifts.push(link.recordId);
    return link;
  }

  /** Ends the game, and starts it again. Waits `seconds`, or by default until the first page is open. */
  async open(query: Link = {}, seconds?: number): Promise<void> {
    this.currentGame?.endAbruptly();
    this.mini.launchOptions = { query };
    const game = await this.phone.createGame();
    this.currentGame = game;
    this.currentNetwork = new PhoneNetwork(game);
    await this.mini.connect(game, this.currentNetwork);
    const { TipsManager } = await import('#framework/views/TipsManager');
    vi.spyOn(TipsManager.prototype, 'show').mockImplementation((key) => void this.messages.push(String(key)));
    const { playStart } = await import('./playStart');
    if (seconds === undefined) {
      const result = await playStart(game);
      if (result !== 'open') throw new Error(`The start was ${result}.`);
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
      await this.game.wait(1);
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
    const { accounts } = this.server;
    return this.gifts.filter((id) => !accounts.find(id.split('-')[0] ?? '')?.cardGifts[0]?.takenBy);
  }

  /** Taps the visible button with this name. Returns false if there is none. */
  async tap(name: string): Promise<boolean> {
    const { openButtons } = await import('./readScreen');
    const button = openButtons().findLast((each) => each.name === name);
    if (button) await this.game.tap(button);
    return button !== undefined;
  }
}
