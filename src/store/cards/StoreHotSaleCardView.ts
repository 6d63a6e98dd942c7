/*
 * Draws the VIP page and passes its clicks on to the StoreHotSaleController as purchases and
 * claims. Its own state is `chosen` and `isReminder`, and `refresh` derives the texts and buttons
 * from them and from the controller, so a method that changes either field must call `refresh`
 * afterwards. The daily amounts are the exception, since `onInit` writes them once. The window
 * opens the page with `onViewOpen` first, and may then call `skipTo` or `showRemindRenewal`.
 */
import { StoreCard } from '#common/pay/storeCards';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { i18nManager } from '#framework/texts/i18nManager';
import { DayChangeEvent } from '#framework/time/TickManager';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { EnStoreCardType, EnRewardType as Kind } from '#schema/pb';
import { CardPage } from './CardPage';

const DURATION_TEXTS = {
  [StoreCard.Week]: 'vip_days_week',
  [StoreCard.Month]: 'vip_days_month',
  [StoreCard.Year]: 'vip_days_year',
} as const;

/** If at most this many days are left, the reminder shows their number. */
const REMINDER_DAYS = 3;

/** The VIP card, which is sold for a week, a month or a year. Owners can claim the daily reward here. */
export class StoreHotSaleCardView extends CardPage<'remote/-views/store/cards/store_buy_card_view'> {
  private chosen = StoreCard.Month;
  private isReminder = false;

  hotsellId(): string {
    return this.row?.id ?? '';
  }

  override onInit(): void {
    this.showDailyReward();
    super.onInit();
    const durationTabs = this.durationTabs;
    // The tab index is used directly as a StoreCard, so the tabs must stand in the order of that
    // enum's values.
    if (durationTabs) durationTabs.selectIndexChanged = (_group, index) => this.choose(index);
    // Reads `chosen` at the click, so both buttons sell the duration that is selected then.
    const buy = () => void this.sell(() => this.cards.buyVip(this.chosen));
    this.addClickEventListenerByName('buy_btn', buy);
    this.addClickEventListenerByName('more_btn', buy);
    this.addClickEventListenerByName('receive_btn', () => void this.receive());
    // Today's claim and the days left depend on the date, so a page left open over a day change
    // has to be drawn again.
    this.addEventListener(DayChangeEvent, () => this.refresh());
  }

  override onViewOpen(): void {
    // Ends a reminder from an earlier opening. A caller that wants the reminder must call
    // `showRemindRenewal` after this method, or it is undone here.
    this.setRenewalVisible(false);
    super.onViewOpen();
  }

  skipTo(card: StoreCard): void {
    if (this.durationTabs) this.durationTabs.selectedIndex = card;
    // Runs even without a tab group, so that `chosen` changes in both cases.
    this.choose(card);
  }

  /** Shows only the card for a month, for players whose card has expired or expires soon. */
  showRemindRenewal(): void {
    this.skipTo(StoreCard.Month);
    this.setRenewalVisible(true);
  }

  setRenewalVisible(on: boolean): void {
    this.isReminder = on;
    this.setNodeActive('select', !on);
    this.setNodeActive('renewal_label', on);
    this.refresh();
  }

  protected refresh(): void {
    const { cards, row } = this;
    const isValid = cards.isVipValid();
    const isClaimed = cards.isVipDailyRewardClaimedToday();
    this.getComponentWithName('reward_img', Sprite)?.setFrameByName(`hot_salehot_pic${this.chosen}`);
    for (const name of ['price', 'more_price'] as const) this.setText(name, `￥${row?.price ?? 0}`);
    const length = i18nManager.getLabel(DURATION_TEXTS[this.chosen]);
    this.setText('daily_label', i18nManager.getLabel('vip_every_day', [length]));
    this.setText('renew_label', i18nManager.getLabel('vip_renew', [length]));
    const daysLeft = cards.daysToOverdue();
    // In a reminder, 3 days left give `vip_ends_in` with the number 3, while 4 days left give
    // `vip_today`. Outside a reminder the days left have no effect.
    const isEnding = this.isReminder && daysLeft <= REMINDER_DAYS;
    this.setText(
      'today_label',
      isEnding ? i18nManager.getLabel('vip_ends_in', [daysLeft]) : i18nManager.getLabel('vip_today'),
    );
    this.setText('org_price', `￥${row?.originalprice ?? 0}`);
    this.setNodeActive('org', !isValid && (row?.originalprice ?? 0) > 0);
    this.setNodeActive('reward_show', isValid);
    this.setNodeActive('reward_present', !isValid);
    // Exactly one of these three buttons is active: `buy_btn` without a valid card, `receive_btn`
    // with a valid card and an open claim, and `none_btn` once today is claimed.
    this.setNodeActive('buy_btn', !isValid);
    this.setNodeActive('receive_btn', isValid && !isClaimed);
    this.setNodeActive('none_btn', isValid && isClaimed);
  }

  private get row() {
    return this.cards.hotsellModelForStoreCard(this.chosen);
  }

  private get durationTabs(): SelectGroup | undefined {
    return this.getComponentWithName('select', SelectGroup);
  }

  private choose(card: StoreCard): void {
    this.chosen = card;
    this.refresh();
  }

  private async receive(): Promise<void> {
    const isClaimed = await this.cards.requestGetStoreCardReward(EnStoreCardType.STORE_CARD_VIP);
    // The page may be gone when the answer arrives, so this is asked after the await.
    if (isClaimed && this.isValid()) this.refresh();
  }

  /** Shows the daily reward, which is the same for cards for a week, a month and a year. */
  private showDailyReward(): void {
    const rewards = convertConfigPropsToPbDatas(this.cards.monthCardHotsellModel?.dailyprops ?? '');
    const amountOf = (kind: Kind) => rewards.find(({ type }) => type === kind)?.amount ?? 0;
    const amounts = { diamonds: amountOf(Kind.REWARD_TYPE_DIAMOND), energy: amountOf(Kind.REWARD_TYPE_POWER) };
    for (const place of ['reward_present', 'reward_show'] as const) {
      // The keys of `amounts` double as node names under both places, so they must match the
      // prefab. A label that is not found is skipped.
      for (const [name, amount] of Object.entries(amounts)) {
        const label = this.getNodeWithName(place)?.find(name)?.getComponentInChildren(Label);
        if (label) label.text = `×${amount}`;
      }
    }
  }
}
