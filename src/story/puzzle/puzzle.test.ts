/*
 * Plays the puzzle window on a staged room with two puzzles at 10 stars each and a player who owns
 * 25. The setup opens the window, prepares it and starts the first puzzle, so a test can tap an
 * answer straight away. Tests then let time pass through the stage and compare the stars, the
 * saved step and the window with what they expect. The asset manager is replaced in part, so that
 * loaded and released atlases can be counted.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { PuzzleModel } from '#config/generated/models';
import screen from '#content/prefabs/gameassets/room/room_puzzle_view';
import { PlayerManager } from '#data/PlayerManager';
import { fillTable } from '#data/testing/testTables';
import { SpriteAtlas } from '#engine/assets/assets';
import { Button } from '#engine/components/Button';
import { engine } from '#engine/Engine';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { RoomPuzzleStep } from '#rooms/puzzle/RoomPuzzleDefines';
import { ROOM_1_ID, RoomStage } from '#rooms/testing/RoomStage';
import { RoomPuzzleViewController } from './RoomPuzzleViewController';
import './RoomPuzzleView';

let stage: RoomStage;
let riddles: RoomPuzzleViewController;
/** Paths of the atlases that are not released yet. */
let held: string[];
/**
 * These helpers look everything up again on each call, since the setup builds a new stage and
 * controller for every test.
 */
const save = () => PlayerManager.instance?.userData;
const stars = () => save()?.resData.getResourceByType(ResourceType.Star);
const choice = (place: 1 | 2) => riddles.getView()?.getNodeWithName(`choice_item_${place}`);

beforeEach(async () => {
  stage = new RoomStage();
  fillTable(PuzzleModel, [
    { id: 'x', room: ROOM_1_ID, puzzleID: 1, itemPrice: 10 },
    { id: 'y', room: ROOM_1_ID, puzzleID: 2, itemPrice: 10 },
  ]);
  stage.prefab('gameassets/room/room_puzzle_view', screen);
  held = [];
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  // Records the path and answers with an empty atlas, so no real pictures are needed.
  assets.loadAtlasAsync = async (path) => {
    held.push(path);
    return new SpriteAtlas(path, new Map()).addRef();
  };
  assets.releaseAsset = (path) => {
    // Removes every entry with this path, so one release clears repeated loads of the same atlas.
    held = held.filter((each) => each !== path);
    return undefined;
  };
  riddles = stage.controller(RoomPuzzleViewController);
  save()?.sceneData.setStayRoomId(ROOM_1_ID);
  save()?.resData.setResourceByType(ResourceType.Star, 25);
  const puzzleChoice = { id: 1, step: RoomPuzzleStep.UNSOLVED, failForward: true, fineItem: {}, failItem: {} };
  riddles.showView({ roomId: ROOM_1_ID, puzzleChoice, isPreview: false, force: true });
  await stage.seconds(0.2);
  // Neither this call nor `startPuzzle` is awaited. The waits in between give each one time to
  // progress.
  void riddles.initPuzzle();
  await stage.seconds(0.2);
  void riddles.startPuzzle();
  await stage.seconds(0.2);
});

afterEach(() => engine.reset());

it('takes the price for each answer, and saves the answer', async () => {
  const before = stars() ?? 0;
  choice(1)?.emit('click');
  // Comes before any time has passed since the first click, and must cost nothing: the total below
  // is 10, not 20.
  choice(2)?.emit('click');
  await stage.seconds(6);
  expect([before - (stars() ?? 0), save()?.sceneData.currentPuzzleStep]).toEqual([10, RoomPuzzleStep.ERROR]);
  expect(choice(1)?.getComponent(Button)?.interactable).toBe(false);
  // The other answer is paid for separately: 10 + 10 = 20, which leaves 5 of the 25 stars.
  choice(2)?.emit('click');
  await stage.seconds(1);
  expect([before - (stars() ?? 0), save()?.sceneData.currentPuzzleStep]).toEqual([20, RoomPuzzleStep.SOLVED]);
});

