import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { setCountersAboveDim } from '#common/setCountersAboveDim';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { lowerDialog } from '#framework/widgets/lowerDialog';
import { paintButton } from '#framework/widgets/paintButton';
import { AdButton } from '#platform/ad/AdButton';
import { SetSwitch } from '#shell/settings/SetSwitch';
import type { EnergyShop, PlusPowerOptions } from './EnergyShop';

/** Seconds during which a second tap is ignored. */
const TAP_PAUSE_SECONDS = 0.2;
/** Height of the window part with the switch for double energy. */
const DOUBLE_ENERGY_HEIGHT = 140;
/** Start of the energy animation, relative to the centre of the window. */
const DIAMOND_BUTTON = { x: -114, y: -20 };
const VIDEO_BUTTON = { x: 114, y: -20 };

/**
 * The window that sells one kind of energy for diamonds and for videos. It can also show the switch for double energy.
 */
export abstract class EnergyView extends BaseView<'remote/-views/power/plus_power_view'> {
  private options: PlusPowerOptions = {};
  /**
   * True if the player bought energy with diamonds or got it for a video. The free first purchase and video tickets do
   * not count.
   */
  private isBuyPower = false;
  protected haveGotPower = false;
  private isPaused = false;
  private subscription: { unsubscribe(): void } | undefined;

  protected abstract get shop(): EnergyShop;
  /** The window that explains double energy. */
  protected abstract get doubleBet(): BaseViewController | undefined;

  override onInit(): void {
    this.addClickEventListenerByName('diamond_btn', this.buy);
    this.addClickEventListenerByName('close_btn', () => this.offerReminder());
    this.bindVideo();
    this.bindDoubleBet();
    this.loopCall(1, 1, () => this.isActive() && !this.isClosing && this.everySecond());
  }

  override onOpen(options: PlusPowerOptions = {}): void {
    this.options = options;
    this.isBuyPower = false;
    this.haveGotPower = false;
    this.showDoubleBet(BoardFuncHelper.isDoubleBetFuncOpen(this.shop.goods.type));
    this.refresh();
    refreshRedDots(this.shop.goods.redDot);
    setCountersAboveDim(true, this.boundNode);
  }

  override onClose(): void {
    setCountersAboveDim(false);
    const { closeCallback, hasBuyPowerCall } = this.options;
    this.options = {};
    closeCallback?.(this.haveGotPower);
    hasBuyPowerCall?.(this.isBuyPower);
  }

  override onDestroy(): void {
    this.subscription?.unsubscribe();
  }

  protected everySecond(): void {
    this.refresh();
  }

  protected buy(): void {
    if (this.isPaused) return;
    this.isPaused = true;
    this.delayCall(TAP_PAUSE_SECONDS, () => {
      this.isPaused = false;
    });
    const { isFirstFree } = this.shop;
    if (!this.shop.buy(this.pointOf(DIAMOND_BUTTON))) {
      Entry.getController('GiftPackViewController')?.showSYLB();
      TipsManager.instance?.show('tishi_nodiamond');
      return;
    }
    this.haveGotPower = true;
    this.isBuyPower = !isFirstFree;
    this.refresh();
    this.shop.hideView();
  }

  private bindVideo(): void {
    const button = this.getComponentWithName('video_btn', AdButton);
    if (!button) return;
    button.noAdCall = () => TipsManager.instance?.show('tishi_GGfull');
    button.success = () => this.grantForVideo(true);
    button.useVideoTicket = () => {
      const answer = (used: boolean) => (used ? this.grantForVideo(false) : button.showVideo());
      Entry.getController('VideoResViewController')?.showVideoView(answer, this.shop.goods.spot);
    };
  }

  /** Grants the energy even if the window was closed while the video was running. */
  private grantForVideo(isWatched: boolean): void {
    if (!this.shop.grantForVideo(this.pointOf(VIDEO_BUTTON))) return;
    this.haveGotPower = true;
    this.isBuyPower ||= isWatched;
    if (!this.isValid()) return;
    this.refresh();
    this.shop.hideView();
  }

  private pointOf(position: Point): Point | undefined {
    return this.isActive() ? this.boundNode.toWorld(position) : undefined;
  }

  private refresh(): void {
    const { shop } = this;
    shop.checkReset();
    this.setText('diamond_value', `×${shop.amount}`);
    this.setText('price_label', String(shop.price));
    this.setText('note', i18nManager.getLabel(shop.isFirstFree ? 'energy_first_free' : 'energy_unlimited'));
    this.setNodeActive('price', !shop.isFirstFree);
    this.setNodeActive('free', shop.isFirstFree);
    const diamonds = PlayerManager.instance?.userResData.getResourceByType(ResourceType.Diamond) ?? 0;
    paintButton(this.getNodeWithName('price'), diamonds < shop.price ? 'grey' : 'blue');
    this.showVideo();
  }

  private showVideo(): void {
    const { shop } = this;
    const store = Entry.getController('StoreViewController');
    const row = shop.videoShopModel;
    const left = shop.getVideoGetNumber();
    const wait = shop.videoWaitSeconds;
    const isReady = shop.isCanGetByVideo();
    const back = row && store?.getResetTimeToString(store.getRefreshTimeByModel(row, false));
    this.setText('video_value', `×${shop.videoAmount}`);
    this.setText('count_label', left > 0 ? i18nManager.getLabel('TC_TILI_SY', [left]) : (back ?? ''));
    this.setNodeActive('icon_ad', isReady);
    if (isReady) this.setText('watch', i18nManager.getLabel('energy_watch'));
    else this.setText('watch', left > 0 ? (store?.getTimeBySecond(wait) ?? '') : i18nManager.getLabel('UI_shouqing'));
    const button = this.getComponentWithName('video_btn', AdButton);
    if (!button) return;
    if (isReady && !button.interactable) refreshRedDots(shop.goods.redDot);
    button.interactable = isReady;
    button.hasAd = shop.hasVideo;
    button.hasVideoTicket = shop.hasTicket;
    paintButton(button.node, isReady && (button.hasAd || button.hasVideoTicket) ? 'green' : 'grey');
  }

  /**
   * Called when the player taps the close button. If they got no energy in this window, the game can offer to remind
   * them when the energy is full again.
   */
  private offerReminder(): void {
    if (this.haveGotPower || !this.options.closeCallback) return;
    // Closes this window first, because `tryShowView` does nothing while a window is open. `tryShowView` must be called
    // during the tap, because the host ignores the question later.
    this.shop.hideView();
    Entry.getController('SubscribeViewController')?.tryShowView(['powerRemind']);
  }

  private bindDoubleBet(): void {
    const { type } = this.shop.goods;
    this.addClickEventListenerByName('double_switch', () => {
      BoardFuncHelper.toggleDoubleBet();
      trackEvent('double_bet_toggle', { double_bet_switch: BoardFuncHelper.isDoubleBetEnable(type), scene: 2 });
    });
    for (const name of ['tili_double', 'question'] as const) {
      this.addClickEventListenerByName(name, () => this.doubleBet?.showView());
    }
    this.subscription = BoardFuncHelper.doubleBetSignalFrom(type).subscribe((on) =>
      this.getComponentWithName('double_switch', SetSwitch)?.setState(on),
    );
  }

  /** Shows or hides the switch for double energy. Without it, the window is shorter. */
  private showDoubleBet(shown: boolean): void {
    this.setNodeActive('double_bet', shown);
    lowerDialog(this.boundNode, shown ? 0 : DOUBLE_ENERGY_HEIGHT, ['tili_bg01']);
  }
}
