import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Message } from '@bufbuild/protobuf';
import type { GenMessage } from '@bufbuild/protobuf/codegenv2';
import { expect, test, vi } from 'vitest';
import type { CardController } from '#cards/CardController';
import { resourceOfReward } from '#common/rewards/rewardKinds';
import { GetType } from '#data/GetType';
import type { UserDataModel } from '#data/UserDataModel';
import { RandomGenerator } from '#framework/RandomGenerator';
import { ResourceType } from '#framework/ResourceDefine';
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
import { Albums } from '../cards/Albums';
import { GameServer } from '../GameServer';
import { isGranted } from '../save/applyUpload';
import { SaveChange } from '../save/SaveChange';
import { joinSave } from '../save/saveParts';
import { takenIdsOf } from '../social/checkArrival';
import { GamePage } from './GamePage';
import { mindTunnels } from './mindTunnels';
import { buy, openTill } from './openTill';

/*
 * Somebody plays on a phone and on a tablet by turns, through tunnels, lost answers and closed pages. What he played may
 * give way to the other device; whatever he was given or gave away counts once. `npm run test:connection` brings more of it.
 */

const TURNS = Math.ceil(Number(process.env.STORM_TROUBLES ?? 30) / 6);
const SEED = Number(process.env.STORM_SEED ?? RandomGenerator.generateSeed());
const SPEED = 20;
const TABLES = readConfig(['content/tables']);
const { Coin, Diamond, Money } = ResourceType;
const PACK = { id: '180018', diamonds: 80 };
const CODE = { rewards: '1204001', diamonds: 30 };
const CARD = '1300101';
const CARDS = 20;
/** Bought with a diamond, and sold for one. */
const TOY = '10001';
/** Whoever is asked to start the game again so often in a row cannot play any more. */
const MOST_RESTARTS = 3;
const PATIENCE = 30_000;
const ANSWERS = [
  undefined,
  EnMid.MID_NC_USER_SAVE_DATA,
  EnMid.MID_NC_CD_KEY_REWARD,
  EnMid.MID_NC_IAP_SEARCH_BILL_ORDER,
  EnMid.MID_NC_GIVE_CARD,
  EnMid.MID_NC_TAKE_EMAIL,
];

