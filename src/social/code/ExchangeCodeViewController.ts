import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/enums/GetType';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import { EnErrorCode as Code } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { EnRewardType, NcCdKeyRewardSchema, NsCdKeyRewardSchema } from '#schema/pb';
import type { ExchangeCodeView } from './ExchangeCodeView';

/** Number that analytics uses for card boxes from gift codes. */
const CODE_SOURCE = 5;

const ERROR_TEXTS: Readonly<Record<number, string>> = {
  [Code.CODE_CD_KEY_INVALID]: 'cdkey_invalid',
  [Code.CODE_CD_KEY_TIME_OUT]: 'cdkey_timeout',
  [Code.CODE_CD_KEY_USE_REPEAT]: 'cdkey_use_repeat',
  [Code.CODE_CD_KEY_USE_LIMIT]: 'cdkey_limit',
  [Code.CODE_CD_KEY_USE_TYPE_REPEAT]: 'cdkey_type_repeat',
};

/** Sends gift codes to the server, which grants their rewards. */
@registerClass('ExchangeCodeViewController')
export class ExchangeCodeViewController extends BaseViewController<ExchangeCodeView> {
  /**
   * Asks the server for the reward of a code. Resolves with true if the code was accepted. Otherwise the window has
   * shown the reason.
   */
  async requestCdKeyReward(cdKey: string): Promise<boolean> {
    const claim = await FunctionsUtils.claimFromServer(
      make(NcCdKeyRewardSchema, { cdKey }),
      NsCdKeyRewardSchema,
      GetType.CdKey,
    );
    if (claim.outcome !== 'granted') {
      this.invokeViewMethod('showErrorPrompt', claim.outcome === 'refused' ? claim.code : undefined);
      return false;
    }
    const { rewards, tag } = claim.content;
    const options = { getType: GetType.CdKey, price: 0, fake: true };
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards, undefined, options);
    trackEvent('CollectCdKey', { CDKEY_id: tag });
    for (const { type, itemId, amount } of rewards) {
      if (type === EnRewardType.REWARD_TYPE_MERGE_ITEM)
        Entry.getController('CardController')?.trackCardBoxGet(itemId, CODE_SOURCE, amount);
    }
    return true;
  }

  getErrorCodePromptKey(code: number): string | undefined {
    return ERROR_TEXTS[code];
  }
}
