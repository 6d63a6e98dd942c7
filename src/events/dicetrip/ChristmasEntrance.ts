/*
 * Draws the dice trip's button in the order bar and leads the player from it into the match. Most
 * events end in `refresh()`, which redraws the whole cell, or in `showMatch()`, which redraws only
 * the signs of the match. New snow can take a longer path: `showNewSnow()` animates it, refreshes
 * the cell, then may open the board or start the first match. `shownState` keeps what was drawn
 * last, so the animation can run from the old numbers to those already in the record.
 */
import { EventCell } from '#activity/kit/widgets/EventCell';
import { startGuide } from '#common/guides';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { clamp } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { TipsManager } from '#framework/views/TipsManager';
import type { Gain, PointsChange } from '#pass/entrance/Gain';
import type { ChristmasController } from './ChristmasController';

/**
 * Lowest share that `shareOf()` returns, so the bar keeps a small filled piece without snow. With
 * a rate of 10, snow of 0 gives 0.08, 5 gives 0.5, and 12 gives 1.
 */
const MIN_PROGRESS = 0.08;
const FILL_SECONDS = 1;

/**
 * The cell of the dice trip in the order bar. It shows the snow for the next die, the number of dice, and the state of
 * the match.
 */
@registerClass('ChristmasEntrance')
export class ChristmasEntrance extends EventCell {
  protected readonly template = 'remote/-activity/-christmas/entrance/prefab/christmas_entrance';
  /** Dice and snow at the last call of `refresh()`. */
  private shownState = { dice: 0, snow: 0 };

  protected get rules(): ChristmasController | undefined {
    return Entry.getController('ChristmasController');
  }

  override onInit(): void {
    super.onInit();
    this.addEventListener(EventName.CHRISTMAS_STATE_CHANGE, () => this.showMatch());
    this.addEventListener(EventName.RICHMAN_DATA_CHANGE, () => this.showMatch());
    this.addEventListener(EventName.UP_PASSCARD_RES, (snow) => {
      // The event also carries points of other passes, so only those with the id of this activity
      // go on.
      if (snow?.passCardId === undefined || snow.passCardId !== String(this.rules?.activity?.id)) return;
      if (this.isOverBoardInPlay) void this.showNewSnow(snow);
      else this.refresh();
    });
    this.addEventListener(EventName.UP_RES, ({ resourceType }) => {
      // Dice from an order are shown when the animated snow has arrived.
      if (resourceType === ResourceType.IceDice && !this.rules?.isFromTaskAddDick) this.refresh();
    });
  }

  protected openPage(): void {
    const { trip, record } = this.rules ?? {};
    if (trip?.state === 'playing' || trip?.state === 'over') Entry.getController('MonopolyViewController')?.showView(1);
    else if (!record?.matchUnlocked) TipsManager.instance?.show('christmas_tips1');
    else if (trip?.state === 'searching') TipsManager.instance?.show('christmas_tips2');
    else void trip?.join(2);
  }

  protected refresh(): void {
    const { rules } = this;
    const { iceDiceCount: dice = 0, record } = rules ?? {};
    this.shownState = { dice, snow: record?.value ?? 0 };
    const isFull = rules?.hadIceDiceCountLimit() ?? false;
    const bar = this.getComponentWithName('speed_bg', ProgressBar);
    if (bar) bar.progress = isFull ? 1 : this.shareOf(this.shownState.snow);
    this.writeSnow(this.shownState.snow);
    this.setNodeActive('score', !isFull);
    this.setNodeActive('collect_max', isFull);
    this.setNodeActive('reddot', dice > 0);
    this.setText('value', dice);
    // Ends the hold on dice updates: while this flag is set, the `UP_RES` listener ignores new
    // dice.
    if (rules) rules.isFromTaskAddDick = false;
    this.showMatch();
  }

  /**
   * Falls back to 1 without a controller, so `shareOf()` has a number to divide by.
   */
  private get rate(): number {
    return this.rules?.snowConvertToIceDiceRate ?? 1;
  }

  private shareOf(snow: number): number {
    return clamp(snow / this.rate, MIN_PROGRESS, 1);
  }

  /**
   * Rounds down because the animation passes fractions, and stops at the rate: with a rate of 10,
   * 7.6 is written as 7/10 and 12 as 10/10.
   */
  private writeSnow(snow: number): void {
    this.setText('score', `${Math.floor(Math.min(snow, this.rate))}/${this.rate}`);
  }