const pause = (milliseconds: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** Diamonds, and what they were spent on. */
const worth = ({ resourceData, propertyData }: UserData): number =>
  (resourceData?.resMap.find(({ type }) => type === Diamond)?.value ?? 0) +
  (propertyData?.unclaimedDatas.find(({ itemId }) => itemId === TOY)?.count ?? 0);

class Device {
  readonly store = new MemoryStore();
  isInTunnel = false;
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
    this.isInTunnel = false;
    this.game = await this.load();
    return this.game.page;
  }

  /** What a page needs to buy, to open mails and to give cards; each page has modules of its own. */
  private async load() {
    const { address } = this.server;
    const page = await GamePage.open({ address, store: this.store, speed: SPEED, tables: TABLES, patient: true });
    await openTill(page);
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

  /** Play goes on; the line is dead until `isInTunnel` ends. */
  enterTunnel(page: GamePage): void {
    if (this.isInTunnel) return;
    this.isInTunnel = true;
    mindTunnels(page, () => this.isInTunnel);
    const { Socket } = page.game;
    Socket.session?.close(false);
    void Socket.reconnect();
  }
}

class TwoDevices {
  readonly happened: string[] = [];
  private readonly random = new RandomGenerator(SEED);
  private readonly phone: Device;
  private readonly tablet: Device;
  private uid = '';
  /** Diamonds of before, those in each mail since, the codes that were typed, the gifts of support. */
  private before = 0;
  private readonly mails = new Map<string, number>();
  private codes = 0;
  private gifts = 0;

  constructor(private readonly server: GameServer) {
    this.phone = new Device('phone', server);
    this.tablet = new Device('tablet', server);
  }

  private readonly deeds: Readonly<Record<string, (device: Device, page: GamePage) => unknown>> = {
    plays: (_, page) => this.play(page),
    'plays for long': async (_, page) => {
      for (let i = 0; i < 12; i++) {
        this.play(page);
        await pause(this.below(4));
      }
    },
    'enters a tunnel': (device, page) => device.enterTunnel(page),
    'leaves the tunnel': (device) => {
      device.isInTunnel = false;
    },
    'buys a pack': (_, page) => this.orGoesOn(buy(page, PACK.id)),
    'types a code': (device) => {
      const cdKey = `C${this.codes++}`;
      this.server.controls.writeCode(cdKey, CODE);
      return this.orGoesOn(device.claim(make(NcCdKeyRewardSchema, { cdKey }), NsCdKeyRewardSchema));
    },
    'gives a card': (device) => this.orGoesOn(device.claim(make(NcGiveCardSchema, { cardId: CARD }), NsGiveCardSchema)),
    'gets a mail': (device) => {
      this.server.controls.writeMail(this.uid, { title: 'Gift', content: '', rewards: CODE.rewards });
      return this.orGoesOn(device.openMails());
    },
    'is helped by support': () => {
      this.server.controls.giveGoods(this.uid, { [Money]: 1 });
      this.gifts++;
    },
    'is put away': (device) => device.close(),
    'loses its page': (device) => device.crash(),
    'is hidden': (_, page) => page.hide(),
    'is seen again': (_, page) => page.show(),
    'gets no answer': () => this.server.controls.loseNextAnswer(ANSWERS[this.below(ANSWERS.length)]),
    'has its save called invalid': () =>
      this.server.controls.refuseNext(EnErrorCode.CODE_INVALID_SYNC_STATE, EnMid.MID_NC_USER_SAVE_DATA),
    'outlives the server': () => this.server.restart(),
    'plays through a planned pause': async (_, page) => {
      this.server.controls.announceMaintenance(true);
      this.play(page);
      await pause(this.below(100));
      this.server.controls.announceMaintenance(false);
    },
    'is banned by mistake': async (_, page) => {
      this.server.controls.ban(this.uid, { code: EnErrorCode.CODE_ACCOUNT_IS_BAN, text: 'by mistake' });
      this.play(page);
      await pause(this.below(100));
      this.server.controls.ban(this.uid, undefined);
    },
    'lies there': () => pause(this.below(150)),
  };

  async run(): Promise<void> {
    await this.settleIn();
    for (let turn = 0; turn < TURNS; turn++) {
      const device = this.below(2) ? this.phone : this.tablet;
      for (const deed of this.below(2) ? this.anyDeeds() : this.intoTheTunnel()) await this.do(device, deed);
    }
    this.server.faults.clear();
    for (const device of [this.phone, this.tablet]) device.close();
    for (const device of [this.phone, this.tablet, this.phone]) await this.fetchAll(device);
    for (const device of [this.phone, this.tablet]) this.check(await device.open(), device);
  }

  /** Somebody with diamonds and spare cards, who has logged in on both devices. */
  private async settleIn(): Promise<void> {
    const { phone, tablet } = this;
    const { save, uid } = await phone.open();
    this.uid = uid;
    save.userData.playerData.level = 18;
    const card = phone.cards?.getCardData(CARD) ?? expect.fail('no card');
    card.addCount(CARDS);
    phone.cards?.getGroupData(card.groupId)?.setUnlock();
    save.userData.resData.addResource(Diamond, 200, GetType.Task);
    await this.fetchAll(phone);
    this.before = worth(this.served);
    this.noteMails();
    tablet.store.set('com.socket.account', phone.store.get('com.socket.account') ?? '');
  }

  /** Letters come by themselves, too, and may be taken at once. */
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

  private anyDeeds(): string[] {
    return Array.from({ length: 1 + this.below(6) }, () => this.oneOf(Object.keys(this.deeds)));
  }

  /** Here most can go wrong: things are had or given away, and then this device takes more steps than the other one. */
  private intoTheTunnel(): string[] {
    const dealings = ['buys a pack', 'types a code', 'gives a card', 'gets a mail', 'gets no answer'];
    const steps = Array.from({ length: this.below(6) }, () => 'plays for long');
    const end = this.oneOf(['is put away', 'loses its page', 'lies there']);
    return [this.oneOf(dealings), this.oneOf(dealings), 'enters a tunnel', ...steps, end];
  }

  private async do(device: Device, deed: string): Promise<void> {
    const page = await this.playable(device);
    this.happened.push(`the ${device.name} ${deed}`);
    await this.deeds[deed]?.(device, page);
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

  /** The player presses the button of every sign; some of them start the game anew. */
  private async playable(device: Device): Promise<GamePage> {
    for (let restarts = 0; restarts <= MOST_RESTARTS; restarts++) {
      const page = device.page ?? (await device.open());
      expect(page.uid).toBe(this.uid);
      if (!page.game.Socket.isOver) {
        if (page.asks && !device.isInTunnel) page.pressButton();
        return page;
      }
      device.close();
    }
    return expect.fail(`The ${device.name} asks for a restart again and again ${this.story}`);
  }

  /** Takes all that waits, until the server has a save with all of it. */
  private async fetchAll(device: Device): Promise<void> {
    const end = Date.now() + PATIENCE;
    for (let known = -1; ; ) {
      const { game, save } = await this.playable(device);
      await game.SDKManager.Pay.queryOrder(false);
      await device.openMails();
      if (!save.isBusy) {
        const { orders, goods, social, save: stored } = this.account;
        const waits = goods.length + social.mails.length + orders.filter(({ state }) => state === 'paid').length;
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
      diamonds: worth(save.userData.userDataModel),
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
    return { diamonds: worth(this.served), cards: albums.card(CARD)?.count };
  }

  /** By what the server knows to have given, and taken. */
  private get due() {
    const { account } = this;
    const { orders, cardGifts, social } = account;
    const packs = orders.filter(({ orderId }) => isGranted(account, `order:${orderId}`));
    const codes = Array.from({ length: this.codes }, (_, i) => `code:C${i}`).filter((claim) =>
      isGranted(account, claim),
    );
    const given = cardGifts.filter(({ claim }) => isGranted(account, claim));
    const receipts = takenIdsOf(account, 'mailId');
    const isTaken = (id: string) => receipts.includes(id) || !social.mails.some((mail) => mail.id === id);
    const mails = [...this.mails].reduce((sum, [id, diamonds]) => sum + (isTaken(id) ? diamonds : 0), 0);
    return {
      diamonds: this.before + PACK.diamonds * packs.length + CODE.diamonds * codes.length + mails,
      cards: CARDS - given.length,
    };
  }

  private get story(): string {
    return `after ${this.happened.join(', ')}`;
  }

  /** The player does not always wait. */
  private orGoesOn(deal: Promise<unknown>): Promise<unknown> {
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

test(`on two devices by turns nothing is lost or had twice (seed ${SEED})`, {
  timeout: 60_000 + TURNS * 20_000,
}, async () => {
  const folder = mkdtempSync(join(tmpdir(), 'turns-'));
  const server = new GameServer({ dataFolder: folder, playMoney: true });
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
