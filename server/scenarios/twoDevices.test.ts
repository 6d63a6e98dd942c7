/*
 * Lets two storages with the same login take turns, and checks which progress, goods and cards
 * survive when their saves differ. Typically the phone uploads its save and then plays on offline
 * or closes, the tablet changes the account, and the phone's storage is opened again.
 * `waitForUpload` is the handover: without it, the next page could start from an older server
 * save. `playOffline` gives the phone the higher save version, so these tests fail if the version
 * number alone decides which save wins.
 */
import { expect, test } from 'vitest';
import type { CardController } from '#cards/CardController';
import { GetType } from '#data/enums/GetType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { make } from '#schema/codec';
import { EnMid, NcGiveCardSchema, NsGiveCardSchema } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { SaveChange } from '../save/SaveChange';
import { eventually } from '../testing/eventually';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';
import { offline } from './offline';
import { playEvents } from './playEvents';
import { buy, preparePurchases } from './preparePurchases';
import { typeCode } from './typeCode';

/* One account that is used on a phone and on a tablet in turn. */

const { Coin, Diamond } = ResourceType;
const CARD = '1300101';
const game = freshServer();

/** Creates the storage of another device, with the login of the same player. */
function otherDevice(own: MemoryStore): MemoryStore {
  // The player needs some time to change the device.
  game.server.controls.forwardClock(60);
  // The new storage receives the login but no local save, so its page has to take the progress
  // from the server.
  const other = new MemoryStore();
  other.set('com.socket.account', own.get('com.socket.account') ?? expect.fail('nobody plays here'));
  return other;
}

/**
 * Looks the account up at each call, so that repeated checks see the current state of the server.
 */
const account = ({ uid }: GamePage) => game.server.accounts.find(uid) ?? expect.fail('no account');

/** Coins and diamonds in the server save. */
function storedAmounts(page: GamePage): readonly number[] {
  // Reads the parts of the save on the server, not the page. A resource that is missing there
  // counts as 0.
  const { resMap } = new SaveChange(account(page).save.parts).resources;
  return [Coin, Diamond].map((kind) => resMap.find(({ type }) => type === kind)?.value ?? 0);
}

/** Uploads the save and waits until the server has it. */
async function waitForUpload(page: GamePage): Promise<void> {
  page.game.PlayerManager.forceSync();
  // Read after the sync, so that a version raised by it is included in the target.
  const { version } = page.save.userData;
  await eventually(() => {
    // Asks again if the save is idle but the server is still behind. This can raise the version
    // beyond the target, which is why a higher version on the server is accepted too.
    if (!page.save.isBusy && account(page).save.version < version) page.game.PlayerManager.forceSync();
    expect(account(page).save.version).toBeGreaterThanOrEqual(version);
  });
}

/**
 * Plays without a connection and closes the page. Each step raises the version of the save, so that it gets higher than
 * on the other device.
 */
async function playOffline(page: GamePage, steps = 60): Promise<void> {
  // Replaced before the cut, because otherwise the page could connect again at once.
  page.game.services.createRoomClient = offline;
  game.server.controls.cutConnection(page.uid);
  for (let step = 0; step < steps; step++) {
    page.save.userData.resData.addResource(Coin, 1, GetType.Task);
    page.game.PlayerManager.forceSync();
  }
  // The page must not close while the save is still busy, because the phone's storage has to
  // contain the offline steps for the later tests of the conflict.
  await eventually(() => expect(page.save.isBusy).toBe(false));
  page.close();
}

async function openCards(page: GamePage): Promise<CardController> {
  // Imported for its effect alone; the result is not used.
  await import('#cards/UserCardDataModel');
  const { CardController } = await import('#cards/CardController');
  const cards = new CardController();
  page.controllers.set('CardController', cards);
  return cards;
}

/**
 * Leaves three copies of the card on the page and on the server. Giving one away makes 2, the
 * count that the tests expect on both devices afterwards.
 */
async function withSpareCards(page: GamePage): Promise<void> {
  const cards = await openCards(page);
  page.save.userData.playerData.level = 18;
  const card = cards.getCardData(CARD) ?? expect.fail('no card');
  card.addCount(3);
  cards.getGroupData(card.groupId)?.setUnlock();
  await waitForUpload(page);
}

test('keeps what was bought or redeemed on the tablet when the phone returns', async () => {
  const phoneStore = new MemoryStore();
  const phone = await game.openPage(phoneStore);
  const before = phone.amount(Diamond);
  await waitForUpload(phone);
  await playOffline(phone);

  const tablet = await game.openPage(otherDevice(phoneStore));
  expect(tablet.uid).toBe(phone.uid);
  await preparePurchases(tablet);
  await buy(tablet, '180018');
  await eventually(() => expect(account(tablet).orders.map(({ state }) => state)).toEqual(['finished']));
  game.server.controls.writeCode('SPRING', { rewards: '1204001' });
  await typeCode('SPRING');
  await waitForUpload(tablet);
  // The pack brings 80 diamonds and the code 30, so the tablet has 110 more than the phone had at
  // the start.
  expect(tablet.amount(Diamond)).toBe(before + 80 + 30);
  tablet.close();

  const back = await game.openPage(phoneStore);
  await waitForUpload(back);
  // The phone must take over the tablet's 110 diamonds despite its own higher version, and report
  // that its offline progress was given up.
  expect([back.amount(Diamond), back.save.hasLostProgress]).toEqual([before + 80 + 30, true]);
});

