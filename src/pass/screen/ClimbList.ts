import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import type { BaseView } from '#framework/views/BaseView';
import { isCloseButton } from '#framework/views/isCloseButton';
import { playSkippable } from '#framework/views/playSkippable';
import type { QXTableView } from '#framework/widgets/QXTableView';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import type { ClaimableReward } from '../PassClaims';
import type { Track } from '../PassReward';
import type { BasePassCardItems } from './BasePassCardItems';
import { ClimbRow, type ClimbState } from './ClimbRow';
import { Layer, PassList } from './PassList';
import { type ShownProgress, ShownProgressStore } from './ShownProgressStore';

/** Height of the meadow below the first level, with space for the large button. */
const MEADOW_HEIGHT = 210;
/** Distance between the upper edge of a row and the position of the figure. */
const FIGURE_OFFSET = 148;
const START_DELAY_SECONDS = 1;
const CLIMB_SECONDS = 1.5;
const SCROLL_SECONDS = 1;
const PAUSE_SECONDS = 0.5;
/**
 * After scrolling, the figure is at least this far above the lower edge of the list. Otherwise, buttons could cover the
 * rewards of its level.
 */
const MIN_FIGURE_HEIGHT = 300;

/**
 * List of levels for `ClimbingPassView`, with the first level at the bottom. A figure marks the last level that the
 * player has seen.
 */
export class ClimbList extends PassList implements ClimbState {
  private readonly shownProgress: ShownProgressStore;
  private readonly marker: Node | undefined;
  private readonly skeleton: Skeleton | undefined;
  /** Claimed rewards that are shown as unclaimed until they have moved to the figure. */
  private heldRewards: readonly ClaimableReward[] = [];

  constructor(page: BaseView, rules: BasePassCardViewController) {
    super(page, rules);
    this.shownProgress = new ShownProgressStore(rules);
    this.marker = page.getNodeWithName('marker');
    this.skeleton = page.getComponentWithName('marker', Skeleton);
    if (!this.marker) return;
    this.table.containers[Layer.Levels]?.addChild(this.marker);
    // Draws the figure in front of all rows.
    this.marker.priority = Number.MAX_SAFE_INTEGER;
  }

  get shown(): ShownProgress {
    return this.shownProgress.last;
  }

  isHeld(index: number, track: Track): boolean {
    return this.heldRewards.some((each) => each.index === index && each.track === track);
  }

  /** Shows levels above the figure as not reached. */
  override refresh(shownLevels = this.rules.reachedLevels): void {
    super.refresh(Math.min(shownLevels, this.shown.level));
  }

  /** `heldRewards` are already claimed, but look unclaimed until `climb()` has moved them to the figure. */
  resetFigure(heldRewards: readonly ClaimableReward[]): void {
    this.heldRewards = heldRewards;
    this.refresh();
    const { marker, shown } = this;
    if (marker) {
      engine.tweens.stopAllByTarget(marker);
      marker.y = this.figureY(shown.level);
    }
    this.idle();
    void this.scrollTo(shown.level - 1);
  }

  /**
   * Moves the figure to the current level, then the new rewards to the figure. A touch skips the rest of the animation.
   */
  async climb(): Promise<void> {
    const { rules, marker } = this;
    const [from, to] = [this.shown.level, rules.reachedLevels];
    const steps = [
      () => delayPromise(START_DELAY_SECONDS),
      () => Promise.all([this.flyTo(to), this.fillBars(from, to)]),
      () => this.scrollToFigure(to),
      () => delayPromise(PAUSE_SECONDS),
      () => Promise.all(this.climbRows.map((row) => row.moveRewards(marker?.worldPosition ?? ZERO))),
      () => this.playFlourish(),
    ];
    const showEnd = () => {
      this.shownProgress.saveCurrent();
      this.resetFigure([]);
    };
    await playSkippable(this.page, steps, showEnd, isCloseButton);
    // If the player has closed the page, it may be destroyed. The figure must not climb again at the next visit.
    this.shownProgress.saveCurrent();
  }

  /** Moves a level to the lower part of the list, if possible. */
  override scrollTo(index: number, seconds = 0): Promise<unknown> {
    const { view, table } = this;
    const line = Math.max(MIN_FIGURE_HEIGHT, (engine.screen.visibleSize.height - 191) / 2 - 400);
    const y = view.maxOffset.y - (this.figureY(index + 1) - line);
    return view.scrollTo({ y }, seconds, 'sineOut').then(() => table.isValid && table.refresh());
  }

  override tableViewHeightForCellAtIndex(_table: QXTableView, index: number): number {
    return this.rowHeight + (index === 0 ? MEADOW_HEIGHT : 0);
  }

  protected override makeRow(): BasePassCardItems {
    return new ClimbRow(this.page, this.rules, this);
  }

  private get climbRows(): readonly ClimbRow[] {
    return this.rows.filter((row) => row instanceof ClimbRow);
  }

  /** Returns the vertical position of the figure at a level, measured from the bottom of the list. */
  private figureY(level: number): number {
    return MEADOW_HEIGHT + this.rowHeight * level - FIGURE_OFFSET;
  }

  private idle(): void {
    const { climb } = this.rules.look ?? {};
    const isWaiting = this.shown.level <= 1 && climb?.firstLevelAnimation !== undefined;
    const animation = isWaiting ? climb.firstLevelAnimation : climb?.idleAnimation;
    if (animation && this.skeleton?.animation !== animation) this.skeleton?.setAnimation(animation, true);
  }

  private async flyTo(level: number): Promise<void> {
    const { marker, skeleton } = this;
    const { idleAnimation = '', climbAnimation = '' } = this.rules.look?.climb ?? {};
    if (!marker) return;
    playSound(AudioPath.PB_CAT_FLY);
    const top = this.view.maxOffset.y + this.view.node.height - this.view.offset.y;
    // Scrolls while the figure moves, if the figure would come close to the upper edge of the list.
    if (this.figureY(level) > top - this.rowHeight / 2) void this.scrollTo(level - 1, CLIMB_SECONDS);
    void skeleton?.playInto(climbAnimation, idleAnimation);
    await tween(marker)
      .to(CLIMB_SECONDS, { y: this.figureY(level) }, { easing: 'sineOut' })
      .finished();
  }

  /** Fills the bars between the levels `from` and `to` one after another, while the figure moves. */
  private async fillBars(from: number, to: number): Promise<void> {
    const seconds = CLIMB_SECONDS / Math.max(1, to - from);
    for (let level = from; level < to; level++) {
      const row = this.climbRows.find(({ index }) => index === level - 1);
      await (row ? row.fill(seconds) : delayPromise(seconds));
    }
  }

  private async scrollToFigure(level: number): Promise<void> {
    this.shownProgress.saveCurrent();
    this.refresh();
    playSound(AudioPath.PB_BACK_MOVE);
    await Promise.all([
      this.scrollTo(level - 1, SCROLL_SECONDS),
      this.climbRows.find(({ index }) => index === level - 1)?.fill(SCROLL_SECONDS, 0),
    ]);
  }

  private async playFlourish(): Promise<void> {
    playSound(AudioPath.PB_CAT_GET);
    const flourish = this.page.getComponentWithName('flourish', Skeleton);
    if (flourish) {
      flourish.node.active = true;
      void flourish.play(flourish.defaultAnimation);
    }
    await delayPromise(PAUSE_SECONDS);
  }
}
