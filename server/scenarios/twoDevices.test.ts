import { expect, test } from 'vitest';
import type { CardController } from '#cards/CardController';
import { GetType } from '#data/GetType';
import { ResourceType } from '#framework/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { make } from '#schema/codec';
import { EnMid, NcGiveCardSchema, NsGiveCardSchema } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { hasArrived } from '../accounts/hasArrived';
import { SaveChange } from '../save/SaveChange';
import { eventually } from '../testing/eventually';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';
import { offline } from './offline';
import { buy, openTill } from './openTill';
import { playEvents } from './playEvents';
import { typeCode } from './typeCode';

/* One account on a phone and on a tablet, in turns. */

const { Coin, Diamond } = ResourceType;
const CARD = '1300101';
const game = freshServer();

/** Another device on which the same player has logged in. */
function otherDevice(own: MemoryStore): MemoryStore {
  const other = new MemoryStore();
  other.set('com.socket.account', own.get('com.socket.account') ?? expect.fail('nobody plays here'));
  return other;
}

const account = ({ uid }: GamePage) => game.server.accounts.find(uid) ?? expect.fail('no account');

/** Coins and diamonds, as the server knows them. */
function held(page: GamePage): readonly number[] {
  const { resMap } = new SaveChange(account(page).save.parts).resources;
  return [Coin, Diamond].map((kind) => resMap.find(({ type }) => type === kind)?.value ?? 0);
}

/** The server has everything that was played until now. */
async function saved(page: GamePage): Promise<void> {
  page.game.PlayerManager.forceSync();
  const { version } = page.save.userData;
  await eventually(() => {
    if (!page.save.isBusy && account(page).save.version < version) page.game.PlayerManager.forceSync();
    expect(account(page).save.version).toBeGreaterThanOrEqual(version);
  });
}

/** A device goes on in a tunnel, and takes more steps there than the other one will. */
async function playInTunnel(page: GamePage, steps = 60): Promise<void> {
  page.game.services.createRoomClient = offline;
  game.server.controls.cut(page.uid);
  for (let step = 0; step < steps; step++) {
    page.save.userData.resData.addResource(Coin, 1, GetType.Task);
    page.game.PlayerManager.forceSync();
  }
  await eventually(() => expect(page.save.isBusy).toBe(false));
  page.close();
}

async function openCards(page: GamePage): Promise<CardController> {
  await import('#cards/UserCardDataModel');
  const { CardController } = await import('#cards/CardController');
  const cards = new CardController();
  page.controllers.set('CardController', cards);
  return cards;
}

async function withSpareCards(page: GamePage): Promise<void> {
  const cards = await openCards(page);
  page.save.userData.playerData.level = 18;
  const card = cards.getCardData(CARD) ?? expect.fail('no card');
  card.addCount(3);
  cards.getGroupData(card.groupId)?.setUnlock();
  await saved(page);
}

test('what was bought or redeemed on the tablet is still there when the phone comes back', async () => {
  const phoneStore = new MemoryStore();
  const phone = await game.openPage(phoneStore);
  const before = phone.amount(Diamond);
  await saved(phone);
  await playInTunnel(phone);

  const tablet = await game.openPage(otherDevice(phoneStore));
  expect(tablet.uid).toBe(phone.uid);
  await openTill(tablet);
  await buy(tablet, '180018');
  await eventually(() => expect(account(tablet).orders.map(({ state }) => state)).toEqual(['finished']));
  game.server.controls.writeCode('SPRING', { rewards: '1204001' });
  await typeCode('SPRING');
  await saved(tablet);
  expect(tablet.amount(Diamond)).toBe(before + 80 + 30);
  tablet.close();

  const back = await game.openPage(phoneStore);
  await saved(back);
  expect([back.amount(Diamond), back.save.hasLostProgress]).toEqual([before + 80 + 30, true]);
});

test.each([0, 1])(
  'who put the phone away after %i things that never went up hears that they are gone',
  async (count) => {
    const phoneStore = new MemoryStore();
    const phone = await game.openPage(phoneStore);
    await saved(phone);
    await eventually(() => expect(phone.save.isBusy).toBe(false));
    phone.save.userData.unclaimedData.addItem('10001', GetType.Task, count);
    phone.close();

    const tablet = await game.openPage(otherDevice(phoneStore));
    game.server.controls.giveGoods(tablet.uid, { [Diamond]: 10 });
    await saved(tablet);
    await saved(tablet);
    tablet.close();
    expect((await game.openPage(phoneStore)).save.hasLostProgress).toBe(count > 0);
  },
);

