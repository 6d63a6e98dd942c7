import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { liftCounters } from '#common/liftCounters';
import { StoreCardView, WEEKLY_PASS_ENTRENCE, WEEKLY_PASS_TRIGGER_SCENE } from '#common/pay/storeCards';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { weeklyPassValid } from '#data/saveMoments';
import { Widget } from '#engine/components/Widget';
import { engine } from '#engine/Engine';
import type { Point, Rect } from '#engine/math';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { i18nManager } from '#framework/i18nManager';
import { paintButton } from '#framework/paintButton';
import { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { trackEvent } from '#framework/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { fitDialog } from '#framework/widgets/fitDialog';
import { ZNLoopList } from '#framework/widgets/ZNLoopList';
import { AdButton } from '#platform/ad/AdButton';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { SDKManager } from '#platform/SDKManager';
import { SetSwitch } from '#shell/settings/SetSwitch';
import { EnergyOffers, energyOffers } from './EnergyOffers';
import type { PlusPowerOptions, PlusPowerViewController } from './PlusPowerViewController';

/** Seconds in which a second tap is taken for the same one. */
const COOL = 0.2;
/** The height of the part for double energy. */
const DOUBLE = 140;
/** Where energy flies off, from the middle of the window. */
const FROM_DIAMONDS = { x: -114, y: -20 };
const FROM_VIDEO = { x: 114, y: -20 };

/** Energy for diamonds and for videos, the switch for double energy, and offers that pass by below. */
@registerClass('PlusPowerView')
export class PlusPowerView extends BaseView<'remote/-views/power/plus_power_view'> {
  private options: PlusPowerOptions = {};
  /** With diamonds or a video. */
  private isBuyPower = false;
  private haveGotPower = false;
  private cooling = false;
  private offers: EnergyOffers | undefined;
  private signal: { unsubscribe(): void } | undefined;
  /** How high the window stands to leave room for the offers. */
  private raised: Widget['verticalCenter'];

  viewPrefabDirectory(): string {
    return 'remote/-views/power';
  }

  override onInit(): void {
    this.raised = this.boundNode.getComponent(Widget)?.verticalCenter;
    this.addClickEventListenerByName('diamond_btn', this.buy);
    this.addClickEventListenerByName('close_btn', () => this.offerReminder());
    this.addClickEventListenerByName('week_label01', () => this.showPass());
    this.bindVideo();
    this.bindDoubleBet();
    this.bindOffers();
    this.loopCall(1, 1, () => {
      if (!this.isActive() || this.isClosing) return;
      this.refresh();
      this.offers?.tick();
    });
    const guides = Entry.getManager('GuideManager');
    guides?.registerGuideDataSource('BuyEnergyLocation', this);
    guides?.registerGuideDelegate('FreeBuyEnergyAction', this);
  }

  override onOpen(options: PlusPowerOptions = {}): void {
    this.options = options;
    this.isBuyPower = false;
    this.haveGotPower = false;
    this.showOffers();
    this.showDoubleBet(BoardFuncHelper.isDoubleBetFuncOpen(ResourceType.Power));
    this.showPassBubbles();
    this.refresh();
    refreshRedDots(RedDotType.FreePower);
    liftCounters(true);
  }

  override onClose(): void {
    liftCounters(false);
    const { closeCallback, hasBuyPowerCall } = this.options;
    this.options = {};
    closeCallback?.(this.haveGotPower);
    hasBuyPowerCall?.(this.isBuyPower);
  }

  override onDestroy(): void {
    this.signal?.unsubscribe();
    this.offers?.destroy();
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
    this.delayCall(COOL, () => {
      this.cooling = false;
    });
    const { isFirstFree } = this.seller;
    if (!this.seller.buy(this.pointOf(FROM_DIAMONDS))) {
      Entry.getController('GiftPackViewController')?.showSYLB();
      TipsManager.instance?.show('tishi_nodiamond');
      return;
    }
    this.haveGotPower = true;
    this.isBuyPower = !isFirstFree;
    this.refresh();
    this.seller.hideView();
  }

  private bindVideo(): void {
    const button = this.getComponentWithName('video_btn', AdButton);
    if (!button) return;
    button.noAdCall = () => TipsManager.instance?.show('tishi_GGfull');
    button.success = () => this.takeForVideo(true);
    button.useVideoTicket = () => {
      const answer = (used: boolean) => (used ? this.takeForVideo(false) : button.showVideo());
      Entry.getController('VideoResViewController')?.showVideoView(answer, RewardAdSpot.VideoGetPower);
    };
  }

  /** The window may have closed while the video ran; what was watched counts all the same. */
  private takeForVideo(isWatched: boolean): void {
    if (!this.seller.takeForVideo(this.pointOf(FROM_VIDEO))) return;
    this.haveGotPower = true;
    this.isBuyPower ||= isWatched;
    if (!this.isValid()) return;
    this.refresh();
    this.seller.hideView();
  }

  private pointOf(place: Point): Point | undefined {
    return this.isActive() ? this.boundNode.toWorld(place) : undefined;
  }

  private refresh(): void {
    const { seller } = this;
    seller.checkReset();
    this.setText('diamond_value', `×${seller.amount}`);
    this.setText('price_label', String(seller.price));
    this.setText('note', seller.isFirstFree ? '第一次免费' : '不限次数');
    this.setNodeActive('price', !seller.isFirstFree);
    this.setNodeActive('free', seller.isFirstFree);
    const diamonds = PlayerManager.instance?.userResData.getResourceByType(ResourceType.Diamond) ?? 0;
    paintButton(this.getNodeWithName('price'), diamonds < seller.price ? 'grey' : 'blue');
    this.showVideo();
  }

  private showVideo(): void {
    const { seller } = this;
    const store = Entry.getController('StoreViewController');
    const row = seller.videoShopModel;
    const left = seller.getVideoGetNumber();
    const wait = seller.videoWait;
    const isReady = seller.isCanGetByVideo();
    const back = row && store?.getResetTimeToString(store.getRefreshTimeByModel(row, false));
    this.setText('video_value', `×${seller.videoAmount}`);
    this.setText('count_label', left > 0 ? i18nManager.getLabel('TC_TILI_SY', [left]) : (back ?? ''));
    this.setNodeActive('icon_ad', isReady);
    if (isReady) this.setText('watch', '观看');
    else this.setText('watch', left > 0 ? (store?.getTimeBySecond(wait) ?? '') : i18nManager.getLabel('UI_shouqing'));
    const button = this.getComponentWithName('video_btn', AdButton);
    if (!button) return;
    if (isReady && !button.interactable) refreshRedDots(RedDotType.FreePower);
    button.interactable = isReady;
    button.hasAd = seller.hasVideo;
    button.hasVideoTicket = seller.hasTicket;
    paintButton(button.node, isReady && (button.hasAd || button.hasVideoTicket) ? 'green' : 'grey');
  }

  /** Level and purchases decide whether the weekly pass is offered here. */
  private get offersPass(): boolean {
    const level = PlayerManager.instance?.userData.playerData.level ?? 1;
    return SDKManager.Pay.hasPay && level > packNumber('30024', 0);
  }

  private showPassBubbles(): void {
    const hasPass = weeklyPassValid.ask();
    const invitation = this.getNodeWithName('week_label01');
    this.setNodeActive('week_label02', this.offersPass && hasPass);
    if (!invitation) return;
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
      this.addEventListener(event, () => this.isActive() && this.seller.hideView());
    }
  }

  private showOffers(): void {
    const offers = SDKManager.Pay.hasPay ? energyOffers(this.offersPass) : [];
    this.offers?.open(offers);
    const place = this.boundNode.getComponent(Widget);
    if (place) place.verticalCenter = offers.length ? this.raised : 0;
  }

  /** Whoever runs dry and takes nothing may be told when there is energy again. */
  private offerReminder(): void {
    if (this.haveGotPower || !this.options.closeCallback) return;
    // Nobody is asked over a window, and the runtime only asks within the tap.
    this.seller.hideView();
    Entry.getController('SubscribeViewController')?.tryShowView(['powerRemind']);
  }

  private bindDoubleBet(): void {
    this.addClickEventListenerByName('double_switch', () => {
      BoardFuncHelper.toggleDoubleBet();
      const on = BoardFuncHelper.isDoubleBetEnable(ResourceType.Power);
      trackEvent('double_bet_toggle', { double_bet_switch: on, scene: 2 });
    });
    for (const name of ['tili_double', 'question'] as const) {
      this.addClickEventListenerByName(name, () => Entry.getController('DoubleBetViewController')?.showView());
    }
    this.signal = BoardFuncHelper.doubleBetSignalFrom(ResourceType.Power).subscribe((on) =>
      this.getComponentWithName('double_switch', SetSwitch)?.setState(on),
    );
  }

  /** Without the switch the panel ends below the cards. */
  private showDoubleBet(shown: boolean): void {
    this.setNodeActive('double_bet', shown);
    fitDialog(this.boundNode, shown ? 0 : DOUBLE, ['tili_bg01']);
  }
}
