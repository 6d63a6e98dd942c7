import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { delayPromise } from '#framework/GameUtils';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import type { BaseView } from '#framework/views/BaseView';
import { isCloseButton } from '#framework/views/isCloseButton';
import { playSkippable } from '#framework/views/playSkippable';
import type { QXTableView } from '#framework/widgets/QXTableView';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import type { WaitingReward } from '../PassClaims';
import type { Track } from '../PassReward';
import type { BasePassCardItems } from './BasePassCardItems';
import { ClimbRow, type ClimbState } from './ClimbRow';
import { Layer, PassList } from './PassList';
import { type Shown, ShownWay } from './ShownWay';

/** Below the first level: the meadow, and room for the large button. */
const FOOT = 210;
/** Where the figure stands in a row, below its upper edge. */
const STAND = 148;
/** Seconds until it sets out, for its way up, for the list to follow, and until gifts fly and are shown. */
const PAUSE = 1;
const CLIMB = 1.5;
const FOLLOW = 1;
const BREATH = 0.5;
/** Nearer to the foot of the screen the figure's gifts would lie under the buttons. */
const LOWEST_LINE = 300;

/** The levels of a pass from the ground up, and a figure on the last one that the player has seen. */
export class ClimbList extends PassList implements ClimbState {
  private readonly way: ShownWay;
  private readonly marker: Node | undefined;
  private readonly skeleton: Skeleton | undefined;
  /** Claimed for levels that the figure has yet to reach. */
  private held: readonly WaitingReward[] = [];

  constructor(page: BaseView, rules: BasePassCardViewController) {
    super(page, rules);
    this.way = new ShownWay(rules);
    this.marker = page.getNodeWithName('marker');
    this.skeleton = page.getComponentWithName('marker', Skeleton);
    if (!this.marker) return;
    this.table.containers[Layer.Levels]?.addChild(this.marker);
    // Over all rows.
    this.marker.priority = Number.MAX_SAFE_INTEGER;
  }

  get shown(): Shown {
    return this.way.last;
  }

  isHeld(index: number, track: Track): boolean {
    return this.held.some((each) => each.index === index && each.track === track);
  }

  /** Levels beyond the figure wait for it. */
  override refresh(reached = this.rules.reached): void {
    super.refresh(Math.min(reached, this.shown.level));
  }

  /** The figure sits where the player saw it last; what was won since then still shows in its place. */
  rest(held: readonly WaitingReward[]): void {
    this.held = held;
    this.refresh();
    const { marker, shown } = this;
    if (marker) {
      engine.tweens.stopAllByTarget(marker);
      marker.y = this.standOf(shown.level);
    }
    this.idle();
    void this.scrollTo(shown.level - 1);
  }

  /** Up to the present level, where the gifts of all new ones fly to the figure. The first touch skips what is left. */
  async climb(): Promise<void> {
    const { rules, marker } = this;
    const [from, to] = [this.shown.level, rules.reached];
    const steps = [
      () => delayPromise(PAUSE),
      () => Promise.all([this.flyTo(to), this.fillWay(from, to)]),
      () => this.follow(to),
      () => delayPromise(BREATH),
      () => Promise.all(this.climbRows.map((row) => row.flyGifts(marker?.worldPosition ?? ZERO))),
      () => this.celebrate(),
    ];
    await playSkippable(this.page, steps, isCloseButton);
    this.way.catchUp();
    if (this.page.isValid()) this.rest([]);
  }

  /** Brings the level with the figure to where the player sees most of what comes next. */
  override scrollTo(index: number, seconds = 0): Promise<unknown> {
    const { view, table } = this;
    const line = Math.max(LOWEST_LINE, (engine.screen.visibleSize.height - 191) / 2 - 400);
    const y = view.maxOffset.y - (this.standOf(index + 1) - line);
    return view.scrollTo({ y }, seconds, 'sineOut').then(() => table.isValid && table.refresh());
  }

  override tableViewHeightForCellAtIndex(_table: QXTableView, index: number): number {
    return this.rowHeight + (index === 0 ? FOOT : 0);
  }

  protected override makeRow(): BasePassCardItems {
    return new ClimbRow(this.page, this.rules, this);
  }

  private get climbRows(): readonly ClimbRow[] {
    return this.rows.filter((row) => row instanceof ClimbRow);
  }

  /** Above the foot of the list. */
  private standOf(level: number): number {
    return FOOT + this.rowHeight * level - STAND;
  }

  private idle(): void {
    const { climb } = this.rules.look ?? {};
    const isWaiting = this.shown.level <= 1 && climb?.waits !== undefined;
    const animation = isWaiting ? climb.waits : climb?.rests;
    if (animation && this.skeleton?.animation !== animation) this.skeleton?.setAnimation(animation, true);
  }

  private async flyTo(level: number): Promise<void> {
    const { marker, skeleton } = this;
    const { rests = '', flies = '' } = this.rules.look?.climb ?? {};
    if (!marker) return;
    playSound(AudioPath.PB_CAT_FLY);
    const top = this.view.maxOffset.y + this.view.node.height - this.view.offset.y;
    // So far that it would leave the screen, the list goes along.
    if (this.standOf(level) > top - this.rowHeight / 2) void this.scrollTo(level - 1, CLIMB);
    void skeleton?.playInto(flies, rests);
    await tween(marker)
      .to(CLIMB, { y: this.standOf(level) }, { easing: 'sineOut' })
      .finished();
  }

  /** One stretch after the other, all of them in the time of the flight. */
  private async fillWay(from: number, to: number): Promise<void> {
    const seconds = CLIMB / Math.max(1, to - from);
    for (let level = from; level < to; level++) {
      const row = this.climbRows.find(({ index }) => index === level - 1);
      await (row ? row.fill(seconds) : delayPromise(seconds));
    }
  }

  private async follow(level: number): Promise<void> {
    this.way.catchUp();
    this.refresh();
    playSound(AudioPath.PB_BACK_MOVE);
    await Promise.all([
      this.scrollTo(level - 1, FOLLOW),
      this.climbRows.find(({ index }) => index === level - 1)?.fill(FOLLOW, 0),
    ]);
  }

  private async celebrate(): Promise<void> {
    playSound(AudioPath.PB_CAT_GET);
    const flourish = this.page.getComponentWithName('flourish', Skeleton);
    if (flourish) {
      flourish.node.active = true;
      void flourish.play(flourish.defaultAnimation);
    }
    await delayPromise(BREATH);
  }
}