  private showMatch(): void {
    const { trip, record } = this.rules ?? {};
    const { state = 'away' } = trip ?? {};
    this.setNodeActive('start_btn_icon', state === 'away' && (record?.matchUnlocked ?? false));
    this.setNodeActive('giftNode', state === 'over');
    this.setNodeActive('waitNode', state === 'searching');
    this.setNodeActive('rankNode', state === 'playing');
    // Uses `||` so that a rank of 0, which means no known place, also becomes a dash.
    this.setText('rank', record?.rankId || '-');
  }

  private async showNewSnow(snow: PointsChange): Promise<void> {
    const { rules, shownState } = this;
    if (rules) rules.isFromTaskAddDick = false;
    // Judged by the dice drawn last, not by the current count, so the snow that brings the last
    // possible die is still animated.
    const wasFull = shownState.dice >= (rules?.iceDiceLimitCount ?? 0);
    try {
      if (!snow.isNotShowAnimation && !wasFull) await this.animateSnow(snow);
    } catch (error) {
      // A failed animation is only logged, so the code below still brings the cell up to date.
      Logger.error('The animation of the snow failed.', error);
    }
    if (!this.isValid()) return;
    // `refresh()` replaces the `shownState` object instead of changing it. The local variable
    // therefore still holds the dice from before the animation, even if another event has
    // refreshed the cell meanwhile.
    const hasDiceChanged = (rules?.iceDiceCount ?? 0) !== shownState.dice;
    this.refresh();
    this.startNextStep(hasDiceChanged);
  }

  /** Animates snowflakes to the progress bar, then fills it. */
  private async animateSnow(snow: Gain): Promise<void> {
    // The target point below is measured in world space, so the cell must have finished scrolling
    // first.
    await Promise.all([delayPromise(0.3), this.scrollIntoView()]);
    const bar = this.getComponentWithName('speed_bg', ProgressBar);
    const frame = this.getSpriteFrameWithName('icon_snowflake');
    const sky = Entry.getController('StatusBarViewController');
    if (!bar || !frame || !sky || !this.isValid()) return;
    // The right end of the filled part, measured from the middle of the bar. With a width of 200
    // and a progress of 0.75, x is 50.
    const target = bar.node.toWorld({ x: (bar.progress - 0.5) * bar.node.width, y: 0 });
    const way = { ...snow, targetWorldPoint: target, bezerTime: 0.8, everyDelay: 0.12 };
    await new Promise<void>((landed) => sky.playCustomizeResourceAmination(way, frame, false, landed));
    if (this.isValid()) await this.fill(bar);
  }

  private async fill(bar: ProgressBar): Promise<void> {
    const { iceDiceCount = 0, record, taskAddDick = 0 } = this.rules ?? {};
    const snow = record?.value ?? 0;
    const to = (from: number, end: number) =>
      tween(bar)
        .to(
          FILL_SECONDS,
          { progress: this.shareOf(end) },
          { onUpdate: (_, ratio) => this.writeSnow(from + (end - from) * ratio) },
        )
        .finished();
    // Both conditions are needed: a die that did not come from an order must not send the bar
    // through a full round. With a rate of 10, going from 7 snow to one more die and 2 snow runs 7
    // to 10, then 0 to 2. Without a die, the bar runs straight to the new snow.
    const hasDie = iceDiceCount > this.shownState.dice && taskAddDick > 0;
    await to(this.shownState.snow, hasDie ? this.rate : snow);
    if (!hasDie || !this.isValid()) return;
    Entry.getController('ChristmasTipsViewController')?.showView();
    await this.getComponentWithName('mainSpine', Skeleton)?.playInto('idle2', 'idle1');
    // At the limit the bar stays full, just as `refresh()` draws it.
    if (!this.isValid() || this.rules?.hadIceDiceCountLimit()) return;
    bar.progress = 0;
    await to(0, snow);
  }

  /**
   * As soon as a player who is new to the event has dice, starts a tutorial and the first match. During a match, the
   * board can open automatically when the number of dice reaches the limit, or half of it.
   */
  private startNextStep(hasDiceChanged: boolean): void {
    const { rules } = this;
    if (!rules) return;
    const { iceDiceCount: dice, iceDiceLimitCount: most, trip } = rules;
    // Half is rounded and must be met exactly: with a limit of 15, the board opens at 8 dice, and
    // again from 15 on.
    if (hasDiceChanged && trip.state === 'playing' && (dice >= most || dice === Math.round(most / 2)))
      rules.openBoardWhenIdle();
    // `startGuide()` comes last in the condition, so the tutorial is not started while there are
    // no dice or a match exists.
    if (dice > 0 && trip.state === 'away' && startGuide('checkChristmasMatchStartGuide')) void trip.join(0);
  }
}
