import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/GetType';
import type { EntrustData } from '#data/parts/EntrustData';
import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { RewardItem } from '#schema/pb';
import type { EntrustGiftView } from './EntrustGiftView';

/** What a friend brings along when he asks for help. */
@viewController('EntrustGiftViewController')
export class EntrustGiftViewController extends BaseViewController<EntrustGiftView> {
  /** Whoever closes it in another way, or never gets to see it, has the gift all the same. */
  async showViewPromise(entrust: EntrustData): Promise<void> {
    await showAndWait(this, entrust);
    this.take(entrust);
  }

  /** Once; answers what was given. */
  take(entrust: EntrustData): readonly RewardItem[] {
    if (entrust.hadGift) return [];
    entrust.hadGift = true;
    const rewards = this.giftOf(entrust);
    if (rewards.length) FunctionsUtils.takePbRewards(rewards, GetType.Entrust);
    return rewards;
  }

  giftOf({ configModel }: EntrustData): readonly RewardItem[] {
    return FunctionsUtils.convertConfigPropsToPbDatas(configModel?.gift ?? '');
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    EntrustGiftViewController: EntrustGiftViewController;
  }
}
