import { buy } from '#common/pay/buy';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { GiftModel } from '#config/generated/models';
import { GiftBoxTriggerType as Trigger } from '#data/enums/GiftBoxTriggerType';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { payments } from '#platform/pay/payments';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { createPackPurchase } from './createPackPurchase';
import type { OfferedPack } from './GiftPackViewController';
import { showPack } from './showPack';

/** The reward cells of the window. It shows at most five rewards of a pack. */
const REWARD_CELLS = ['diamond', 'power', 'coin', 'merge', 'more'] as const;
/**
 * The usual cell for a kind of reward. Other rewards, and a second reward of the same kind, use one of the remaining
 * cells.
 */
const USUAL_CELLS = new Map<Kind, (typeof REWARD_CELLS)[number]>([
  [Kind.REWARD_TYPE_DIAMOND, 'diamond'],
  [Kind.REWARD_TYPE_POWER, 'power'],
  [Kind.REWARD_TYPE_COIN, 'coin'],
  [Kind.REWARD_TYPE_MERGE_ITEM, 'merge'],
]);

/** A window that offers one pack, with its contents, the remaining time and the price. */
@registerClass('GiftPackView')
export class GiftPackView extends BaseView<'remote/-views/giftpack/gift_pack_view'> {
  private giftModel: GiftModel | undefined;
  private closeCall: OfferedPack['closeCall'];
  private isBuy = false;

  override onInit(): void {
    this.addClickEventListenerByName('buy_btn', () => void this.pay());
    this.loopCall(0, 1, () => this.isActive() && this.showTime());
    // Closes the window when a paid purchase is delivered. Any purchase counts as a purchase of this pack.
    this.addEventListener(EventName.GIFT_PACK_UP, () => {
      if (!this.isActive()) return;
      this.isBuy = true;
      this.viewController?.hideView();
    });
  }

  override onOpen({ id, closeCall }: OfferedPack): void {
    this.closeCall = closeCall;
    this.isBuy = false;
    const row = GiftModel.getModelById(id);
    this.giftModel = row;
    if (!row) return;
    const occasion = occasionOf(row);
    for (const each of ['diamond_box', 'power_box', 'level_box'] as const) this.setNodeActive(each, each === occasion);
    this.setText('title_label', row.giftname);
    this.setText('price', `￥${row.price}`);
    showPack(row, {
      picture: this.getComponentWithName('pack_img', Sprite),
      discount: this.getNodeWithName('discount'),
      originalPrice: this.getNodeWithName('org'),
    });
    this.setNodeActive('worth', row.Oriprice > 0);
    this.showTime();
    this.showRewards(convertConfigPropsToPbDatas(row.props));
    trackEvent('GiftOpenFinish', { gift_id: id });
  }

  override onClose(): void {
    const { closeCall } = this;
    this.closeCall = undefined;
    closeCall?.(this.isBuy);
    Entry.getController('GiftPackController')?.resetGiftBoxs();
  }

  /** Starts the payment. Closes the window if the player has paid. `DeliveryController` delivers the goods. */
  private async pay(): Promise<void> {
    const { giftModel } = this;
    if (!giftModel || payments.isBuying(giftModel.id)) return;
    trackEvent('GiftClickBtn', { gift_id: giftModel.id });
    const isPaid = await buy(createPackPurchase(giftModel));
    if (isPaid && this.giftModel === giftModel) this.viewController?.hideView();
  }

  private showTime(): void {
    const left = Entry.getController('GiftPackController')?.conuntGiftTime(this.giftModel?.id ?? '') ?? 'No';
    this.setNodeActive('count_down', left !== 'No');
    this.setText('count_time', left);
  }

  private showRewards(rewards: readonly RewardItem[]): void {
    const unusedCells = new Set(REWARD_CELLS);
    for (const reward of rewards) {
      const own = USUAL_CELLS.get(reward.type);
      const line = own && unusedCells.has(own) ? own : [...unusedCells].at(-1);
      if (!line) return;
      unusedCells.delete(line);
      this.setNodeActive(`${line}_layout`, true);
      this.setText(`${line}_label`, `×${reward.amount}`);
      RewardManager.showReward(this.getComponentWithName(`${line}_icon`, Sprite), reward);
    }
    for (const line of unusedCells) this.setNodeActive(`${line}_layout`, false);
  }
}

function occasionOf({ Triggertype }: GiftModel): 'diamond_box' | 'power_box' | 'level_box' {
  if (Triggertype.includes(Trigger.AllPowerEmpty) || Triggertype.includes(Trigger.DayPowerEmpty)) return 'power_box';
  return Triggertype.includes(Trigger.Level) ? 'level_box' : 'diamond_box';
}