test.each([0, 1])('tells the player if progress of the phone was lost (%i items were not uploaded)', async (count) => {
  const phoneStore = new MemoryStore();
  const phone = await game.openPage(phoneStore);
  await waitForUpload(phone);
  await eventually(() => expect(phone.save.isBusy).toBe(false));
  // Added after the upload has finished, so the server does not have it. With a count of 0 nothing
  // is lost, and the phone must not report a loss.
  phone.save.userData.unclaimedData.addItem('10001', GetType.Task, count);
  phone.close();

  const tablet = await game.openPage(otherDevice(phoneStore));
  game.server.controls.giveGoods(tablet.uid, { [Diamond]: 10 });
  await waitForUpload(tablet);
  await waitForUpload(tablet);
  tablet.close();
  expect((await game.openPage(phoneStore)).save.hasLostProgress).toBe(count > 0);
});

test('does not restore a card on the phone that was given away on the tablet', async () => {
  const phoneStore = new MemoryStore();
  const phone = await game.openPage(phoneStore);
  await withSpareCards(phone);
  await playOffline(phone);

  const tablet = await game.openPage(otherDevice(phoneStore));
  await openCards(tablet);
  const message = make(NcGiveCardSchema, { cardId: CARD });
  const { claimFromServer } = await import('#common/rewards/serverRewards');
  expect((await claimFromServer(message, NsGiveCardSchema, GetType.None)).outcome).toBe('granted');
  // The tablet's page ends before it can upload anything else.
  tablet.crash();

  const back = await game.openPage(phoneStore);
  // The phone's offline save still has 3 copies and a higher version. A count of 3 here would mean
  // that the card came back although the server has recorded the gift.
  expect((await openCards(back)).getCardData(CARD)?.count).toBe(2);
  await waitForUpload(back);
  expect(account(back).cardGifts).toHaveLength(1);
});

test('delivers a gift from support once if one device is offline', async () => {
  const phoneStore = new MemoryStore();
  const phone = await game.openPage(phoneStore);
  const before = phone.amount(Diamond);
  await waitForUpload(phone);
  await playOffline(phone);
  game.server.controls.giveGoods(phone.uid, { [Diamond]: 10 });

  const tablet = await game.openPage(otherDevice(phoneStore));
  await waitForUpload(tablet);
  await eventually(() => expect(tablet.amount(Diamond)).toBe(before + 10));
  tablet.crash();

  // Checks the phone with its old local save, and then a new device that has just the login. Both
  // must show the 10 diamonds once.
  for (const store of [phoneStore, otherDevice(phoneStore)]) {
    const page = await game.openPage(store);
    await waitForUpload(page);
    // A second upload follows, so that a gift delivered again by a later sync would show up in the
    // amount.
    await waitForUpload(page);
    expect(page.amount(Diamond)).toBe(before + 10);
    page.close();
  }
});

test('gives a card once if the response was lost and the player changes the device', async () => {
  const phoneStore = new MemoryStore();
  const phone = await game.openPage(phoneStore);
  await withSpareCards(phone);
  const message = make(NcGiveCardSchema, { cardId: CARD });
  const { claimFromServer } = await import('#common/rewards/serverRewards');
  game.server.controls.loseNextResponse(EnMid.MID_NC_GIVE_CARD);
  // Not awaited yet: its response is lost, and the outcome is checked after the phone has gone
  // offline.
  const claim = claimFromServer(message, NsGiveCardSchema, GetType.None);
  // Going offline earlier could stop the request before the server has recorded the gift, and then
  // there would be no lost response to test.
  await eventually(() => expect(account(phone).cardGifts).toHaveLength(1));
  await playOffline(phone);
  expect((await claim).outcome).toBe('unanswered');

  const tabletStore = otherDevice(phoneStore);
  // Changes back and forth, so that each device opens after the other has uploaded. The count must
  // stay at 3 - 1 = 2 throughout.
  for (const store of [tabletStore, phoneStore, tabletStore]) {
    const page = await game.openPage(store);
    expect((await openCards(page)).getCardData(CARD)?.count).toBe(2);
    await waitForUpload(page);
    page.close();
  }
});

test('ignores old progress of the phone after the account was deleted on the tablet', async () => {
  const phoneStore = new MemoryStore();
  const phone = await game.openPage(phoneStore);
  const coins = phone.amount(Coin);
  await waitForUpload(phone);
  await playOffline(phone);
  const tablet = await game.openPage(otherDevice(phoneStore));
  expect(await tablet.save.deleteData()).toBe(true);
  tablet.close();
  // The phone's storage still contains 60 more coins from offline play. After the deletion it must
  // show the initial amount again.
  expect((await game.openPage(phoneStore)).amount(Coin)).toBe(coins);
});