test('a card that was given away on the tablet does not come back with the phone', async () => {
  const phoneStore = new MemoryStore();
  const phone = await game.openPage(phoneStore);
  await withSpareCards(phone);
  await playInTunnel(phone);

  const tablet = await game.openPage(otherDevice(phoneStore));
  await openCards(tablet);
  const message = make(NcGiveCardSchema, { cardId: CARD });
  const { claimFromServer } = await import('#common/rewards/serverRewards');
  expect((await claimFromServer(message, NsGiveCardSchema, GetType.None)).outcome).toBe('granted');
  // The tablet is put away before anything else has reached the server.
  tablet.crash();

  const back = await game.openPage(phoneStore);
  expect((await openCards(back)).getCardData(CARD)?.count).toBe(2);
  await saved(back);
  expect(hasArrived(account(back), account(back).cardGifts[0]?.claim ?? '')).toBe(true);
});

test('what support gives while one device is in a tunnel comes to the other one, once', async () => {
  const phoneStore = new MemoryStore();
  const phone = await game.openPage(phoneStore);
  const before = phone.amount(Diamond);
  await saved(phone);
  await playInTunnel(phone);
  game.server.controls.giveGoods(phone.uid, { [Diamond]: 10 });

  const tablet = await game.openPage(otherDevice(phoneStore));
  await saved(tablet);
  await eventually(() => expect(tablet.amount(Diamond)).toBe(before + 10));
  tablet.crash();

  for (const store of [phoneStore, otherDevice(phoneStore)]) {
    const page = await game.openPage(store);
    await saved(page);
    await saved(page);
    expect(page.amount(Diamond)).toBe(before + 10);
    page.close();
  }
});

test('who has missed nothing on the other device keeps what he played without a connection', async () => {
  const phoneStore = new MemoryStore();
  const phone = await game.openPage(phoneStore);
  await openTill(phone);
  const { MailViewController } = await import('#social/mail/MailViewController');
  const mails = new MailViewController();
  phone.controllers.set('MailViewController', mails);
  mails.init();
  mails.gameStart();
  phone.save.userData.playerData.level = 2;
  await saved(phone);
  game.server.controls.writeMail(phone.uid, { title: 'Gift', content: '', rewards: '1204001' });
  await eventually(async () => {
    await mails.updateMail();
    await mails.rewardAllMail();
    expect(account(phone).social.mails).toEqual([]);
  });
  await saved(phone);
  const coins = phone.amount(Coin);
  await playInTunnel(phone);

  const tablet = await game.openPage(otherDevice(phoneStore));
  for (let step = 0; step < 2; step++) {
    tablet.save.userData.resData.addResource(Coin, 1, GetType.Task);
    await saved(tablet);
  }
  tablet.close();

  const back = await game.openPage(phoneStore);
  expect([back.amount(Coin), back.save.hasLostProgress]).toEqual([coins + 60, false]);
});

test('a gift that was taken back on the phone does not take the card from the tablet, which has seen it go', async () => {
  const phoneStore = new MemoryStore();
  const phone = await game.openPage(phoneStore);
  await withSpareCards(phone);
  const message = make(NcGiveCardSchema, { cardId: CARD });
  const { claimFromServer } = await import('#common/rewards/serverRewards');
  game.server.controls.loseNextAnswer(EnMid.MID_NC_GIVE_CARD);
  const claim = claimFromServer(message, NsGiveCardSchema, GetType.None);
  await eventually(() => expect(account(phone).cardGifts).toHaveLength(1));
  await playInTunnel(phone);
  expect((await claim).outcome).toBe('unanswered');

  const tabletStore = otherDevice(phoneStore);
  const tablet = await game.openPage(tabletStore);
  expect((await openCards(tablet)).getCardData(CARD)?.count).toBe(2);
  await playInTunnel(tablet, 120);

  const back = await game.openPage(phoneStore);
  await saved(back);
  back.close();
  for (const store of [tabletStore, phoneStore]) {
    const page = await game.openPage(store);
    expect((await openCards(page)).getCardData(CARD)?.count).toBe(3);
    page.close();
  }
});

