import type { KeyValueStore } from '#engine/Host';
import type { SaveParts } from '#server/save/saveParts';
import type { GameEnvironment } from './GameEnvironment';
import type { HeadlessGame } from './HeadlessGame';
import type { Amounts, ResourceCounter, ResourceTotals } from './ResourceCounter';
import { resourcesOf, ServerGrants } from './ServerGrants';
import { countItems, findChangedItems, findDifferences, type PageEnd } from './saveDifferences';

/** This version rises without an upload if a request ends after the last one. */
const VERSION = ' playerData version ';

/**
 * Checks that a player's items and resources change only for known reasons, from one start of the game to the next. Call
 * `begin` before each start.
 */
export class BelongingsCheck {
  private readonly grants = new ServerGrants();
  private resources: Amounts;
  /** Gains and costs of earlier starts that were not checked yet. */
  private unsettled: ResourceTotals | undefined;
  private lastPage: PageEnd | undefined;
  private counter: ResourceCounter | undefined;
  /** State when the game has stopped saving. */
  private end: ReturnType<BelongingsCheck['readEnd']> | undefined;
  /** True if the last page could not store its last changes, so that the next page starts with older progress. */
  private hasLostProgress = false;

  constructor(
    private readonly environment: GameEnvironment,
    played: SaveParts,
  ) {
    // The save may not contain the starting diamonds yet.
    const Diamond = environment.server.tables.packNumber('startingDiamonds');
    this.resources = { Diamond, ...resourcesOf(played) };
  }

  async begin(game: HeadlessGame): Promise<void> {
    const { ResourceCounter } = await import('./ResourceCounter');
    const { PlayerManager } = await import('#data/PlayerManager');
    this.counter = new ResourceCounter(this.unsettled);
    this.end = undefined;
    game.onSessionEnd = () => {
      if (PlayerManager.instance) this.end ??= this.readEnd(game);
    };
  }

  /**
   * Returns a line for each item that has changed while the game was closed. Call it when the game is open. `hasBought` is
   * true if paid goods have arrived during the start, so that the player may have more items.
   */
  async findChangedItems(game: HeadlessGame, hasBought: boolean): Promise<string[]> {
    if (this.hasLostProgress) {
      await this.restart();
      return [];
    }
    if (!this.lastPage) return [];
    const page = { ...this.lastPage, isAbrupt: this.lastPage.isAbrupt || hasBought };
    return findChangedItems(page, countItems(game.parts), game.save.level);
  }

  /** Call it instead of `settle` if the game was closed, has stopped saving, or has not opened. */
  abandon(game: HeadlessGame): void {
    const end = this.end ?? (game.hasSave ? this.readEnd(game) : undefined);
    if (end) {
      this.unsettled = end.totals;
      this.lastPage = end.page;
    }
    game.endAbruptly();
    // The game writes its last changes when it is hidden, unless it has stopped saving before.
    this.hasLostProgress ||= !(this.end?.isStored ?? this.isStored(game));
  }

  /** Checks only what changes from now on. */
  private async restart(): Promise<void> {
    const { ResourceCounter } = await import('./ResourceCounter');
    this.hasLostProgress = false;
    this.resources = ResourceCounter.readSave();
    this.counter = new ResourceCounter();
    this.grants.reset();
  }

  /** True if the phone or the server has the latest progress. A phone with a full storage can store nothing. */
  private isStored(game: HeadlessGame): boolean {
    if (!game.hasSave) return true;
    const { uid, save, host } = game;
    const store: KeyValueStore = host.store;
    const isOnPhone = store.hasStored?.(save.synchronizeKey) ?? true;
    return isOnPhone || this.environment.server.accounts.find(uid)?.save.version === save.version;
  }

  /** Uploads the save and closes the game. Returns a line for each gain, cost or difference without an explanation. */
  async settle(game: HeadlessGame): Promise<string[]> {
    const { uid } = game;
    const { readParts } = await import('./HeadlessGame');
    const { ResourceCounter } = await import('./ResourceCounter');
    // Adds missing amounts to the save, because reading them later would change it again.
    ResourceCounter.readSave();
    const stored = () => this.environment.server.accounts.find(uid)?.save;
    let parts = await game.upload();
    // An upload can fail because of an earlier trouble, or wait for the comparison of the saves.
    for (let retry = 0; retry < 6 && stored()?.version !== game.save.version; retry++) {
      await game.wait(10);
      parts = await game.upload();
    }
    const faults = this.counter?.findDifferences(this.resources, this.grants.granted) ?? [];
    this.resources = ResourceCounter.readSave();
    this.grants.reset();
    this.unsettled = undefined;
    this.lastPage = { items: countItems(parts), level: game.save.level, isAbrupt: false };
    await game.close();
    const differences = findDifferences('the server has', parts, readParts(stored()?.parts ?? new Map()));
    return [...faults, ...differences.filter((line) => !line.includes(VERSION))];
  }

  private readEnd(game: HeadlessGame) {
    if (!this.counter) throw new Error('Call `begin` first.');
    const page: PageEnd = { items: countItems(game.parts), level: game.save.level, isAbrupt: true };
    return { totals: this.counter.copy(), page, isStored: this.isStored(game) };
  }
}
