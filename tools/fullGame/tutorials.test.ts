import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { isCurtainDown } from '#activity/playerLocation';
import { getOrderManager } from '#board/orders';
import { BoardController } from '#board/registry/BoardController';
import { MergeResult } from '#board/rules/MergeResult';
import { addBubble } from '#board/rules/moves/addBubble';
import { seededRandom } from '#board/testing/RulesPlay';
import { dispatchUnclaimedChange } from '#common/rewards/unclaimedChanged';
import { TabStage } from '#common/tabs/TabStage';
import { GuideModel } from '#config/generated/models';
import { plan } from '#content/calendar';
import { headOf } from '#content/loadTables';
import { readCode } from '#content/rules/code';
import { GetType } from '#data/enums/GetType';
import { engine } from '#engine/Engine';
import { inspection } from '#engine/inspection';
import { ZERO } from '#engine/math';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { isCloseButton } from '#framework/views/isCloseButton';
import type { GuideData } from '#guide/GuideData';
import { TutorialOption } from '#guide/TutorialParams';
import { SaveChange } from '#server/save/SaveChange';
import { TaskView } from '#tasks/bar/TaskView';
import { openEvents } from '../openEvents';
import { createPlayerSave } from '../players/playerOptions';
import { GameEnvironment } from './GameEnvironment';
import { HeadlessGame } from './HeadlessGame';
import { openButtons } from './readScreen';

type FileDelay = Pick<HeadlessGame, 'fileDelay' | 'delayedFiles'>;

/** Some tutorials need an open view. Lists the ids of their first steps by the name of this view. */
const STEPS_BY_PAGE: Readonly<Record<string, string>> = {
  BangerWhipView: '220112',
  BingoView: '220179',
  CandyPopRewardView: '220051',
  CandyView: '220050',
  CardIntroView: '210044 210045',
  ChapterMapView: '220149 220150',
  ChefBoardView: '220073 220080 220081 220082 220085 220086 220087 220089',
  ChefRuleView: '220065',
  DreamActivityView: '220041',
  FansWarMatchView: '220160 220165',
  FansWarOpenView: '220158',
  FireflyMatchView: '220029',
  GameStoneView: '220091',
  GoldenPigActivityView: '220117 220118 220122',
  HalloweenActivityView: '220016 220022',
  MidAutumnActivityView: '220002 220064 220123',
  MonopolyView: '220054',
  ScratchView: '220010 220011',
  SkyCompetitionView: '220099',
  SkyOpenView: '220094',
  SkyTaskView: '220105',
  SpaceCompetitionView: '210084',
  WorkShopActivityOpenView: '220044',
  YearsEvePrayView: '220114',
  YuanXiaoBoardView: '220153',
};
/**
 * Ids of the first steps of tutorials, by the tab that the test opens for them. For all other tutorials, the test opens
 * the board.
 */
const STEPS_BY_TAB: Readonly<Record<string, string>> = {
  Cup: '210058 210061 210064',
  Room: '210001 210036 210037 210042 210057 220044 220065 220094 220145 220149 220150 220181',
  Card: '210043 210044 210045 210046 210047 220047',
  Rank: '220182',
};
/** These tutorials point at another tab, but must not stop a player who wants to buy furniture. */
const STEPS_ABOUT_TABS = '210042 210057 220181';
/** Steps that this test skips, such as those for the puzzles of a room. */
const SKIPPED_STEPS = '210038 210040 220011 220093 220167';
const EVENT_RESOURCES = [
  'Shell',
  'Pickaxe',
  'TangYuan',
  'GoldenPig',
  'Hammer',
  'IceDice',
  'BingoCoin',
  'ScratchCoin',
] as const;
/** Functions to call before the test opens a view, by the name of the view. */
const PREPARATIONS: Readonly<Record<string, () => unknown>> = {
  FansWarMatchView: () => Entry.getController('FansWarController')?.join(),
  FireflyMatchView: () => Entry.getController('FireflyMatchController')?.matchBegin(),
  MonopolyView: () => Entry.getController('ChristmasController')?.trip.join(0),
};
/**
 * First step of the tutorial about the shell wheel. It is tested early, because other tutorials could already load its
 * reward window.
 */
