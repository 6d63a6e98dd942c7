/*
 * Runs the store window with the tables and prefabs of the game on a headless stage, and checks
 * mainly what the buttons say. Before each test, a new stage is built, the clock is set to noon
 * and the controller is put in `store`. The helpers below open the window, find nodes by layer and
 * index, tap them and read the active label. Texts and touch areas are in separate layers, and the
 * tests rely on both having the same index for the same goods.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { PlayerPayTagManager } from '#common/pay/PlayerPayTagManager';
import { ClientConfigManager } from '#config/ClientConfigManager';
import packGoods from '#content/prefabs/remote/-views/giftpack/parts/gift_box_goods';
import cards from '#content/prefabs/remote/-views/store/cards/cards';
import plainPack from '#content/prefabs/remote/-views/store/parts/gift_box_item_style_1';
import brightPack from '#content/prefabs/remote/-views/store/parts/gift_box_item_style_2';
import goodsBg from '#content/prefabs/remote/-views/store/parts/store_item_bg';
import buyButton from '#content/prefabs/remote/-views/store/parts/store_item_btn';
import buyWords from '#content/prefabs/remote/-views/store/parts/store_item_btn_label';
import picture from '#content/prefabs/remote/-views/store/parts/store_item_img';
import label from '#content/prefabs/remote/-views/store/parts/store_item_label';
import shelf from '#content/prefabs/remote/-views/store/parts/store_section_bg';
import heading from '#content/prefabs/remote/-views/store/parts/store_tags_bg';
import renew from '#content/prefabs/remote/-views/store/parts/store_tags_btn';
import clock from '#content/prefabs/remote/-views/store/parts/store_tags_label';
import storeView from '#content/prefabs/remote/-views/store/store_view';
import { ShopType } from '#data/enums/ShopType';
import { PlayerManager } from '#data/PlayerManager';
import { sendTables } from '#data/testing/sendTables';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { startOfDay } from '#framework/time/GameDate';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { SDKManager } from '#platform/SDKManager';
import { readConfig } from '#tools/schema/packConfig';
import { StoreHotSaleController } from '../cards/StoreHotSaleController';
import { StoreBuyController } from './StoreBuyController';
import { StoreViewController } from './StoreViewController';
import '#framework/views/ViewAnimators';
import './StoreView';

const tables = readConfig(['content/tables']);
const FOLDER = 'remote/-views/store';
const NOON = startOfDay(20_600) + 12 * 3600;

let stage: Stage;
let store: StoreViewController;
let hasPay: boolean;

beforeEach(() => {
  stage = new Stage();
  stage.entry.addManager(PlayerManager);
  stage.entry.addManager(PlayerPayTagManager);
  ClientConfigManager.override(tables);
  TickManager.syncTimestamp(NOON);
  hasPay = true;
  // The getter reads the variable at each access, so a test can switch payment on or off while the
  // store is open.
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockImplementation(() => hasPay);
  stage.prefab('remote/-views/giftpack/parts/gift_box_goods', packGoods);
  const parts = [goodsBg, buyButton, buyWords, picture, label, shelf, heading, renew, clock, plainPack, brightPack];
  for (const draft of parts) stage.prefab(`${FOLDER}/parts/${draft.data.name}`, draft);
  for (const [name, draft] of Object.entries(cards)) stage.prefab(`${FOLDER}/cards/${name}`, draft);
  stage.prefab(`${FOLDER}/store_view`, storeView);
  stage.controller(StoreHotSaleController);
  stage.controller(StoreBuyController);
  store = stage.controller(StoreViewController);
});

/**
 * Reads the view again on each call, because nodes can be replaced when goods change. Gives an
 * empty list while the view does not exist.
 */
const layer = (name: string): readonly Node[] => store.getView()?.node?.find(name)?.children ?? [];
/**
 * A button label can have several children, so the text comes from the first active one. Without
 * an active child, the result is undefined.
 */
const said = (words: Node | undefined): string | undefined =>
  words?.children.find(({ active }) => active)?.getComponent(Label)?.text;
const buttons = (): (string | undefined)[] => layer('button_label_box').map(said);
/**
 * One second is enough for the opening animation: its longest movement, the shade, takes 0.15 +
 * 0.2 + 0.35 = 0.7 s.
 */
const open = async (type = ShopType.None): Promise<void> => {
  store.showByType(type);
  await stage.seconds(1);
};

/**
 * Touches and releases the same point. A missing node throws, because a tap that silently did
 * nothing could let a later check pass.
 */
function tap(node: Node | undefined): void {
  if (!node) throw new Error('The node to tap does not exist.');
  const finger = { id: 1, location: node.worldPosition, screen: node.worldPosition };
  engine.touches.start(finger);
  engine.touches.end(finger);
}

test('shows only goods that can be paid on this device, and gives free goods once', async () => {
  hasPay = false;
  await open();
  expect(buttons().filter((words) => words?.startsWith('￥'))).toEqual([]);
  tap(layer('button_box')[0]);
  await stage.seconds(1);
  expect(buttons()[0]).toBe('售罄');
  // The goods are sold out now. The coins are read after both taps, so a second gift during this
  // tap would make the total larger than 20.
  tap(layer('button_box')[0]);
  expect(PlayerManager.instance?.userResData.getResourceByType(ResourceType.Coin)).toBe(20);
  // The goods for money appear as soon as the device supports payment.
  hasPay = true;
  // The window stays open here, so the new buttons must come from its own update and not from
  // opening it again.
  await stage.seconds(2);
  expect(buttons().filter((words) => words?.startsWith('￥'))).toEqual([
    '￥6',
    '￥12',
    '￥30',
    '￥68',
    '￥98',
    '￥128',
  ]);
});

