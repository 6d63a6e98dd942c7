/*
 * Lets the player fill a chain of firecrackers by tapping, plays its explosion and shows the sign
 * that the server returns. A tap starts a loop that waits for one flight, saves the firecracker
 * through the event's controller and redraws the chain from the saved count. The field `state`
 * decides what a tap does, and startNewWhip brings it back to ready after an explosion. The page
 * can close during each wait, so the code checks that it is still active or valid before it
 * continues.
 */
import { countDown } from '#activity/kit/widgets/countDown';
import { startGuide } from '#common/guides';
import { ZodiacModel } from '#config/generated/models';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import { tween } from '#engine/Tween';
import { waitAtMost } from '#framework/async/waitAtMost';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { showAndWait } from '#framework/views/showAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import { paintButton } from '#framework/widgets/paintButton';
import { BangerFlight } from './BangerFlight';
import { DrawnSign } from './DrawnSign';
import { BANGERS_PER_WHIP } from './whip';
import { whipRulesSeen } from './whipRulesSeen';
import type { YearsEveController } from './YearsEveController';

/** Number of pictures for the top of the chain. */
const CHARM_COUNT = 4;
const SWAY_INTERVAL_SECONDS = 10;
/**
 * Limits the wait for the explosion, because input stays blocked until it ends.
 */
const BURST_TIMEOUT_SECONDS = 4;

/**
 * In `ready`, a tap starts a flight and the chain may sway. In `hanging`, one firecracker is on
 * its way, and another tap changes to `fast`, which continues at double speed. Taps do nothing in
 * `fast` and `bursting`; the latter lasts until the drawn sign has been taken.
 */
type State = 'ready' | 'hanging' | 'fast' | 'bursting';

interface WhipOpening {
  readonly onCloseCall?: () => void;
}

/**
 * The page with the chain of firecrackers (`banger`). The player taps to add them. With the 16th, the chain explodes,
 * and the server draws a zodiac sign.
 * The firecrackers are subtracted only then, so none are lost if the page closes earlier.
 */
@registerClass('BangerWhipView')
export class BangerWhipView extends BaseView<'remote/-activity/-yearseve/bangerwhip/prefab/banger_whip_view'> {
  private readonly bangerFlight = new BangerFlight(this);
  private readonly drawnSign = new DrawnSign(this);
  private state: State = 'ready';
  /**
   * Number from 1 to CHARM_COUNT. It selects both the picture on the chain and the explosion
   * animation, so the two match.
   */
  private charm = 1;
  private onCloseCall: (() => void) | undefined;

  override onInit(): void {
    countDown(this, this.rules?.activity);
    this.addClickEventListenerByName('close_btn2', () => this.viewController?.hideView());
    this.addClickEventListenerByName('go_collect', () => Entry.getController('BangerWhipViewController')?.goToBoard());
    this.addClickEventListenerByName('rule_btn', () => void this.showHelp());
    this.addClickEventListenerByName('zodiac_spine', () =>
      Entry.getController('YearsEvePrayViewController')?.showView(),
    );
    this.addClickEventListenerByName('screen_touch', () => this.tryAddBangerWhip());
    for (const name of ['zodiac_touch', 'receive'] as const)
      this.addClickEventListenerByName(name, () => void this.takeSign());
    this.addEventListener(EventName.UP_ZODIAC, () => this.showSigns());
    this.loopCall(SWAY_INTERVAL_SECONDS, SWAY_INTERVAL_SECONDS, () => this.sway());
  }

  override onOpen({ onCloseCall }: WhipOpening = {}): void {
    // Replaced even if the page is already open. The return below then leaves a running flight and
    // the state untouched.
    this.onCloseCall = onCloseCall;
    if (!this.isOpening) return;
    this.startNewWhip();
    trackEvent('fire_open', { cracker_num: this.rules?.activityData?.banger ?? 0 });
  }

  override onOpenAnimationComplete(): void {
    if (!whipRulesSeen.isSeen) void this.showHelp();
  }