const BOX_STEP = '220168';
/** First step of the tutorial about the workshop's bell, which is on the order bar. */
const BELL_STEP = '220044';
const BELL_DELAY: FileDelay = { fileDelay: 4, delayedFiles: 'workshop_wait' };
/** Delays files, so that windows open late. */
const ALL_FILES_DELAY: FileDelay = { fileDelay: 0.9, delayedFiles: '' };
const NO_DELAY: FileDelay = { fileDelay: 0, delayedFiles: '' };
/** First step of the tutorial that is tested with a card of the season. */
const SEASON_CARD_STEP = '210047';
const FIRST_STEPS: readonly string[] = [BELL_STEP, BOX_STEP];
const SEED = 7;
const STEP_TIMEOUT_SECONDS = 60;
const MIN_FREE_CELLS = 8;
/** A fruit crate from the kitchen of the cooking contest. */
const RECEIVED_ITEM = '1620033';
/** A tulip. */
const BUBBLE_ITEM = '10055';

/** Views that don't count as windows. */
const BASE_VIEWS = /^(Main|StatusBar|(Cup)?(Tab|Board|Room)|Card|TabRank|Animation|ScreenTouch|Tutorial)View$/;

const findKey = (lists: Readonly<Record<string, string>>, row: string) =>
  Object.keys(lists).find((key) => lists[key]?.includes(row));

/** Returns the step with this id, and all steps that follow it. */
function followSteps(id: string): readonly GuideModel[] {
  const chain: GuideModel[] = [];
  for (let row = GuideModel.getModelById(id); row && !chain.includes(row); row = GuideModel.getModelById(row.next))
    chain.push(row);
  return chain;
}

/** Opens the page to which a tutorial belongs, and does what the tutorial shows. */
class TutorialPlayer {
  readonly shown = new Set<string>();
  /**
   * Tutorials that stopped the player from opening the build window with its button. Contains the ids of their first
   * steps.
   */
  readonly blockingSteps = new Set<string>();

  constructor(private readonly game: HeadlessGame) {
    Entry.getManager(EventManager)?.addListener(EventName.GUIDE_STEP, ({ step }: { readonly step: string }) =>
      this.shown.add(step),
    );
  }

  async playTutorial(row: string): Promise<void> {
    const { game, guides } = this;
    await this.openPlace(row);
    guides.executeGuideById(row);
    for (const end = game.playedSeconds + STEP_TIMEOUT_SECONDS; guides.isExecuting() && game.playedSeconds < end; ) {
      await game.wait(0.6);
      if (STEPS_ABOUT_TABS.includes(row)) {
        await game.tap(Entry.getController('MainViewController')?.buildEntryWorldPosition() ?? game.emptyPoint);
        if (!(await this.waitForPage(Entry.getController('BuildRoomViewController')))) this.blockingSteps.add(row);
      }
      const data = Reflect.get(guides, 'runningData') as GuideData | undefined;
      if (!data) break;
      const { option, clickAtLocation, dragEndLocation } = data.toTutorialParams();
      if (option & TutorialOption.Drag) await game.drag(clickAtLocation, dragEndLocation);
      else await game.tap(clickAtLocation.x ? clickAtLocation : game.emptyPoint);
    }
    // A hint may stay open. It does not stop the player, so the test ends it.
    if (!guides.isExecuteForceGuide()) guides.finishGuideById((await game.readScreen()).guide ?? '');
  }

  /** Waits until the page is open. Returns false if this takes longer than ten seconds. */
  private async waitForPage(page: BaseViewController | undefined): Promise<boolean> {
    const isThere = () => page?.getView()?.isActive() ?? false;
    for (let waited = 0; !isThere() && waited < 10; waited++) await this.game.wait(1);
    return isThere();
  }

  /** Goes to a tab. Returns false if this does not work. */
  async goTo(stage: TabStage): Promise<boolean> {
    const isAt = (each: TabStage) => this.tabs.currentTabViewController?.isInTabBarStage(each) ?? false;
    for (let touches = 0; touches < 8 && !isAt(stage); touches++) {
      await this.closeWindows();
      const name = isAt(TabStage.Board) ? 'back_btn' : `item_${TabStage[stage]?.toLowerCase()}`;
      const button = (await this.game.readScreen()).buttons.findLast((each) => each.name === name);
      if (button) await this.game.tap(button);
      await this.game.wait(1.2);
    }
    // A transition may still cover the page.
    for (let waited = 0; isCurtainDown() && waited < 20; waited++) await this.game.wait(0.5);
    return isAt(stage);
  }

