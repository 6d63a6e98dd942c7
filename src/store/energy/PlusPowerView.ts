/*
 * Shows the energy window, with paid offers below it and a pulsing invitation to the weekly pass.
 * Each opening decides anew what appears, from payment support, the player's level and the pass,
 * before the base class opens the window. The offer list exists only if the prefab has both the
 * list and its cell template, so every use of it is optional. Buying and hiding go through the
 * view controller, and the guide manager reaches the window through `shape` and `execute`.
 */
import { StoreCardView, WEEKLY_PASS_ENTRENCE, WEEKLY_PASS_TRIGGER_SCENE } from '#common/pay/storeCards';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { isWeeklyPassValid } from '#data/saveMoments';
import { Widget } from '#engine/components/Widget';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { ZNLoopList } from '#framework/widgets/ZNLoopList';
import { SDKManager } from '#platform/SDKManager';
import { EnergyOffers, energyOffers } from './EnergyOffers';
import type { PlusPowerOptions } from './EnergyShop';
import { EnergyView } from './EnergyView';
import type { PlusPowerViewController } from './PlusPowerViewController';

/** The energy window of the main board. Offers can appear below it. */
@registerClass('PlusPowerView')
export class PlusPowerView extends EnergyView {
  /**
   * Stays undefined if `bindOffers` finds no list or no cell template in the prefab.
   */
  private offers: EnergyOffers | undefined;
  /** Vertical position of the window if there are offers below it. */
  private offsetWithOffers: Widget['verticalCenter'];

  override viewPrefabDirectory(): string {
    return 'remote/-views/power';
  }

  override onInit(): void {
    // Must be read before the first opening, because `showOffers` overwrites the widget's value
    // with 0 when there are no offers.
    this.offsetWithOffers = this.boundNode.getComponent(Widget)?.verticalCenter;
    super.onInit();
    this.addClickEventListenerByName('week_label01', () => this.showPass());
    this.bindOffers();
    const guides = Entry.getManager('GuideManager');
    guides?.registerGuideDataSource('BuyEnergyLocation', this);
    guides?.registerGuideDelegate('FreeBuyEnergyAction', this);
  }

  override onOpen(options?: PlusPowerOptions): void {
    this.showOffers();
    this.showPassBubbles();
    super.onOpen(options);
  }

  override onDestroy(): void {
    super.onDestroy();
    this.offers?.destroy();
  }

  /** The button that the tutorial highlights. */
  shape(): Node | undefined {
    return this.getNodeWithName('diamond_btn');
  }

  /** Called when the player taps the button in the tutorial. Buys only if the energy is free. */
  async execute(): Promise<void> {
    // Without this check, a tap in the tutorial could spend diamonds once the free purchase is
    // used up.
    if (this.shop.isFirstFree) this.buy();
  }

  protected get shop(): PlusPowerViewController {
    return this.viewController as PlusPowerViewController;
  }

  protected get doubleBet(): BaseViewController | undefined {
    return Entry.getController('DoubleBetViewController');
  }

  protected override everySecond(): void {
    super.everySecond();
    this.offers?.tick();
  }

  /** True if the weekly pass is offered in this window. */
  private get offersPass(): boolean {
    const level = PlayerManager.instance?.userData.playerData.level ?? 1;
    // The level must be above the limit, not equal to it. A missing player counts as level 1.
    return SDKManager.Pay.hasPay && level > packNumber('afterFirstSteps');
  }

  private showPassBubbles(): void {
    const hasPass = isWeeklyPassValid.ask();
    const invitation = this.getNodeWithName('week_label01');
    // At most one of the two labels is visible: this one with a valid pass, the invitation
    // without. Both are hidden if the pass is not offered.
    this.setNodeActive('week_label02', this.offersPass && hasPass);
    if (!invitation) return;
    // The pulse repeats forever and the node is reused at the next opening, so the old tween must
    // end before a new one starts. It may have stopped at a scale between 0.75 and 1, hence the
    // reset.
    engine.tweens.stopAllByTarget(invitation);
    invitation.scale = 1;
    invitation.active = this.offersPass && !hasPass;
    if (!invitation.active) return;
    const soft = { easing: 'sineOut' } as const;
    tween(invitation).to(1, { scale: 0.75 }, soft).to(1, { scale: 1 }, soft).repeatForever().start();
  }

  private showPass(): void {
    trackEvent('ad_fiveplus_click');
    Entry.getController('StoreHotSaleQuickViewController')?.showView({
      StoreCardView: StoreCardView.WeelyPass,
      triggerScene: WEEKLY_PASS_TRIGGER_SCENE.plusEnergy,
      entrence: WEEKLY_PASS_ENTRENCE.plusEnergyBubble,
    });
  }

  private bindOffers(): void {
    const list = this.getComponentWithName('tili_bg01', ZNLoopList);
    const template = this.getPrefabWithName('gift_item_box');
    if (!list || !template) return;
    this.offers = new EnergyOffers(list, template, () => {
      this.haveGotPower = true;
    });
    for (const event of [EventName.HOT_SALE_UPDATE, EventName.GIFT_PACK_UP]) {
      // The listeners stay bound while the window is closed, so an event is ignored unless the
      // view is active.
      this.addEventListener(event, () => this.isActive() && this.shop.hideView());
    }
  }

  private showOffers(): void {
    // Without payment support the list is still opened, with no offers, and the window moves to
    // the centre below.
    const offers = SDKManager.Pay.hasPay ? energyOffers(this.offersPass) : [];
    this.offers?.open(offers);
    const place = this.boundNode.getComponent(Widget);
    if (place) place.verticalCenter = offers.length ? this.offsetWithOffers : 0;
  }
}
