/*
 * Presents the end of a match in two steps, before and after the claim. `onOpen()` reads the place
 * from the record, works out the matching gift and shows the unclaimed state. A tap on the mask
 * runs `claim()`, which asks the trip for the reward and, if it is granted, switches the buttons
 * and animates the gift. The gift is kept from opening on, so the animation shows the same rewards
 * as the window.
 */
import { amountText } from '#common/rewards/amountText';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { playGetRewardAnimation } from '#common/rewards/itemTargets';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { TipsManager } from '#framework/views/TipsManager';
import { EnErrorCode } from '#schema/apiMsg';
import type { RewardItem } from '#schema/pb';
import { showContents } from '#shell/rewards/showContents';
import type { ChristmasController } from './ChristmasController';
import { setTripPicture } from './setTripPicture';

/**
 * Shows the result of a match: the player's place and the reward. After the claim, the player can join the next match
 * if the event is still open.
 */
@registerClass('ChristmasRewardView')
export class ChristmasRewardView extends BaseView<'remote/-activity/-christmas/reward/prefab/christmas_reward_view'> {
  private gift: readonly RewardItem[] = [];

  override onInit(): void {
    this.addClickEventListenerByName('all_mask', () => void this.claim());
    this.addClickEventListenerByName('goto', () => {
      void this.rules?.trip.join(3);
      this.viewController?.hideView();
    });
    this.addClickEventListenerByName('over_btn', () => this.viewController?.hideView());
  }

  override onOpen(): void {
    const { record, settings } = this.rules?.trip ?? {};
    const place = record?.rankId ?? 0;
    // Places start at 1 and the list at 0, so place 1 reads entry 0. A place of 0 finds no entry
    // and uses the fallback.
    this.gift = FunctionsUtils.convertConfigPropsToPbDatas(settings?.rankGift[place - 1] ?? '');
    this.setText('rank', place);
    setTripPicture(this, this.getComponentWithName('medal', Sprite), `rank_${place}`);
    showContents(this, this.gift, amountText);
    this.showState(false);
    playSound(AudioPath.SFX_WINNING);
  }

  private get rules(): ChristmasController | undefined {
    return Entry.getController('ChristmasController');
  }

  private showState(isFetched: boolean): void {
    const isPlayable = this.rules?.isPlayable ?? false;
    // Until the reward is fetched, the mask is active and takes the tap that claims it. Hiding it
    // afterwards prevents another claim.
    for (const name of ['nowNode', 'all_mask'] as const) this.setNodeActive(name, !isFetched);
    this.setNodeActive('nextNode', isFetched);
    this.setNodeActive('goto', isPlayable);
    this.setNodeActive('over_btn', !isPlayable);
    this.setNodeActive('close_btn', isFetched && isPlayable);
  }

  private async claim(): Promise<void> {
    const { rules } = this;
    // Only a finished match with an open reward can be claimed, so a tap in another state does
    // nothing.
    if (rules?.trip.state !== 'over') return;
    const claim = await blockInput(() => rules.trip.claim());
    // The window may have been closed while the claim was running.
    if (!this.isActive()) return;
    if (claim.outcome !== 'granted') {
      // A refusal because the reward was already given is no connection problem, so it gets its
      // own message. The window closes in both cases, without an animation.
      const wasGranted = claim.outcome === 'refused' && claim.code === EnErrorCode.CODE_GOT_REWARD;
      TipsManager.instance?.show(wasGranted ? 'receive_done' : 'UI_internet_error');
      this.viewController?.hideView();
      return;
    }
    this.showState(true);
    this.gift.forEach((reward, i) => {
      // The cast only satisfies the type of the node names. A reward without a cell is left out of
      // the animation.
      const cell = this.getNodeWithName(`reward_${i}` as 'reward_0');
      if (cell) playGetRewardAnimation(reward, cell.worldPosition);
    });
  }
}
