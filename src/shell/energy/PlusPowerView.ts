/*
 * Draws the window that sells energy and reports the result to whoever opened it. Prices, amounts
 * and the purchase itself belong to the controller, which the view reads anew in `refresh`.
 * Opening stores the callbacks and clears the result, a purchase fills in the result and closes
 * the window, and closing hands it over. The switch for double energy takes its state from
 * `BoardFuncHelper`, so a change made elsewhere shows here as well.
 */
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { liftCounters } from '#common/liftCounters';
import { PlayerManager } from '#data/PlayerManager';
import type { Rect } from '#engine/math';
import { Entry } from '#framework/Entry';
import { paintButton } from '#framework/paintButton';
import { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { trackEvent } from '#framework/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { fitDialog } from '#framework/widgets/fitDialog';
import { SetSwitch } from '#shell/settings/SetSwitch';
import type { PlusPowerOptions, PlusPowerViewController } from './PlusPowerViewController';

/** Seconds in which a second tap is taken for the same one. */
const COOL = 0.2;
/** The height of the part for double energy. */
const DOUBLE = 140;

/** Energy for diamonds, and the switch for double energy. */
@registerClass('PlusPowerView')
export class PlusPowerView extends BaseView {
  private options: PlusPowerOptions = {};
  /**
   * True after any purchase, the free one included, whereas `paid` stays false for the free one.
   */
  private bought = false;
  private paid = false;
  private cooling = false;
  private signal: { unsubscribe(): void } | undefined;

  viewPrefabDirectory(): string {
    return 'remote/-views/power';
  }

  override onInit(): void {
    this.addClickEventListenerByName('diamond_btn', this.buy);
    this.addClickEventListenerByName('double_switch', () => {
      BoardFuncHelper.toggleDoubleBet();
      // Read after the toggle, so the event reports the new state.
      const on = BoardFuncHelper.isDoubleBetEnable(ResourceType.Power);
      trackEvent('double_bet_toggle', { double_bet_switch: on, scene: 2 });
      this.showDouble();
    });
    this.addClickEventListenerByName('question', () => Entry.getController('DoubleBetViewController')?.showView());
    // Subscribed once for the life of the view, not per opening, and therefore ended in
    // `onDestroy` and not in `onClose`.
    this.signal = BoardFuncHelper.doubleBetSignalFrom(ResourceType.Power).subscribe(() => this.showDouble());
    const guides = Entry.getManager('GuideManager');
    guides?.registerGuideDataSource('BuyEnergyLocation', this);
    guides?.registerGuideDelegate('FreeBuyEnergyAction', this);
  }

  override onOpen(options: PlusPowerOptions = {}): void {
    this.options = options;
    // Without this reset, a window opened again and closed without buying would still report the
    // earlier purchase.
    this.bought = false;
    this.paid = false;
    this.showDoubleBet(BoardFuncHelper.isDoubleBetFuncOpen(ResourceType.Power));
    this.setNodeActive('question', Entry.getController('DoubleBetViewController') !== undefined);
    this.showDouble();
    this.refresh();
    liftCounters(true);
  }

  override onClose(): void {
    liftCounters(false);
    // The callbacks are taken out before `options` is emptied, so each opening is answered at most
    // once. After a free purchase they receive true and false respectively.
    const { closeCallback, hasBuyPowerCall } = this.options;
    this.options = {};
    closeCallback?.(this.bought);
    hasBuyPowerCall?.(this.paid);
  }

  override onDestroy(): void {
    this.signal?.unsubscribe();
  }

  /** What the guide points at. */
  shape(): Rect | undefined {
    return this.getNodeWithName('diamond_btn')?.worldBounds;
  }

  /** The guide's own tap: only ever the free one. */
  async execute(): Promise<void> {
    if (this.seller.isFirstFree) this.buy();
  }

  private get seller(): PlusPowerViewController {
    return this.viewController as PlusPowerViewController;
  }

  private buy(): void {
    if (this.cooling) return;
    this.cooling = true;
    // The lock ends by time alone, so a refused purchase can be tried again after 0.2 seconds.
    this.delayCall(COOL, () => {
      this.cooling = false;
    });
    // Must be read before the purchase, which raises the count that `isFirstFree` depends on. Read
    // afterwards, a free purchase would be reported as paid.
    const { isFirstFree } = this.seller;
    // On a refusal the window stays open and `bought` is unchanged. The position of the bolt is
    // passed on as the starting point of the new energy.
    if (!this.seller.buy(this.getNodeWithName('bolt')?.worldPosition)) {
      Entry.getController('GiftPackViewController')?.showSYLB();
      TipsManager.instance?.show('tishi_nodiamond');
      return;
    }
    this.bought = true;
    // Both results have to be set before `hideView`, because `onClose` passes them on.
    this.paid = !isFirstFree;
    this.refresh();
    this.seller.hideView();
  }

  private refresh(): void {
    const { seller } = this;
    // Comes first because a new day changes the number of purchases, and with it the price shown
    // below.
    seller.checkReset();
    this.setText('diamond_value', `×${seller.amount}`);
    this.setText('price_label', String(seller.price));
    this.setText('note', seller.isFirstFree ? '第一次免费' : '不限次数');
    this.setNodeActive('price', !seller.isFirstFree);
    this.setNodeActive('free', seller.isFirstFree);
    const diamonds = PlayerManager.instance?.userResData.getResourceByType(ResourceType.Diamond) ?? 0;
    // At a price of 10, a player with 9 diamonds sees grey and one with exactly 10 sees blue.
    paintButton(this.getNodeWithName('price'), diamonds < seller.price ? 'grey' : 'blue');
  }

  /** Without the switch the panel ends below the card. */
  private showDoubleBet(shown: boolean): void {
    this.setNodeActive('double_bet', shown);
    fitDialog(this.boundNode, shown ? 0 : DOUBLE);
  }

  private showDouble(): void {
    const on = BoardFuncHelper.isDoubleBetEnable(ResourceType.Power);
    this.getComponentWithName('double_switch', SetSwitch)?.setState(on);
  }
}
