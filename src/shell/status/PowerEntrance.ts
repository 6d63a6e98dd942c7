/*
 * Shows the energy of the current board, ordinary or chef energy, with its refill countdown and
 * the switch for double energy. Entering and leaving a board run the same handler, which replaces
 * the subscription to the double-energy signal and then updates the countdown. The signal redraws
 * only the icon and the switch, while the countdown, the limit and the visible labels come from a
 * separate update that `StatusBarView` also calls in its loop. The amounts themselves are not
 * written here, because this component only shows or hides their labels.
 */
import { BoardController } from '#board/registry/BoardController';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { PlayerManager } from '#data/PlayerManager';
import { isWeeklyPassValid } from '#data/saveMoments';
import { Component } from '#engine/Component';
import type { Label } from '#engine/components/Label';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { trackEvent } from '#framework/hooks/trackEvent';
import { GameUtils } from '#framework/utils/GameUtils';

/**
 * The arrow grows and fades in over this time, about 0.67 seconds, and fades out over half of it,
 * so the whole opacity animation takes 1 second.
 */
const ARROW_SECONDS = 20 / 30;
/** Y coordinate of the amount while the countdown is visible below it. */
const AMOUNT_Y_WITH_TIME = 10;

/**
 * Energy counter for the current board: its icon, the amount, the time until the next point, and the switch for double
 * energy.
 */
@component('PowerEntrance', { single: true })
export class PowerEntrance extends Component {
  @stored powerIcon: Node | undefined = undefined;
  @stored powerLabel: Label | undefined = undefined;
  @stored countTime: Label | undefined = undefined;
  @stored weekArrow: Node | undefined = undefined;
  @stored weekUp: Node | undefined = undefined;
  @stored doubleBet: Node | undefined = undefined;
  @stored chefPowerLabel: Label | undefined = undefined;
  /** Shows the limit, such as "/100". */
  @stored limitLabel: Label | undefined = undefined;
  /** Contains the amount and the limit. It moves up when the countdown is visible. */
  @stored amounts: Node | undefined = undefined;

  /**
   * At most one subscription is held, because `registerSignal` ends the previous one before it
   * makes the next.
   */
  private subscription: { unsubscribe(): void } | undefined;
  /**
   * Both handles must be kept until `onDestroy`, which needs them to unregister the callbacks that
   * refer to this component.
   */
  private enterHandle = 0;
  private leaveHandle = 0;

  override start(): void {
    this.enterHandle = BoardController.registerEnterBoardEvent(() => this.registerSignal());
    this.leaveHandle = BoardController.registerExitBoardEvent(() => this.registerSignal());
    this.registerSignal();
    this.doubleBet?.on('click', this.onDoubleBet, this);
  }

  override onDestroy(): void {
    BoardController.unregisterEnterBoardEvent(this.enterHandle);
    BoardController.unregisterExitBoardEvent(this.leaveHandle);
    this.subscription?.unsubscribe();
  }

  /** Updates the counter for the energy of the current board. */
  registerSignal(): void {
    // Without this, each change of board would add another subscription, and the signal of an
    // earlier board would still redraw the counter.
    this.subscription?.unsubscribe();
    this.subscription = BoardFuncHelper.doubleBetSignalFrom().subscribe(() => this.refreshDoubleBetDisplay());
    this.upTime();
  }

  /**
   * Builds the picture names from the kind of energy and the factor. Double chef energy gives
   * `chef_power_2` for the icon and `chef_power_bet_2` for the switch, and single ordinary energy
   * gives `power_1` and `power_bet_1`.
   */
  refreshDoubleBetDisplay(): void {
    const energy = BoardFuncHelper;
    const isDouble = energy.isDoubleBetEnable();
    const chef = energy.powerType === ResourceType.ChefPower ? 'chef_' : '';
    const factor = isDouble ? 2 : 1;
    this.powerIcon?.getComponent(Sprite)?.setFrameByName(`${chef}power_${factor}`);
    if (!this.doubleBet) return;
    this.doubleBet.getComponent(Sprite)?.setFrameByName(`${chef}power_bet_${factor}`);
    // The switch stays visible while double energy is on, even if the function is not open, so
    // that the player can still turn it off.
    this.doubleBet.active = isDouble || energy.isDoubleBetFuncOpen();
  }

  /** Updates the countdown and the limit, and shows or hides the parts of the counter. */
  upTime(): void {
    const { powerType } = BoardFuncHelper;
    const record = PlayerManager.instance?.userResData.getPowerRecoverData(powerType);
    const hasPass = powerType === ResourceType.Power && isWeeklyPassValid.ask();
    show(this.weekArrow, hasPass);
    show(this.weekUp, hasPass);
    show(this.powerIcon, true);
    show(this.powerLabel?.node, powerType === ResourceType.Power);
    show(this.chefPowerLabel?.node, powerType === ResourceType.ChefPower);
    const isCountingDown = record !== undefined && !record.isFull();
    show(this.countTime?.node, isCountingDown);
    if (this.amounts) this.amounts.y = isCountingDown ? AMOUNT_Y_WITH_TIME : 2;
    // Returns only after the visibility is set, so the labels match the kind of energy even when
    // there is no recovery record.
    if (!record) return;
    if (this.limitLabel) this.limitLabel.text = `/${record.powerLimit}`;
    const { interval } = record;
    if (isCountingDown && this.countTime) this.countTime.text = minutesAndSeconds(interval);
    if (isCountingDown && interval === 0 && hasPass) this.animateArrow();
  }

  private onDoubleBet(): void {
    const energy = BoardFuncHelper;
    energy.toggleDoubleBet();
    // Read after the toggle, so the event reports the new state.
    trackEvent('double_bet_toggle', { double_bet_switch: energy.isDoubleBetEnable(), scene: 1 });
  }

  /** Animates the arrow of the weekly pass. Called when the countdown has reached 0. */
  private animateArrow(): void {
    const arrow = this.weekArrow;
    const opacity = arrow?.getComponent(Opacity);
    if (!arrow || !opacity) return;
    // The node and its opacity have separate tweens. One left over from an earlier run would
    // overwrite the start values set below.
    for (const each of [arrow, opacity]) engine.tweens.stopAllByTarget(each);
    Object.assign(arrow, { angle: -20, scale: 0 });
    opacity.opacity = 0;
    tween(arrow).to(ARROW_SECONDS, { angle: 0, scaleX: 1, scaleY: 1 }, { easing: 'sineInOut' }).start();
    tween(opacity)
      .to(ARROW_SECONDS, { opacity: 255 }, { easing: 'sineInOut' })
      .to(ARROW_SECONDS / 2, { opacity: 0 }, { easing: 'sineInOut' })
      .start();
  }
}

/**
 * Splits seconds into minutes and a remainder: 125 gives 2 and 5. Minutes do not wrap into hours,
 * so 3700 gives 61 and 40.
 */
const minutesAndSeconds = (seconds: number): string =>
  `${GameUtils.getNumberStr(Math.floor(seconds / 60))}:${GameUtils.getNumberStr(Math.floor(seconds % 60))}`;

function show(node: Node | undefined, shown: boolean): void {
  if (node) node.active = shown;
}
