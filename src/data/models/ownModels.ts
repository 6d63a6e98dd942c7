/*
 * Supplies one factory for each part whose model is built into the save, and derives from them the
 * types under which LiveModels offers these parts. A factory only constructs the model; its shape
 * fits the makers of LiveParts, which calls a maker at the first `get` and then passes the stored
 * message to `deserialization`. The keys must be the `model` names of SAVE_PARTS, not the field
 * names of the protobuf message. LiveModels also checks these keys at run time: reading a part
 * listed here that the save was loaded without throws an error, while a part of a feature gives
 * undefined.
 */
import { UserOperationDataModel } from '#net/UserOperationDataModel';
import { UserActivityDataModel } from '../parts/UserActivityDataModel';
import { UserActivitySceneDataModel } from '../parts/UserActivitySceneDataModel';
import { UserAdDataModel } from '../parts/UserAdDataModel';
import { UserAdGiftBoxDataModel } from '../parts/UserAdGiftBoxDataModel';
import { UserCircleTaskDataModel } from '../parts/UserCircleTaskDataModel';
import { UserEntrustDataModel } from '../parts/UserEntrustDataModel';
import { UserMainBpTaskDataModel } from '../parts/UserMainBpTaskDataModel';
import { UserPlayerDataModel } from '../parts/UserPlayerDataModel';
import { UserResDataModel } from '../parts/UserResDataModel';
import { UserReturningDataModel } from '../parts/UserReturningDataModel';
import { UserRoomDataModel } from '../parts/UserRoomDataModel';
import { UserSceneDataModel } from '../parts/UserSceneDataModel';
import { UserShopDataModel } from '../parts/UserShopDataModel';
import { UserSignInDataModel } from '../parts/UserSignInDataModel';
import { UserSpaceTravelDataModel } from '../parts/UserSpaceTravelDataModel';
import { UserStatisticDataModel } from '../parts/UserStatisticDataModel';
import { UserSubscribeDataModel } from '../parts/UserSubscribeDataModel';
import { UserTaskDataModel } from '../parts/UserTaskDataModel';
import { UserThemeDataModel } from '../parts/UserThemeDataModel';
import { UserUnclaimedItemModel } from '../parts/UserUnclaimedItemModel';
import type { UserDataModel } from '../UserDataModel';

/**
 * Models that belong to the save itself, by the name of their part. Features register their own models with
 * `saveModel`.
 */
export const OWN_MODELS = {
  playerData: () => new UserPlayerDataModel(),
  roomData: () => new UserRoomDataModel(),
  // The stored field of this part is `resourceData`; `resData` is its `model` name. The factory
  // passes the save on, so the model can reach other parts. LiveParts remembers a model only after
  // `deserialization` has returned, so reading `save.resData` before that would start creating the
  // same model again, without end.
  resData: (save: UserDataModel) => new UserResDataModel(save),
  unclaimedData: (save: UserDataModel) => new UserUnclaimedItemModel(save),
  taskData: () => new UserTaskDataModel(),
  shopData: () => new UserShopDataModel(),
  statisticData: () => new UserStatisticDataModel(),
  activityData: () => new UserActivityDataModel(),
  sceneData: () => new UserSceneDataModel(),
  adData: () => new UserAdDataModel(),
  subscribeData: () => new UserSubscribeDataModel(),
  themeData: () => new UserThemeDataModel(),
  spaceTravelData: () => new UserSpaceTravelDataModel(),
  returningData: () => new UserReturningDataModel(),
  circleTaskData: () => new UserCircleTaskDataModel(),
  signInData: () => new UserSignInDataModel(),
  // textOfParts puts empty bytes in place of this part, so what this model holds does not change
  // the text of an upload or its digest.
  operationData: () => new UserOperationDataModel(),
  adGiftBoxData: () => new UserAdGiftBoxDataModel(),
  mainBpTaskData: () => new UserMainBpTaskDataModel(),
  activitySceneData: (save: UserDataModel) => new UserActivitySceneDataModel(save),
  // This part has no option in SAVE_PARTS, so it is loaded with all options except `Option.Player`
  // alone. With that one, reading `save.entrustData` throws.
  entrustData: () => new UserEntrustDataModel(),
};

/**
 * Maps each factory to what it returns, so `resData` has the type UserResDataModel without
 * undefined. LiveModels excludes these keys from the feature parts, so moving a part into or out
 * of OWN_MODELS also changes whether its callers must handle undefined.
 */
export type OwnModels = { readonly [Name in keyof typeof OWN_MODELS]: ReturnType<(typeof OWN_MODELS)[Name]> };
