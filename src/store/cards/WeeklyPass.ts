import { buy } from '#common/pay/buy';
import {
  StoreCardView as Page,
  type WEEKLY_PASS_BUTTON as PassButton,
  WEEKLY_PASS_ENTRENCE as PassEntrance,
  WEEKLY_PASS_TRIGGER_SCENE as Scene,
  type StoreCardOpening,
} from '#common/pay/storeCards';
import { PrefUtils } from '#framework/PrefUtils';
import { trackEvent } from '#framework/trackEvent';
import { EnStoreCardType as Card } from '#schema/pb';
import type { CardRecords } from './CardRecords';
import { cardSale } from './cardSale';

const DAY = 86_400;
/** Its window has opened by itself on this device, or a pass was bought: it never does again. */
const SHOWN = 'WEEKLY_PASS_AUTO_SHOW';
const SEEN_TODAY = 'WEEKLY_PASS_RED';

/** Energy comes back faster and further for a week. */
export class WeeklyPass {
  /** The window tells somebody that his pass is over. */
  isRenewal = false;

  constructor(private readonly cards: CardRecords) {}

  get isValid(): boolean {
    return this.has && this.left >= 0;
  }

  /** On its last day, and when it is over. */
  get isReminderDue(): boolean {
    return this.has && !PrefUtils.getBool(SHOWN) && this.left < DAY;
  }

  get isRedDotDue(): boolean {
    return !PrefUtils.getBool(SEEN_TODAY) && (!this.has || this.daysLeft === 1);
  }

  /** "3" days, then "5:04:03", then nothing. */
  get remaining(): string {
    const { left } = this;
    if (left <= 0) return '';
    if (left >= DAY) return String(this.daysLeft);
    const two = (part: number): string => String(part % 60).padStart(2, '0');
    return `${Math.floor(left / 3600)}:${two(Math.floor(left / 60))}:${two(left)}`;
  }

  /** What the reminder opens; nothing when there is nothing to remind of. */
  remind(): StoreCardOpening | undefined {
    if (!this.has) return undefined;
    PrefUtils.setBool(SHOWN, true);
    if (this.left >= DAY) return undefined;
    if (this.left > 0)
      return { StoreCardView: Page.WeelyPass, triggerScene: Scene.hasOneDay, entrence: PassEntrance.oneDayPopUp };
    this.isRenewal = true;
    return { StoreCardView: Page.WeelyPass, triggerScene: Scene.renewal, entrence: PassEntrance.expiredPopUp };
  }

  /** True when it is the first time today. */
  see(): boolean {
    const isFirst = !PrefUtils.getBool(SEEN_TODAY);
    if (isFirst) PrefUtils.setBool(SEEN_TODAY, true);
    return isFirst;
  }

  async buy(button: PassButton, scene: Scene): Promise<boolean> {
    const sale = cardSale('170020', '周享特典', 'weekly_card');
    if (!sale || !(await buy(sale))) return false;
    PrefUtils.setBool(SHOWN, true);
    trackEvent('weeklybonus_buy_success', { btn_type: button, click_scene: scene });
    return true;
  }

  private get has(): boolean {
    return this.cards.get(Card.STORE_CARD_WEEK) !== undefined;
  }

  /** Seconds. */
  private get left(): number {
    return this.cards.leftOf(Card.STORE_CARD_WEEK);
  }

  private get daysLeft(): number {
    return Math.floor(this.left / DAY);
  }
}
