import { expect } from 'vitest';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { GetType } from '#data/enums/GetType';
import { GameSynchronizeKey } from '#framework/constants/GameConst';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import type { Account } from '../../accounts/Account';
import type { GameServer } from '../../GameServer';
import { tables } from '../freshServer';
import { GamePage } from '../GamePage';
import { gameLog } from '../gameLog';
import { playEvents } from '../playEvents';
import { simulateOffline } from '../simulateOffline';

export const SPEED = 20;
const { Coin, Diamond } = ResourceType;
/** An item that the player in this test can buy or sell for one diamond. */
export const TOY = '10001';

/** One of several players in a test. Each has a page with the features that the test needs. */
export class Friend {
  /** Coins and candies that the test has added to the player's save, by name. */
  readonly gains = new Map<string, number>();
  /** If true, the player's new connections fail. */
  isOffline = false;
  private readonly store = new MemoryStore();
  private game: Awaited<ReturnType<Friend['load']>> | undefined;
  private id = '';

  constructor(
    readonly name: string,
    readonly server: GameServer,
  ) {}

  /** True while the player's game is closed. */
  get isAway(): boolean {
    return this.game === undefined;
  }

  get rules() {
    return this.game ?? expect.fail(`${this.name} is away`);
  }

  get page(): GamePage {
    return this.rules.page;
  }

  get save() {
    return this.page.save.userData;
  }

  get account(): Account {
    return this.server.accounts.find(this.id) ?? expect.fail(`${this.name} has no account`);
  }

  get cells(): readonly GameBoardGrid[] {
    return this.save.boardData?.gameBoard.boardGrids ?? expect.fail('no board');
  }

  amount(type: ResourceType): number {
    return this.page.amount(type);
  }

  receivedItems(itemId: string): number {
    return this.save.unclaimedData.unclaimedItemData.datas.find((each) => each.itemId === itemId)?.count ?? 0;
  }

  async open(): Promise<void> {
    this.close();
    this.isOffline = false;
    this.game = await this.load();
    this.id = this.page.uid;
  }

  /** Deletes the local save and opens the game again, as on a new device. */
  async openOnNewDevice(): Promise<void> {
    this.close();
    this.store.remove(GameSynchronizeKey.UserDataKey);
    await this.open();
  }

  close(): void {
    this.game?.page.close();
    this.game = undefined;
  }

  crash(): void {
    this.game?.page.crash();
    this.game = undefined;
  }

  /** Makes a small change in the save. `roll` chooses the change. Does nothing if the game must restart. */
  play(roll: (limit: number) => number): void {
    if (this.page.save.isSavingStopped) return;
    const { resData, unclaimedData } = this.save;
    const kind = roll(4);
    if (kind === 0) {
      resData.addResource(Coin, 1, GetType.Task);
      this.gain('Coin', 1);
    } else if (kind === 1 && resData.minusResource(Diamond, 1)) unclaimedData.addItem(TOY, GetType.Task);
    else if (kind === 2 && unclaimedData.unclaimedItemData.takeItemWithId(TOY))
      resData.addResource(Diamond, 1, GetType.Task);
    else this.swapCells(roll);
  }

  gain(name: string, amount: number): void {
    this.gains.set(name, (this.gains.get(name) ?? 0) + amount);
  }

  private swapCells(roll: (limit: number) => number): void {
    const from = this.cells[roll(this.cells.length)];
    const to = this.cells[roll(this.cells.length)];
    if (from && to) [from.item, to.item] = [to.item, from.item];
  }

  /**
   * Opens a page and loads all features that the test needs. This must happen before the next page opens, because each
   * page has its own modules.
   */
  private async load() {
    const page = await GamePage.open({
      address: this.server.address,
      store: this.store,
      speed: SPEED,
      tables,
      pressesButtons: true,
      onLog: gameLog(this.name),
    });
    await import('#cards/UserCardDataModel');
    const { JigsawController } = await import('#events/jigsaw/JigsawController');
    const { CandyController } = await import('#events/candy/CandyController');
    const { YearsEveController } = await import('#events/yearseve/YearsEveController');
    const { CardController } = await import('#cards/CardController');
    const { CardGiveController } = await import('#cards/give/CardGiveController');
    const { ChangeListViewController } = await import('#cards/give/ChangeListViewController');
    const { handInOnServer: grantByServer } = await import('#tasks/handin/handInOnServer');
    const { newItem } = await import('#board/items/newItem');
    const entry = await playEvents(page, this.server);
    const rules = {
      jigsaw: entry.addController(JigsawController),
      candies: entry.addController(CandyController),
      prayer: entry.addController(YearsEveController),
      cards: entry.addController(CardController),
      cardGifts: entry.addController(CardGiveController),
      cardLists: entry.addController(ChangeListViewController),
    };
    for (const each of Object.values(rules)) page.controllers.set(page.game.nameOf(each.constructor) ?? '', each);
    const board = page.save.userData.boardData?.gameBoard;
    if (!board?.isInit) board?.initBoardGrids(page.game.board.BoardSize);
    for (const each of Object.values(rules)) each.gameStart();
    simulateOffline(page, () => this.isOffline);
    return { page, ...rules, grantByServer, newItem };
  }
}
