import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import { expect, test, vi } from 'vitest';
import type { CardController } from '#cards/CardController';
import { resourceOfReward } from '#common/rewards/rewardKinds';
import { GetType } from '#data/enums/GetType';
import type { UserDataModel } from '#data/UserDataModel';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { RandomGenerator } from '#framework/utils/RandomGenerator';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnMid,
  NcCdKeyRewardSchema,
  NcGiveCardSchema,
  NsCdKeyRewardSchema,
  NsGiveCardSchema,
  type UserData,
} from '#schema/pb';
import type { MailViewController } from '#social/mail/MailViewController';
import { readConfig } from '#tools/schema/packConfig';
import { AccountStore } from '../accounts/AccountStore';
import { isGranted } from '../accounts/isGranted';
import { Albums } from '../cards/Albums';
import { GameServer } from '../GameServer';
import { SaveChange } from '../save/SaveChange';
import { joinSave } from '../save/saveParts';
import { takenIdsOf } from '../social/takenIdsOf';
import { answerStrictly } from '../testing/answerStrictly';
import { GamePage, LOSS_DETECTION_MS } from './GamePage';
import { buy, preparePurchases } from './preparePurchases';
import { simulateOffline } from './simulateOffline';

/*
 * A player uses a phone and a tablet in turn, with lost connections, lost responses and closed pages.
 * Progress of one device may replace that of the other one, but rewards and gifts must count exactly once. `npm run
 * test:connection` runs a longer version.
 */

const TURN_COUNT = Math.ceil(Number(process.env.STORM_TROUBLES ?? 30) / 6);
const SEED = Number(process.env.STORM_SEED ?? 1);
const SPEED = 20;
const TABLES = readConfig(['content/tables']);
const { Coin, Diamond, Money } = ResourceType;
const PACK = { id: '180018', diamonds: 80 };
const CODE = { rewards: '1204001', diamonds: 30 };
const CARD = '1300101';
const CARDS = 20;
/** An item that the player in this test can buy or sell for one diamond. */
const TOY = '10001';
/** Largest number of restarts in a row. The test fails if the game asks for more. */
const MAX_RESTARTS = 3;
const SAVE_TIMEOUT_MS = 30_000;
const ANSWERS = [
  undefined,
  EnMid.MID_NC_USER_SAVE_DATA,
  EnMid.MID_NC_CD_KEY_REWARD,
  EnMid.MID_NC_IAP_SEARCH_BILL_ORDER,
  EnMid.MID_NC_GIVE_CARD,
  EnMid.MID_NC_TAKE_EMAIL,
];

