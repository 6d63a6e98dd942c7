/*
 * Tests how a finished room is shared, celebrated and shown again. The first test uses `RoomShare`
 * alone, with plain numbers as seconds. The others work on a stage that is new for each test: its
 * prefabs and controllers are added before it is entered. They start a build or a replay without
 * waiting for it, let seconds of the stage pass, press buttons, and then compare the save, the
 * block on touches and the views.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import completeRoom from '#content/prefabs/gameassets/room/complete_room_view';
import passRoom from '#content/prefabs/gameassets/room/pass_room_view';
import { engine } from '#engine/Engine';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { Room } from '../parts/Room';
import { ROOM_1_ID, ROOM_2_ID, RoomStage } from '../testing/RoomStage';
import { CompleteRoomViewController } from './CompleteRoomViewController';
import { PassRoomViewController } from './PassRoomViewController';
import { RoomShare } from './RoomShare';
import { showFinishedRoom } from './showFinishedRoom';
import './CompleteRoomView';
import './PassRoomView';

it('counts a share if the player was away long enough, once and only for its own room', () => {
  const share = new RoomShare();
  // Starts a new share at second 100 and ends it `seconds` later. Each call raises the share's
  // count, so the results depend on the order of the calls.
  const after = (seconds: number, room = ROOM_1_ID) => {
    share.start(ROOM_1_ID, 100);
    return share.endShare(room, 100 + seconds);
  };
  expect(share.endShare(ROOM_1_ID, 100)).toBe('none');
  // The first share fails with 3 seconds and the second with 2. The repeated `endShare` finds no
  // start time and does not raise the count. The third share has no minimum, so even 0 seconds
  // count.
  expect([after(3), share.endShare(ROOM_1_ID, 900), after(2), after(0)]).toEqual(['short', 'none', 'short', 'counts']);
  share.reset();
  // After the reset, 4 seconds are again compared with the first minimum, and 3 with the second.
  // The third share has no minimum, so its 'none' comes from the other room id alone.
  expect([after(4), after(3), after(9, ROOM_2_ID)]).toEqual(['counts', 'counts', 'none']);
});

/** Test double of the transition. It counts how often the transition has ended. */
@registerClass('AnimationViewController')
class Curtain extends BaseController {
  opened = 0;
  playCloseCurtainAnimation = (done: () => void) => done();
  playOpenCurtainAnimation(done: () => void): void {
    this.opened++;
    done();
  }
}

describe('a finished room', () => {
  let stage: RoomStage;
  let celebration: PassRoomViewController;
  let curtain: Curtain;

  beforeEach(async () => {
    stage = new RoomStage();
    stage.prefab('gameassets/room/pass_room_view', passRoom);
    stage.prefab('gameassets/room/complete_room_view', completeRoom);
    curtain = stage.controller(Curtain);
    celebration = stage.controller(PassRoomViewController);
    await stage.enter(20);
  });

  afterEach(() => engine.reset());

  // Saves two of the three builds directly, and runs the real process for 'c', the build that
  // finishes the room. The 12 seconds carry the process up to the celebration, which then waits
  // for a tap.
  const buildLast = async () => {
    for (const id of ['a', 'b']) stage.save.sceneData.buildObject(id);
    void stage.roomPage.runUnlockObjectProcess('c');
    await stage.seconds(12);
  };

  it('is celebrated until the player continues', async () => {
    await buildLast();
    // The save still names the first room here, because the change follows the tap on the button.
    expect([stage.save.sceneData.currentRoomId, stage.isBlocked]).toEqual([ROOM_1_ID, true]);
    // The celebration must be above the mask that blocks touches, so that the player can tap its button.
    const layer = stage.entry.viewContainerForLayer(ViewLayer.Top).children;
    expect(layer.at(-1)).toBe(celebration.getView()?.node);
    stage.press(celebration, 'pass_btn');
    await stage.seconds(5);
    expect([stage.save.sceneData.currentRoomId, stage.roomPage.roomId]).toEqual([ROOM_2_ID, ROOM_2_ID]);
    expect([stage.isBlocked, stage.roomPage.isInRoomBuildProgress, celebration.getView()]).toEqual([
      false,
      false,
      undefined,
    ]);
  });

  it('is also celebrated if it is the last room, and the player stays there', async () => {
    await buildLast();
    stage.press(celebration, 'pass_btn');
    await stage.seconds(5);
    void stage.roomPage.runUnlockObjectProcess('d');
    await stage.seconds(12);
    expect(stage.isBlocked).toBe(true);
    // The last room is left with another button than the first. No room follows, so 'd' stays in
    // the list of built furniture.
    stage.press(celebration, 'go_btn');
    await stage.seconds(2);
    expect([stage.roomPage.roomId, stage.builtObjectIds, celebration.getView()]).toEqual([ROOM_2_ID, ['d'], undefined]);
    expect([stage.isBlocked, stage.roomPage.isInRoomBuildProgress]).toEqual([false, false]);
  });

  it('loads the celebration and the next room before the last build', async () => {
    const assets = stage.entry.getManager(AssetsManager);
    // The spy records the calls and still lets them load.
    const load = assets && vi.spyOn(assets, 'loadPrefabAsync');
    const wanted = ['gameassets/room/pass_room_view', `remote/-rooms/-room${ROOM_2_ID}/bg/room`];
    // Filters `wanted` instead of the calls, so the result has a fixed order and ignores other
    // prefabs.
    const fetched = () => wanted.filter((path) => load?.mock.calls.some(([asked]) => asked === path));
    // After 'a' two builds remain, and nothing is loaded ahead. After 'b' only 'c' remains, and
    // both prefabs must have been requested.
    for (const [id, ahead] of [
      ['a', []],
      ['b', wanted],
    ] as const) {
      void stage.roomPage.runUnlockObjectProcess(id);
      await stage.seconds(8);
      expect(fetched()).toEqual(ahead);
    }
  });

  it('leads to the next room if the celebration cannot be loaded', async () => {
    stage.makeUnavailable('gameassets/room/pass_room_view');
    await buildLast();
    // Nobody has to tap here: the 12 seconds in `buildLast` are enough to reach the next room.
    expect([stage.save.sceneData.currentRoomId, stage.isBlocked]).toEqual([ROOM_2_ID, false]);
  });

  it('is built again after the transition, which ends even if the room or its window cannot be loaded', async () => {
    const viewer = stage.controller(CompleteRoomViewController);
    const replay = vi.spyOn(Room.prototype, 'playCompleteAnimationInSequence');
    const watch = async (roomId: string) => {
      void showFinishedRoom(roomId);
      await stage.seconds(2);
      // The first and the last number add up over all calls of `watch`. The number of child views
      // describes the present moment.
      return [curtain.opened, viewer.getView()?.childViews.length, replay.mock.calls.length];
    };
    const restore = stage.makeUnavailable('gameassets/room/complete_room_view');
    expect(await watch(ROOM_2_ID)).toEqual([1, 0, 0]);
    restore();
    expect(await watch(ROOM_2_ID)).toEqual([2, 1, 1]);
    stage.makeUnavailable(`remote/-rooms/-room${ROOM_1_ID}/bg/room`);
    // The transition has ended a third time, but the replay count stays at 1 because this room
    // could not be loaded.
    expect(await watch(ROOM_1_ID)).toEqual([3, 0, 1]);
    stage.press(viewer, 'close_btn');
    await stage.seconds(0.5);
    expect([viewer.getView(), viewer.loader]).toEqual([undefined, undefined]);
    expect(stage.roomPage.getView()?.getRoom()?.roomId).toBe(ROOM_1_ID);
  });
});
