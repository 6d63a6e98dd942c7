/*
 * Tests what the layers of the board show and how they animate, on a headless stage. The tests
 * open a board from a table of items and a map of cells, change data or call a layer, and then
 * read nodes, positions or promises. Changed data is brought to the views with `refresh`. Two
 * clocks matter: `stage.seconds` and `stage.frames` run the animations, while
 * `TickManager.syncTimestamp` jumps the time that countdowns use.
 */
import { expect, test, vi } from 'vitest';
import { GameBoardBubble } from '#board/data/GameBoardBubble';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { ItemType, ProduceItemState } from '#board/items/ItemDefine';
import { ItemFactory } from '#board/items/ItemFactory';
import { ItemHelper } from '#board/items/ItemHelper';
import { ProduceItem } from '#board/items/ProduceItem';
import { registerMark } from '#board/marks/markDefinitions';
import { BoardController } from '#board/registry/BoardController';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { PlayerManager } from '#data/PlayerManager';
import { Label } from '#engine/components/Label';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { Node } from '#engine/Node';
import { node as draft } from '#engine/prefab/builder';
import { retryNow } from '#framework/assets/retryUntilLoaded';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { ChildView } from '#framework/views/ChildView';
import { BlankAtlas, type BoardOnStage, openBoard, putItem } from '#hosts/headless/boardStage';
import { BubbleView } from './bubbles/BubbleView';
import { CustomBGType } from './cells/CustomBGType';
import { LoadedEffectTemplates } from './effects/templates';
import { ItemView } from './items/ItemView';
import { GameBoardActivityIconLayer } from './marks/GameBoardActivityIconLayer';
import type { MarkView } from './marks/MarkView';

const producer = { outPut: 1, storeNum: 1, cdTime: 60, createData: ['1_10_0'], mergeState: 2 };
/**
 * Item 2 has no merge target, so its cell gets the `max` mark. The producers 11, 12 and 13 merge
 * in a ring, so none of them is the end of its chain. Item 13 differs in `mergeState` and starts
 * in its cooldown, which the countdown test relies on.
 */
const ROWS = [
  { id: '1', mergeTarget: '2' },
  { id: '2', lv: 2 },
  { id: '3', iconRes: 'item_other_3', mergeTarget: '2' },
  { id: '11', ...producer, isCreator: ItemType.TapProduce, energyUse: 1, mergeTarget: '12' },
  { id: '12', ...producer, isCreator: ItemType.AutoProduce, mergeTarget: '13' },
  { id: '13', ...producer, isCreator: ItemType.TapProduce, energyUse: 1, mergeState: 0, mergeTarget: '11' },
];

/** Test double for the view of a balloon. */
class BalloonView extends ChildView implements MarkView {
  boardGrid: GameBoardGrid | undefined;
  /**
   * `refresh` and `reset` only switch visibility, so a test can tell from the node's `active` flag
   * which cells the layer has given a balloon.
   */
  refresh(): void {
    this.show();
  }
  reset(): void {
    this.hide();
  }
}

/** Returns the names of the visible nodes of a cell. */
function shown({ board }: BoardOnStage, vector: Point): string[] {
  // Marks are spread over three layers. Only the active direct children of each view count, and a
  // cell without a view adds nothing.
  const views = [
    board.statusLayer.statusAt(vector),
    board.coverLayer.coverAt(vector),
    board.promptLayer.promptAt(vector),
  ];
  const marks = views.flatMap((view) => view?.node?.children ?? []).filter(({ active }) => active);
  const item = board.itemLayer.itemAt(vector)?.node?.child('content');
  // The names are sorted, so expected lists must be alphabetical, whatever layer a mark comes
  // from.
  return [...(item?.active ? ['item'] : []), ...marks.map(({ name }) => name)].sort();
}

