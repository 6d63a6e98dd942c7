import { showRewards } from '#common/rewards/showRewards';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { ViewDefaultAnimator } from '#framework/views/ViewAnimators';
import type { ClaimableReward } from '../PassClaims';
import { PassCardViewTriggerType, TrackName } from '../PassReward';
import { BasePassCardView } from './BasePassCardView';
import { ClimbList } from './ClimbList';

/**
 * A page on which a figure climbs from the last level that the player has seen to the current one.
 * The rewards of the new levels are claimed before the animation. The prefab is created with `climbScreen`.
 */
export abstract class ClimbingPassView extends BasePassCardView {
  declare protected list: ClimbList | undefined;
  /** Claimed rewards of new levels that the player has not seen yet. */
  private unseenRewards: readonly ClaimableReward[] = [];
  private isClimbing = false;

  override vm_setViewAnimator(): void {
    super.vm_setViewAnimator(new SlideAnimator());
  }

  /**
   * `hasNewLevel` is true if the page opens automatically. For the statistics, this page uses other numbers than
   * `BasePassCardView`.
   */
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

  /** Animates the new levels, then shows their rewards. */
  protected override async showNews(): Promise<void> {
    const { rules, list } = this;
    if (this.isClimbing || !list) return;
    this.isClimbing = true;
    this.refresh();
    try {
      for (let animatedLevels = list.shown.level; animatedLevels < rules.reachedLevels && this.isActive(); ) {
        animatedLevels = rules.reachedLevels;
        await this.climb(list);
      }
    } finally {
      this.isClimbing = false;
    }
    if (this.isActive()) this.refresh();
  }

  /** Called when a bought track or level was unlocked. */
  protected override onMoreToClaim(): void {
    this.claimNewLevels();
    void this.showNews();
  }

  private claimNewLevels(): void {
    const { rules, list } = this;
    if (!list) return;
    const { level } = list.shown;
    if (level < rules.reachedLevels) this.unseenRewards = [...this.unseenRewards, ...rules.claimFrom(level)];
    if (!this.isClimbing) list.resetFigure(this.unseenRewards);
    this.refresh();
  }

  private async climb(list: ClimbList): Promise<void> {
    const { unseenRewards } = this;
    this.unseenRewards = [];
    list.resetFigure(unseenRewards);
    await list.climb();
    await showRewards(unseenRewards.flatMap(({ rewards }) => rewards));
  }
}

/** Moves the page in from the left when it opens, and back when it closes. */
class SlideAnimator extends ViewDefaultAnimator {
  protected override resetBeforeTween(node: Node): void {
    node.x = HIDDEN_X;
  }

  protected override createShowTween(node: Node): Tween<Node> {
    return tween(node).to(SLIDE_SECONDS, { x: 0 }, { easing: 'circOut' });
  }

  protected override createHideTween(node: Node): Tween<Node> {
    return tween(node).to(SLIDE_SECONDS, { x: HIDDEN_X }, { easing: 'circIn' });
  }
}

const HIDDEN_X = -1255;
const SLIDE_SECONDS = 0.3;
