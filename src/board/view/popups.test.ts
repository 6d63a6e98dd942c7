/*
 * Tests the merge line windows and the sale prompt on a headless board, with the real prefabs and
 * small tables. Before each test, the stage, tables and prefabs are set up again. A test then
 * opens controllers with `open`, lets game time pass with `seconds`, and checks the nodes under
 * `engine.root` or the calls that were made.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { GameBoardBubble } from '#board/data/GameBoardBubble';
import { OprType } from '#board/info/GameItemOperateButton';
import { ItemOperations } from '#board/info/ItemOperations';
import { ItemType } from '#board/items/ItemDefine';
import { ItemFactory } from '#board/items/ItemFactory';
import { MergeItemModel, MergelineModel } from '#config/generated/models';
import container from '#content/prefabs/gameassets/-views/mergeline/prefabs/merge_line_item_container';
import details from '#content/prefabs/gameassets/-views/mergeline/prefabs/merge_line_item_detail_view';
import mergeLine from '#content/prefabs/gameassets/-views/mergeline/prefabs/merge_line_view';
import salePrompt from '#content/prefabs/gameassets/-views/saleprompt/sale_prompt_view';
import { PlayerManager } from '#data/PlayerManager';
import { fillTable } from '#data/testing/testTables';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { BaseController } from '#framework/classes/BaseController';
import { type NewClass, registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EventManager } from '#framework/hooks/EventManager';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { ViewManager } from '#framework/views/ViewManager';
import { type BoardOnStage, openBoard } from '#hosts/headless/boardStage';
import '#framework/views/ViewAnimators';
import './mergeline/MergeLineItemDetailView';
import './mergeline/MergeLineView';
import { MergeLineItemDetailViewController } from './mergeline/MergeLineItemDetailViewController';
import { MergeLineViewController } from './mergeline/MergeLineViewController';
import { getDisplaySourceItems } from './mergeline/mergeLines';
import './prompts/SalePromptView';
import { DealType, SalePromptViewController } from './prompts/SalePromptViewController';

const createProducerRow = (id: string, lv: number, ownchain: string) => ({
  id,
  lv,
  ownchain,
  isCreator: ItemType.TapProduce,
});
/**
 * Plain items with ids and levels 1 to 9. They have no `isCreator`, so tapping them opens no
 * products.
 */
const LINE = Array.from({ length: 9 }, (_, index) => ({ id: `${index + 1}`, lv: index + 1, ownchain: '9' }));
/**
 * 13 stands before 12, so a result ordered by level can't simply be the table order. 99 is alone
 * in its line, which makes the window open its products by itself.
 */
const ROWS = [
  ...LINE,
  createProducerRow('11', 1, '10'),
  createProducerRow('13', 3, '10'),
  createProducerRow('12', 2, '10'),
  createProducerRow('21', 1, '20'),
  createProducerRow('99', 1, '99'),
];
let game: BoardOnStage;

/**
 * Adds the controller to the running entry and connects it to the view manager. It shows nothing
 * yet; the tests call `showView` themselves.
 */
function open<T extends BaseViewController>(Controller: NewClass<T>): T {
  const controller = game.stage.entry.addController(Controller);
  const views = game.stage.entry.getManager(ViewManager);
  if (views) controller.gm_init(views);
  return controller;
}

beforeEach(async () => {
  // 11 and 12 are usable on the board, while the exclamation mark makes 13 sealed.
  game = await openBoard(ROWS, { '0,0': '11', '1,0': '12', '2,0': '13!' });
  fillTable(MergelineModel, [
    { id: '9', Maxlv: 9, source: ['11', '13', '12', '21', '404'] },
    { id: '10', source: [] },
    { id: '99', source: [] },
  ]);
  const prefabs = 'gameassets/-views/mergeline/prefabs';
  game.stage.prefab(`${prefabs}/merge_line_item_container`, container);
  game.stage.prefab(`${prefabs}/merge_line_view`, mergeLine);
  game.stage.prefab(`${prefabs}/merge_line_item_detail_view`, details);
  game.stage.prefab('gameassets/-views/saleprompt/sale_prompt_view', salePrompt);
});

