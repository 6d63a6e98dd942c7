import { ActivityType } from '#activity/ActivityType';
import { GiftModel } from '#config/generated/models';

import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CardGiftView } from './CardGiftView';

/** Opens the offer of a gift box that is sold for money. */
@registerClass('CardGiftViewController')
export class CardGiftViewController extends BaseViewController<CardGiftView> {
  get giftModel(): GiftModel | undefined {
    return GiftModel.modelsArray.find(({ actType }) => actType === ActivityType.Card);
  }
}
