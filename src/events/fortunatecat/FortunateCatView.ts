/*
 * Offers the cat in a window whose content follows the state of the rules. The reward cells are
 * built once, while `onOpen` chooses the button, the duration and the prices each time. Free time
 * is taken directly from the rules, but a purchase only starts here, and the window stays open
 * until `GIFT_PACK_UP` arrives. Both ways end in `updateView`, which hides the window and then
 * goes to the board.
 */
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import { CAT_LEVELS } from './catGifts';
import { CatButton, type FortunateCatController, FortunateCatViewType } from './FortunateCatController';
import type { FortunateCatViewController } from './FortunateCatViewController';
import { ZcmReward } from './ZcmReward';

const BUTTONS = ['free_btn', 'buy_btn', 'delay_btn'] as const;

/** The window of the lucky cat, with its possible rewards. The player can get the cat or extend its time. */
@registerClass('FortunateCatView')
export class FortunateCatView extends BaseView<'remote/-activity/fortunateCat/prefab/fortunate_cat_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('free_btn', () => this.takeFree());
    this.addClickEventListenerByName('buy_btn', () => this.pay(CatButton.Buy));
    this.addClickEventListenerByName('delay_btn', () => this.pay(CatButton.Extend));
    this.addEventListener(EventName.GIFT_PACK_UP, () => this.updateView());
    const [template, place] = [this.getPrefabWithName('zcm_reward'), this.getNodeWithName('reward_root')];
    if (!template || !place) return;
    for (const level of CAT_LEVELS) {
      const cell = new ZcmReward(this);
      cell.bindNode(instantiate(template));
      cell.setData(level);
      place.addChild(cell.boundNode);
    }
  }

  override onOpen(mode = FortunateCatViewType.NORMAL): void {
    const { rules } = this;
    if (!rules) return;
    // An active cat comes first: its time can only be extended, even if today's free time is
    // unused. Otherwise the free offer comes before the paid one.
    const shown = rules.rightIsWorking ? 'delay_btn' : rules.hasOpenFreeRight ? 'buy_btn' : 'free_btn';
    const isForced = mode === FortunateCatViewType.FORCE;
    // The explaining window shows none of the three buttons, because the free time starts without
    // a tap.
    for (const name of BUTTONS) this.setNodeActive(name, name === shown && !isForced);
    this.setNodeActive('welcome', isForced);
    // During the first free time the text keeps the free duration, although the button then offers
    // an extension. The rules count in seconds and the text in minutes, so 600 is shown as 10.
    const isFree = isForced || shown === 'free_btn' || rules.activityData?.isInForceTime;
    this.setText('timetips', (isFree ? rules.oneRightFreeDuration : rules.oneRightPayDuration) / 60);
    for (const name of ['buy_price', 'delay_price'] as const) this.setText(name, `￥${this.shop?.pack?.price ?? ''}`);
  }

  override onClose(): void {
    refreshRedDots(RedDotType.FortunateCat);
  }

  private get rules(): FortunateCatController | undefined {
    return Entry.getController('FortunateCatController');
  }

  private get shop(): FortunateCatViewController | undefined {
    return Entry.getController('FortunateCatViewController');
  }

  private takeFree(): void {
    this.rules?.reportClickBuyBtn(CatButton.Free);
    // The result is not checked, so the window closes even if no free time was started.
    this.rules?.takeFreeRight();
    this.updateView();
  }

  private pay(button: CatButton): void {
    this.rules?.reportClickBuyBtn(button);
    void this.shop?.buy();
  }

  /** Closes the window and opens the board. */
  private updateView(): void {
    this.viewController?.hideView(() => this.rules?.goToBoard());
  }
}