  override onClose(): void {
    // A stopped flight reports that it has not arrived, so its firecracker is not saved.
    this.bangerFlight.stop();
    this.onCloseCall?.();
  }

  /** World bounds of a node that a tutorial points at. */
  rectOf(name: 'banger_count_root' | 'banger_whip_root'): Rect | undefined {
    return this.getNodeWithName(name)?.visibleWorldBounds;
  }

  private get rules(): YearsEveController | undefined {
    return Entry.getController('YearsEveController');
  }

  private async showHelp(): Promise<void> {
    await showAndWait(Entry.getController('BangerWhipRuleViewController'));
    // The player may have left the page while the help window was open, and then no guide must
    // start.
    if (this.isActive()) startGuide('checkBangerWhip');
  }

  /**
   * Adds a firecracker to the chain. If the player taps again during the animation, adds more until the chain is full
   * or the player has none left.
   */
  tryAddBangerWhip(): void {
    const { left = 0 } = this.rules?.activityData ?? {};
    if (!this.rules?.isPlayable || this.state === 'bursting' || this.state === 'fast') return;
    if (left <= 0) {
      TipsManager.instance?.show('no_enough_banger');
    } else if (this.state === 'hanging') {
      // The state changes before the stop, so the waiting loop finds `fast` when it continues. The
      // interrupted flight saves nothing; the loop repeats it for the same place at double speed.
      this.state = 'fast';
      this.bangerFlight.stop();
    } else {
      void this.hangBangers();
    }
  }

  /** Adds one firecracker to the chain, or several while `isFast` is true. The 16th makes the chain explode. */
  private async hangBangers(): Promise<void> {
    this.state = 'hanging';
    // A flight reads the position of its target only once, at its start, so the chain must hang
    // straight by then.
    this.stopSwaying();
    do {
      // Read again in each pass, because hangBanger changes the saved numbers.
      const { finishCount = 0, left = 0 } = this.rules?.activityData ?? {};
      if (left <= 0) break;
      // The last firecracker is not saved with hangBanger but goes to the explosion. In fast mode
      // with 13 on the chain and at least 3 left, two passes save the 14th and 15th, and the third
      // pass ends here.
      if (finishCount >= BANGERS_PER_WHIP - 1) {
        await this.burstWhip();
        return;
      }
      const hasArrived = await this.bangerFlight.animateTo(finishCount + 1, this.speed);
      if (!this.isActive()) return;
      // False after a second tap has stopped the flight, so the same place is used again in the
      // next pass.
      if (hasArrived) this.rules?.hangBanger();
      this.showWhip();
    } while (this.isFast);
    this.state = 'ready';
  }

  /**
   * A direct comparison in the loop would not compile: after the assignment of `hanging`,
   * TypeScript keeps that narrowed type across calls and awaits.
   */
  private get isFast(): boolean {
    return this.state === 'fast';
  }

  private get speed(): number {
    return this.isFast ? 2 : 1;
  }

  private async burstWhip(): Promise<void> {
    // Must be read before the state changes, because `bursting` would give the normal speed even
    // after a fast series.
    const speed = this.speed;
    this.state = 'bursting';
    const sign = await blockInput(async () => {
      // If the page was closed, the last firecracker stays in the player's stock.
      if (!(await this.bangerFlight.animateTo(BANGERS_PER_WHIP, speed)) || !this.isActive()) return undefined;
      this.showWhip(BANGERS_PER_WHIP);
      this.setNodeActive('container', false);
      await this.playBurst();
      return this.rules?.requestExchangeZodiac();
    });
    // A page that is valid but no longer active still continues, so that startNewWhip below resets
    // it.
    if (!this.isValid()) return;
    const isKnown = ZodiacModel.getModelById(sign ?? '') !== undefined;
    if (sign !== undefined && !isKnown) Logger.error(`The server has drawn the unknown zodiac sign "${sign}".`);
    // While the sign is shown, the state stays `bursting`, so taps add nothing until takeSign
    // starts a new chain.
    if (sign !== undefined && isKnown && this.isActive()) await blockInput(() => this.drawnSign.show(sign));
    else this.startNewWhip();
  }

