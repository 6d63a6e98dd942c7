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

/** A row from the table of main rooms, event rooms or cup rooms. */
export type RoomModel = LockAreaModel | VipareaModel | ChallengeLockAreaModel;
/** A row from a table of furniture. It describes one stage of a piece of furniture. */
export type RoomObjectModel = SceneModel | VipsceneModel | ChallengeSceneModel;
export type RoomChapterModel = ChapterModel | ChallengeChapterModel;

/** How a build is shown. Furniture in main rooms is always an `UPGRADE`. */
export enum BuildType {
  NONE = 0,
  UPGRADE = 1,
  /** Like `UPGRADE`, but zooms in on the furniture. */
  PUZZLE = 2,
  /** A talk is shown, without a build animation. */
  DIALOG = 3,
}

/** Names of animations in the skeletons of furniture. The first two are followed by the number of the stage. */
export const RoomAnimation = {
  UpgradePrefix: 'Upgrade',
  IdlePrefix: 'NormalIdle',
  Unbuild: 'UnbuildIdle',
} as const;

/** Beginning of the preference key that stores whether a room's first talk was shown. The id of the room follows. */
export const RoomStartTalkKey = 'room_start_talk_key_';

export const buildTypeOf = (row: RoomObjectModel): BuildType =>
  row instanceof VipsceneModel ? row.buildtype : BuildType.UPGRADE;
