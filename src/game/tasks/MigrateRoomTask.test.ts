/*
 * Runs MigrateRoomTask on a prepared save and checks the star total, the `migrated` flag and the
 * notice window. Each test begins with a new stage and the same four table rows. Where a test
 * repeats the start, it keeps the same save, so the second start meets the flag that the first one
 * has set.
 */
import { afterEach, beforeEach, expect, it } from 'vitest';
import { BuildModel } from '#config/generated/models';
import template from '#content/prefabs/gameassets/-views/migrate/migrate_view';
import { fillTable } from '#data/testing/testTables';
import { engine } from '#engine/Engine';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { MigrateViewController } from '#rooms/migrate/MigrateViewController';
import { ROOM_1_ID, ROOM_2_ID, RoomStage } from '#rooms/testing/RoomStage';
import { MigrateRoomTask } from './MigrateRoomTask';
import '#rooms/migrate/MigrateView';

let stage: RoomStage;
let migration: MigrateViewController;

beforeEach(async () => {
  stage = new RoomStage();
  // The expected stars are five times the sum of `unlockMagicnum`. With only `x` built in the
  // first room, that is 3 * 5 = 15. In the second room, the whole first room counts as well: (3 +
  // 4 + 6) * 5 = 65. `other` is never built, so its 100 must not show up.
  fillTable(BuildModel, [
    { id: 'x', belongArea: Number(ROOM_1_ID), unlockMagicnum: 3 },
    { id: 'y', belongArea: Number(ROOM_1_ID), unlockMagicnum: 4 },
    { id: 'z', belongArea: Number(ROOM_2_ID), unlockMagicnum: 6 },
    { id: 'other', belongArea: Number(ROOM_2_ID), unlockMagicnum: 100 },
  ]);
  stage.prefab('gameassets/-views/migrate/migrate_view', template);
  migration = stage.controller(MigrateViewController);
  await stage.enter(0);
});

afterEach(() => engine.reset());

it.each([
  ['a newcomer', true, ROOM_2_ID, ['z'], 0],
  ['a player who has built nothing', false, ROOM_1_ID, [], 0],
  ['a player in the first room', false, ROOM_1_ID, ['x', 'sold'], 15],
  ['a player in the second room', false, ROOM_2_ID, ['z'], 65],
])('gives %s the stars for old rooms, once', async (_who, isNew, room, built, stars) => {
  const old = stage.save.roomData;
  old.currentRoomId = room;
  // `sold` has no row in the table, so it must add nothing to the 15 stars of `x`.
  for (const id of built) old.buildObject(id);
  for (let start = 0; start < 2; start++) {
    new MigrateRoomTask(isNew).run();
    await stage.seconds(1);
    expect(migration.getView()?.isActive() ?? false).toBe(stars > 0 && start === 0);
    const notice = migration.getView();
    // This window must be above the loading screen.
    if (notice) expect(notice.viewOptions?.viewLayer).toBe(ViewLayer.Top);
    if (notice) stage.press(migration, 'ok_btn');
    await stage.seconds(1);
    expect([stage.stars, old.migrated]).toEqual([stars, true]);
  }
});

it('gives the stars even if the notice cannot be shown', async () => {
  stage.makeUnavailable('gameassets/-views/migrate/migrate_view');
  stage.save.roomData.buildObject('x');
  new MigrateRoomTask().run();
  await stage.seconds(1);
  expect([stage.stars, stage.save.roomData.migrated]).toEqual([15, true]);
});

it('gives the stars once if the save is loaded again while the notice is open', async () => {
  const { save } = stage;
  save.roomData.buildObject('x');
  for (let start = 0; start < 2; start++) {
    new MigrateRoomTask().run();
    await stage.seconds(1);
    // At the first start, `migrated` is still false here, because the stars are granted only after
    // the window has closed. The task must then work on the save as it is after this reload.
    save.override({ version: save.version, data: save.userDataModel }, true);
    if (migration.getView()?.isActive()) stage.press(migration, 'ok_btn');
    await stage.seconds(1);
    expect([stage.stars, save.roomData.migrated]).toEqual([15, true]);
  }
});
