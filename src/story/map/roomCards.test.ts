/*
 * Checks the values that the map shows for rooms and chapters, without opening any view. Each test
 * fills small config tables, changes the save or the clock, and compares the results of the
 * functions before and after.
 */
import { afterEach, expect, it } from 'vitest';
import { ChapterModel, VipareaModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { fillTable } from '#data/testing/testTables';
import { engine } from '#engine/Engine';
import { TickManager } from '#framework/time/TickManager';
import { ROOM_1_ID, ROOM_2_ID, RoomStage } from '#rooms/testing/RoomStage';
import { getRoomNo, roomRoadMapDataWithRoomId, roomsOf, setChapterIconData } from './roomCards';

afterEach(() => engine.reset());

it('returns the number and the progress of each room', () => {
  const stage = new RoomStage();
  // The second chapter has no rooms, so its icon data must come without a chapter index.
  fillTable(ChapterModel, [
    { id: '1', belongArea: [ROOM_1_ID, ROOM_2_ID], chapterName: 'first' },
    { id: '2', chapterName: 'to come' },
  ]);
  fillTable(VipareaModel, [{ id: '9', linkchapter: '1' }]);
  // The event room '9' follows the two normal rooms and gets number 3 without a dot. 'nowhere' is
  // in no chapter, so it gets an empty text.
  expect([ROOM_1_ID, ROOM_2_ID, '9', 'nowhere'].map(getRoomNo)).toEqual(['1-1.', '1-2.', '1-3', '']);

  const rooms = PlayerManager.instance?.userData.sceneData;
  // Builds one of the three stages of room 1. Room 2 is still locked and shows 0 of its single
  // stage.
  rooms?.buildObject('a');
  const shown = (id: string) => {
    const { isCurrent, isComplete, speed } = roomRoadMapDataWithRoomId(id) ?? {};
    return [isCurrent, isComplete, speed];
  };
  expect([shown(ROOM_1_ID), shown(ROOM_2_ID)]).toEqual([
    [true, false, '1/3'],
    [false, false, '0/1'],
  ]);
  const [first, second] = setChapterIconData(0);
  expect([first?.speed, first?.highlight, second?.chapterIndex]).toEqual(['0/2', true, undefined]);

  // With 'b' and 'c' all three stages of room 1 are built. One of two rooms is then finished,
  // which gives 0.5.
  for (const id of ['b', 'c']) rooms?.buildObject(id);
  expect([setChapterIconData(0)[0]?.progress, stage.roomPage.isRoomObjectAllBuilt]).toEqual([0.5, true]);
});

it('shows an event room from its first day, and always if something is built there', () => {
  const stage = new RoomStage();
  fillTable(ChapterModel, [{ id: '1', belongArea: [ROOM_1_ID] }]);
  fillTable(VipareaModel, [{ id: '9', linkchapter: '1', OpenTime: 2000 }]);
  const shown = (now: number) => {
    TickManager.syncTimestamp(now);
    return roomsOf(0);
  };
  // The room opens at exactly 2000, so 1999 is the last moment at which it is hidden.
  expect([shown(1999), shown(2000)]).toEqual([[ROOM_1_ID], [ROOM_1_ID, '9']]);
  // One built object is enough to keep the room visible, even with the clock back at 1999.
  stage.save.activitySceneData.getSceneData('9')?.objects.build('sofa');
  expect(shown(1999)).toEqual([ROOM_1_ID, '9']);
});