  private async playBurst(): Promise<void> {
    const node = this.getNodeWithName('whip_anim_spine');
    if (!node) return;
    node.active = true;
    playSound(AudioPath.BANGERWHIPBOOM);
    await waitAtMost(
      BURST_TIMEOUT_SECONDS,
      'The explosion animation',
      node.getComponent(Skeleton)?.play(`baozhu${this.charm}`),
    );
    // The node may have been destroyed during the wait.
    if (node.isValid) node.active = false;
  }

  private async takeSign(): Promise<void> {
    await blockInput(() => this.drawnSign.animateToPrayer());
    if (this.isValid()) this.startNewWhip();
    this.eventManager?.dispatchEvent(EventName.UP_BRANGER);
  }

  /** Shows the chain with the saved firecrackers, ready for the next one. */
  private startNewWhip(): void {
    this.state = 'ready';
    // Rounding up gives 1 to 4: a random value of 0.3 gives 1.2 and so 2. Only a value of exactly
    // 0 would give 0, which becomes 1.
    this.charm = Math.ceil(Math.random() * CHARM_COUNT) || 1;
    this.getComponentWithName('fu', Sprite)?.setFrameByName(`fu_${this.charm}`);
    this.drawnSign.hide();
    this.setNodeActive('whip_anim_spine', false);
    this.setNodeActive('container', true);
    this.showWhip();
    this.showSigns();
  }

  /**
   * Shows the chain with `bangerCount` firecrackers, by default with the saved number. When the last one is added, the
   * chain is shown as full before the server responds.
   */
  private showWhip(bangerCount = this.rules?.activityData?.finishCount ?? 0): void {
    const { banger = 0 } = this.rules?.activityData ?? {};
    // The stock still includes the firecrackers on the chain, because they are subtracted only
    // with the explosion. With a stock of 20 and 15 on the chain, 5 are left; showing the full 16
    // makes it 4.
    const left = Math.max(0, banger - bangerCount);
    this.setText('count', left);
    this.setText('progress_label', `${bangerCount}/${BANGERS_PER_WHIP}`);
    this.setNodeActive('hint', left > 0);
    paintButton(this.getNodeWithName('go_collect'), left > 0 ? 'blue' : 'green');
    const bar = this.getComponentWithName('progress_bar', ProgressBar);
    if (bar) bar.progress = bangerCount / BANGERS_PER_WHIP;
    for (let slot = 1; slot <= BANGERS_PER_WHIP; slot++) {
      const place = this.getComponentWithName(`banger_${slot}` as 'banger_1', Sprite);
      // Places from 1 up to the count get their own picture, and the rest get the faded one.
      place?.setFrameByName(slot <= bangerCount ? String(slot) : `fade_${slot}`);
    }
  }

  private showSigns(): void {
    const signs = this.rules?.getAllZodiacValue() ?? 0;
    this.setNodeActive('reddot_bg', signs > 0);
    this.setText('reddot', signs);
  }

  private sway(): void {
    const whip = this.getNodeWithName('container');
    // Skipped during flights and explosions, which need the chain at rest or hidden.
    if (!whip || this.state !== 'ready') return;
    const swing = { easing: 'sineOut' } as const;
    const move = tween(whip);
    // Five steps of one second each, the last back to 0. The movement therefore ends before the
    // next call, which comes after 10 seconds.
    for (const angle of [2, -2, 2, -2, 0]) move.to(1, { angle }, swing);
    move.start();
  }

  private stopSwaying(): void {
    const whip = this.getNodeWithName('container');
    if (!whip) return;
    engine.tweens.stopAllByTarget(whip);
    // A stopped tween leaves the chain at its current angle, so it is set straight here.
    whip.angle = 0;
  }
}