test('shows the item of each cell with its marks', async () => {
  // The suffix after the item id sets the state of the cell: `1?` shows a box and no item, and
  // `1!` shows the item under a vine.
  const game = await openBoard(ROWS, {
    '0,0': '1',
    '1,0': '1?',
    '2,0': '1!',
    '3,0': '2',
    '4,0': '11',
    '5,0': '12',
    '6,0': '13',
    '0,1': '11!',
  });
  const wanted = game.data.gameBoard.gridAt({ x: 0, y: 0 });
  if (wanted?.item) wanted.item.taskNeed = true;
  game.board.refresh();
  const row = [0, 1, 2, 3, 4, 5, 6].map((x) => shown(game, { x, y: 0 }));
  expect(row).toEqual([
    ['item', 'task_done', 'task_status'],
    ['box'],
    ['item', 'vine'],
    ['item', 'max'],
    ['charged', 'item', 'level', 'produce_status'],
    ['item', 'level', 'produce_status'],
    ['cool_down', 'item', 'level', 'produce_status'],
  ]);
  // A producer under a vine shows neither its level nor its production marks, unlike the free item
  // 11 in the first row.
  expect(shown(game, { x: 0, y: 1 })).toEqual(['item', 'vine']);
  expect(shown(game, { x: 1, y: 1 })).toEqual([]);
});

test('moves the countdown with its producer', async () => {
  const { board, data, stage } = await openBoard(ROWS, { '0,0': '13' });
  const from = data.gameBoard.gridAt({ x: 0, y: 0 });
  const to = data.gameBoard.gridAt({ x: 1, y: 0 });
  const item = from?.item;
  if (!from || !to || !(item instanceof ProduceItem)) throw new Error('The producer is missing.');
  expect(item.produceState).toBe(ProduceItemState.Cool);
  // The same item object changes cells, so its running cooldown has to go along with it.
  from.item = undefined;
  to.item = item;
  board.refresh();
  // Half of the 60 seconds of `cdTime` pass at once. The stage then runs for a little over a
  // second, so that the views can catch up.
  TickManager.syncTimestamp(TickManager.timestamp + 30);
  await stage.seconds(1.1);
  const progress = (x: number) =>
    board.promptLayer.promptAt({ x, y: 0 })?.getComponentWithName('cool_down_anim', ProgressBar)?.progress ?? 0;
  // The old cell must not keep a leftover bar. The precision of 1 accepts a difference below 0.05,
  // so 31 of 60 seconds, about 0.517, would still pass.
  expect(progress(0)).toBe(0);
  expect(progress(1)).toBeCloseTo(0.5, 1);
});

test('shows the double bet on producers at once', async () => {
  const { board } = await openBoard(ROWS, { '0,0': '11' });
  const mark = board.promptLayer.promptAt({ x: 0, y: 0 })?.getComponentWithName('charged', Sprite);
  if (mark) mark.atlas = new BlankAtlas('marks');
  BoardFuncHelper.init();
  const save = PlayerManager.instance?.userData;
  if (save) save.playerData.level = 10;
  // The frames are read before the first toggle and after each of the two toggles, without a
  // `refresh` in between. A mark that waited for the next refresh would fail here.
  const frames = [mark?.spriteFrame?.name];
  for (let turn = 0; turn < 2; turn++) {
    BoardFuncHelper.toggleDoubleBet();
    frames.push(mark?.spriteFrame?.name);
  }
  // While the chef's board is open, the producers of the main board still show their own energy.
  BoardController.enterBoard(BoardType.CHEF);
  board.refresh();
  frames.push(mark?.spriteFrame?.name);
  // The chef's board is left again, so that it doesn't stay entered for the tests that follow.
  BoardController.exitBoard(BoardType.CHEF);
  expect(frames).toEqual(['power_1_1', 'power_1_2', 'power_1_1', 'power_1_1']);
});

