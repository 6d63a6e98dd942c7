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

/** Name of a part in the protobuf message `UserData`. */
export type PartField = keyof typeof pb.UserDataSchema.field;

export const partNumber = (field: PartField): number => pb.UserDataSchema.field[field].number;

export const partNumbers = (...fields: readonly PartField[]): readonly number[] => fields.map(partNumber);

export function partSchema(field: PartField): DescMessage {
  const { message } = pb.UserDataSchema.field[field];
  if (!message) throw new Error(`The field "${field}" of the save is no message.`);
  return message;
}

const part = <Model extends string>(field: PartField, model: Model, option?: Option): SavePart<Model> => ({
  no: partNumber(field),
  field,
  schema: partSchema(field),
  model,
  option,
});

/** All parts, ordered by number. Number 15 is not used. */
export const SAVE_PARTS = [
  part('playerData', 'playerData', Option.Player),
  part('roomData', 'roomData', Option.Room),
  part('boardData', 'boardData', Option.Board),
  part('resourceData', 'resData', Option.Resource),
  part('propertyData', 'unclaimedData', Option.Unclaimed),
  part('taskData', 'taskData', Option.Task),
  part('shopData', 'shopData', Option.Shop),
  part('statisticData', 'statisticData', Option.Statistic),
  part('activityData', 'activityData', Option.Activity),
  part('decorateInfo', 'decorateInfo', Option.Decorate),
  part('sceneData', 'sceneData', Option.Scene),
  part('passCardData', 'passCardData', Option.All),
  part('userAdData', 'adData', Option.Ad),
  part('userSubscribeData', 'subscribeData', Option.Subscribe),
  part('cardData', 'cardData', Option.Card),
  part('cupData', 'cupData', Option.Cup),
  part('themeData', 'themeData', Option.Theme),
  part('chefData', 'chefData', Option.Chef),
  part('spaceTravelData', 'spaceTravelData', Option.SpaceTravel),
  part('returningData', 'returningData', Option.Returning),
  part('circleTasksData', 'circleTaskData', Option.CircleTask),
  part('miniBoardData', 'miniBoardData', Option.MiniBoard),
  part('signInData', 'signInData', Option.SignIn),
  part('operationData', 'operationData', Option.Operation),
  part('adGiftBoxData', 'adGiftBoxData', Option.AdGiftBox),
  part('mainBpTaskData', 'mainBpTaskData', Option.MainBpTask),
  part('dreamActivityData', 'dreamData', Option.DreamActivity),
  part('activityGiftPack', 'activityGiftData', Option.ActivityGift),
  part('platformTaskData', '', Option.None),
  part('activityGiftPacks', 'activityGiftDatas', Option.ActivityGifts),
  part('gameStoneData', 'gameStoneData', Option.GameStone),
  part('yearsEveData', 'yearsEveData', Option.YearsEve),
  part('goldenPigData', 'goldenPigData', Option.GoldenPig),
  part('actSceneData', 'activitySceneData', Option.ActivityScene),
  part('loverData', 'loverData', Option.LoverData),
  part('yuanXiaoData', 'yuanXiaoData', Option.YuanXiao),
  part('entrustData', 'entrustData'),
  part('fansWarData', 'fansWarData', Option.FansWar),
  part('goddessDayData', 'goddessDayData', Option.Player),
  part('bingoGameData', 'bingoData'),
] as const;

export type PartName = (typeof SAVE_PARTS)[number]['model'];

/** The highest field number of the save. */
export const MAX_PART = 41;

export const OPERATION_LOG_PART = partNumber('operationData');

/**
 * Number of the part with the player data. This part contains the version number of the save, so it is different in
 * each upload.
 */
export const PLAYER_PART = partNumber('playerData');
/**
 * Numbers of the parts with rooms, themes and the boards of events. The game must restart if the server has changed
 * them, because it cannot replace what is on the screen.
 */
export const SCENE_PARTS = partNumbers(
  'roomData',
  'sceneData',
  'cupData',
  'themeData',
  'chefData',
  'miniBoardData',
  'actSceneData',
);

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
