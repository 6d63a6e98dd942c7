/*
 * Runs talks through the real controller, view and theme lookup on a headless stage, and checks
 * what is visible as time passes. The expected moments follow from the view's durations: 4 seconds
 * of waiting for a speaker, 0.4 for the fade and 1.5 for reading. Whoever changes those constants
 * must also adjust the waiting times here.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { BoardThemeModel, TalkModel } from '#config/generated/models';
import dialog from '#content/prefabs/remote/-dialog/view/prefab/npc_dialog_view';
import { fillTable } from '#data/testing/testTables';
import { SpineData } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { RoomStage } from '../testing/RoomStage';
import { ThemeController } from '../theme/ThemeController';
import { NpcDialogViewController } from './NpcDialogViewController';
import './NpcDialogView';

let stage: RoomStage;
let talks: NpcDialogViewController;

beforeEach(() => {
  stage = new RoomStage();
  // Only NPC2 has a name, so the name plate must stay hidden for NPC1.
  fillTable(BoardThemeModel, [{ id: '1', themeType: 2, themePicture: 'NPC2', themeName: 'npc_2' }]);
  // "short" has two positions but only one speaker, so its second line is dropped and one remains.
  // "empty" has no lines: its window opens and closes without a tap.
  fillTable(TalkModel, [
    { id: 'long', npcposition: [1, 2, 0], npctype: ['NPC2', 'NPC1', ''], dialogueGroup: ['x', 'y', 'z'] },
    { id: 'short', npcposition: [1, 2], npctype: ['NPC2'], dialogueGroup: ['x', 'y'] },
    { id: 'empty' },
  ]);
  stage.prefab('remote/-dialog/view/prefab/npc_dialog_view', dialog);
  stage.controller(ThemeController);
  talks = stage.controller(NpcDialogViewController);
});

afterEach(() => engine.reset());

const shown = (name: string) => talks.getView()?.getNodeWithName(name)?.activeInHierarchy;

it('shows talks one after another, and calls `done` once for each', async () => {
  const ended: string[] = [];
  for (const id of ['long', 'nobody', 'empty', 'short']) talks.showDialog(id, false, () => ended.push(id));
  // A talk that is not in the table never enters the queue; its `done` runs before `showDialog()`
  // returns.
  expect(ended).toEqual(['nobody']);
  const seen = [];
  // Four taps are enough: three for "long", none for "empty" and one for "short".
  for (let line = 0; line < 4; line++) {
    await stage.seconds(0.6);
    const speaker = talks.getView()?.getNodeWithName('npc');
    seen.push([shown('npc'), shown('name_bg'), speaker?.scaleX]);
    stage.press(talks, 'big_next_btn');
  }
  await stage.seconds(0.6);
  expect(seen).toEqual([
    [true, true, 1.5],
    [true, false, -1.5],
    [false, false, -1.5],
    [true, true, 1.5],
  ]);
  expect(ended).toEqual(['nobody', 'long', 'empty', 'short']);
  expect(talks.getView()?.isActive()).toBe(false);
});

it('shows the next talk after one has failed', async () => {
  // Creates the view, so that the next step has an object whose `onOpen()` it can replace for one
  // call.
  talks.showDialog('empty');
  await stage.seconds(1);
  const view = talks.getView() ?? expect.fail();
  vi.spyOn(view, 'onOpen').mockImplementationOnce(() => {
    throw new Error('no words');
  });
  const ended: string[] = [];
  for (const id of ['long', 'short']) talks.showDialog(id, true, () => ended.push(id));
  await stage.seconds(8);
  expect(ended).toEqual(['long', 'short']);
});

it('continues automatically, even if the speaker cannot be loaded', async () => {
  const assets = stage.entry.getManager(AssetsManager);
  const load = assets && vi.spyOn(assets, 'loadSpineAsync').mockRejectedValue(new Error('offline'));
  let ended = false;
  talks.showDialog('short', true, () => {
    ended = true;
  });
  await stage.seconds(1.5);
  expect([ended, shown('dialog')]).toEqual([false, true]);
  // The failed load does not use up the 4 seconds. The only line ends after about 0.4 + 1.5 = 1.9
  // seconds, which lies between the two checks at 1.5 and 2.5.
  await stage.seconds(1);
  expect([ended, load?.mock.calls]).toEqual([true, [['remote/tasknpcspine-j/NPC2']]]);
});

it('shows the text without a speaker who loads too slowly, and never shows that speaker with the next line', async () => {
  const assets = stage.entry.getManager(AssetsManager);
  const figure = (name: string) => new SpineData(name, new Map(), [], undefined);
  let arrive = (_late: SpineData) => {};
  const late = new Promise<SpineData>((resolve) => {
    arrive = resolve;
  });
  if (assets) assets.loadSpineAsync = (path) => (path.endsWith('NPC2') ? late : Promise.resolve(figure('NPC1')));
  talks.showDialog('long');
  // After 3 seconds the view still waits for NPC2. After 5, the limit of 4 and the fade are over,
  // so the button can be pressed.
  await stage.seconds(3);
  expect(shown('next_btn')).toBe(false);
  await stage.seconds(2);
  stage.press(talks, 'next_btn');
  await stage.seconds(1);
  // NPC2 arrives during the line of NPC1, so `loadSpeaker()` must drop it.
  arrive(figure('NPC2'));
  await stage.seconds(1);
  expect(talks.getView()?.getComponentWithName('npc', Skeleton)?.data?.path).toBe('NPC1');
});

it('animates a speaker who is loaded after the line was shown', async () => {
  const assets = stage.entry.getManager(AssetsManager);
  const idle = { name: 'NormalIdle1', duration: 1, events: [] };
  const figure = new SpineData('NPC2', new Map([[idle.name, idle]]), [], undefined);
  if (assets) assets.loadSpineAsync = () => delayPromise(6).then(() => figure);
  talks.showDialog('short');
  // At 5 seconds the figure's node is active but still has no skeleton. That arrives at 6, and
  // `loadSpeaker()` itself must then start the animation.
  await stage.seconds(5);
  expect(shown('npc')).toBe(true);
  await stage.seconds(2);
  expect(talks.getView()?.getComponentWithName('npc', Skeleton)).toMatchObject({ data: figure, animation: idle.name });
});

it('calls `done` if the window cannot be loaded', async () => {
  stage.makeUnavailable('remote/-dialog/view/prefab/npc_dialog_view');
  let ended = 0;
  // Counts the calls instead of setting a flag, so a second call would be noticed too.
  talks.showDialog('long', false, () => ended++);
  await stage.seconds(0.2);
  expect(ended).toBe(1);
});