test('alternates the colours of the cells, and changes their look at the next refresh', async () => {
  const { board } = await openBoard(ROWS, {});
  const colors = () =>
    [0, 1, 2].map((x) => board.backgroundLayer.gridAt({ x, y: 0 })?.node?.getComponent(Sprite)?.color.toString(16));
  const [first, second] = board.boardData.getBoardGridColors();
  // The first cell of the row has the second colour, and its neighbours alternate from there.
  expect(colors()).toEqual([second, first, second]);
  board.backgroundLayer.setGridType(CustomBGType.BALLOON);
  // The new type alone changes nothing yet. The balloon colours appear only after the `refresh`
  // below.
  expect(colors()).toEqual([second, first, second]);
  board.refresh();
  expect(colors()).toEqual(['ffe2b2', 'ffd999', 'ffe2b2']);
  // The columns run from 0 to 6, so x = 7 is just outside the board.
  expect(board.backgroundLayer.gridAt({ x: 7, y: 0 })).toBeNull();
});

test('groups the items by their atlas', async () => {
  const { board, data } = await openBoard(ROWS, { '0,0': '1', '1,0': '3' });
  // The name of the parent node tells which group an item is drawn in: item 1 is in `line`, and
  // item 3, with the icon `item_other_3`, is in `other`.
  const containers = () => [0, 1].map((x) => board.itemLayer.itemAt({ x, y: 0 })?.node?.parent?.name);
  expect(containers()).toEqual(['line', 'other']);
  putItem(data, { x: 0, y: 0 }, '3');
  data.gameBoard.gridAt({ x: 1, y: 0 })?.clearItem();
  board.refresh();
  // A view changes its parent when its item changes, and a cleared cell moves to the `empty`
  // group.
  expect(containers()).toEqual(['other', 'empty']);
  const grid = data.gameBoard.gridAt({ x: 0, y: 0 });
  // The change of parent must not shift the view, which still has to sit at the centre of its
  // cell.
  expect(board.itemLayer.itemAt({ x: 0, y: 0 })?.node?.position).toEqual(grid?.rect.center);
});

// The time doesn't grow in step with the distance: 300 is six times as far as 50 but takes only
// twice as long. The fast drop over 80 takes 0.1 seconds.
test.each([
  [50, false, 0.1],
  [300, false, 0.2],
  [80, true, 0.1],
])('animates a drop over a distance of %d (fast: %s) in %d seconds', async (away, fast, seconds) => {
  const { board, data, stage } = await openBoard(ROWS, { '0,0': '1' });
  const grid = data.gameBoard.gridAt({ x: 0, y: 0 });
  const view = board.itemLayer.itemAt({ x: 0, y: 0 });
  if (!grid || !view) throw new Error('The cell is missing.');
  const { animationLayer } = board;
  const { center } = grid.rect;
  animationLayer.onDragItemStart(view, center);
  // The view in the cell is hidden for the length of the drag, so the item isn't seen twice.
  expect(view.node?.active).toBe(false);
  expect(animationLayer.onDragItemMove({ x: center.x + away, y: center.y })).toBe(true);
  let landed = false;
  // The drop ends only when the stage runs, so awaiting it here would block the test. The flag
  // records the moment instead.
  void animationLayer.animateDragItemViewToGrid(grid, fast).then(() => {
    landed = true;
  });
  // The state is checked 0.03 seconds before and after the expected end. For a drop of 0.1
  // seconds, that is at 0.07 and at 0.13.
  await stage.seconds(seconds - 0.03);
  expect([landed, animationLayer.isBoardGridItemAnimating(grid)]).toEqual([false, true]);
  await stage.seconds(0.06);
  expect([landed, animationLayer.isBoardGridItemAnimating(grid)]).toEqual([true, false]);
  // Landing uses up the dragged view, so a second drop without a new drag is rejected.
  await expect(animationLayer.animateDragItemViewToGrid(grid)).rejects.toThrow('No drag item view to animate.');
});

