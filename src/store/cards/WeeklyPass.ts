import { buy } from '#common/pay/buy';
import {
  StoreCardView as Page,
  type WEEKLY_PASS_BUTTON as PassButton,
  WEEKLY_PASS_ENTRENCE as PassEntrance,
  WEEKLY_PASS_TRIGGER_SCENE as Scene,
  type StoreCardOpening,
} from '#common/pay/storeCards';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { EnStoreCardType as Card } from '#schema/pb';
import type { CardRecords } from './CardRecords';
import { createCardPurchase } from './createCardPurchase';

const DAY = 86_400;
/**
 * Preference key. If true, the reminder is no longer shown on this device, because it was already shown or the player
 * has bought a pass.
 */
const REMINDED_KEY = 'WEEKLY_PASS_AUTO_SHOW';
const SEEN_TODAY_KEY = 'WEEKLY_PASS_RED';

/** The weekly pass. For one week, energy refills faster and up to a higher limit. */
export class WeeklyPass {
  /** True if the window opens because the pass has expired. */
  isRenewal = false;

  constructor(private readonly cards: CardRecords) {}

  get isValid(): boolean {
    return this.isOwned && this.left >= 0;
  }

  /** True on the last day of the pass and after it has expired, unless `REMINDED_KEY` is set. */
  get isReminderDue(): boolean {
    return this.isOwned && !PrefUtils.getBool(REMINDED_KEY) && this.left < DAY;
  }

  get isRedDotDue(): boolean {
    return !PrefUtils.getBool(SEEN_TODAY_KEY) && (!this.isOwned || this.daysLeft === 1);
  }

  /**
   * Text for the remaining time: the number of days such as "3", a time such as "5:04:03" on the last day, or "" after
   * the end.
   */
  get remaining(): string {
    const { left } = this;
    if (left <= 0) return '';
    if (left >= DAY) return String(this.daysLeft);
    const two = (part: number): string => String(part % 60).padStart(2, '0');
    return `${Math.floor(left / 3600)}:${two(Math.floor(left / 60))}:${two(left)}`;
  }

  /** Records the reminder, and returns what the window must show. undefined if no reminder is needed. */
  remind(): StoreCardOpening | undefined {
    if (!this.isOwned) return undefined;
    PrefUtils.setBool(REMINDED_KEY, true);
    if (this.left >= DAY) return undefined;
    if (this.left > 0)
      return { StoreCardView: Page.WeelyPass, triggerScene: Scene.hasOneDay, entrence: PassEntrance.oneDayPopUp };
    this.isRenewal = true;
    return { StoreCardView: Page.WeelyPass, triggerScene: Scene.renewal, entrence: PassEntrance.expiredPopUp };
  }

  /** Records that the player has seen the pass today. Returns true for the first time on a day. */
  recordSeen(): boolean {
    const isFirst = !PrefUtils.getBool(SEEN_TODAY_KEY);
    if (isFirst) PrefUtils.setBool(SEEN_TODAY_KEY, true);
    return isFirst;
  }

  async buy(button: PassButton, scene: Scene): Promise<boolean> {
    const purchase = createCardPurchase('170020', '周享特典', 'weekly_card');
    if (!purchase || !(await buy(purchase))) return false;
    PrefUtils.setBool(REMINDED_KEY, true);
    trackEvent('weeklybonus_buy_success', { btn_type: button, click_scene: scene });
    return true;
  }

  private get isOwned(): boolean {
    return this.cards.get(Card.STORE_CARD_WEEK) !== undefined;
  }

  /** Seconds until the pass expires. */
  private get left(): number {
    return this.cards.secondsLeftOf(Card.STORE_CARD_WEEK);
  }

  private get daysLeft(): number {
    return Math.floor(this.left / DAY);
  }
}