test.each([
  ['an upload', 0],
  ['an upload that has brought a gift', 10],
])('uploads progress since %s whose response was lost, as soon as the connection is back', async (_what, gift) => {
  const { controls } = game.server;
  const phone = await game.openPage();
  const [coins, diamonds] = [phone.amount(Coin), phone.amount(Diamond)];
  await waitForUpload(phone);
  // The save must be idle first, so that the lost response belongs to the upload of the next 5
  // coins and not to an earlier one.
  await eventually(() => expect(phone.save.isBusy).toBe(false));
  const { version } = account(phone).save;
  controls.loseNextResponse(EnMid.MID_NC_USER_SAVE_DATA);
  phone.save.userData.resData.addResource(Coin, 5, GetType.Task);
  // No sync is forced in the row with a gift, because there the gift itself has to lead to the
  // upload.
  if (gift) controls.giveGoods(phone.uid, { [Diamond]: gift });
  else phone.game.PlayerManager.forceSync();
  // The server has stored the 5 coins now, but the page has received no response. The next 7 coins
  // are therefore progress that the server lacks.
  await eventually(() => expect(account(phone).save.version).toBeGreaterThan(version));
  phone.save.userData.resData.addResource(Coin, 7, GetType.Task);
  controls.cutConnection(phone.uid);
  // No sync is forced after the cut, so the page must upload by itself once it is connected again.
  // The sum is 5 + 7 = 12 coins, with the gift counted once.
  await eventually(() => expect(storedAmounts(phone)).toEqual([coins + 12, diamonds + gift]));
  expect([phone.amount(Coin), phone.amount(Diamond)]).toEqual(storedAmounts(phone));
});

test.each([
  ['after the tablet has logged in', false, () => {}],
  [
    'without a connection',
    true,
    ({ game: { services }, uid }: GamePage) => {
      services.createRoomClient = offline;
      game.server.controls.cutConnection(uid);
    },
  ],
])('keeps progress of the tablet while the phone checks for paid orders, %s', async (_how, asksOn, leave) => {
  const phoneStore = new MemoryStore();
  const phone = await game.openPage(phoneStore);
  await preparePurchases(phone);
  const coins = phone.amount(Coin);
  await waitForUpload(phone);
  await eventually(() => expect(phone.save.isBusy).toBe(false));
  const { Pay } = phone.game.SDKManager;
  // The lost response keeps the request queue busy, so the phone is still waiting for its orders
  // when the tablet logs in.
  game.server.controls.loseNextResponse(EnMid.MID_NC_IAP_SEARCH_BILL_ORDER);
  Pay.orders.refresh();
  await eventually(() => expect(phone.game.SaveUserDataRequestQueue.isProcessing).toBe(true));
  leave(phone);
  const tablet = await game.openPage(otherDevice(phoneStore));
  await eventually(() => expect(phone.tips).not.toEqual([]));
  for (let time = 0; time < 20; time++) await Pay.orders.check();
  // The phone stops asking once the tablet has taken over the login, but goes on asking if it
  // merely has no connection.
  await eventually(() => expect(Pay.orders.isRefreshing).toBe(asksOn));
  tablet.save.userData.resData.addResource(Coin, 1, GetType.Task);
  await waitForUpload(tablet);
  tablet.close();
  phone.close();
  // Shows that the phone's repeated checks have not replaced the tablet's save, which has one coin
  // more.
  expect((await game.openPage(phoneStore)).amount(Coin)).toBe(coins + 1);
});

test('prefers a small progress on the tablet to an event that started automatically on the phone', async () => {
  game.server.controls.setEvents(openEvents('45'));
  const phoneStore = new MemoryStore();
  const phone = await game.openPage(phoneStore);
  const coins = phone.amount(Coin);
  const { GameStoneController } = await import('#events/gamestone/GameStoneController');
  const entry = await playEvents(phone, game.server);
  await waitForUpload(phone);
  await eventually(() => expect(phone.save.isBusy).toBe(false));
  phone.game.services.createRoomClient = offline;
  game.server.controls.cutConnection(phone.uid);
  entry.addController(GameStoneController).gameStart();
  // Makes sure that the start of the event has really changed the phone's save, because otherwise
  // there would be no conflict to decide.
  expect(phone.amount(ResourceType.Pickaxe)).toBeGreaterThan(0);
  for (let visit = 0; visit < 3; visit++) phone.game.PlayerManager.forceSync();
  phone.close();

  const tablet = await game.openPage(otherDevice(phoneStore));
  tablet.save.userData.resData.addResource(Coin, 1, GetType.Task);
  await waitForUpload(tablet);
  tablet.close();

  const back = await game.openPage(phoneStore);
  // The tablet's single coin wins, and dropping the event's start does not count as lost progress,
  // so the player is not told about a loss.
  expect([back.amount(Coin), back.save.hasLostProgress]).toEqual([coins + 1, false]);
});