test('moves only one item at a time to a cell, and removes its copy', async () => {
  const { board, data, stage } = await openBoard(ROWS, { '0,0': '1' });
  const grid = data.gameBoard.gridAt({ x: 0, y: 0 });
  if (!grid) throw new Error('The cell is missing.');
  // Each call builds a separate item view and sends it from (400, 400) to the same cell.
  const thrown = () => {
    const view = new ItemView(board.itemLayer);
    view.boardGrid = grid;
    view.bindNode(board.createNode('game_board_item'));
    return board.animationLayer.playPutItemViewInBoardGridAnimation(view, { x: 400, y: 400 }, grid);
  };
  // Counts the nodes under the animation layer, so a copy that stays behind after its flight shows
  // up as a higher number.
  const count = () => {
    let nodes = 0;
    board.animationLayer.node?.walk(() => void nodes++);
    return nodes;
  };
  const before = count();
  const first = thrown();
  // The first flight is still on its way, because the stage hasn't run since it began. The second
  // one is refused, and the message names the cell.
  await expect(thrown()).rejects.toThrow('Same item view {"x":0,"y":0}.');
  await stage.seconds(0.6);
  await first;
  // The extra frames leave time for the removal of the copy before the nodes are counted again.
  await stage.frames(2);
  expect(count()).toBe(before);
});

test('reuses the nodes of short effects', async () => {
  const { board, stage } = await openBoard(ROWS, { '0,0': '1', '1,0': '11' });
  const { animationLayer } = board;
  const at = { x: 0, y: 0 };
  // The set compares nodes by identity, so a size of 1 after three rounds means that the very same
  // node was shown each time.
  const nodes = new Set<Node>();
  for (let round = 0; round < 3; round++) {
    animationLayer.showBornAnimationAtVector(at);
    // The second call for the same cell must not add a second node.
    animationLayer.showBornAnimationAtVector(at);
    const shownNow = animationLayer.node?.child('game_board_born_anim')?.children ?? [];
    expect(shownNow).toHaveLength(1);
    for (const node of shownNow) nodes.add(node);
    // The effect gets time to end, so the next round starts it anew.
    await stage.seconds(0.6);
  }
  expect(nodes.size).toBe(1);
});

test('keeps a chest if no item is chosen', async () => {
  const rows = [{ id: '9', isCreator: ItemType.CustomBox }];
  const { board, stage } = await openBoard(rows, { '0,0': '9' });
  const view = board.itemLayer.itemAt({ x: 0, y: 0 });
  // Hiding the view first gives the last check its meaning: the item can be visible again only if
  // the animation has brought it back.
  view?.hide();
  // The callback fails if it is ever called, because nothing has been chosen from the chest.
  board.animationLayer.showCustomboxOpenAnim({ x: 0, y: 0 }, () => expect.unreachable(), 1);
  await stage.seconds(1);
  expect(view?.node?.active).toBe(true);
});

async function withBubbles(...places: Point[]) {
  return withBubblesOver({}, ...places);
}

/**
 * Opens a board with the given items and adds one bubble for each place, in order. The returned
 * pairs keep that order, so later entries are the ones added later.
 */
async function withBubblesOver(items: Parameters<typeof openBoard>[1], ...places: Point[]) {
  const game = await openBoard(ROWS, items);
  const bubbles = places.map((position) => {
    const bubble = new GameBoardBubble(ItemFactory.createItem('1'));
    bubble.position = position;
    const view = new BubbleView();
    view.bindNodes(game.board.createNode('game_board_bubble'), game.board.createNode('game_board_item'));
    view.update(bubble);
    bubble.countdown();
    game.board.bubbleLayer.addBubbleView(view);
    return { bubble, view };
  });
  // New bubbles move after they are added. This wait lets that first movement finish, so tests
  // start from settled positions.
  await game.stage.seconds(1.5);
  return { ...game, bubbles };
}

