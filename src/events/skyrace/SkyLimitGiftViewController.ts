import { guideManager } from '#common/guides';
import { buy } from '#common/pay/buy';
import { GiftModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import { SDKManager } from '#platform/SDKManager';
import { EnPayPointType } from '#schema/pb';
import type {} from './SkyCompetitionViewController';
import type {} from './SkyController';
import type { SkyLimitGiftView } from './SkyLimitGiftView';
import type {} from './SkyTaskController';
import type {} from './SkyWishViewController';

const SECONDS_PER_DAY = 86_400;

/** Sells a pack with meteor pieces shortly before the end of play, and after it. */
@viewController('SkyLimitGiftViewController')
export class SkyLimitGiftViewController extends BaseViewController<SkyLimitGiftView> {
  readonly pID = '180097';

  get gift(): GiftModel | undefined {
    return GiftModel.getModelById(this.pID);
  }

  /**
   * True if the pack can be bought, play ends soon or has ended, and the player has finished the tutorial of the
   * notebook.
   */
  canShowLimitGift(): boolean {
    const { rules, gift } = this;
    if (!SDKManager.Pay.hasPay || !gift || !rules?.activity || !rules.canVisit(rules.until)) return false;
    const isNearEnd = rules.activity.intervalToClose() <= packNumber('skyPackDays') * SECONDS_PER_DAY;
    const isLeft = gift.limitNum <= 0 || (Entry.getController('GiftPackController')?.leftOf(gift) ?? 1) > 0;
    return isNearEnd && isLeft && (guideManager()?.isGuideCheckerExecuted('SkyTaskGuideChecker') ?? false);
  }

  tryShowGiftView(openType: 'home' | 'note' | 'auto'): void {
    if (!this.canShowLimitGift()) return;
    this.track('addgift_open', { new_open_type: openType });
    this.showView();
  }

  /** Buys the pack. Closes the window if the player has paid. */
  async pay(): Promise<void> {
    const { gift } = this;
    if (!gift || !this.canShowLimitGift()) return;
    const { wishTask } = Entry.getController('SkyTaskController') ?? {};
    this.track('addgift_buy', {
      match_stage: this.rules?.record?.currentStage ?? '',
      wish_asknum: wishTask?.condition[0] ?? 0,
    });
    const isPaid = await buy({
      point: EnPayPointType.POINT_GIFT,
      id: gift.id,
      price: gift.price,
      name: gift.giftname,
    });
    if (isPaid) this.hideView();
  }

  /**
   * Starts a wish and opens its window. If the page of the race is closed, opens this page instead, which then shows
   * the wish.
   */
  async gotoWish(): Promise<void> {
    const notes = Entry.getController('SkyTaskController');
    notes?.trackWish('gift');
    if (!notes?.wishTask || !(await notes.commit(notes.wishTask))) return;
    const race = Entry.getController('SkyCompetitionViewController');
    const wish = Entry.getController('SkyWishViewController');
    this.hideView(() => (race?.isViewVisible ? wish?.showView() : race?.showView()));
  }

  private get rules() {
    return Entry.getController('SkyController');
  }

  private track(name: string, more: Readonly<Record<string, string | number>>): void {
    trackEvent(name, { ...more, activity_name: 'sky', debris_num: this.rules?.meteorPieceCount ?? 0 });
  }
}
