/*
 * Tests the room tables, the building of furniture and the change to the next room. Before each
 * test, a new stage is entered with 20 stars and a table of four pieces of furniture. Tests of
 * longer processes start them first, then let time of the stage pass, and await the promise last,
 * because the processes advance with that time. Test doubles registered under the names of
 * controllers take the place of windows, and the shared `answer` decides what the prompt replies.
 */
import { afterEach, beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import { type TicketLevels, ticketGrant } from '#common/rewards/ticketGrant';
import { ChapterModel, LockAreaModel, PropsModel, SceneModel, VipareaModel } from '#config/generated/models';
import levelUp from '#content/prefabs/gameassets/-views/uplevel/up_level_view';
import { fillTable } from '#data/testing/testTables';
import { engine } from '#engine/Engine';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { restartNeeded } from '#framework/assets/downloadPart';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { GameModule, PropType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { connectPorts, resetPorts } from '#framework/host/ports';
import { LoadingManager } from '#framework/views/LoadingManager';
import { ViewOptions } from '#framework/views/ViewOptions';
import { RoomConfigController } from './config/RoomConfigController';
import { SceneHelper } from './config/SceneHelper';
import type { PassRoomInfo } from './flows/completeRoom';
import { RoomResourceLoader } from './RoomResourceLoader';
import type { RoomViewController } from './RoomViewController';
import { ROOM_1_ID, ROOM_2_ID, RoomStage, roomOf } from './testing/RoomStage';

const path = (room: string) => `remote/-rooms/-room${room}/bg/room`;

let stage: RoomStage;
let rooms: RoomViewController;
let answer: boolean | undefined;

/** Test double of a prompt. It answers with `answer`, or stays open if `answer` is undefined. */
@registerClass('CommonViewController')
class Question extends BaseController {
  asked = 0;
  /**
   * Reads `answer` at each call, so the prompt counts as open exactly while no answer is set.
   */
  getView = () => ({ isActive: () => answer === undefined });
  showTip(_text: string, retry: () => void, giveUp: () => void): void {
    this.asked++;
    if (answer !== undefined) (answer ? retry : giveUp)();
  }
}

/** Test double of a raffle whose tickets are part of room rewards. */
class Raffle {
  readonly asked: unknown[] = [];
  constructor(private readonly state: 'granted' | 'refused' | 'over') {
    // A raffle that is over supplies no grant function. The build then goes on without a request.
    ticketGrant.attach('LoverRaffleController', () => (state === 'over' ? undefined : (levels) => this.grant(levels)));
  }
  private async grant([first]: readonly TicketLevels[]): Promise<void> {
    // Recorded before the possible error, so that refused requests are counted too.
    this.asked.push(first?.level);
    if (this.state === 'refused') throw new Error('接口请求失败');
  }
}

/** Test double of the level-up window. It stays open until `close` is called. */
@registerClass('UpLevelViewController')
class NewLevel extends BaseController {
  close = () => {};
  waitForCelebrations = () =>
    new Promise<void>((resolve) => {
      // Each call replaces `close`. Calling `close` before anything waits for the window has no
      // effect.
      this.close = resolve;
    });
}

/** Test double for the story of a chapter. It opens the next room at once, unless `fate` makes it fail. */
@registerClass('ChapterStoryViewController')
class Story extends BaseController {
  fate: 'tells' | 'fails' | 'is lost' = 'tells';
  readonly told: unknown[] = [];
  async preloadChapterResources(chapterId: string): Promise<object> {
    // Fails before the story begins, so `told` stays empty. With 'fails', the story is recorded
    // first and breaks off afterwards.
    if (this.fate === 'is lost') throw new Error(`no story of chapter ${chapterId}`);
    return { chapterId };
  }
  async showChapterStory(info: PassRoomInfo, resources: object): Promise<void> {
    this.told.push([info.nextRoomId, resources]);
    if (this.fate === 'fails') throw new Error('no picture');
    // The story itself is responsible for entering the next room, and hands over the prefab that
    // it has loaded.
    await rooms.enterNextRoom(info, await RoomResourceLoader.roomLoaderWithId(info.nextRoomId).loadRoomBasePrefab());
  }
}

const save = () => stage.save;

beforeEach(async () => {
  stage = new RoomStage();
  // Building 'a' costs 3 stars and 'b' 4. 'b' requires 'a', and 'c' requires furniture that does
  // not exist, so it can never be built. 'd' is the only piece of the second room.
  fillTable(SceneModel, [
    { id: 'a', belongArea: 1060001, unlockMagicnum: 3, xpreward: 1 },
    { id: 'b', belongArea: 1060001, unlockMagicnum: 4, xpreward: 1, unlockType: 'a' },
    { id: 'c', belongArea: 1060001, unlockMagicnum: 5, unlockType: 'lost' },
    { id: 'd', belongArea: 1060002, unlockMagicnum: 2 },
  ]);
  // Must follow the change of the table, because the room configuration is derived from it.
  RoomConfigController.warmUp();
  answer = undefined;
  stage.entry.addController(Question);
  rooms = stage.roomPage;
  await stage.enter(20);
});

afterEach(() => engine.reset());

describe('the room tables', () => {
  it('lists the stages of each piece of furniture, without those that can never be built', () => {
    const lines = RoomConfigController.roomObjectBuildLines(GameModule.Main, ROOM_1_ID);
    // 'a' and 'b' are two stages of one piece, so they share a line. 'c' is left out.
    expect(lines.map((line) => line.map(({ id }) => id))).toEqual([['a', 'b']]);
  });

  it('knows which rooms are finished or open, and what can be built next', () => {
    fillTable(VipareaModel, []);
    // Moving the save to the second room is enough to make the first one count as finished,
    // although nothing was built there.
    save().sceneData.gotoScene(ROOM_2_ID);
    expect([ROOM_1_ID, ROOM_2_ID, '1060003'].map((id) => SceneHelper.checkRoomCompleted(id))).toEqual([
      true,
      false,
      false,
    ]);
    expect([ROOM_1_ID, ROOM_2_ID, '1060003'].map((id) => SceneHelper.isRoomUnlocked(id))).toEqual([true, true, false]);
    save().sceneData.gotoScene(ROOM_1_ID);
    // 'b' is missing although 20 stars would pay for it, because it needs 'a' first.
    expect(rooms.nextCanBuildRoomObjectIds()).toEqual(['a']);
    save().resData.setResourceByType(ResourceType.Star, 2);
    // The cheapest possible build, 'a', costs 3 stars.
    expect(SceneHelper.checkMainRoomCanBuild()).toBe(false);
  });
});

describe('building', () => {
  it('pays for the furniture and saves it in one step, so that no reload finds only a part', async () => {
    const prices = new Map([
      ['a', 3],
      ['b', 4],
    ]);
    // Stars plus the price of everything built. It is 20 + 0 before the build and 17 + 3 after it.
    // If the payment and the furniture were saved separately, a frame between them would show 17
    // or 23.
    const worth = () => stage.stars + stage.builtObjectIds.reduce((sum, id) => sum + (prices.get(id) ?? 0), 0);
    const done = rooms.runUnlockObjectProcess('a', '10001');
    // This call comes while the first build is running, and must have no effect. The 20 stars
    // would have paid for both.
    const again = rooms.runUnlockObjectProcess('b');
    let blocked = false;
    // The sum is checked before each frame, so the first check sees the state right after the two
    // calls.
    for (let frame = 0; frame < 300; frame++) {
      expect(worth()).toBe(20);
      await stage.frames();
      // Remembers whether touches were blocked in at least one frame, since the block is gone
      // again at the end.
      blocked ||= stage.isBlocked;
    }
    expect(blocked).toBe(true);
    await Promise.all([done, again]);
    expect(stage.builtObjectIds).toEqual(['a']);
    expect(save().resData.getResourceByType(ResourceType.Exp)).toBe(1);
    // The reward passed to the build is kept in the save as unclaimed.
    expect(save().unclaimedData.unclaimedItemData.datas).toMatchObject([{ itemId: '10001', count: 1 }]);
    expect([rooms.isInRoomBuildProgress, stage.isBlocked]).toEqual([false, false]);
  });

  // The number is the stage time in seconds that must be enough. A failed animation ends the wait
  // early. One that never ends has to be given up, which takes longer.
  it.each([
    ['an animation that never ends', () => new Promise<void>(() => {}), 12],
    ['an animation that fails', () => Promise.reject(new Error('lost')), 4],
  ])('continues in spite of %s', async (_who, sideEffect, seconds) => {
    const done = rooms.runUnlockObjectProcess('a', null, sideEffect());
    await stage.seconds(seconds);
    await done;
    expect([stage.builtObjectIds, stage.stars, stage.isBlocked]).toEqual([['a'], 17, false]);
  });

  it.each([
    ['hangs', () => new Promise<never>(() => {})],
    ['fails', () => Promise.reject(new Error('no line'))],
  ])('continues without the build animation if loading it %s', async (_what, load) => {
    vi.spyOn(RoomResourceLoader, 'loadNormalBuildAnimNode').mockImplementation(load);
    // The spy still plays the real animation. If the room had no furniture, `expect.fail` would
    // end the test here with a clear failure.
    const figure = vi.spyOn(rooms.getView()?.getRoom()?.objects[0] ?? expect.fail(), 'playUpgradeAnimation');
    const done = rooms.runUnlockObjectProcess('a');
    for (let second = 0; second < 6; second++) {
      // The host's clock does not follow the stage, so both are moved by one second in each round.
      // This lets a time limit on either of them expire.
      stage.host.clock.forward(1000);
      await stage.seconds(1);
    }
    await done;
    expect([figure.mock.calls, stage.isBlocked]).toEqual([[['a']], false]);
    // The mocked loader function is static and would otherwise outlive this test's stage.
    vi.restoreAllMocks();
  });

  it('keeps the furniture if its animation fails, and shows the game buttons again', async () => {
    const reset = vi.spyOn(rooms, 'resetGameUI');
    const lost = vi.spyOn(rooms, 'playBuildObjectAnimationWithId').mockRejectedValue(new Error('no figure'));
    // The expectation is attached before time passes. Otherwise the promise would reject during
    // `stage.seconds` with nobody handling it.
    const done = expect(rooms.runUnlockObjectProcess('a')).rejects.toThrow('no figure');
    await stage.seconds(4);
    await done;
    expect(lost).toHaveBeenCalled();
    // Furniture and payment were saved before the animation, so its failure takes neither back.
    expect([stage.builtObjectIds, stage.stars, stage.isBlocked, rooms.isInRoomBuildProgress]).toEqual([
      ['a'],
      17,
      false,
      false,
    ]);
    expect(reset).toHaveBeenCalled();
  });

  it('changes nothing without enough stars, or for furniture of another room', async () => {
    save().resData.setResourceByType(ResourceType.Star, 2);
    // Too few stars end the process quietly, while an unknown id rejects. 'a' costs 3 stars, one
    // more than there are.
    await rooms.runUnlockObjectProcess('a');
    await expect(rooms.runUnlockObjectProcess('nobody')).rejects.toThrow('nobody not found');
    expect([stage.builtObjectIds, stage.stars, rooms.isInRoomBuildProgress]).toEqual([[], 2, false]);
  });

  // Each row holds the state of the raffle, the reward, the expected requests and the expected
  // builds. Only a refused request prevents the build.
  it.each([
    ['granted', 'tickets', [['2']], ['a']],
    ['refused', 'tickets', [['2']], []],
    ['over', 'tickets', [], ['a']],
    // A reward without a raffle ticket needs no answer from the server.
    ['granted', 'energy', [], ['a']],
  ] as const)(
    'asks the server for a raffle ticket in the reward: request or raffle %s, reward %s',
    async (state, reward, asked, built) => {
      // The reward under test is the last of three. The first always contains tickets, so a
      // request in the row with 'energy' would mean that the wrong entry was used.
      fillTable(LockAreaModel, [
        {
          id: ROOM_1_ID,
          exunlockArea: '0',
          unlockprogress: ['0', '0', '1'],
          unlockreward: ['tickets', 'energy', reward],
        },
      ]);
      RoomConfigController.warmUp();
      const bundle = (id: string, item1: string) => ({ id, itemtype1: PropType.RESOURCE, item1, itemnum1: 5 });
      fillTable(PropsModel, [
        bundle('tickets', String(ResourceType.LoverRewardTicket)),
        bundle('energy', String(ResourceType.Power)),
      ]);
      const raffle = new Raffle(state);
      const spinners = stage.entry.getManager(LoadingManager) ?? stage.entry.addManager(LoadingManager);
      const [waits, goesOn] = [vi.spyOn(spinners, 'showLoading'), vi.spyOn(spinners, 'hideLoading')];
      // The raffle has attached itself in its constructor. It is detached even if an expectation
      // fails, so that later tests do not ask it.
      onTestFinished(() => ticketGrant.detach('LoverRaffleController'));
      const done = rooms.runUnlockObjectProcess('a', reward);
      await stage.seconds(4);
      await done;
      // A build leaves 17 of the 20 stars. After a refusal all 20 are still there.
      expect([raffle.asked, stage.builtObjectIds, stage.stars]).toEqual([asked, built, built.length ? 17 : 20]);
      // Each request has shown a loading indicator, and has hidden it again.
      expect(goesOn.mock.calls.flat()).toEqual(asked.map((_, i) => waits.mock.results[i]?.value));
    },
  );

  it('shows the level-up window above the mask that blocks touches', () => {
    // Reads the layer from the prefab's data, without opening the window.
    const options = levelUp.parts.find(({ type }) => type === ViewOptions)?.fields as Partial<ViewOptions>;
    expect(options.viewLayer).toBeGreaterThanOrEqual(ViewLayer.Top);
  });
});

it('shows furniture that could not be loaded at first as soon as it is loaded', async () => {
  const assets = stage.entry.getManager(AssetsManager);
  const load = assets && vi.spyOn(assets, 'loadSpineAsync');
  // Rejects the first two loads. From the third on, the real function is called again.
  for (let tried = 0; tried < 2; tried++) load?.mockRejectedValueOnce(new Error('offline'));
  save().sceneData.gotoScene(ROOM_2_ID);
  await rooms.tryChangeRoom(ROOM_2_ID);
  const room = rooms.getView()?.getRoom();
  // Both attempts were used up during the change of rooms, and the room is shown with one piece
  // missing.
  expect([load?.mock.calls.length, room?.missingObjects.length]).toEqual([2, 1]);
  await stage.frames();
  // The next attempt depends on the host's clock, and the frame after it lets the loaded piece
  // appear.
  stage.host.clock.forward(1000);
  await stage.frames();
  expect(room?.missingObjects).toEqual([]);
});

it('shows the current room although the previous one is still loading', async () => {
  // Needs a stage of its own, because the one from `beforeEach` has already finished loading its
  // room.
  const late = new RoomStage();
  const hanging = vi.spyOn(RoomResourceLoader.prototype, 'loadRoomBasePrefab').mockReturnValue(new Promise(() => {}));
  await late.enter(0);
  // The promise that was already handed out stays pending. Later calls load normally again.
  hanging.mockRestore();
  // The room must be set before the new loader is made, so that the loader belongs to the second
  // room.
  late.save.sceneData.setStayRoomId(ROOM_2_ID);
  late.roomPage.constructLoader();
  void late.roomPage.loadAllRoomResources();
  await late.frames(2);
  expect(late.roomPage.getView()?.getRoom()?.roomId).toBe(ROOM_2_ID);
});

describe('the change to the next room', () => {
  // Finishes the first room: 'a' is saved directly, and 'b' runs through the real process as the
  // last build. The 12 seconds include the change to the next room.
  const finish = async () => {
    // Leaves out the furniture that can never be built, so that the room can be finished.
    fillTable(
      SceneModel,
      SceneModel.modelsArray.filter(({ id }) => id !== 'c'),
    );
    RoomConfigController.warmUp();
    save().sceneData.buildObject('a');
    const done = rooms.runUnlockObjectProcess('b');
    await stage.seconds(12);
    await done;
  };

  it('follows the last build, and nothing is built in the next room', async () => {
    await finish();
    // The empty list belongs to the second room. The builds of the first one are not carried over.
    expect([save().sceneData.currentRoomId, save().sceneData.stayRoomId, stage.builtObjectIds]).toEqual([
      ROOM_2_ID,
      ROOM_2_ID,
      [],
    ]);
    expect(rooms.getView()?.getRoom()?.roomId).toBe(ROOM_2_ID);
    expect([rooms.isInRoomBuildProgress, stage.isBlocked]).toEqual([false, false]);
  });

  it('opens the windows of a new level only after the next room is shown', async () => {
    // Notes the state at the moment when the windows are opened. Checking it after `finish` could
    // not show which of the two came first.
    const heard: unknown[] = [];
    registerClass('ViewAutoPopupFlow')(
      class {
        static executeLevelUpProcess = () => heard.push([rooms.isInRoomBuildProgress, save().sceneData.stayRoomId]);
      },
    );
    // Makes the process believe that a new level was reached, without needing the experience
    // points for it.
    vi.spyOn(rooms, 'tryShowLevelUpView').mockResolvedValue(true);
    await finish();
    expect(heard).toEqual([[false, ROOM_2_ID]]);
  });

  it('waits for the level-up window if it happens at the start of the game', async () => {
    const popup = stage.entry.addController(NewLevel);
    // All three pieces are saved directly, even 'c', so the room is already finished when the game
    // starts.
    for (const id of ['a', 'b', 'c']) save().sceneData.buildObject(id);
    const gone = rooms.gameStartCheckGotoNextRoom();
    await stage.seconds(12);
    // 12 seconds were enough for the whole change in `finish`, so only the open window can hold it
    // back here.
    expect([rooms.isInRoomBuildProgress, save().sceneData.stayRoomId]).toEqual([true, ROOM_1_ID]);
    popup.close();
    await stage.seconds(12);
    await gone;
    expect([rooms.isInRoomBuildProgress, save().sceneData.stayRoomId]).toEqual([false, ROOM_2_ID]);
  });

  it('keeps the player in the finished room if the next one cannot be loaded, and tries again later', async () => {
    stage.makeUnavailable(path(ROOM_2_ID));
    // The prompt gives up at once, which ends the process in the old room with its furniture kept.
    answer = false;
    await finish();
    const shown = () => [save().sceneData.currentRoomId, rooms.getView()?.getRoom()?.roomId];
    expect([shown(), stage.builtObjectIds]).toEqual([
      [ROOM_1_ID, ROOM_1_ID],
      ['a', 'b'],
    ]);
    expect([rooms.isInRoomBuildProgress, stage.isBlocked]).toEqual([false, false]);
    stage.prefab(path(ROOM_2_ID), roomOf(['d']));
    // Leaving the page and coming back starts the next attempt. The prefab has to be available
    // before that.
    rooms.resign();
    rooms.focus();
    await stage.seconds(8);
    expect(shown()).toEqual([ROOM_2_ID, ROOM_2_ID]);
  });

  it('asks the player whether to try again, and does not block touches meanwhile', async () => {
    stage.makeUnavailable(path(ROOM_2_ID));
    await finish();
    // `answer` is undefined, so the prompt is still open. The process has ended nevertheless,
    // otherwise `finish` would not have returned.
    expect([stage.entry.getController(Question)?.asked, stage.isBlocked]).toEqual([1, false]);
  });

  it('offers a restart instead if the server responds, but no longer has the room', async () => {
    onTestFinished(resetPorts);
    // The server answers this request while the room's prefab stays unavailable. Together this
    // means that the room is gone, not that the player is offline.
    connectPorts({ text: async () => 'build' });
    const offerRestart = vi.fn();
    restartNeeded.attach('CommonViewController', offerRestart);
    stage.makeUnavailable(path(ROOM_2_ID));
    await finish();
    // The restart replaces the usual prompt, which must not appear as well.
    expect([offerRestart.mock.calls.length, stage.entry.getController(Question)?.asked]).toEqual([1, 0]);
    expect([rooms.isInRoomBuildProgress, stage.isBlocked, rooms.roomId]).toEqual([false, false, ROOM_1_ID]);
  });

  it.each([
    ['that is shown', 'tells'],
    ['that fails', 'fails'],
    ['that cannot be loaded', 'is lost'],
  ] as const)('enters the first room of a chapter after a story %s', async (_what, fate) => {
    // The two rooms belong to different chapters, so the change between them calls for a story.
    // The second room is not the first entry of its chapter's list, and the story must be told all
    // the same.
    fillTable(ChapterModel, [
      { id: '1', belongArea: [ROOM_1_ID], story: 1 },
      { id: '2', belongArea: ['1060003', ROOM_2_ID], story: 1 },
    ]);
    const story = stage.controller(Story);
    story.fate = fate;
    await finish();
    // The story must receive the very resources that were loaded for it in advance. If loading
    // them fails, it is never started.
    expect(story.told).toEqual(fate === 'is lost' ? [] : [[ROOM_2_ID, { chapterId: '2' }]]);
    expect([save().sceneData.currentRoomId, rooms.getView()?.getRoom()?.roomId]).toEqual([ROOM_2_ID, ROOM_2_ID]);
    // Exactly one room may remain, whether the story or the process after its failure has opened
    // it.
    expect(rooms.getView()?.roomContainer()?.children).toHaveLength(1);
    expect([rooms.isInRoomBuildProgress, stage.isBlocked]).toEqual([false, false]);
  });

  it('rejects rooms that are closed, already shown, or unknown', async () => {
    // The expected messages say, in this order, that the room is not in the main module, is the
    // current one, or is not unlocked.
    for (const [id, words] of [
      ['7', '只可以切换到主模块的房间'],
      [ROOM_1_ID, '不可切换到当前所在场景'],
      [ROOM_2_ID, '不可切换到未解锁的房间'],
    ] as const) {
      await expect(rooms.tryChangeRoom(id)).rejects.toThrow(words);
    }
    // The rejected attempts must leave the save as it was.
    expect(save().sceneData.stayRoomId).toBe(ROOM_1_ID);
  });
});