const pause = (milliseconds: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** Returns the sum of diamonds and toys. It stays the same when the player buys or sells a toy. */
const diamondsAndToys = ({ resourceData, propertyData }: UserData): number =>
  (resourceData?.resMap.find(({ type }) => type === Diamond)?.value ?? 0) +
  (propertyData?.unclaimedDatas.find(({ itemId }) => itemId === TOY)?.count ?? 0);

class Device {
  readonly store = new MemoryStore();
  isOffline = false;
  private game: Awaited<ReturnType<Device['load']>> | undefined;

  constructor(
    readonly name: string,
    private readonly server: GameServer,
  ) {}

  get page(): GamePage | undefined {
    return this.game?.page;
  }

  get cards(): CardController | undefined {
    return this.game?.cards;
  }

  async open(): Promise<GamePage> {
    this.close();
    this.isOffline = false;
    this.game = await this.load();
    return this.game.page;
  }

  /**
   * Opens a page and loads the features for purchases, mails and cards. Each page needs this, because pages do not
   * share modules.
   */
  private async load() {
    const { address, controls } = this.server;
    // The player needs some time to change the device.
    controls.forwardClock(60);
    const page = await GamePage.open({
      address,
      store: this.store,
      speed: SPEED,
      tables: TABLES,
      pressesButtons: true,
    });
    await preparePurchases(page);
    await import('#cards/UserCardDataModel');
    const { CardController } = await import('#cards/CardController');
    const { MailViewController } = await import('#social/mail/MailViewController');
    const { claimFromServer } = await import('#common/rewards/serverRewards');
    const cards = new CardController();
    const mails = new MailViewController();
    page.controllers.set('CardController', cards);
    page.controllers.set('MailViewController', mails);
    mails.init();
    mails.gameStart();
    return { page, cards, mails: mails as MailViewController, claim: claimFromServer };
  }

  close(): void {
    this.game?.page.close();
    this.game = undefined;
  }

  crash(): void {
    this.game?.page.crash();
    this.game = undefined;
  }

  async claim(message: Message, reply: GenMessage<Message>): Promise<void> {
    await this.game?.claim(message, reply, GetType.None);
  }

  async openMails(): Promise<void> {
    await this.game?.mails.updateMail();
    await this.game?.mails.rewardAllMail();
  }

  /** Cuts the connection. It cannot be restored while `isOffline` is true. */
  disconnect(page: GamePage): void {
    if (this.isOffline) return;
    this.isOffline = true;
    simulateOffline(page, () => this.isOffline);
    const { Socket } = page.game;
    Socket.session?.close(false);
    void Socket.reconnect();
  }
}

class TwoDevices {
  readonly steps: string[] = [];
  private readonly random = new RandomGenerator(SEED);
  private readonly phone: Device;
  private readonly tablet: Device;
  private uid = '';
  /**
   * Sum of diamonds and toys at the start.
   * The next fields are for later rewards: the diamonds in each mail, the number of gift codes, and the number of gifts
   * from support.
   */
  private before = 0;
  private readonly mails = new Map<string, number>();
  private codes = 0;
  private gifts = 0;

  constructor(private readonly server: GameServer) {
    this.phone = new Device('phone', server);
    this.tablet = new Device('tablet', server);
  }

  private readonly actions: Readonly<Record<string, (device: Device, page: GamePage) => unknown>> = {
    plays: (_, page) => this.play(page),
    'plays for a long time': async (_, page) => {
      for (let i = 0; i < 12; i++) {
        this.play(page);
        await pause(this.below(4));
      }
    },
    'loses the connection': (device, page) => device.disconnect(page),
    'gets the connection back': (device) => {
      device.isOffline = false;
    },
    'buys a pack': (_, page) => this.waitShortly(buy(page, PACK.id)),
    'redeems a gift code': (device) => {
      const cdKey = `C${this.codes++}`;
      this.server.controls.writeCode(cdKey, CODE);
      return this.waitShortly(device.claim(make(NcCdKeyRewardSchema, { cdKey }), NsCdKeyRewardSchema));
    },
    'gives a card': (device) =>
      this.waitShortly(device.claim(make(NcGiveCardSchema, { cardId: CARD }), NsGiveCardSchema)),
    'opens a mail': (device) => {
      this.server.controls.writeMail(this.uid, { title: 'Gift', content: '', rewards: CODE.rewards });
      return this.waitShortly(device.openMails());
    },
    'gets a gift from support': () => {
      this.server.controls.giveGoods(this.uid, { [Money]: 1 });
      this.gifts++;
    },
    'closes the page': (device) => device.close(),
    'crashes the page': (device) => device.crash(),
    'hides the page': (_, page) => page.hide(),
    'shows the page again': (_, page) => page.show(),
    'gets no answer': () => this.server.controls.loseNextResponse(ANSWERS[this.below(ANSWERS.length)]),
    'has a save refused': () =>
      this.server.controls.refuseNext(EnErrorCode.CODE_INVALID_SYNC_STATE, EnMid.MID_NC_USER_SAVE_DATA),
    'continues while the server restarts': () => this.server.restart(),
    'plays during maintenance': async (_, page) => {
      this.server.controls.setMaintenance(true);
      this.play(page);
      await pause(this.below(100));
      this.server.controls.setMaintenance(false);
    },
    'is banned by mistake': async (_, page) => {
      this.server.controls.ban(this.uid, { code: EnErrorCode.CODE_ACCOUNT_IS_BAN, text: 'by mistake' });
      this.play(page);
      await pause(this.below(100));
      this.server.controls.ban(this.uid, undefined);
    },
    'does nothing': () => pause(this.below(150)),
  };

  async run(): Promise<void> {
    await this.prepareDevices();
    for (let turn = 0; turn < TURN_COUNT; turn++) {
      const device = this.below(2) ? this.phone : this.tablet;
      for (const deed of this.below(2) ? this.randomActions() : this.offlineActions()) await this.do(device, deed);
    }
    this.server.faults.clear();
    for (const device of [this.phone, this.tablet]) device.close();
    for (const device of [this.phone, this.tablet, this.phone]) await this.fetchAll(device);
    for (const device of [this.phone, this.tablet]) this.check(await device.open(), device);
  }

  /** Creates a player with diamonds and spare cards, and stores the login on both devices. */
  private async prepareDevices(): Promise<void> {
    const { phone, tablet } = this;
    const { save, uid } = await phone.open();
    this.uid = uid;
    save.userData.playerData.level = 18;
    const card = phone.cards?.getCardData(CARD) ?? expect.fail('no card');
    card.addCount(CARDS);
    phone.cards?.getGroupData(card.groupId)?.setUnlock();
    save.userData.resData.addResource(Diamond, 200, GetType.Task);
    await this.fetchAll(phone);
    this.before = diamondsAndToys(this.served);
    this.noteMails();
    tablet.store.set('com.socket.account', phone.store.get('com.socket.account') ?? '');
  }

  /**
   * Records how many diamonds each mail contains as soon as the server stores the mail, because automatic letters can
   * arrive and be taken at any time.
   */
  private noteMails(): void {
    const { mails } = this;
    const { keep } = AccountStore.prototype;
    vi.spyOn(AccountStore.prototype, 'keep').mockImplementation(function (this: AccountStore, account, ...others) {
      for (const { id, rewards } of account.social.mails) {
        const diamonds = rewards.filter(({ type }) => resourceOfReward(type) === Diamond);
        const amount = diamonds.reduce((sum, each) => sum + each.amount, 0);
        mails.set(id, amount);
      }
      return keep.call(this, account, ...others);
    });
  }

  private randomActions(): string[] {
    return Array.from({ length: 1 + this.below(6) }, () => this.oneOf(Object.keys(this.actions)));
  }

  /** Returns actions for a turn in which the connection is lost, such as buying a pack and then playing offline. */
  private offlineActions(): string[] {
    const dealings = ['buys a pack', 'redeems a gift code', 'gives a card', 'opens a mail', 'gets no answer'];
    const steps = Array.from({ length: this.below(6) }, () => 'plays for a long time');
    const end = this.oneOf(['closes the page', 'crashes the page', 'does nothing']);
    return [this.oneOf(dealings), this.oneOf(dealings), 'loses the connection', ...steps, end];
  }

  private async do(device: Device, deed: string): Promise<void> {
    const page = await this.playable(device);
    this.steps.push(`the ${device.name} ${deed}`);
    await this.actions[deed]?.(device, page);
    expect(this.atServer, this.story).toEqual(this.due);
  }

  private play({ save, game: { PlayerManager } }: GamePage): void {
    for (let moves = this.below(8); moves >= 0; moves--) {
      this.move(save.userData);
      const way = this.below(4);
      if (way < 2) PlayerManager.sync();
      else if (way === 2) PlayerManager.forceSync();
    }
  }

  private move({ resData, unclaimedData }: UserDataModel): void {
    const kind = this.below(3);
    if (kind === 0) resData.addResource(Coin, 1, GetType.Task);
    else if (kind === 1 && resData.minusResource(Diamond, 1)) unclaimedData.addItem(TOY, GetType.Task);
    else if (kind === 2 && unclaimedData.unclaimedItemData.takeItemWithId(TOY))
      resData.addResource(Diamond, 1, GetType.Task);
  }

  /** Returns the open page of the device. Opens a new one if there is none, or if the game must restart. */
  private async playable(device: Device): Promise<GamePage> {
    for (let restarts = 0; restarts <= MAX_RESTARTS; restarts++) {
      const page = device.page ?? (await device.open());
      expect(page.uid).toBe(this.uid);
      if (!page.game.Socket.isOver) {
        if (page.hasPrompt && !device.isOffline) page.pressButton();
        return page;
      }
      device.close();
    }
    return expect.fail(`The ${device.name} asks for a restart again and again ${this.story}`);
  }

  /** Takes all mails and paid goods. Repeats this until the server has a save that contains them. */
  private async fetchAll(device: Device): Promise<void> {
    const end = Date.now() + SAVE_TIMEOUT_MS;
    for (let known = -1; ; ) {
      const { game, save } = await this.playable(device);
      await game.SDKManager.Pay.orders.check();
      await device.openMails();
      if (!save.isBusy) {
        const { orders, social, save: stored } = this.account;
        const waits = social.mails.length + orders.filter(({ state }) => state === 'paid').length;
        if (waits === 0 && known >= 0 && stored.version >= known) return;
        game.PlayerManager.forceSync();
        known = save.userData.version;
      }
      if (Date.now() > end) expect.fail(`The ${device.name} cannot save ${this.story}`);
      await pause(10);
    }
  }

  private check({ save }: GamePage, device: Device): void {
    const has = {
      diamonds: diamondsAndToys(save.userData.userDataModel),
      cards: device.cards?.getCardData(CARD)?.count,
      gifts: save.userResData.getResourceByType(Money),
    };
    expect(has, `on the ${device.name} ${this.story}`).toEqual({ ...this.due, gifts: this.gifts });
  }

  private get account() {
    return this.server.accounts.find(this.uid) ?? expect.fail('no account');
  }

  private get served(): UserData {
    return joinSave(this.account.save.parts);
  }

  private get atServer() {
    const albums = new Albums(new SaveChange(this.account.save.parts), this.server.tables);
    return { diamonds: diamondsAndToys(this.served), cards: albums.card(CARD)?.count };
  }

  /** Diamonds and cards that the player must have, calculated from the data on the server. */
  private get due() {
    const { account } = this;
    const { orders, cardGifts, social } = account;
    const packs = orders.filter(({ orderId }) => isGranted(account, `order:${orderId}`));
    const codes = Array.from({ length: this.codes }, (_, i) => `code:C${i}`).filter((claim) =>
      isGranted(account, claim),
    );
    const receipts = takenIdsOf(account, 'mailId');
    const isTaken = (id: string) => receipts.includes(id) || !social.mails.some((mail) => mail.id === id);
    const mails = [...this.mails].reduce((sum, [id, diamonds]) => sum + (isTaken(id) ? diamonds : 0), 0);
    return {
      diamonds: this.before + PACK.diamonds * packs.length + CODE.diamonds * codes.length + mails,
      cards: CARDS - cardGifts.length,
    };
  }

  private get story(): string {
    return `after ${this.steps.join(', ')}`;
  }

  /** Waits for the request, but not longer than 300 ms, because players do not always wait. */
  private waitShortly(deal: Promise<unknown>): Promise<unknown> {
    return Promise.race([deal, pause(this.below(300))]);
  }

  private oneOf(names: readonly string[]): string {
    return names[this.below(names.length)] ?? '';
  }

  private below(limit: number): number {
    return Math.floor(this.random.random() * limit);
  }

  end(): void {
    for (const device of [this.phone, this.tablet]) device.crash();
  }
}

test(`loses and duplicates nothing if a player changes between two devices (seed ${SEED})`, {
  timeout: 60_000 + TURN_COUNT * 20_000,
}, async () => {
  const folder = mkdtempSync(join(tmpdir(), 'turns-'));
  const server = new GameServer({
    dataFolder: folder,
    playMoney: true,
    lossDetectionMs: LOSS_DETECTION_MS / SPEED,
    adaptHandler: answerStrictly,
  });
  await server.start();
  const player = new TwoDevices(server);
  try {
    await player.run();
  } finally {
    player.end();
    await server.stop();
    rmSync(folder, { recursive: true });
  }
});