test('shows the best producers of a line as its sources, first those on the board', () => {
  const line = MergelineModel.getModelById('9');
  const sources = line && getDisplaySourceItems(line, game.data.gameBoard.boardGrids);
  // 13 is missing, because a sealed item doesn't count as being on the board.
  expect(sources?.map(({ id }) => id)).toEqual(['11', '12', '21']);
});

test('shows the discovered items of a line, and reports them to the board when it closes', async () => {
  const save = PlayerManager.instance?.userData;
  // Item 1 counts as discovered from here on. Item 3 is shown too, as the item that the window is
  // opened for, and the others stay locked.
  save?.statisticData.addNewMergeItemId('1');
  const popup = open(MergeLineViewController);
  const heard: unknown[] = [];
  game.stage.entry
    .getManager(EventManager)
    ?.addListener(EventName.ON_MERGE_LINE_VIEW_CLOSE, (data) => heard.push(data));
  popup.showView('3');
  await game.stage.seconds(0.6);
  const cells = engine.root.find('content')?.children.filter(({ name }) => name === 'merge_line_item_container') ?? [];
  // A missing node gives NaN, which fails the comparison instead of passing as hidden.
  const marks = (name: string) => cells.map((cell) => Number(cell.find(name)?.active));
  expect(marks('lock')).toEqual([0, 1, 0, 1, 1, 1, 1, 1, 1]);
  expect(marks('icon')).toEqual([1, 0, 1, 0, 0, 0, 0, 0, 0]);
  // Arrows point to the next level on the right, so the cells at the end of a row of four, and the
  // last item, have none.
  expect(marks('arrow')).toEqual([1, 1, 1, 0, 1, 1, 1, 0, 0]);

  // Must be read before the window closes, because `viewDidDisappear` clears `mergeLineData`
  // before it sends the event.
  const record = popup.mergeLineData;
  popup.hideView();
  await game.stage.seconds(0.5);
  expect(record?.targetData.id).toBe('3');
  expect(heard).toEqual([record]);
});

test('shows an offer for each item of the line that the store sells today', async () => {
  const shelf = [
    { id: 's1', items: '2', limitNum: 1, price: 5 },
    { id: 's2', items: '3', limitNum: 1, price: 9 },
  ];
  class Store extends BaseController {
    /**
     * Returns the same array each time, so removing goods from `shelf` changes what the next
     * opening offers.
     */
    getShowModelByType = () => shelf;
  }
  // The offers look up the store by this name. Without it, they would find no goods.
  registerClass('StoreViewController')(Store);
  game.stage.controller(Store);
  const popup = open(MergeLineViewController);
  const look = async () => {
    popup.showView('3');
    await game.stage.seconds(0.6);
    const panel = engine.root.find('panel');
    // Offers without goods are only deactivated, not removed, so inactive nodes must not be
    // counted.
    const sales = panel?.parent?.children.filter(({ name, active }) => name === 'sale' && active) ?? [];
    popup.hideView();
    await game.stage.seconds(0.5);
    return [panel?.height ?? 0, sales.map((sale) => sale.find('price')?.getComponent(Label)?.text)] as const;
  };
  // 8 is the lowest level at which the window shows offers.
  if (PlayerManager.instance) PlayerManager.instance.userData.playerData.level = 8;
  const looks = [await look()];
  // `pop` removes s2, then s1, and ends the loop on the empty shelf. This gives three looks, with
  // two, one and no goods.
  while (shelf.pop()) looks.push(await look());
  // The offer for the item that the window was opened for comes first.
  expect(looks.map(([, prices]) => prices)).toEqual([['9', '5'], ['5'], []]);
  const [two = 0, one = 0, none = 0] = looks.map(([height]) => height);
  // Each offer adds the same height: the window is lowered by -130, 0 and 130 for two, one and no
  // offers, apart from what the list and sources need.
  expect([two > one, two - one]).toEqual([true, one - none]);
});

