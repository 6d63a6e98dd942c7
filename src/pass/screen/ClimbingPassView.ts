import { showRewards } from '#common/rewards/showRewards';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { ViewDefaultAnimator } from '#framework/views/ViewAnimators';
import type { WaitingReward } from '../PassClaims';
import { PassCardViewTriggerType, TrackName } from '../PassReward';
import { BasePassCardView } from './BasePassCardView';
import { ClimbList } from './ClimbList';

/**
 * The screen of a pass that goes up into the sky: a figure sits on the last level that the player has seen, and climbs to
 * the present one. What the new levels pay is claimed before anything moves. Its template comes from `climbScreen` of the
 * prefab kit.
 */
export abstract class ClimbingPassView extends BasePassCardView {
  declare protected list: ClimbList | undefined;
  /** What the new levels have paid, until the player has seen it. */
  private won: readonly WaitingReward[] = [];
  private isClimbing = false;

  override vm_setViewAnimator(): void {
    super.vm_setViewAnimator(new FromTheSide());
  }

  /** With the argument true it opens by itself, after a new level; reports of these passes number this in their own way. */
  override onOpen(hasNewLevel: unknown = false): void {
    const { rules } = this;
    rules.firstOpen = false;
    rules.passCardUpLevel();
    rules.trackPbEvent(TrackName.BpOpen, {
      trigger_type: hasNewLevel ? PassCardViewTriggerType.NONE : PassCardViewTriggerType.POP,
    });
    this.claimNewLevels();
  }

  override refresh(): void {
    super.refresh();
    if (this.isClimbing) this.setNodeActive('collectBtn', false);
  }

  protected override makeList(): ClimbList {
    return new ClimbList(this, this.rules);
  }

  protected override get hasClaims(): boolean {
    return this.rules.isHasUnGeted() && !this.isClimbing;
  }

  /** A second wish while the figure climbs waits until it has arrived. */
  protected override async welcome(): Promise<void> {
    const { rules, list } = this;
    if (this.isClimbing || !list) return;
    this.isClimbing = true;
    this.refresh();
    try {
      for (let seen = list.shown.level; seen < rules.reached && this.isActive(); ) {
        seen = rules.reached;
        await this.climb(list);
      }
    } finally {
      this.isClimbing = false;
    }
    if (this.isActive()) this.refresh();
  }

  /** A track or a level was bought. */
  protected override onMoreToClaim(): void {
    this.claimNewLevels();
    void this.welcome();
  }

  private claimNewLevels(): void {
    const { rules, list } = this;
    if (!list) return;
    const { level } = list.shown;
    if (level < rules.reached) this.won = [...this.won, ...rules.claimFrom(level)];
    if (!this.isClimbing) list.rest(this.won);
    this.refresh();
  }

  private async climb(list: ClimbList): Promise<void> {
    const { won } = this;
    this.won = [];
    list.rest(won);
    await list.climb();
    await showRewards(won.flatMap(({ rewards }) => rewards));
  }
}

/** It slides in from the left, and leaves there. */
class FromTheSide extends ViewDefaultAnimator {
  protected override resetBeforeTween(node: Node): void {
    node.x = AWAY;
  }

  protected override createShowTween(node: Node): Tween<Node> {
    return tween(node).to(SLIDE, { x: 0 }, { easing: 'circOut' });
  }

  protected override createHideTween(node: Node): Tween<Node> {
    return tween(node).to(SLIDE, { x: AWAY }, { easing: 'circIn' });
  }
}

const AWAY = -1255;
const SLIDE = 0.3;
