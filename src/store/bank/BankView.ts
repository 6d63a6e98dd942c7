/*
 * Draws the window from a copy of the save and lets the player buy the piggy bank or break a
 * bought one. `refresh` takes the copy, and the amounts, the progress and the reward state are
 * read from it, so it has to run before they are used. `onOpen` sets the starting pose, and the
 * bar plays once the opening animation is complete. Later the copy is replaced only by a delivered
 * purchase or by a progress event without data.
 */
import { clone } from '@bufbuild/protobuf';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { i18nManager } from '#framework/texts/i18nManager';
import { TickManager } from '#framework/time/TickManager';
import { BaseView } from '#framework/views/BaseView';
import { lowerDialog } from '#framework/widgets/lowerDialog';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { type BankData, BankDataSchema } from '#schema/pb';
import { BankBar } from './BankBar';
import type { BankController } from './BankController';
import { BankPig } from './BankPig';
import type { BankOpening, BankViewController } from './BankViewController';
import { canBuy, progressOf } from './savings';

/** Height of the lower window part, which is hidden if the pig was bought. */
const SALE_HEIGHT = 316;

/**
 * The window of the piggy bank with its diamonds and the price. A bought pig breaks after three taps.
 * The window does not change if an order adds diamonds while it is open.
 */
@registerClass('BankView')
export class BankView extends BaseView<'remote/-bank/bankview/prefab/bank_view'> {
  /**
   * The save as of the last `refresh`. It is undefined while the window is closed or no save
   * exists; then the amounts count as 0, and taps on the pig or the buy button do nothing.
   */
  private snapshot: BankData | undefined;
  private bar: BankBar | undefined;
  private pig: BankPig | undefined;
  /**
   * True while a payment is running, so that a second tap does not start another one.
   */
  private isBuying = false;

  override onInit(): void {
    this.page?.resetShowSnapshot();
    this.bar = new BankBar(this);
    this.pig = new BankPig(this.getComponentWithName('pig', Skeleton), this.getComponentWithName('light', Skeleton));
    this.addClickEventListenerByName('back_btn', () => this.page?.hideView());
    this.addClickEventListenerByName('pig_btn', () => void this.knock());
    this.addClickEventListenerByName('buy_btn', () => void this.buy());
    this.addClickEventListenerByName('collect_btn', () => this.page?.hideView(() => this.page?.jumpToBoard()));
    this.addEventListener(EventName.BANK_PROGRESS_UPDATE, (info) => {
      // Events with data come from orders and are ignored here. A closed window needs no update,
      // because `onOpen` refreshes it.
      if (!info && this.isActive()) this.showNewState();
    });
    this.loopCall(1, 1, () => this.isActive() && this.showTime());
  }

  override onOpen(opening?: BankOpening): void {
    this.setNodeActive('finger', false);
    this.refresh();
    void this.showPig(opening?.afterReward ?? false);
    // Hides the bar during the opening animation, after which `play` shows it. A bought pig has no
    // bar.
    if (!this.canReward) this.bar?.prepare(this.progress);
    // Read before the flag is set below, so that the first opening is reported as such.
    const isFirst = !this.page?.hadAutoShow();
    trackEvent('open_bank', { open_type: opening?.triggerType ?? 0, open_first: isFirst, ...this.report });
    if (isFirst) this.page?.setAutoShow();
  }

  override onOpenAnimationComplete(): void {
    if (!this.canReward) void this.bar?.play(this.progress);
  }

  override onClose(): void {
    this.snapshot = undefined;
    this.bar?.stop();
    this.pig?.stopInvitation();
  }

  /** Shows the bought pig. Called when the purchase is delivered while the window is open. */
  onBankBuy(): void {
    this.refresh();
    // A bought pig looks full. The progress of the copy does not fit here, because the purchase
    // has already moved the save to the next level.
    this.pig?.showIdle(1);
    this.askForTap();
  }

  private get page(): BankViewController | undefined {
    return Entry.getController('BankViewController');
  }

  private get rules(): BankController | undefined {
    return Entry.getController('BankController');
  }

  private get canReward(): boolean {
    return Boolean(this.snapshot?.rewards.length);
  }

  private get progress(): number {
    return this.snapshot ? progressOf(this.snapshot) : 0;
  }

  private get report() {
    return { bank_num: this.snapshot?.value ?? 0, grade_id: this.snapshot?.configData?.id ?? '' };
  }