test('opens the products automatically for a line with a single producer', async () => {
  const popup = open(MergeLineViewController);
  // The detail controller must be registered before the window opens, as the automatic opening
  // looks it up and does nothing if it is absent.
  const products = open(MergeLineItemDetailViewController);
  popup.showView('99');
  // The products open 0.3 seconds after the window's `onOpen`, so they can't be visible yet.
  await game.stage.seconds(0.2);
  expect(products.isViewVisible).toBe(false);
  await game.stage.seconds(0.4);
  expect(products.isViewVisible).toBe(true);
});

test('opens no window for an item without a line', async () => {
  const popup = open(MergeLineViewController);
  popup.showView('404');
  await game.stage.seconds(0.2);
  expect(popup.isViewVisible).toBe(false);
  // `showView` finds no data for the item, logs one error and stops before any view is requested.
  expect(game.stage.logTexts('error')).toHaveLength(1);
});

test.each([
  [DealType.SALE, 5, 'sale_btn'],
  [DealType.SALE, 0, 'discard_btn'],
  [DealType.UNLOCK, 5, 'dia_btn'],
])('confirms a deal only once (type: %d, sale price: %d), with the button "%s"', async (type, sellPrice, button) => {
  // The price is set on the shared row before the prompt opens. For a sale, it decides between the
  // sale and the discard button.
  Object.assign(MergeItemModel.getModelById('1') ?? {}, { sellPrice });
  const prompt = open(SalePromptViewController);
  const calls: string[] = [];
  const data = { item: ItemFactory.createItem('1') };
  prompt.showView({
    type,
    data,
    count: 230,
    callback: () => calls.push('dealt'),
    cancelCall: () => calls.push('closed'),
  });
  await game.stage.seconds(0.6);
  const shown = ['dia_btn', 'sale_btn', 'discard_btn'].filter((name) => engine.root.find(name)?.active);
  expect(shown).toEqual([button]);
  engine.root.find(button)?.emit('click');
  // No time passes between the two clicks, so the second arrives before the prompt can finish
  // closing.
  engine.root.find(button)?.emit('click');
  await game.stage.seconds(0.6);
  // `cancelCall` also runs after a completed deal, once and after `callback`, so it can't be taken
  // as a sign that the player declined.
  expect(calls).toEqual(['dealt', 'closed']);
});

test('calls `cancelCall` if the prompt is closed before it has opened', async () => {
  const prompt = open(SalePromptViewController);
  const [callback, cancelCall] = [vi.fn(), vi.fn()];
  prompt.showView({ type: DealType.UNLOCK, callback, cancelCall });
  // Closes in the same step as `showView`, without letting any game time pass.
  prompt.hideView();
  await game.stage.seconds(0.6);
  expect([callback.mock.calls.length, cancelCall.mock.calls.length]).toEqual([0, 1]);
});

test('pauses a bubble while the player is asked, also after two quick taps', async () => {
  const prompt = open(SalePromptViewController);
  PlayerManager.instance?.userData.resData.setResourceByType(ResourceType.Diamond, 999);
  const bubble = new GameBoardBubble(ItemFactory.createItem('1'));
  bubble.countdown();
  const bar = new ItemOperations({ gameBoardView: undefined, showItemInfoView: () => {}, showInitView: () => {} });
  // Both taps ask for the same bubble before the prompt has had time to appear.
  for (let tap = 0; tap < 2; tap++) bar.runOperation(bubble, { oprType: OprType.UNLOCK, oprValue: 300 });
  await game.stage.seconds(0.6);
  expect([prompt.getView()?.isActive(), bubble.isCooldown]).toEqual([true, false]);
  prompt.hideView();
  await game.stage.seconds(0.6);
  // Closing the prompt must resume the countdown, even though the operation was started twice.
  expect(bubble.isCooldown).toBe(true);
});
