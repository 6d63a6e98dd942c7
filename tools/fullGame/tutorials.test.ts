import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { isCurtainDown } from '#activity/popups/where';
import { getOrderManager } from '#board/orders';
import { BoardController } from '#board/registry/BoardController';
import { MergeResult } from '#board/rules/MergeResult';
import { addBubble } from '#board/rules/moves/addBubble';
import { seededRandom } from '#board/testing/RulesPlay';
import { announceUnclaimed } from '#common/rewards/unclaimedChanged';
import { TabStage } from '#common/tabs/TabStage';
import { GuideModel } from '#config/generated/models';
import { plan } from '#content/calendar';
import { headOf } from '#content/loadTables';
import { readCode } from '#content/rules/code';
import { GetType } from '#data/GetType';
import { SAVE_PARTS } from '#data/saveParts';
import { engine } from '#engine/Engine';
import { inspection } from '#engine/inspection';
import { ZERO } from '#engine/math';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { BaseViewController } from '#framework/views/BaseViewController';
import { isCloseButton } from '#framework/views/isCloseButton';
import type { GuideData } from '#guide/GuideData';
import { TutorialOption } from '#guide/TutorialParams';
import { UserDreamActivityDataSchema, UserPlayerDataSchema } from '#schema/pb';
import { Part, SaveChange } from '#server/save/SaveChange';
import { TaskView } from '#tasks/bar/TaskView';
import { openEvents } from '../openEvents';
import { wishedPlayer } from '../players/playerOptions';
import { Household } from './GameEnvironment';
import { Session } from './HeadlessGame';
import { openButtons } from './readScreen';

type Lateness = Pick<Session, 'lateness' | 'lateFiles'>;

