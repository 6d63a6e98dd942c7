import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { PackArrayModel } from '#config/generated/models';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { captureTouch } from '#framework/views/WindowRequests';
import type { RewardItem } from '#schema/pb';
import { RaffleResult } from './LoverRaffleData';
import type { LoverRaffleView } from './LoverRaffleView';

const THIRD_PRIZE_ID = '9990037';

/** How the window was opened. The number is used in reports. */
enum OpenType {
  Button = 1,
  ByItself = 2,
}

/** Opens the raffle window and claims the reward. */
@viewController('LoverRaffleViewController')
export class LoverRaffleViewController extends BaseViewController<LoverRaffleView> {
  /** Opens the window when the state of the raffle is loaded. If that fails, only shows a message. */
  async showViewWithJudge(): Promise<void> {
    const raffle = this.rules;
    const goOn = captureTouch();
    if (raffle?.isSettled || (await raffle?.loadState())) goOn(() => this.open(OpenType.Button));
    else TipsManager.instance?.show('UI_wlyc');
  }

  showByItself(): void {
    this.open(OpenType.ByItself);
  }

  private open(openType: OpenType): void {
    this.showView();
    trackEvent('ticket_page_open', { ticket_num: this.rules?.tickets.length ?? 0, open_type: openType });
  }

  /** Reward for each ticket if the result is `RaffleResult.Three`. */
  get rewardOfTicket(): RewardItem | undefined {
    const [bundle = ''] = PackArrayModel.getModelById(THIRD_PRIZE_ID)?.unlockprice ?? [];
    return FunctionsUtils.convertConfigPropsToPbDatas(String(bundle))[0];
  }

  get reward(): RewardItem | undefined {
    const one = this.rewardOfTicket;
    return one && { ...one, amount: one.amount * (this.rules?.tickets.length ?? 0) };
  }

  async claim(): Promise<void> {
    const { rules, reward } = this;
    if (rules?.result !== RaffleResult.Three) return;
    if (await rules.requestGetTicketReward()) this.hideView(() => void showRewards(reward ? [reward] : []));
    else if (rules.isDone) this.hideView();
    else this.view?.refresh();
  }

  private get rules() {
    return Entry.getController('LoverRaffleController');
  }
}
