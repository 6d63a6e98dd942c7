/*
 * Feeds the calendar table with the days from the view controller and starts purchases and claims.
 * `refresh` is the centre: it takes a new list of days, redraws the texts and reloads the table,
 * which reads the list through the data source methods. Purchases and claims redraw nothing
 * themselves. They reach the screen when the StoreHotSaleController stores a changed card and
 * sends `HOT_SALE_UPDATE`. Between refreshes, a timer updates only the remaining time.
 */
import { StoreCard } from '#common/pay/storeCards';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { i18nManager } from '#framework/texts/i18nManager';
import { DayChangeEvent, TickManager } from '#framework/time/TickManager';
import { BaseView } from '#framework/views/BaseView';
import { lowerDialog } from '#framework/widgets/lowerDialog';
import { QXTableView, type TableViewDataSource } from '#framework/widgets/QXTableView';
import type { TableViewCell } from '#framework/widgets/TableViewCell';
import { canWatchOrSkip, watchOrSkip } from '#platform/ad/rewardedVideos';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { EnStoreCardType } from '#schema/pb';
import { VipRewardItem } from './VipRewardItem';
import type { VipRewardViewController } from './VipRewardViewController';
import type { VipDay } from './vipDays';

const ROW_HEIGHT = 130;
/** Height of the window part that sells the card. */
const SALE_HEIGHT = 112;

const cards = () => Entry.getController('StoreHotSaleController');

/** The calendar of the VIP card. Players without a card see its rewards and the price. */
@registerClass('VipRewardView')
export class VipRewardView extends BaseView<'remote/-views/store/vip_reward_view'> implements TableViewDataSource {
  override readonly showsNewPrices = true;
  private days: readonly VipDay[] = [];
  /**
   * True while a purchase runs, so that further clicks on `buy_btn` start no second one.
   */
  private isBusy = false;

  override onInit(): void {
    const { table } = this;
    if (table) {
      table.dataSource = this;
      table.init();
    }
    this.addClickEventListenerByName('buy_btn', () => void this.buy());
    // What the calendar shows depends on the cards, the config table and the date, so a change of
    // any of the three draws it again.
    for (const change of [EventName.HOT_SALE_UPDATE, EventName.CONFIG_DATA_UPDATE, DayChangeEvent] as const)
      this.addEventListener(change, () => this.refresh());
    this.loopCall(1, 1, () => this.showTime());
  }

  override onOpen(): void {
    // Must run first, because it fills `days`, which is searched below.
    this.refresh();
    const today = this.days.findIndex(({ timestamp }) => TickManager.isTimeToday(timestamp));
    if (today < 0) return;
    // If yesterday was missed, scrolls to yesterday, so that the player sees it.
    const isMissed = this.days[today - 1]?.claimed === false;
    // With today at index 9, an unclaimed entry 8 makes the table scroll to 8, and otherwise it
    // scrolls to 9. If today is the first entry, index -1 yields undefined, which is not `false`,
    // so the table goes to 0.
    this.table?.scrollToIndex(isMissed ? today - 1 : today);
  }

  tableViewNumberOfCells(): number {
    return this.days.length;
  }

  tableViewHeightForCellAtIndex(): number {
    return ROW_HEIGHT;
  }

  tableViewCellAtIndexInLayer(table: QXTableView, index: number, layer: number): TableViewCell {
    // Prefers a cell that the table can reuse. Such a cell may still hold another day, so it goes
    // through `setupCell` just like a new one.
    const cell = table.dequeueReusableCellAt(index, layer) ?? this.makeCell();
    if (cell instanceof VipRewardItem) this.setupCell(cell, index);
    return cell;
  }

  private get table(): QXTableView | undefined {
    return this.getComponentWithName('ScrollView', QXTableView);
  }

  private makeCell(): VipRewardItem {
    const template = this.getPrefabWithName('vip_reward_item');
    if (!template) throw new Error('The VIP calendar has no prefab "vip_reward_item".');
    return new VipRewardItem(instantiate(template), (day) => this.claim(day));
  }

  private setupCell(cell: VipRewardItem, index: number): void {
    cell.vipRewardInfo = this.days[index];
    cell.hotsaleModel = cards()?.monthCardHotsellModel;
    cell.refreshView();
  }

  private refresh(): void {
    this.days = (this.viewController as VipRewardViewController | undefined)?.vipRewardInfos() ?? [];
    const { price = 0, originalprice = 0 } = cards()?.monthCardHotsellModel ?? {};
    const isValid = cards()?.isVipValid() ?? false;
    this.setNodeActive('sale', !isValid);
    this.setText('head_label', i18nManager.getLabel(isValid ? 'vip_come_daily' : 'vip_buy_one'));
    lowerDialog(this.boundNode, isValid ? SALE_HEIGHT : 0);
    this.setNodeActive('head_hint', canWatchOrSkip(RewardAdSpot.VipRemedyDailyReward));
    this.setText('price', `￥${price}`);
    this.setText('old_price', `￥${originalprice}`);
    // A price of 30 instead of 60 gives round(300 / 60) = 5, so the label gets the price in tenths
    // of the old one.
    this.setText('discount_01', i18nManager.getLabel('vip_discount', [Math.round((10 * price) / originalprice)]));
    for (const name of ['old_price', 'discount'] as const) this.setNodeActive(name, originalprice > price);
    this.table?.reload();
    // Cells keep the VipDay from their last setup, so those in the table are given the entries of
    // the new list here.
    for (const cell of this.table?.cellsAtLayer(0) ?? []) {
      if (cell instanceof VipRewardItem) this.setupCell(cell, cell.repsentedIndex);
    }
    this.showTime();
  }

  private showTime(): void {
    const held = cards();
    // A valid VIP card takes precedence over the trial card. Without an end time, or with one in
    // the past, `left` is not positive and the time is hidden.
    const end = held?.isVipValid() ? (held.vipCardInfo()?.endTime ?? 0) : (held?.getTryCardEndTime() ?? 0);
    const left = end - TickManager.timestamp;
    this.setNodeActive('time_layout', left > 0);
    if (left > 0) this.setText('time_text', TickManager.formatTime(left));
  }

  private async buy(): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    trackEvent('GiftClickBtn', { gift_id: cards()?.monthCardHotsellModel?.id ?? '' });
    await cards()?.buyVip(StoreCard.Month);
    this.isBusy = false;
  }

  /**
   * Claims the reward of a day. A missed day normally needs a video first, but no second video if the claim has to be
   * repeated.
   */
  private claim({ timestamp }: VipDay): void {
    const take = () => void cards()?.requestGetStoreCardReward(EnStoreCardType.STORE_CARD_VIP, timestamp);
    // The claim is sent only if the callback receives a true `watched`, so otherwise the day stays
    // unclaimed.
    if (TickManager.isTimeToday(timestamp) || cards()?.isVipDailyRewardPending(timestamp)) take();
    else watchOrSkip(RewardAdSpot.VipRemedyDailyReward, (watched) => watched && take());
  }
}