it('opens the answers when the player does not touch the screen, and ignores taps on them at first', async () => {
  void riddles.initPuzzle();
  const tap = () => stage.tap(choice(1)?.worldPosition);
  tap();
  void riddles.startPuzzle();
  await stage.seconds(0.4);
  expect(choice(1)?.activeInHierarchy).toBe(false);
  // The limit of 100 frames lets the test fail instead of looping forever if the answers stay
  // closed.
  for (let frame = 0; frame < 100 && !choice(1)?.activeInHierarchy; frame++) await stage.frames();
  const paid = [];
  // The taps come about 0, 0.3 and 0.9 seconds after the answers appear. The cost is read right
  // after each tap, so only the third one is charged: 25 - 15 = 10.
  for (const pause of [0.3, 0.6, 0]) {
    tap();
    paid.push(25 - (stars() ?? 0));
    await stage.seconds(pause);
  }
  expect(paid).toEqual([0, 0, 10]);
});

it('starts if the player opens the answers, even during another touch', async () => {
  void riddles.initPuzzle();
  const finger = { id: 1, location: { x: 10, y: 10 }, screen: { x: 10, y: 10 } };
  engine.touches.start(finger);
  const begun = riddles.startPuzzle();
  // The finger is still down, so this click has to end the wait in `startPuzzle`.
  riddles.getView()?.getNodeWithName('puzzle_touch_tip_button')?.emit('click');
  await stage.seconds(0.5);
  choice(2)?.emit('click');
  await stage.seconds(9);
  engine.touches.end(finger);
  await stage.seconds(2);
  // True means that `startPuzzle` found a puzzle to open.
  expect(await begun).toBe(true);
});

it('releases its pictures when the puzzles are solved', async () => {
  // Exactly one entry shows that the setup loaded the atlas once and still holds it.
  expect(held).toEqual([`remote/-rooms/-room${ROOM_1_ID}/textures/puzzle`]);
  choice(2)?.emit('click');
  await stage.seconds(15);
  expect([riddles.isViewVisible, held]).toEqual([false, []]);
});

it('ignores taps if the player has too few stars', async () => {
  save()?.resData.minusResource(ResourceType.Star, 20);
  // 25 - 20 leaves 5 stars, less than the price of 10, so neither the stars nor the step may
  // change.
  choice(2)?.emit('click');
  await stage.seconds(1);
  expect([stars(), save()?.sceneData.currentPuzzleStep]).toEqual([5, RoomPuzzleStep.UNKNOWN]);
});

it('loads a room with puzzles if the player comes from a cup', async () => {
  await stage.enter(0);
  // Entering only notes the unfinished puzzle. The room itself appears after `focus`.
  expect([stage.roomPage.hasUnfinishedPuzzle, stage.roomPage.getView()?.getRoom()]).toEqual([true, undefined]);
  stage.roomPage.focus();
  await stage.seconds(0.5);
  expect(stage.roomPage.getView()?.getRoom()?.roomId).toBe(ROOM_1_ID);
});

it('starts the game if the room lacks the puzzles of the table, even during a touch', async () => {
  // The spy still runs the real method, so the calls are counted while the game starts as usual.
  const enter = vi.spyOn(riddles, 'enterGame');
  // This touch is not ended in the test, so the start cannot depend on the finger being lifted.
  engine.touches.start({ id: 1, location: { x: 10, y: 10 }, screen: { x: 10, y: 10 } });
  await stage.enter(0);
  void stage.roomPage.loadAllRoomResources();
  await stage.seconds(0.5);
  void stage.roomPage.startRoomPuzzleGuideTour(1);
  await stage.seconds(1);
  expect([enter.mock.calls.length, stage.roomPage.puzzleUnfinished()]).toEqual([1, false]);
});
