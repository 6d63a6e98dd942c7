/*
 * Tests the decoration window through its real prefabs on a headless stage: frames are won, cells
 * and buttons are tapped, and the save is read back. Atlas loading is replaced by a stub that
 * records which pictures were requested in `asked`. Each test gets a new stage and editor, and the
 * cleanup empties the static atlas map, so no test sees the pictures or the player of another.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import avatarCell from '#content/prefabs/gameassets/function/prefab/decorate/decorate_avatar';
import cardCell from '#content/prefabs/gameassets/function/prefab/decorate/decorate_card';
import screen from '#content/prefabs/gameassets/function/prefab/decorate/decorate_edit_view';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables } from '#data/testing/testTables';
import { SpriteAtlas } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import { Stage } from '#hosts/headless/Stage';
import { EnRewardType } from '#schema/pb';
import { drawerEntries, isEntryVisible } from '#shell/drawer/drawerEntries';
import { DecorateController } from './DecorateController';
import { DecorateEditViewController } from './DecorateEditViewController';
import '#framework/views/ViewAnimators';
import './DecorateEditView';

const FRAMES = 'avatar_frame_view';
/**
 * Amount for a frame or card that has no time limit. A positive amount is a duration, as in the
 * test with 60.
 */
const FOR_EVER = -1;
let stage: Stage;
let editor: DecorateEditViewController;
let asked: string[];

beforeEach(async () => {
  stage = new Stage();
  fillSaveTables();
  asked = [];
  const assets = stage.entry.getManager(AssetsManager);
  if (assets) {
    // Replaces the loader on this stage's manager only. A path such as
    // "remote/decorate/user_card/user_card" is cut to its last part, which gives entries such as
    // "user_card/2990001_reward".
    assets.loadAtlasAsync = async (path) => {
      const atlas = new SpriteAtlas(path, new Map());
      // `void` makes the lookup return undefined, so the name is recorded but no picture is ever
      // found.
      atlas.getSpriteFrame = (name) => void asked.push(`${path.split('/').at(-1)}/${name}`);
      return atlas;
    };
  }
  const folder = 'gameassets/function/prefab/decorate/';
  for (const [name, draft] of Object.entries({ decorate_avatar: avatarCell, decorate_card: cardCell })) {
    stage.prefab(folder + name, draft);
  }
  stage.prefab(`${folder}decorate_edit_view`, screen);
  stage.entry.addManager(PlayerManager);
  editor = stage.controller(DecorateEditViewController);
});

afterEach(() => {
  vi.restoreAllMocks();
  // The map is static and outlives the stage. An atlas left in it would be reused by the next
  // test, whose own stub would then not be asked.
  DecorateController.atlasMap.clear();
  engine.reset();
});

const save = () => {
  const data = PlayerManager.instance?.userData;
  // Fails at once with a clear message, instead of letting a missing save look like a wrong value
  // in an expectation.
  if (!data) throw new Error('There is no save.');
  return data;
};

const win = (itemId: string, amount: number, type = EnRewardType.REWARD_TYPE_AVATAR_BOX) =>
  save().resData.addDecorate({ type, itemId, amount });

/**
 * The tab is tapped only after half a second, when the view exists and has had time to open.
 */
const open = async (tab: number) => {
  editor.showView();
  await stage.seconds(0.5);
  editor.getView()?.getNodeWithName('tab_group')?.children[tab]?.emit('click');
};
const close = async () => {
  editor.hideView();
  await stage.seconds(0.5);
};

/**
 * Goes down one name at a time from the root of the view. A missing node gives undefined rather
 * than an exception, so the expectation reports it.
 */
const part = (...path: readonly string[]): Node | undefined =>
  path.reduce<Node | undefined>((node, name) => node?.find(name), editor.getView()?.node);
/**
 * Inactive children of the list are skipped, so indexes and lengths count only the cells that the
 * player can see.
 */
