import { ShopModel } from '#config/generated/models';
import { ShopType } from '#data/enums/ShopType';

/** Lists the goods for the profile: avatar frames and business cards. */
export class ScoreStoreController {
  static readonly scoreType: readonly ShopType[] = [ShopType.AvatarBox, ShopType.BusinessCard];

  static get scoreStoreModels(): readonly ShopModel[] {
    return ShopModel.modelsArray.filter(({ type }) => ScoreStoreController.scoreType.includes(type));
  }
}
