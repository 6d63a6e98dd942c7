import { ChapterModel, LockAreaModel } from '#config/generated/models';
import { Entry } from '#framework/Entry';
import { GameModule } from '#framework/GameEnum';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { SceneHelper } from '#rooms/config/SceneHelper';

/* What the map tells of rooms and chapters. */

export interface RoomBuildProgress {
  /** Unlocked, and not finished. */
  readonly isCurrent: boolean;
  readonly isComplete: boolean;
  /** 0 to 100. */
  readonly progress: number;
  /** "3/8". */
  readonly speed: string;
}

export interface RoomCardData extends RoomBuildProgress {
  readonly roomNo: string;
  /** The key of its name. */
  readonly areaName: string;
}

export interface ChapterIconData {
  /** Missing for a chapter without rooms: it is still to come. */
  readonly chapterIndex?: number;
  /** The player has reached it. */
  readonly highlight: boolean;
  /** Passed rooms, 0 to 1. */
  readonly progress: number;
  readonly speed: string;
  /** The chapter in the middle of the row. */
  readonly layoutOffsetLeftNum: number;
  readonly name: string;
}

export const chapters = (): readonly ChapterModel[] => ChapterModel.modelsArray;

/** The last chapter that can be entered. */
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

/** It stays the player's room when it is finished. */
const isLastRoom = (roomId: string): boolean =>
  RoomConfigController.isMainRoom(roomId) && !LockAreaModel.modelsArray.some((row) => row.exunlockArea === roomId);

/** "1-2." for a main room, "3-6" for the room of an event, which stands behind those of its chapter. */
export function getRoomNo(roomId: string): string {
  const index = chapterIndexOf(roomId);
  const rooms = chapters()[index]?.belongArea;
  if (!rooms) return '';
  if (RoomConfigController.isActivityRoom(roomId)) return `${index + 1}-${rooms.length + 1}`;
  return `${index + 1}-${rooms.indexOf(roomId) + 1}.`;
}

export function roomRoadMapDataWithRoomId(roomId: string): RoomCardData | undefined {
  const row = RoomConfigController.getMainModuleRoomConfig(roomId);
  return row && { ...roomBuildProgress(roomId), roomNo: getRoomNo(roomId), areaName: row.areaName };
}

/** A celebration counts the room that has just been finished when its mark comes, and not before. */
export function setChapterIconData(centre: number, countsFinishedRoom = true): readonly ChapterIconData[] {
  const currentRoomId = RoomConfigController.curMainRoomId;
  const isFinished = countsFinishedRoom && (Entry.getController('RoomViewController')?.isRoomObjectAllBuilt ?? false);
  return chapters().map(({ chapterName: name, belongArea: rooms }, index) => {
    const shown = { name, layoutOffsetLeftNum: centre };
    const [first] = rooms;
    if (first === undefined) return { ...shown, highlight: false, progress: 0, speed: '' };
    const passed = rooms.filter((id) => id < currentRoomId || (id === currentRoomId && isFinished)).length;
    return {
      ...shown,
      chapterIndex: index,
      highlight: first <= currentRoomId,
      progress: Math.floor((passed / rooms.length) * 100) / 100,
      speed: `${passed}/${rooms.length}`,
    };
  });
}

/** The rooms that a chapter shows: its own, and that of an event that may be seen. */
export function roomsOf(index: number): readonly string[] {
  const chapter = chapters()[index];
  if (!chapter?.belongArea.length) return [];
  const event = RoomConfigController.activityRoomConfigInChapter(GameModule.Main, chapter.id);
  return event && SceneHelper.canShowRoom(event.id) ? [...chapter.belongArea, event.id] : chapter.belongArea;
}