const cells = (tab: string) => part(tab, 'content')?.children.filter(({ active }) => active) ?? [];
const tap = (node: Node | undefined) => node?.emit('click');

it('shows a message if the player has no frames, but always the own avatar', async () => {
  await open(1);
  expect([part(FRAMES, 'no_data_view')?.active, part(FRAMES, 'avatar_frame_save_btn')?.active]).toEqual([true, false]);
  await open(0);
  // Nothing was won here, yet the avatar tab has one cell, and it carries the check mark of the
  // saved choice.
  expect([cells('avatar_view').length, part('avatar_view', 'select_icon')?.active]).toEqual([1, true]);
});

it('appears in the drawer as soon as the player has something to choose', () => {
  const isOffered = () => drawerEntries.some((entry) => entry.name === 'edit_bg' && isEntryVisible(entry));
  // Read before the card is won, because the entry's visibility is worked out anew on each call.
  const before = isOffered();
  win('2990001', FOR_EVER, EnRewardType.REWARD_TYPE_BUSINESS_CARD);
  expect([before, isOffered()]).toEqual([false, true]);
});

it('keeps a saved frame after another tap on the button, and after a restart', async () => {
  const changed = vi.fn();
  Entry.getManager(EventManager)?.addListener(EventName.USER_DECORATE_CHANGE, changed, {});
  for (const id of ['2900001', '2900002']) win(id, FOR_EVER);
  await open(1);
  // With these two frames won, index 2 is the cell of "2900001", the one that was won first.
  tap(cells(FRAMES)[2]?.find('avatar'));
  // A tap on a cell only selects: the save still holds "" until the button is tapped.
  expect(save().getAvatarData().avatarFrameId).toBe('');
  tap(part(FRAMES, 'avatar_frame_save_btn'));
  expect(save().getAvatarData().avatarFrameId).toBe('2900001');
  await close();
  await open(1);
  // No cell is tapped after reopening, so the button acts on the saved frame. It must save it
  // again, not take it off.
  tap(part(FRAMES, 'avatar_frame_save_btn'));
  save().updateUserData();
  save().updateUserShortcutData();
  // The listener counts over the whole test, so exactly two change events may occur from the first
  // win to the last update.
  expect([save().getAvatarData().avatarFrameId, changed.mock.calls.length]).toEqual(['2900001', 2]);
});

it('removes a frame when its time is over', async () => {
  const toasts = vi.spyOn(TipsManager.prototype, 'show');
  win('2900003', 60);
  await open(1);
  tap(cells(FRAMES)[1]?.find('avatar'));
  tap(part(FRAMES, 'avatar_frame_save_btn'));
  expect(save().getAvatarData().avatarFrameId).toBe('2900003');
  const now = TickManager.timestamp;
  // The frame was won for 60, so a clock 61 ahead is just past its end. The window stays open,
  // with the expired frame still selected.
  vi.spyOn(TickManager, 'timestamp', 'get').mockReturnValue(now + 61);
  tap(part(FRAMES, 'avatar_frame_save_btn'));
  expect([save().getAvatarData().avatarFrameId, toasts.mock.lastCall?.[0]]).toEqual(['', 'UI_no_decorate']);
  win('2900003', 60);
  // The frame returns without a new tap or save, so the stored choice has to survive the time in
  // which the frame is not owned.
  expect(save().getAvatarData().avatarFrameId).toBe('2900003');
});

it('finds the picture of each kind of reward in its atlas', async () => {
  for (const [type, id] of [
    [EnRewardType.REWARD_TYPE_BUSINESS_CARD, '2990001'],
    [EnRewardType.REWARD_TYPE_AVATAR_BOX, '2900001'],
    [EnRewardType.REWARD_TYPE_DIAMOND, '1'],
  ] as const) {
    await DecorateController.loadDecorateSpriteWithRewardType(type, id);
  }
  expect(asked).toEqual(['user_card/2990001_reward', 'avatar_frame/2900001_reward', 'avatar_frame/1_reward']);
});
