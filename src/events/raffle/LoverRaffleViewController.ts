import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { PackArrayModel } from '#config/generated/models';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { captureTouch } from '#framework/views/WindowRequests';
import type { RewardItem } from '#schema/pb';
import { RaffleResult } from './LoverRaffleData';
import type { LoverRaffleView } from './LoverRaffleView';

const THIRD_PRIZE = '9990037';

/** Reports say who has opened the raffle. */
enum OpenType {
  Button = 1,
  ByItself = 2,
}

/** Opens the raffle with the latest that the server knows, and hands over its prize. */
@viewController('LoverRaffleViewController')
export class LoverRaffleViewController extends BaseViewController<LoverRaffleView> {
  /** Without an answer there is nothing to show: the player may tap again. */
  async showViewWithJudge(): Promise<void> {
    const raffle = this.rules;
    const goOn = captureTouch();
    if (raffle?.isSettled || (await raffle?.look())) goOn(() => this.open(OpenType.Button));
    else TipsManager.instance?.show('UI_wlyc');
  }

  showByItself(): void {
    this.open(OpenType.ByItself);
  }

  private open(openType: OpenType): void {
    this.showView();
    trackEvent('ticket_page_open', { ticket_num: this.rules?.tickets.length ?? 0, open_type: openType });
  }

  /** For each ticket of a drawn player. */
  get prizeOfTicket(): RewardItem | undefined {
    const [bundle = ''] = PackArrayModel.getModelById(THIRD_PRIZE)?.unlockprice ?? [];
    return FunctionsUtils.convertConfigPropsToPbDatas(String(bundle))[0];
  }

  get prize(): RewardItem | undefined {
    const one = this.prizeOfTicket;
    return one && { ...one, amount: one.amount * (this.rules?.tickets.length ?? 0) };
  }

  async claim(): Promise<void> {
    const { rules, prize } = this;
    if (rules?.result !== RaffleResult.Three) return;
    if (await rules.requestGetTicketReward()) this.hideView(() => void showRewards(prize ? [prize] : []));
    else if (rules.isDone) this.hideView();
    else this.view?.refresh();
  }

  private get rules() {
    return Entry.getController('LoverRaffleController');
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    LoverRaffleViewController: LoverRaffleViewController;
  }
}