  private get guides() {
    return Entry.getManager('GuideManager') ?? expect.fail();
  }

  private get tabs() {
    return Entry.getManager('TabBarManager') ?? expect.fail();
  }

  private async openPlace(row: string): Promise<void> {
    const { game } = this;
    await this.goTo(TabStage[findKey(STEPS_BY_TAB, row) as keyof typeof TabStage] ?? TabStage.Board);
    const page = findKey(STEPS_BY_PAGE, row);
    if (page) {
      void PREPARATIONS[page]?.();
      if (PREPARATIONS[page]) await game.wait(3);
      const controller = Entry.getControllerByName(`${page}Controller`, BaseViewController);
      controller?.showView(page === 'CandyPopRewardView' ? 1 : undefined);
      await this.waitForPage(controller);
      await game.wait(1.5);
    }
    this.drawCard(row === SEASON_CARD_STEP);
    this.prepareBoard(followSteps(row).flatMap(({ locations }) => locations));
    // Selects an item on the board.
    const item = page
      ? undefined
      : (await game.readScreen()).items.find(({ gives, sealed }) => !gives.length && !sealed);
    if (item) await game.tap(item);
    if (GuideModel.getModelById(row)?.locations.includes('TaskMagic')) void TaskView.instantiate?.srollToLeft();
  }

  /** Chooses the card that the album's tutorial shows. */
  private drawCard(isOfSeason: boolean): void {
    const album = Entry.getController('CardViewController');
    const cards = [...(Entry.getController('CardController')?.userCardData?.cardDataMap.values() ?? [])];
    const card = cards.find((each) => each.isUnlocked() && each.isMainCard() !== isOfSeason);
    if (album) album.guideCardId = card?.id ?? '';
  }

  /** Prepares the board: adds the items and bubbles at which the steps point, and frees cells for new items. */
  private prepareBoard(targets: readonly string[]): void {
    const board = BoardController.getCurBoard();
    if (!board) return;
    while (board.gameBoard.validGridCount < MIN_FREE_CELLS) {
      const plain = board.guides.anyNormalGridExceptProduceItem();
      if (!plain) break;
      board.orders.clearItemAtVector(plain.vector);
    }
    if (targets.includes('BoardBubble') && !board.layers.bubble.guideShape()) {
      const [cell] = board.gameBoard.boardGrids;
      const bubble = cell && addBubble(board.boardData, MergeResult.success.setBubbleItemId(BUBBLE_ITEM), cell);
      if (bubble) board.bubbles.show(bubble);
    }
    if (targets.includes('BoardReceive')) {
      this.game.save.unclaimedData.addItem(RECEIVED_ITEM, GetType.Board);
      dispatchUnclaimedChange();
    }
    const put = (itemId: string) =>
      board?.putItemInBoardInsteadOfEvent({ manual: true, itemId, x: 375, y: 400 }, GetType.Board);
    const [order] = getOrderManager()?.getAllDoingTasks(BoardType.MAIN) ?? [];
    if (targets.includes('TaskComplete')) for (const { goodId } of order?.taskItems ?? []) put(goodId);
    const page = Entry.getController('MidAutumnActivityViewController')?.getView();
    if (targets.includes('MidAtumBubble')) page?.setNodeActive('gift_button', true);
    const moon = page?.board;
    const light = moon?.gameBoard.boardGrids.find(({ item }) => item)?.item?.itemId;
    if (targets.includes('MidAtumSealed') && light) moon?.putSealedItemInBoardById(light, ZERO);
    for (const target of targets) {
      const [kind, itemId = ''] = target.split('_');
      const wanted = kind === 'BoardGridAllItems' ? 2 : kind === 'BoardGridItem' ? 1 : 0;
      for (let lying = board?.guides.gridRectsForItemId(itemId).length ?? wanted; lying < wanted; lying++) put(itemId);
    }
  }

  /** Closes all windows, by their close buttons or by code. */
  private async closeWindows(): Promise<void> {
    for (let touches = 0; touches < 4 && this.windows.length; touches++) {
      const way = openButtons().findLast((each) => isCloseButton(each) && !each.path.includes('/board_view/'));
      if (way) await this.game.tap(way);
      await this.game.wait(1.2);
    }
    for (const window of this.windows) window.hideView();
    if (!this.tabs.isInMainModule) this.tabs.jumpToMainBoard();
    for (let waited = 0; inspection.busy && waited < 20; waited++) await this.game.wait(0.5);
  }

