/*
 * Shows the progress to the next large gift in a cell and animates it when stars are earned. The
 * rules add the stars before they dispatch UP_PASSCARD_RES, so the cell keeps the progress it last
 * drew and counts from there to the new one. While a star is under way, refreshes are held back,
 * because they would show the result too early. After the count, the cell either refreshes or
 * tries to open the page.
 */
import { EventCell } from '#activity/kit/widgets/EventCell';
import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import type { Gain, PointsChange } from '#pass/entrance/Gain';
import { RewardManager } from '#shell/rewards/RewardManager';
import { type DreamActivityController, type GiftProgress, isLargeGift } from './DreamActivityController';
import { flyStar } from './StarFlight';

/**
 * Minimum seconds before a star appears. Seconds that the star then has to reach the cell. Seconds for which the
 * progress bar moves after that.
 */
const [STAR_DELAY_SECONDS, STAR_MOVE_SECONDS, COUNT_SECONDS] = [0.3, 1.5, 1];

/**
 * The cell of the dream path in the order bar. Earned stars move to it. Afterwards, the page can open automatically if
 * a large gift was reached.
 */
@registerClass('DreamEntrance')
export class DreamEntrance extends EventCell {
  protected readonly template = 'remote/-activity/-dream/entrance/dream_entrance';
  /** The progress at the last refresh of the cell. */
  private shownProgress: GiftProgress | undefined;
  /**
   * Number of animations under way. This is a counter and not a flag, because stars can overlap:
   * when the first of two ends, 1 is left and refresh() still waits for the second.
   */
  private movingStars = 0;

  protected get rules(): DreamActivityController | undefined {
    return Entry.getController('DreamActivityController');
  }

  override onInit(): void {
    super.onInit();
    this.addEventListener(EventName.UP_PASSCARD_RES, (gain) => {
      const from = this.isForHere(gain) ? gain.animationPoint : undefined;
      // Without a start point there is nothing to animate. Closing the page dispatches the event
      // without a gain, which ends up here and redraws the cell.
      if (!from) this.refresh();
      else this.animateStars(from).catch((error: unknown) => Logger.error('The animation of the stars failed.', error));
    });
  }

  protected openPage(): void {
    Entry.getController('DreamActivityViewController')?.showView({ showViewType: 'a' });
  }

  protected refresh(): void {
    const { rules } = this;
    if (!rules || this.movingStars) return;
    engine.tweens.stopAllByTarget(this);
    const { giftProgress } = rules;
    this.shownProgress = giftProgress;
    this.showProgress(giftProgress.bar, giftProgress.done, giftProgress.total);
    RewardManager.showReward(
      this.getComponentWithName('reward', Sprite),
      giftProgress.gift && rules.rewardsOf(giftProgress.gift)[0],
    );
    this.setNodeActive('reddot', rules.hasRedDot);
    this.setText('value', rules.due.filter(isLargeGift).length);
  }

  private showProgress(bar: number, done: number, total: number): void {
    const gauge = this.getComponentWithName('speed_bg', ProgressBar);
    if (gauge) gauge.progress = bar;
    this.setText('score', `${Math.floor(done)}/${total}`);
  }

  private isForHere(gain: PointsChange | undefined): gain is Gain {
    const isStar = gain?.isNotShowAnimation === false && gain.resourceType === ResourceType.Star;
    return isStar && this.isOverBoardInPlay && !!this.rules?.isPlayable;
  }

  private async animateStars(from: Point): Promise<void> {
    this.movingStars++;
    try {
      // The target is read after the scrolling, since its world position can change while the cell
      // scrolls into view. Scrolling that takes longer than 0.3 seconds delays the star further.
      await Promise.all([delayPromise(STAR_DELAY_SECONDS), this.scrollIntoView()]);
      const target = this.getNodeWithName('star')?.worldPosition;
      const star = this.getPrefabWithName('dream_star');
      if (!this.isValid() || !target || !star) return;
      void flyStar(star, from, target);
      await delayPromise(STAR_MOVE_SECONDS);
      await this.countUp();
    } finally {
      // Runs on the early return and on errors too. Otherwise the count would stay above 0 and
      // block later refreshes.
      this.movingStars--;
    }
    runAfterMove(() => this.isValid() && this.openIfGiftReached());
  }

  private async countUp(): Promise<void> {
    const [before, now] = [this.shownProgress, this.rules?.giftProgress];
    if (!this.isValid() || !before || !now) return;
    const bar = before.total < now.total ? 1 : now.bar;
    // A reached large gift stays the current one until it is claimed, so the stars can exceed the
    // total. From 30/50 with 25 new stars, `now.done` is 55, and the text counts from 30 to 50
    // while the bar goes from 0.6 to 1.
    const done = Math.min(now.done, now.total);
    await tween(this)
      .progress(COUNT_SECONDS, (share) => {
        this.showProgress(
          before.bar + (bar - before.bar) * share,
          before.done + (done - before.done) * share,
          now.total,
        );
      })
      .finished();
  }

  private openIfGiftReached(): void {
    if (!this.rules?.hasRedDot) this.refresh();
    else if (canOpenWindowNow() && !Entry.getController('TutorialViewController')?.isViewVisible) {
      // This opening does not raise `todayShowViewTimes`, so it does not use up the daily
      // reminder.
      Entry.getController('DreamActivityViewController')?.showView({ showViewType: 'p' });
    }
    refreshRedDots(RedDotType.DreamActivity);
  }
}
