import {
  type ChallengeChapterModel,
  type ChallengeLockAreaModel,
  type ChallengeSceneModel,
  type ChapterModel,
  type LockAreaModel,
  type SceneModel,
  type VipareaModel,
  VipsceneModel,
} from '#config/generated/models';

/** The row of a room: of the main line, of an event, or of a cup. */
export type RoomModel = LockAreaModel | VipareaModel | ChallengeLockAreaModel;
/** The row of something that is built in a room. */
export type RoomObjectModel = SceneModel | VipsceneModel | ChallengeSceneModel;
export type RoomChapterModel = ChapterModel | ChallengeChapterModel;

/** What building an object shows; objects of the main line are all upgrades. */
export enum BuildType {
  NONE = 0,
  UPGRADE = 1,
  /** The view moves close to it. */
  PUZZLE = 2,
  /** A talk in place of the work. */
  DIALOG = 3,
}

/** Names of an object's animations; all but the last are followed by the level. */
export const RoomAnimation = {
  UpgradePrefix: 'Upgrade',
  IdlePrefix: 'NormalIdle',
  Unbuild: 'UnbuildIdle',
} as const;

/** Followed by the room's id: its first words have been said on this device. */
export const RoomStartTalkKey = 'room_start_talk_key_';

export const buildTypeOf = (row: RoomObjectModel): BuildType =>
  row instanceof VipsceneModel ? row.buildtype : BuildType.UPGRADE;
