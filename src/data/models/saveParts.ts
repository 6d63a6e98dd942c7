import type { DescMessage, Message } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import { UserModelOptions as Option } from './UserModelOptions';

export interface SavePart<Model extends string = string> {
  /** Field number of this part in the protobuf message `UserData`. It never changes. */
  readonly no: number;
  readonly field: string;
  readonly schema: DescMessage;
  /** Name of this part in `UserDataModel`. Empty if `UserDataModel` does not contain this part. */
  readonly model: Model;
  /**
   * Flags of this part. The part is loaded if the `UserModelOptions` of the save contain at least one of them. If
   * undefined, the part is always loaded, except with `Option.Player` alone.
   */
  readonly option?: Option;
}

const part = <Model extends string>(
  no: number,
  field: string,
  schema: DescMessage,
  model: Model,
  option?: Option,
): SavePart<Model> => ({ no, field, schema, model, option });

/** All parts, ordered by number. Number 15 is not used. */
export const SAVE_PARTS = [
  part(1, 'playerData', pb.UserPlayerDataSchema, 'playerData', Option.Player),
  part(2, 'roomData', pb.UserRoomDataSchema, 'roomData', Option.Room),
  part(3, 'boardData', pb.UserBoardDataSchema, 'boardData', Option.Board),
  part(4, 'resourceData', pb.UserResourceDataSchema, 'resData', Option.Resource),
  part(5, 'propertyData', pb.UserPropertyDataSchema, 'unclaimedData', Option.Unclaimed),
  part(6, 'taskData', pb.UserTaskDataSchema, 'taskData', Option.Task),
  part(7, 'shopData', pb.UserShopDataSchema, 'shopData', Option.Shop),
  part(8, 'statisticData', pb.UserStatisticDataSchema, 'statisticData', Option.Statistic),
  part(9, 'activityData', pb.UserActivityDataSchema, 'activityData', Option.Activity),
  part(10, 'decorateInfo', pb.UserDecorateInfoSchema, 'decorateInfo', Option.Decorate),
  part(11, 'sceneData', pb.UserSceneDataSchema, 'sceneData', Option.Scene),
  part(12, 'passCardData', pb.UserPassCardSchema, 'passCardData', Option.All),
  part(13, 'userAdData', pb.UserAdDataSchema, 'adData', Option.Ad),
  part(14, 'userSubscribeData', pb.UserSubscribeDataSchema, 'subscribeData', Option.Subscribe),
  part(16, 'cardData', pb.UserCardDataSchema, 'cardData', Option.Card),
  part(17, 'cupData', pb.UserCupDataSchema, 'cupData', Option.Cup),
  part(18, 'themeData', pb.UserThemeDataSchema, 'themeData', Option.Theme),
  part(19, 'chefData', pb.UserChefDataSchema, 'chefData', Option.Chef),
  part(20, 'spaceTravelData', pb.UserSpaceTravelDataSchema, 'spaceTravelData', Option.SpaceTravel),
  part(21, 'returningData', pb.UserReturningDataSchema, 'returningData', Option.Returning),
  part(22, 'circleTasksData', pb.UserCircleTasksDataSchema, 'circleTaskData', Option.CircleTask),
  part(23, 'miniBoardData', pb.UserMiniBoardDataSchema, 'miniBoardData', Option.MiniBoard),
  part(24, 'signInData', pb.UserSignInDataSchema, 'signInData', Option.SignIn),
  part(25, 'operationData', pb.UserOperationDataSchema, 'operationData', Option.Operation),
  part(26, 'adGiftBoxData', pb.UserAdGiftBoxDataSchema, 'adGiftBoxData', Option.AdGiftBox),
  part(27, 'mainBpTaskData', pb.UserMainBpTaskDataSchema, 'mainBpTaskData', Option.MainBpTask),
  part(28, 'dreamActivityData', pb.UserDreamActivityDataSchema, 'dreamData', Option.DreamActivity),
  part(29, 'activityGiftPack', pb.ActivityGiftPackSchema, 'activityGiftData', Option.ActivityGift),
  part(30, 'platformTaskData', pb.UserPlatformTaskDataSchema, '', Option.None),
  part(31, 'activityGiftPacks', pb.ActivityGiftPacksSchema, 'activityGiftDatas', Option.ActivityGifts),
  part(32, 'gameStoneData', pb.GameStoneDataSchema, 'gameStoneData', Option.GameStone),
  part(33, 'yearsEveData', pb.YearsEveDataSchema, 'yearsEveData', Option.YearsEve),
  part(34, 'goldenPigData', pb.UserGoldenPigDataSchema, 'goldenPigData', Option.GoldenPig),
  part(35, 'actSceneData', pb.UserActivitySceneDataSchema, 'activitySceneData', Option.ActivityScene),
  part(36, 'loverData', pb.LoverDataSchema, 'loverData', Option.LoverData),
  part(37, 'yuanXiaoData', pb.YuanXiaoDataSchema, 'yuanXiaoData', Option.YuanXiao),
  part(38, 'entrustData', pb.UserEntrustDataSchema, 'entrustData'),
  part(39, 'fansWarData', pb.FansWarDataSchema, 'fansWarData', Option.FansWar),
  part(40, 'goddessDayData', pb.GoddessDayDataSchema, 'goddessDayData', Option.Player),
  part(41, 'bingoGameData', pb.BingoGameSchema, 'bingoData'),
] as const;

export type PartName = (typeof SAVE_PARTS)[number]['model'];

/** The highest field number of the save. */
export const MAX_PART = 41;

export const OPERATION_LOG_PART = 25;

/**
 * Number of the part with the player data. This part contains the version number of the save, so it is different in
 * each upload.
 */
export const PLAYER_PART = 1;
/**
 * Numbers of the parts with rooms, themes and the boards of events. The game must restart if the server has changed
 * them, because it cannot replace what is on the screen.
 */
export const SCENE_PARTS: readonly number[] = [2, 11, 17, 18, 19, 23, 35];

export function isLoaded(part: SavePart, options: Option): boolean {
  if (part.option === undefined) return options !== Option.Player;
  return (options & part.option) !== 0;
}

export function partsOf(save: pb.UserData): Map<number, Message> {
  const fields = save as unknown as Record<string, Message | undefined>;
  return new Map(
    SAVE_PARTS.flatMap(({ no, field }): [number, Message][] => {
      const message = fields[field];
      return message ? [[no, message]] : [];
    }),
  );
}
