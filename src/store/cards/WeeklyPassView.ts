import { WEEKLY_PASS_TRIGGER_SCENE } from '#common/pay/storeCards';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { payments } from '#platform/pay/payments';
import { CardPage } from './CardPage';
import { sellWeeklyPass } from './sellWeeklyPass';

const PASS_ROW_ID = '170020';
/** Matches a number of days, such as "3". */
const DAYS_PATTERN = /^\d{1,4}$/;

/** Sells the weekly pass and shows its remaining time. */
export class WeeklyPassView extends CardPage<'remote/-views/store/cards/weekly_pass_view'> {
  private scene = WEEKLY_PASS_TRIGGER_SCENE.none;

  hotsellId(): string {
    return PASS_ROW_ID;
  }

  override onInit(): void {
    super.onInit();
    this.addClickEventListenerByName('buy_btn', () => void this.weelyPassBuy());
    this.loopCall(0, 1, () => {
      if (!this.isActive()) return;
      this.refreshview();
      this.refreshRedDot();
    });
  }

  /** Removes the red dots of the weekly pass, because the player has seen it today. */
  refreshRedDot(): void {
    if (this.cards.recordWeeklyPassSeen()) refreshRedDots(RedDotType.WeeklyPass);
  }

  setViewTriggerScene(scene: WEEKLY_PASS_TRIGGER_SCENE): void {
    this.scene = scene;
  }

  /** Called when the window closes. The next opening shows the usual offer again, even if the pass has expired. */
  onViewDestroy(): void {
    this.cards.weeklyViewIsRenew = false;
  }

  async weelyPassBuy(): Promise<void> {
    if (!payments.isBuying(this.hotsellId())) await sellWeeklyPass(this.scene);
  }

  refreshview(): void {
    const { cards } = this;
    const isRunning = cards.isWeeklyPassValid();
    const isOver = !isRunning && cards.weeklyViewIsRenew;
    this.setNodeActive('title', !isOver);
    this.setNodeActive('overdue_content', isOver);
    this.setNodeActive('renew_tag', isOver || isRunning);
    this.setNodeActive('has_buy_tittle', isRunning);
    this.setNodeActive('not_buy_tittle', !isOver && !isRunning);
    const left = cards.getRemainingTime();
    this.setText('time_number', DAYS_PATTERN.test(left) ? `${left}d` : left);
  }

  protected refresh(): void {
    this.refreshview();
  }
}