  private refresh(): void {
    const bank = this.rules?.userBankData;
    // Orders change the save object in place, so without a clone their new value would leak into
    // the open window.
    this.snapshot = bank && clone(BankDataSchema, bank);
    this.showState();
    this.showTime();
  }

  /**
   * Shows the current state after a change that was not caused by an order, such as a new week. Does nothing if the
   * player still has to break a bought pig.
   */
  private showNewState(): void {
    // Redrawing would reset the count of taps on a pig that is already cracked.
    if (this.canReward) return;
    this.refresh();
    this.pig?.showIdle(this.progress);
    this.bar?.prepare(this.progress);
    void this.bar?.play(this.progress);
  }

  private showState(): void {
    const { canReward, snapshot } = this;
    const { value = 0, configData } = snapshot ?? {};
    const { buyScore = 0, limitScore = 0, price = 0 } = configData ?? {};
    // Exactly one of `canReward`, `isForSale` and `isSaving` is true. A pig that still has to be
    // broken comes first, even if the next one could already be bought.
    const isForSale = !canReward && snapshot !== undefined && canBuy(snapshot);
    const isSaving = !canReward && !isForSale;
    this.setNodeActive('tap_prompt', canReward);
    for (const name of ['close_btn', 'back_btn', 'clock', 'progress', 'worth'] as const) {
      this.setNodeActive(name, !canReward);
    }
    for (const name of ['buy_btn', 'take_label'] as const) this.setNodeActive(name, isForSale);
    for (const name of ['collect_btn', 'save_label', 'open_label'] as const) this.setNodeActive(name, isSaving);
    const prompt = this.getComponentWithName('prompt_img', Sprite);
    prompt?.setFrameByName(isSaving ? 'progress_prompt_1' : 'reward_prompt');
    this.setText('value_label', value);
    this.setText('buy_mark_value', buyScore);
    this.setText('full_mark_value', limitScore);
    this.setText(
      'diamond_label',
      isForSale ? i18nManager.getLabel('bank_holds', [value]) : i18nManager.getLabel('bank_opens_at', [buyScore]),
    );
    this.setText('open_label', i18nManager.getLabel('bank_price', [price]));
    if (isForSale) this.setText('price', `￥${price}`);
    lowerDialog(this.boundNode, canReward ? SALE_HEIGHT : 0);
  }

  private showTime(): void {
    this.setText('time_label', TickManager.formatActivityButtonTime(this.rules?.getCountdownTime() ?? 0));
  }

  private async showPig(isNew: boolean): Promise<void> {
    const { canReward, pig, progress } = this;
    // A pig that is neither bought, nor new after a reward, nor full is simply there, without an
    // entrance.
    if (!canReward && !isNew && progress < 1) {
      pig?.showIdle(progress);
      return;
    }
    // A bought pig enters as a full one. After a reward, a progress of 0.3 gives the entrance of a
    // new pig, but a progress of 1 gives that of a full one.
    const hasArrived = await pig?.appear(canReward ? 1 : progress, isNew && !canReward && progress < 1);
    // The window may have closed during the entrance, and the repeating sound must not start then.
    if (hasArrived && canReward && this.isActive()) this.askForTap();
  }

  /** Asks the player to tap the pig, with a hand and a sound. */
  private askForTap(): void {
    this.setNodeActive('finger', true);
    this.pig?.playInvitation();
  }

  private async knock(): Promise<void> {
    // The latest purchase comes first, because the controller puts new rewards at the front. The
    // reward is read before the wait below, since closing the window clears the copy.
    const reward = this.snapshot?.rewards[0];
    if (!reward) return;
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    this.setNodeActive('finger', false);
    // `hit` returns true only for the third tap, once its animation has run to the end. If it is
    // interrupted, for example by `showIdle`, the reward stays in the save and can be claimed with
    // new taps.
    if (await this.pig?.hit()) this.page?.takeBankReward(reward);
  }

  private async buy(): Promise<void> {
    const { page, snapshot } = this;
    if (!page || !snapshot || this.isBuying) return;
    this.isBuying = true;
    trackEvent('click_bankbuy', this.report);
    try {
      await page.pay(snapshot);
    } finally {
      // Also runs if the payment throws, as otherwise the buy button would stay without effect.
      // The error still reaches the caller.
      this.isBuying = false;
    }
  }
}
