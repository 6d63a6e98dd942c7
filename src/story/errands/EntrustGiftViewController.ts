import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { EntrustData } from '#data/parts/EntrustData';
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { RewardItem } from '#schema/pb';
import type { EntrustGiftView } from './EntrustGiftView';

/** Shows the gift that belongs to a commission. */
@viewController('EntrustGiftViewController')
export class EntrustGiftViewController extends BaseViewController<EntrustGiftView> {
  /** Shows the gift, and grants it even if the window cannot be shown. */
  async showViewPromise(entrust: EntrustData): Promise<void> {
    await showAndWait(this, entrust);
    this.take(entrust);
  }

  /** Grants the gift and returns its rewards. Returns an empty list if the gift was granted before. */
  take({ id }: EntrustData): readonly RewardItem[] {
    // Reads the commission from the save again, because the save can have been replaced while the window was open.
    const entrust = PlayerManager.instance?.userData.entrustData.getEntrust(id);
    if (!entrust || entrust.hadGift) return [];
    entrust.hadGift = true;
    const rewards = this.giftOf(entrust);
    if (rewards.length) FunctionsUtils.takePbRewards(rewards, GetType.Entrust);
    return rewards;
  }

  giftOf({ configModel }: EntrustData): readonly RewardItem[] {
    return FunctionsUtils.convertConfigPropsToPbDatas(configModel?.gift ?? '');
  }
}