test('an account that was deleted on the tablet does not come back with what the phone has not sent yet', async () => {
  const phoneStore = new MemoryStore();
  const phone = await game.openPage(phoneStore);
  const coins = phone.amount(Coin);
  await saved(phone);
  await playInTunnel(phone);
  const tablet = await game.openPage(otherDevice(phoneStore));
  expect(await tablet.save.deleteData()).toBe(true);
  tablet.close();
  expect((await game.openPage(phoneStore)).amount(Coin)).toBe(coins);
});

test.each([
  ['a save', 0],
  ['a save that has brought a gift', 10],
])('what was played since %s whose answer got lost goes up once the line is back', async (_what, gift) => {
  const { controls } = game.server;
  const phone = await game.openPage();
  const [coins, diamonds] = [phone.amount(Coin), phone.amount(Diamond)];
  await saved(phone);
  await eventually(() => expect(phone.save.isBusy).toBe(false));
  const { version } = account(phone).save;
  controls.loseNextAnswer(EnMid.MID_NC_USER_SAVE_DATA);
  phone.save.userData.resData.addResource(Coin, 5, GetType.Task);
  if (gift) controls.giveGoods(phone.uid, { [Diamond]: gift });
  else phone.game.PlayerManager.forceSync();
  await eventually(() => expect(account(phone).save.version).toBeGreaterThan(version));
  phone.save.userData.resData.addResource(Coin, 7, GetType.Task);
  controls.cut(phone.uid);
  await eventually(() => expect(held(phone)).toEqual([coins + 12, diamonds + gift]));
  expect([phone.amount(Coin), phone.amount(Diamond)]).toEqual(held(phone));
});

test.each([
  ['thrown out by the tablet', false, () => {}],
  [
    'without a line',
    true,
    ({ game: { services }, uid }: GamePage) => {
      services.createRoomClient = offline;
      game.server.controls.cut(uid);
    },
  ],
])(
  'what was played on the tablet stays, however often the phone asks for paid orders, %s',
  async (_how, asksOn, leave) => {
    const phoneStore = new MemoryStore();
    const phone = await game.openPage(phoneStore);
    await openTill(phone);
    const coins = phone.amount(Coin);
    await saved(phone);
    await eventually(() => expect(phone.save.isBusy).toBe(false));
    const { Pay } = phone.game.SDKManager;
    game.server.controls.loseNextAnswer(EnMid.MID_NC_IAP_SEARCH_BILL_ORDER);
    Pay.pollUntilAnswered();
    await eventually(() => expect(phone.game.SaveUserDataRequestQueue.isProcessing).toBe(true));
    leave(phone);
    const tablet = await game.openPage(otherDevice(phoneStore));
    await eventually(() => expect(phone.tips).not.toEqual([]));
    for (let time = 0; time < 20; time++) await Pay.queryOrder();
    await eventually(() => expect(Pay.mayHaveUnreportedOrders).toBe(asksOn));
    tablet.save.userData.resData.addResource(Coin, 1, GetType.Task);
    await saved(tablet);
    tablet.close();
    phone.close();
    expect((await game.openPage(phoneStore)).amount(Coin)).toBe(coins + 1);
  },
);

test('an event that begins by itself on a phone without a line is nothing against one step on the tablet', async () => {
  game.server.controls.setEvents(openEvents('45'));
  const phoneStore = new MemoryStore();
  const phone = await game.openPage(phoneStore);
  const coins = phone.amount(Coin);
  const { GameStoneController } = await import('#events/gamestone/GameStoneController');
  const entry = await playEvents(phone, game.server);
  await saved(phone);
  await eventually(() => expect(phone.save.isBusy).toBe(false));
  phone.game.services.createRoomClient = offline;
  game.server.controls.cut(phone.uid);
  entry.addController(GameStoneController).gameStart();
  expect(phone.amount(ResourceType.Pickaxe)).toBeGreaterThan(0);
  for (let visit = 0; visit < 3; visit++) phone.game.PlayerManager.forceSync();
  phone.close();

  const tablet = await game.openPage(otherDevice(phoneStore));
  tablet.save.userData.resData.addResource(Coin, 1, GetType.Task);
  await saved(tablet);
  tablet.close();

  const back = await game.openPage(phoneStore);
  expect([back.amount(Coin), back.save.hasLostProgress]).toEqual([coins + 1, false]);
});