  private get windows(): BaseViewController[] {
    const layers = engine.root.children.flatMap((main) => main.children);
    return layers.flatMap(({ children }) =>
      children.flatMap(({ name, activeInHierarchy }) => {
        const view = name.replace(/(?:^|_)(\w)/g, (_, letter: string) => letter.toUpperCase());
        if (!activeInHierarchy || BASE_VIEWS.test(view)) return [];
        return Entry.getControllerByName(`${view}Controller`, BaseViewController) ?? [];
      }),
    );
  }
}

test('ends every tutorial, also if its files are loaded late', {
  timeout: 900_000,
}, async () => {
  const folder = mkdtempSync(join(tmpdir(), 'guides-'));
  const grown =
    (await createPlayerSave({ level: '14', guides: 'done', energy: '100', stars: '5000', cards: '60' })) ??
    expect.fail();
  const change = new SaveChange(grown);
  // Raises the level from 14 to 20, because more features are available then.
  change.open('playerData').level = 20;
  const now = Date.UTC(2026, 0, 5, 4) / 1000;
  change.open('dreamActivityData').joinTimes = now;
  const environment = new GameEnvironment(folder, {
    start: now * 1000,
    played: new Map([...grown, ...change.changedParts()]),
    playMoney: true,
  });
  await environment.server.start();
  environment.server.controls.setEvents(openEvents(Object.keys(plan.about).join(), now) ?? []);
  const game = new HeadlessGame(environment);
  Object.assign(game, BELL_DELAY);
  const { random } = Math;
  Math.random = seededRandom(SEED);
  try {
    await game.open();
    const { resData, yuanXiaoData, yearsEveData } = game.save;
    for (const name of EVENT_RESOURCES)
      resData.addResource(ResourceType[name], 300, { getType: GetType.Board, price: 0 });
    if (yuanXiaoData) yuanXiaoData.accumulateStuffOutputScore = 1;
    if (yearsEveData) yearsEveData.bangerFinishCount = 1;
    for (const slot of Entry.getController('WareHouseViewController')?.allWareObjects ?? []) slot.itemData = undefined;
    const player = new TutorialPlayer(game);
    const { guideWords } = readCode();
    // True if the game has code for all targets and actions of a step.
    const speaks = ({ locations, action }: GuideModel) =>
      [...locations, ...action].every((word) => guideWords.has(headOf(word)));
    const rows = GuideModel.modelsArray.filter((row) => row.display.some(Boolean) && speaks(row));
    const later = new Set(rows.map(({ next }) => next));
    const isNew = ({ id }: GuideModel) => !player.shown.has(id) && !SKIPPED_STEPS.includes(id);
    const faults: string[] = [];
    const firsts = rows.filter(({ id }) => !later.has(id) && !SKIPPED_STEPS.includes(id));
    const rank = ({ id }: GuideModel) => FIRST_STEPS.indexOf(id) + 1 || FIRST_STEPS.length + 1;
    for (const first of firsts.sort((a, b) => rank(a) - rank(b))) {
      // A step whose target was loaded too late must work in a later try.
      for (const late of [first.id === BELL_STEP ? BELL_DELAY : ALL_FILES_DELAY, NO_DELAY, NO_DELAY]) {
        if (!followSteps(first.id).some(isNew)) break;
        Object.assign(game, late);
        await player.playTutorial(first.id);
        Object.assign(game, NO_DELAY);
        const isFree = (await player.goTo(TabStage.Room)) && (await player.goTo(TabStage.Board));
        if (!isFree) faults.push(`After the tutorial ${first.id}, the tabs don't work.`);
      }
    }
    const { warn = [], error = [] } = game.logged;
    expect([...player.blockingSteps]).toEqual([]);
    expect([...faults, ...warn.filter((line) => /its step .* does not/.test(line)), ...error]).toEqual([]);
    expect(rows.filter(isNew).map(({ id }) => id)).toEqual([]);
  } finally {
    Math.random = random;
    await game.close();
    await environment.server.stop();
    rmSync(folder, { recursive: true });
  }
});
