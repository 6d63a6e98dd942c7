import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { trackEvent } from '#framework/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { RewardItem } from '#schema/pb';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import { PassReward, saleNumber, type Track } from '../PassReward';
import type { PassQuestion } from '../passes';
import type { PassCardRemindView } from './PassCardRemindView';

/** Up to so many kinds of rewards are shown one by one. */
const FEW = 4;
const IN_A_LINE = 4;

/** Offers the tracks that were never bought, with all that they would pay for the reached levels. */
@registerClass('PassCardRemindViewController')
export class PassCardRemindViewController extends BaseViewController<PassCardRemindView> {
  private named: PassQuestion = {};

  override showView(pass: PassQuestion, callback?: (controller: this) => void): void {
    this.named = pass;
    super.showView(pass, callback);
  }

  get currentPassViewController(): BasePassCardViewController | undefined {
    const { activity, cupId, clientBtnId } = this.named;
    return Entry.getController('PassCardController')?.getPassControllerByActivityType(activity, cupId, clientBtnId);
  }

  /** What is offered; nothing when all is bought. */
  get offer(): PassReward {
    return this.currentPassViewController?.missing ?? PassReward.None;
  }

  /** What the reached levels pay on a track, in lines of four. */
  getPassCardReward(track: Track): RewardItem[][] {
    const pass = this.currentPassViewController;
    const all = pass?.getAllRewardId().flatMap((level) => pass.rewardsOf(level, track)) ?? [];
    const merged = FunctionsUtils.getDisplayRewards(all);
    return FunctionsUtils.convertTo2DArray(merged.length > FEW ? merged : all, IN_A_LINE);
  }

  async payForPassCard(bought: PassReward): Promise<void> {
    const pass = this.currentPassViewController;
    if (!pass || bought === PassReward.None) return;
    this.report('bp_over_buy', this.offer, bought);
    await pass.buyPassCard(pass.getPaiIdByType(bought, this.named.cupId));
  }

  report(event: string, offer: PassReward, bought?: PassReward): void {
    const pass = this.currentPassViewController;
    if (!pass) return;
    const more = bought !== undefined && {
      bp_type: saleNumber(bought),
      bp_level: pass.reached,
      current_item_num: pass.passCardValue,
    };
    trackEvent(event, { activity_name: pass.pass.reportName, open_type: saleNumber(offer), ...more });
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    PassCardRemindViewController: PassCardRemindViewController;
  }
}