test('moves a new bubble towards the middle, and keeps it on the board', async () => {
  const { board, bubbles } = await withBubbles({ x: 650, y: 840 }, { x: 50, y: 50 }, { x: 10, y: 840 });
  const { bubbleLayer } = board;
  // Each bubble moves 80 sideways and 200 vertically towards the middle: (650, 840) becomes (570,
  // 640), and (50, 50) becomes (130, 250).
  expect(bubbles.map(({ view }) => view.position)).toEqual([
    { x: 570, y: 640 },
    { x: 130, y: 250 },
    { x: 90, y: 640 },
  ]);
  const [first] = bubbles;
  if (!first) throw new Error('There is no bubble.');
  bubbleLayer.onDragBubble(first.view, { x: 5, y: 5 });
  // During the drag a bubble follows the pointer even close to the edge. Only the end of the drag
  // brings it back inside.
  expect(first.view.position).toEqual({ x: 5, y: 5 });
  expect(bubbleLayer.onDragBubbleEnd({ x: 5000, y: -5 })).toBe(true);
  // The drop at (5000, -5) is limited to a margin of 60 on both axes.
  expect(first.bubble.position).toEqual({ x: bubbleLayer.width - 60, y: 60 });
  // The drag is over, so a further move has no bubble to act on and returns false.
  expect(bubbleLayer.onDragBubbleMove({ x: 100, y: 100 })).toBe(false);
});

test('moves a new bubble away from a producer', async () => {
  const { data, stage, bubbles } = await withBubblesOver({ '1,6': '11', '1,5': '12' }, { x: 50, y: 840 });
  const landed = bubbles[0]?.view.position;
  await stage.seconds(1);
  // `expect.fail` never returns, so `finalPosition` can't be undefined from here on.
  const finalPosition = bubbles[0]?.view.position ?? expect.fail();
  expect(finalPosition).not.toEqual(landed);
  const under = data.gameBoard.boardGrids.find(({ rect }) => rect.contains(finalPosition));
  // The bubble must end exactly at the centre of a cell, and that cell must hold no item.
  expect([under?.item, under?.center]).toEqual([undefined, finalPosition]);
});

test('pauses a bubble while a tutorial explains it', async () => {
  const { board, bubbles } = await withBubbles({ x: 300, y: 400 });
  // If the bubble were missing, this would give undefined and fail both checks, so neither can
  // pass by accident.
  const lives = () => bubbles[0]?.bubble.isCooldown;
  board.bubbleLayer.guideShape();
  expect(lives()).toBe(false);
  // The forced end of the tutorial starts the countdown again.
  EventManager.instance?.dispatchEvent(EventName.GUIDE_END, { force: true });
  expect(lives()).toBe(true);
});

test('finds the topmost bubble at a position', async () => {
  // Both bubbles start at the same place and so settle on top of each other. The one added last
  // lies above.
  const { board, bubbles } = await withBubbles({ x: 300, y: 300 }, { x: 300, y: 300 });
  const [lower, upper] = bubbles;
  const point = upper?.view.position ?? { x: 0, y: 0 };
  expect(board.bubbleLayer.hitTest(point)).toBe(upper?.view);
  // Once the upper bubble is gone, the same point must reach the one beneath it.
  board.bubbleLayer.destroyBubbleViewWithId(upper?.bubble.id ?? '');
  expect(board.bubbleLayer.hitTest(point)).toBe(lower?.view);
  expect(board.bubbleLayer.hitTest({ x: 0, y: 0 })).toBeUndefined();
});

test('shows the last 30 seconds of a bubble, and pauses it during an advertisement', async () => {
  const { stage, bubbles } = await withBubbles({ x: 300, y: 300 });
  const time = bubbles[0]?.view.bubbleNode?.find('time');
  const label = time?.getComponentInChildren(Label);
  // Jumps the countdown's clock, then runs the stage for just over a second so that the view can
  // react.
  const life = async (seconds: number) => {
    TickManager.syncTimestamp(TickManager.timestamp + seconds);
    await stage.seconds(1.02);
  };
  await life(85);
  // After 85 seconds, more than 30 are still left, so the time stays hidden.
  expect(time?.active).toBe(false);
  const events = stage.entry.getManager(EventManager);
  events?.dispatchEvent('com.appevent.ad.start');
  // These 500 seconds fall within the advertisement. If they counted, the bubble would have run
  // out long before the last check.
  await life(500);
  events?.dispatchEvent('com.appevent.ad.end');
  await life(5);
  expect(time?.active).toBe(true);
  // The last digit is left open, because the seconds run by the stage may count as well.
  expect(label?.text).toMatch(/^0:2\d$/);
});

