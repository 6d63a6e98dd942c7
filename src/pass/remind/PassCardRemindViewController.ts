import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { RewardItem } from '#schema/pb';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import { PassReward, type Track, trackingNumberOf } from '../PassReward';
import type { PassQuery } from '../passes';
import type { PassCardRemindView } from './PassCardRemindView';

/** If there are more different rewards than this, equal rewards are shown as one, with their total amount. */
const MAX_SINGLE_REWARDS = 4;
const REWARDS_IN_ROW = 4;

/**
 * Opens the last offer of a pass. It sells the tracks that the player has not bought, and shows their rewards for the
 * reached levels.
 */
@registerClass('PassCardRemindViewController')
export class PassCardRemindViewController extends BaseViewController<PassCardRemindView> {
  private query: PassQuery = {};

  override showView(pass: PassQuery, callback?: (controller: this) => void): void {
    this.query = pass;
    super.showView(pass, callback);
  }

  get currentPassViewController(): BasePassCardViewController | undefined {
    const { activity, cupId, clientBtnId } = this.query;
    return Entry.getController('PassCardController')?.getPassControllerByActivityType(activity, cupId, clientBtnId);
  }

  /** Tracks that the pass sells and the player has not bought yet. */
  get offer(): PassReward {
    return this.currentPassViewController?.unboughtTracks ?? PassReward.None;
  }

  /** Returns the rewards of all reached levels on one track, in rows of four. */
  getPassCardReward(track: Track): RewardItem[][] {
    const pass = this.currentPassViewController;
    const all = pass?.getAllRewardId().flatMap((level) => pass.rewardsOf(level, track)) ?? [];
    const merged = FunctionsUtils.getDisplayRewards(all);
    return FunctionsUtils.convertTo2DArray(merged.length > MAX_SINGLE_REWARDS ? merged : all, REWARDS_IN_ROW);
  }

  /** Returns the store id of a track or of both tracks, or "" if the pass does not sell them. */
  payIdOf(bought: PassReward): string {
    return this.currentPassViewController?.getPaiIdByType(bought, this.query.cupId) ?? '';
  }

  async payForPassCard(bought: PassReward): Promise<void> {
    const pass = this.currentPassViewController;
    if (!pass || bought === PassReward.None) return;
    this.report('bp_over_buy', this.offer, bought);
    await pass.buyPassCard(this.payIdOf(bought));
  }

  report(event: string, offer: PassReward, bought?: PassReward): void {
    const pass = this.currentPassViewController;
    if (!pass) return;
    const more = bought !== undefined && {
      bp_type: trackingNumberOf(bought),
      bp_level: pass.reachedLevels,
      current_item_num: pass.passCardValue,
    };
    trackEvent(event, { activity_name: pass.pass.reportName, open_type: trackingNumberOf(offer), ...more });
  }
}
