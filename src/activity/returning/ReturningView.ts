import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { BaseView } from '#framework/views/BaseView';
import { type ReturningOpening, ReturningOpenType, type ReturningViewController } from './ReturningViewController';
import { SignInItem } from './SignInItem';

/**
 * Window with seven daily gifts for players who were away. If it opens at the start of the game, it can be closed only
 * after the player has claimed the gift.
 */
@registerClass('ReturningView')
export class ReturningView extends BaseView<'remote/returning/returning_view'> {
  private days: readonly SignInItem[] = [];
  private call: (() => void) | undefined;

  override onInit(): void {
    this.days = this.rules.sginInRewards.flatMap((_, index) => {
      const node = this.boundNode.find(`sigin_item${index}`);
      return node ? new SignInItem(this, this.rules, index, node) : [];
    });
    this.addClickEventListenerByName('take_btn', () => this.take(this.rules.returningData?.signinDays ?? 0));
    this.addEventListener(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, () => this.upUI());
  }

  override onOpen({ type, call }: ReturningOpening): void {
    this.call = call;
    this.setNodeActive('close_btn', type !== ReturningOpenType.GameStart);
    this.rules.report('open', { open_type: type });
    this.upUI();
  }

  override onClose(): void {
    PlayerManager.sync();
    const { call } = this;
    this.call = undefined;
    call?.();
  }

  take(index: number): void {
    const { rules } = this;
    if (!rules.isNext(index)) return;
    rules.report('receive', { gift_id: String(index + 1) });
    rules.signin(() => {
      if (!this.isValid()) return;
      this.setNodeActive('close_btn', true);
      this.upUI();
    });
    this.showClaimButton(false);
  }

  private get rules(): ReturningViewController {
    return this.viewController as ReturningViewController;
  }

  /** Shows the button for today's gift, or the text that it was claimed. */
  private showClaimButton(canClaim: boolean): void {
    this.setNodeActive('tip_label', canClaim);
    this.setNodeActive('take_btn', canClaim);
    this.setNodeActive('taken_label', !canClaim);
  }

  private upUI(): void {
    this.showClaimButton(!this.rules.getSigninedToday());
    for (const day of this.days) day.upUI();
  }
}
