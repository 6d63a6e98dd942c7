import { ChapterModel, LockAreaModel } from '#config/generated/models';
import { GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { SceneHelper } from '#rooms/config/SceneHelper';

export interface RoomBuildProgress {
  /** True if the room is open but not finished. */
  readonly isCurrent: boolean;
  readonly isComplete: boolean;
  /** From 0 to 100. */
  readonly progress: number;
  /** Number of built furniture stages and number of all stages, such as "3/8". */
  readonly speed: string;
}

export interface RoomPanelData extends RoomBuildProgress {
  readonly roomNo: string;
  /** Text key of the room's name. */
  readonly areaName: string;
}

export interface ChapterIconData {
  /** Missing if the chapter has no rooms yet. */
  readonly chapterIndex?: number;
  /** True if the player has reached the chapter. */
  readonly highlight: boolean;
  /** Share of finished rooms, from 0 to 1. */
  readonly progress: number;
  /** Number of finished rooms and number of all rooms, such as "3/8". */
  readonly speed: string;
  /** Index of the chapter in the middle of the row. */
  readonly layoutOffsetLeftNum: number;
  readonly name: string;
}

export const chapters = (): readonly ChapterModel[] => ChapterModel.modelsArray;

/** Index of the last chapter that has rooms. */
export const lastOpenChapter = (): number => chapters().filter(({ belongArea }) => belongArea.length > 0).length - 1;

export function chapterIndexOf(roomId: string): number {
  const event = RoomConfigController.getActivityRoomConfig(roomId);
  return chapters().findIndex(({ id, belongArea }) => (event ? id === event.linkchapter : belongArea.includes(roomId)));
}

function roomBuildProgress(roomId: string): RoomBuildProgress {
  const all = RoomConfigController.getObjectModelsForMainModuleRoom(roomId).length;
  if (!SceneHelper.isRoomUnlocked(roomId))
    return { isCurrent: false, isComplete: false, progress: 0, speed: `0/${all}` };
  const { value, target } = SceneHelper.getMainModuleRoomProgress(roomId);
  if (SceneHelper.checkRoomCompleted(roomId) || (value >= target && isLastRoom(roomId))) {
    return { isCurrent: false, isComplete: true, progress: 100, speed: `${all}/${all}` };
  }
  const progress = target ? (100 * value) / target : 0;
  return { isCurrent: true, isComplete: false, progress, speed: `${value}/${target}` };
}

/** True for the last main room. The save never marks it as finished, because there is no next room. */
const isLastRoom = (roomId: string): boolean =>
  RoomConfigController.isMainRoom(roomId) && !LockAreaModel.modelsArray.some((row) => row.exunlockArea === roomId);

/**
 * Number of a room on the map, such as "1-2." for the second room of the first chapter. The event room of a chapter has
 * the last number, without a dot.
 */
export function getRoomNo(roomId: string): string {
  const index = chapterIndexOf(roomId);
  const rooms = chapters()[index]?.belongArea;
  if (!rooms) return '';
  if (RoomConfigController.isActivityRoom(roomId)) return `${index + 1}-${rooms.length + 1}`;
  return `${index + 1}-${rooms.indexOf(roomId) + 1}.`;
}

export function roomRoadMapDataWithRoomId(roomId: string): RoomPanelData | undefined {
  const row = RoomConfigController.getMainModuleRoomConfig(roomId);
  return row && { ...roomBuildProgress(roomId), roomNo: getRoomNo(roomId), areaName: row.areaName };
}

/**
 * Returns the data for the icons of all chapters. `centre` is the index of the chapter in the middle. If
 * `countsFinishedRoom` is false, the room that is being celebrated does not count as finished yet.
 */
export function setChapterIconData(centre: number, countsFinishedRoom = true): readonly ChapterIconData[] {
  const currentRoomId = RoomConfigController.curMainRoomId;
  const isFinished = countsFinishedRoom && (Entry.getController('RoomViewController')?.isRoomObjectAllBuilt ?? false);
  return chapters().map(({ chapterName: name, belongArea: rooms }, index) => {
    const shown = { name, layoutOffsetLeftNum: centre };
    const [first] = rooms;
    if (first === undefined) return { ...shown, highlight: false, progress: 0, speed: '' };
    const finishedCount = rooms.filter((id) => id < currentRoomId || (id === currentRoomId && isFinished)).length;
    return {
      ...shown,
      chapterIndex: index,
      highlight: first <= currentRoomId,
      progress: Math.floor((finishedCount / rooms.length) * 100) / 100,
      speed: `${finishedCount}/${rooms.length}`,
    };
  });
}

/** Ids of the rooms that the map shows in a chapter. The event room is included if it is visible. */
export function roomsOf(index: number): readonly string[] {
  const chapter = chapters()[index];
  if (!chapter?.belongArea.length) return [];
  const event = RoomConfigController.activityRoomConfigInChapter(GameModule.Main, chapter.id);
  return event && SceneHelper.canShowRoom(event.id) ? [...chapter.belongArea, event.id] : chapter.belongArea;
}