test('creates the marks when an event opens, and removes them when it closes', async () => {
  const { board, data, stage } = await openBoard(ROWS, { '0,0': '1', '1,0': '1!' });
  // The layer is built by hand on the context of the item layer, with the game data of this test.
  const layer = new GameBoardActivityIconLayer(board, {
    ...board.itemLayer.gameBoardContext,
    gameBoard: data.gameBoard,
  });
  const node = new Node('activity_icon');
  board.boundNode.addChild(node);
  layer.bindNode(node);
  await layer.refresh();
  // No mark has been registered yet, so a refresh creates no nodes.
  expect(node.children).toHaveLength(0);

  const template = 'gameassets/-views/board-2/game_board/prefabs/game_board_balloon';
  stage.prefab(template, draft('game_board_balloon'));
  // `rules` returns this same object each time, so changing `isPlayable` below opens and closes
  // the event for the layer.
  const event = { isPlayable: false, hasChangeTheme: false, activity: undefined };
  registerMark('balloon', { rules: () => event, cell: { view: BalloonView, template, node: 'balloon' } });
  // The second round shows that the marks can be created again after they have been removed.
  for (let round = 0; round < 2; round++) {
    event.isPlayable = true;
    await layer.refresh();
    // There is one node for each of the 63 cells, but not each is visible: the balloon shows on
    // the free item and stays hidden on the one under a vine.
    expect(node.children).toHaveLength(63);
    expect([0, 1].map((x) => layer.balloonAt({ x, y: 0 })?.node?.active)).toEqual([true, false]);
    event.isPlayable = false;
    await layer.refresh();
    expect([node.children.length, layer.grids.length]).toEqual([0, 0]);
  }
});

test('does nothing for the effects of an event that is not loaded', async () => {
  const { board } = await openBoard(ROWS, { '0,0': '1' });
  // An unchanged number of tweens shows that none of the three calls has left an animation
  // running.
  const before = engine.tweens.count;
  board.animationLayer.refreshLimitBalloonAnimation({ x: 0, y: 0 });
  board.animationLayer.refreshFireflyMtLightAnimation({ x: 0, y: 0 });
  // Awaiting the call also checks that its promise resolves although there is nothing to animate.
  await board.animationLayer.playLimitBalloonRunAwayAnimationTo({ x: 0, y: 0 });
  expect(engine.tweens.count).toBe(before);
});

test('shows the marker for free production as soon as it is loaded', async () => {
  const { board, stage } = await openBoard(ROWS, { '0,0': '11' });
  // The answer is forced, so the producer counts as free whatever its data says.
  vi.spyOn(ItemHelper, 'checkFreeProduce').mockReturnValue(true);
  const signs = () => ['front', 'back'].map((part) => board.boundNode.find(`workshop_board_${part}_1_1`)?.active);
  // The templates must be unavailable before the refresh asks for them. Each call returns a
  // function that makes its template available again.
  const lost = [LoadedEffectTemplates.freeFront, LoadedEffectTemplates.freeBack].map((template) =>
    stage.makeUnavailable(template),
  );
  board.refresh();
  await stage.seconds(0.1);
  // The value undefined means that the nodes don't exist yet, while false would mean that they
  // exist but are hidden.
  expect(signs()).toEqual([undefined, undefined]);
  for (const bring of lost) bring();
  // Retries the failed loads at once, so the test needn't wait for the next attempt. No further
  // `refresh` is needed for the markers to appear.
  retryNow();
  await stage.seconds(0.1);
  expect(signs()).toEqual([true, true]);
});