/** The window or page that a guide speaks of, by the first row of the guide. */
const PAGES: Readonly<Record<string, string>> = {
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
/** Where somebody meets it, if not at the board. */
const TABS: Readonly<Record<string, string>> = {
  Cup: '210058 210061 210064',
  Room: '210001 210036 210037 210042 210057 220044 220065 220094 220145 220149 220150 220181',
  Card: '210043 210044 210045 210046 210047 220047',
  Rank: '220182',
};
/** They tell of another tab to somebody who may have come to build a chair. */
const INVITES = '210042 210057 220181';
/**
 * The riddles of the opening story, a drama that other apps show, the way out of a room whose event is over, and a finger
 * that the scratch card takes back whenever something moves.
 */
const ELSEWHERE = '210038 210040 220011 220093 220167';
const DREAM = SAVE_PARTS.find(({ field }) => field === 'dreamActivityData')?.no ?? 0;
const GOODS = ['Shell', 'Pickaxe', 'TangYuan', 'GoldenPig', 'Hammer', 'IceDice', 'BingoCoin', 'ScratchCoin'] as const;
/** What he has done before he finds that page open. */
const BEFORE: Readonly<Record<string, () => unknown>> = {
  FansWarMatchView: () => Entry.getController('FansWarController')?.join(),
  FireflyMatchView: () => Entry.getController('FireflyMatchController')?.matchBegin(),
  MonopolyView: () => Entry.getController('ChristmasController')?.trip.join(0),
};
/** It hides a box of rewards by itself, which nobody has waited for before: the first one since the start is slowest. */
const BOX = '220168';
/** Its bell stands at a board that he has not been to yet: the cell is still on its way when somebody points at it. */
const BELL = '220044';
const BELL_LATE: Lateness = { lateness: 4, lateFiles: 'workshop_wait' };
/** Some windows are still on their way when somebody is done with them. */
const ALL_LATE: Lateness = { lateness: 0.9, lateFiles: '' };
const IN_TIME: Lateness = { lateness: 0, lateFiles: '' };
/** It speaks of a card of the season. */
const SEASON = '210047';
const EARLY: readonly string[] = [BELL, BOX];
const SEED = 7;
/** Seconds. */
const PATIENCE = 60;
/** Free cells. */
const ROOM = 8;
/** It waits beside the kitchen. */
const FRUIT = '1620033';
/** It offers itself in a bubble. */
const OFFER = '10055';

/** What always stands there. */
const SCREENS = /^(Main|StatusBar|(Cup)?(Tab|Board|Room)|Card|TabRank|Animation|ScreenTouch|Tutorial)View$/;

const keyOf = (lists: Readonly<Record<string, string>>, row: string) =>
  Object.keys(lists).find((key) => lists[key]?.includes(row));

/** One row after another, as the table leads. */
function chainFrom(id: string): readonly GuideModel[] {
  const chain: GuideModel[] = [];
  for (let row = GuideModel.getModelById(id); row && !chain.includes(row); row = GuideModel.getModelById(row.next))
    chain.push(row);
  return chain;
}

/** Goes where a guide is met, does what it asks for, and goes home. */
class Newcomer {
  readonly shown = new Set<string>();
  /** Guides that did not let him build. */
  readonly strict = new Set<string>();

  constructor(private readonly session: Session) {
    Entry.getManager(EventManager)?.addListener(EventName.GUIDE_STEP, ({ step }: { readonly step: string }) =>
      this.shown.add(step),
    );
  }

  async meet(row: string): Promise<void> {
    const { session, guides } = this;
    await this.come(row);
    guides.executeGuideById(row);
    for (const end = session.played + PATIENCE; guides.isExecuting() && session.played < end; ) {
      await session.wait(0.6);
      if (INVITES.includes(row)) {
        await session.tap(Entry.getController('MainViewController')?.buildEntryWorldPosition() ?? session.aside);
        if (!(await this.stands(Entry.getController('BuildRoomViewController')))) this.strict.add(row);
      }
      const data = Reflect.get(guides, 'runningData') as GuideData | undefined;
      if (!data) break;
      const { option, clickAtLocation, dragEndLocation } = data.toTutorialParams();
      if (option & TutorialOption.Drag) await session.drag(clickAtLocation, dragEndLocation);
      else await session.tap(clickAtLocation.x ? clickAtLocation : session.aside);
    }
    // A hint may stay, and keeps nobody.
    if (!guides.isExecuteForceGuide()) guides.finishGuideById((await session.look()).guide ?? '');
  }

  /** It may come late. */
  private async stands(page: BaseViewController | undefined): Promise<boolean> {
    const isThere = () => page?.getView()?.isActive() ?? false;
    for (let waited = 0; !isThere() && waited < 10; waited++) await this.session.wait(1);
    return isThere();
  }

  /** By the buttons that everybody has. */
  async goTo(stage: TabStage): Promise<boolean> {
    const isAt = (each: TabStage) => this.tabs.currentTabViewController?.isInTabBarStage(each) ?? false;
    for (let touches = 0; touches < 8 && !isAt(stage); touches++) {
      await this.closeWindows();
      const name = isAt(TabStage.Board) ? 'back_btn' : `item_${TabStage[stage]?.toLowerCase()}`;
      const button = (await this.session.look()).buttons.findLast((each) => each.name === name);
      if (button) await this.session.tap(button);
      await this.session.wait(1.2);
    }
    // It hides what lies there, and takes every tap.
    for (let waited = 0; isCurtainDown() && waited < 20; waited++) await this.session.wait(0.5);
    return isAt(stage);
  }

  private get guides() {
    return Entry.getManager('GuideManager') ?? expect.fail();
  }

  private get tabs() {
    return Entry.getManager('TabBarManager') ?? expect.fail();
  }

  private async come(row: string): Promise<void> {
    const { session } = this;
    await this.goTo(TabStage[keyOf(TABS, row) as keyof typeof TabStage] ?? TabStage.Board);
    const page = keyOf(PAGES, row);
    if (page) {
      void BEFORE[page]?.();
      if (BEFORE[page]) await session.wait(3);
      const controller = Entry.getControllerByName(`${page}Controller`, BaseViewController);
      controller?.showView(page === 'CandyPopRewardView' ? 1 : undefined);
      await this.stands(controller);
      await session.wait(1.5);
    }
    this.drawCard(row === SEASON);
    this.prepareBoard(chainFrom(row).flatMap(({ locations }) => locations));
    // He has looked at something that lies there.
    const thing = page ? undefined : (await session.look()).items.find(({ gives, sealed }) => !gives.length && !sealed);
    if (thing) await session.tap(thing);
    if (GuideModel.getModelById(row)?.locations.includes('TaskMagic')) void TaskView.instantiate?.srollToLeft();
  }

  /** His first card: the album that opens by itself is that of the season. */
  private drawCard(isOfSeason: boolean): void {
    const album = Entry.getController('CardViewController');
    const cards = [...(Entry.getController('CardController')?.userCardData?.cardDataMap.values() ?? [])];
    const card = cards.find((each) => each.isUnlocked() && each.isMainCard() !== isOfSeason);
    if (album) album.guideCardId = card?.id ?? '';
  }

  /** What the rows point at lies there, and there is room for what they bring. */
  private prepareBoard(targets: readonly string[]): void {
    const board = BoardController.getCurBoard();
    if (!board) return;
    while (board.gameBoard.validGridCount < ROOM) {
      const plain = board.guides.anyNormalGridExceptProduceItem();
      if (!plain) break;
      board.orders.clearItemAtVector(plain.vector);
    }
    if (targets.includes('BoardBubble') && !board.layers.bubble.guideShape()) {
      const [cell] = board.gameBoard.boardGrids;
      const bubble = cell && addBubble(board.boardData, MergeResult.success.setBubbleItemId(OFFER), cell);
      if (bubble) board.bubbles.show(bubble);
    }
    if (targets.includes('BoardReceive')) {
      this.session.save.unclaimedData.addItem(FRUIT, GetType.Board);
      announceUnclaimed();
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

  /** Each by its own way out, if it has one. */
  private async closeWindows(): Promise<void> {
    for (let touches = 0; touches < 4 && this.windows.length; touches++) {
      const way = openButtons().findLast((each) => isCloseButton(each) && !each.path.includes('/board_view/'));
      if (way) await this.session.tap(way);
      await this.session.wait(1.2);
    }
    for (const window of this.windows) window.hideView();
    if (!this.tabs.isInMainModule) this.tabs.jumpToMainBoard();
    for (let waited = 0; inspection.busy && waited < 20; waited++) await this.session.wait(0.5);
  }

  private get windows(): BaseViewController[] {
    const layers = engine.root.children.flatMap((main) => main.children);
    return layers.flatMap(({ children }) =>
      children.flatMap(({ name, activeInHierarchy }) => {
        const view = name.replace(/(?:^|_)(\w)/g, (_, letter: string) => letter.toUpperCase());
        if (!activeInHierarchy || SCREENS.test(view)) return [];
        return Entry.getControllerByName(`${view}Controller`, BaseViewController) ?? [];
      }),
    );
  }
}

test('every guide lets go of who meets it for the first time, also when its things come late', {
  timeout: 900_000,
}, async () => {
  const folder = mkdtempSync(join(tmpdir(), 'guides-'));
  const grown =
    (await wishedPlayer({ level: '14', guides: 'done', energy: '100', stars: '5000', cards: '60' })) ?? expect.fail();
  const change = new SaveChange(grown);
  // Everything that the game has concerns him.
  change.open(Part.Player, UserPlayerDataSchema).level = 20;
  const now = Date.UTC(2026, 0, 5, 4) / 1000;
  change.open(DREAM, UserDreamActivityDataSchema).joinTimes = now;
  const household = new Household(folder, {
    start: now * 1000,
    played: new Map([...grown, ...change.changed()]),
    playMoney: true,
  });
  await household.server.start();
  household.server.controls.setEvents(openEvents(Object.keys(plan.about).join(), now) ?? []);
  const session = new Session(household);
  Object.assign(session, BELL_LATE);
  const { random } = Math;
  Math.random = seededRandom(SEED);
  try {
    await session.open();
    const { resData, yuanXiaoData, yearsEveData } = session.save;
    for (const name of GOODS) resData.addResource(ResourceType[name], 300, { getType: GetType.Board, price: 0 });
    if (yuanXiaoData) yuanXiaoData.accumulateStuffOutputScore = 1;
    if (yearsEveData) yearsEveData.bangerFinishCount = 1;
    for (const slot of Entry.getController('WareHouseViewController')?.allWareObjects ?? []) slot.itemData = undefined;
    const player = new Newcomer(session);
    const { guideWords } = readCode();
    // One that points at an event which was taken out has nobody to speak to.
    const speaks = ({ locations, action }: GuideModel) =>
      [...locations, ...action].every((word) => guideWords.has(headOf(word)));
    const rows = GuideModel.modelsArray.filter((row) => row.display.some(Boolean) && speaks(row));
    const later = new Set(rows.map(({ next }) => next));
    const isNew = ({ id }: GuideModel) => !player.shown.has(id) && !ELSEWHERE.includes(id);
    const faults: string[] = [];
    const firsts = rows.filter(({ id }) => !later.has(id) && !ELSEWHERE.includes(id));
    const rank = ({ id }: GuideModel) => EARLY.indexOf(id) + 1 || EARLY.length + 1;
    for (const first of firsts.sort((a, b) => rank(a) - rank(b))) {
      // What came too late to be pointed at is there the next time.
      for (const late of [first.id === BELL ? BELL_LATE : ALL_LATE, IN_TIME, IN_TIME]) {
        if (!chainFrom(first.id).some(isNew)) break;
        Object.assign(session, late);
        await player.meet(first.id);
        Object.assign(session, IN_TIME);
        const isFree = (await player.goTo(TabStage.Room)) && (await player.goTo(TabStage.Board));
        if (!isFree) faults.push(`After guide ${first.id} the tabs are dead.`);
      }
    }
    const { warn = [], error = [] } = session.logged;
    expect([...player.strict]).toEqual([]);
    expect([...faults, ...warn.filter((line) => /its step .* does not/.test(line)), ...error]).toEqual([]);
    expect(rows.filter(isNew).map(({ id }) => id)).toEqual([]);
  } finally {
    Math.random = random;
    await session.close();
    await household.server.stop();
    rmSync(folder, { recursive: true });
  }
});