test('aligns the counter with the lower edge if the phone is rotated while the store opens', async () => {
  store.showByType(ShopType.None);
  // After 0.2 s the counter is still in the first part of its movement, which takes 0.3 s. Its
  // target was calculated for the old screen size, so only the alignment at the end of the
  // animation can correct it.
  await stage.seconds(0.2);
  stage.host.screen = { ...stage.host.screen, window: { width: 750, height: 1624 } };
  stage.host.events.emit('resize');
  await stage.seconds(1);
  const edges = ['shop_bg04', 'store_view'].map((name) => engine.root.find(name)?.worldBounds.y);
  // The fallbacks 1 and 0 differ, so the test fails if neither node is found.
  expect(Math.round(edges[0] ?? 1)).toBe(Math.round(edges[1] ?? 0));
});

test('sells the goods again after a cancelled payment', async () => {
  const diamonds = store.getAllModelArrBuyType(ShopType.Diamond);
  // With a limit of one, a single started payment is enough to sell out the goods.
  for (const row of diamonds) row.limitNum = 1;
  let answer: ((code: PayFailCode) => void) | undefined;
  vi.spyOn(SDKManager.Pay, 'pay').mockImplementation((_, done) => {
    // Keeps the callback instead of calling it, so that the payment stays open until the test
    // cancels it.
    answer = done;
  });
  await open(ShopType.Diamond);
  // The index is stored because the price disappears from the label while the goods are sold out.
  const place = buttons().indexOf('￥6');
  tap(layer('button_box')[place]);
  await stage.frames(2);
  expect(buttons()[place]).toBe('售罄');
  answer?.(PayFailCode.Cancel);
  await stage.frames(2);
  expect(buttons()[place]).toBe('￥6');
});

test('shows the new prices as soon as the server has sent new tables', async () => {
  // Keeps only labels with a digit: "￥6" becomes 6, while "免费" and "售罄" are dropped.
  const prices = () => buttons().flatMap((words = '') => (/\d/.test(words) ? Number(words.replace('￥', '')) : []));
  await open();
  const before = prices();
  await sendTables({ shops: tables.shops.map((row) => ({ ...row, price: row.price * 10 })) });
  // Without this check, two empty lists would count as equal below.
  expect(before.length).toBeGreaterThan(10);
  expect(prices()).toEqual(before.map((price) => price * 10));
});

test('replaces the goods at the refresh hour', async () => {
  await open();
  const count = buttons().length;
  tap(layer('button_box')[0]);
  // Noon plus twelve hours is the start of the next day, so the day number changes as well.
  TickManager.syncTimestamp(NOON + 12 * 3600);
  await stage.seconds(2);
  expect([buttons()[0], buttons().length]).toEqual(['免费', count]);
});

test('refreshes for diamonds only if something can change, and takes the price once for a double tap', async () => {
  const shown = () => store.getShowModelByType(ShopType.Treasure).map(({ id }) => id);
  const purse = PlayerManager.instance?.userResData ?? expect.fail();
  // Enough for the whole test: one paid refresh and eight more in the loop cost 9 × 30 = 270
  // diamonds.
  purse.setResourceByType(ResourceType.Diamond, 300);
  const paidFor = async (): Promise<number> => {
    const before = purse.getResourceByType(ResourceType.Diamond);
    // A double tap: the second tap follows 0.3 s after the first.
    for (const pause of [0.3, 0.6]) {
      tap(layer('button_layer').find(({ active }) => active));
      await stage.seconds(pause);
    }
    // The difference covers both taps, so a price taken twice would give 60 instead of 30.
    return before - purse.getResourceByType(ResourceType.Diamond);
  };
  const rows = store.getAllModelArrBuyType(ShopType.Treasure);
  const [first] = rows.filter((row) => row.first);
  // The expected display: the row marked `first` and the first five others. All remaining rows are
  // locked below, so no other goods can replace these.
  const onShow = [first, ...rows.filter((row) => !row.first).slice(0, 5)];
  const locked = rows.filter((row) => !onShow.includes(row));
  for (const row of locked) row.unlockitems = ['10013'];
  await open(ShopType.Treasure);
  const six = shown();
  // The list is evaluated from left to right, so `shown()` runs after the two taps.
  expect([await paidFor(), shown()]).toEqual([0, six]);
  // Uses up one purchase. A refresh can now change something although the same six goods remain,
  // so it costs diamonds. The order may change, hence the sorting below.
  expect(stage.controller(StoreBuyController).minusBuyNumber(first ?? expect.fail())).toBe(true);
  expect(await paidFor()).toBe(30);
  expect(shown().toSorted()).toEqual(six.toSorted());
  for (const row of locked) row.unlockitems = [];
  // `before` is read again after each round, so each refresh must bring at least one id that was
  // not on show just before it.
  for (let before = shown(), times = 0; times < 8; times++, before = shown()) {
    expect(await paidFor()).toBe(30);
    expect(shown().filter((id) => !before.includes(id))).not.toEqual([]);
  }
});
