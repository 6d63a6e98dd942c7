import { Opacity } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { StencilMask } from '#engine/components/StencilMask';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { setLabelText } from '#framework/views/setLabelText';
import type { DumplingMilestone, DumplingMilestones } from './DumplingMilestones';

const FILL_SECONDS = 1.2;
const SLIDE_SECONDS = 1.2;
const DIMMED_OPACITY = 165;

/** The row of milestones for finished dumplings. It changes only when `show` or one of its animations is called. */
export class MilestoneRow {
  private milestones: readonly DumplingMilestone[] = [];
  private shownReachedCount: number | undefined;

  constructor(
    private readonly row: Node,
    private readonly dumplings: DumplingMilestones,
  ) {}

  /** Shows the saved state without animations. */
  show(): void {
    this.milestones = this.dumplings.row;
    this.shownReachedCount = this.dumplings.lastReached?.dumplingNum;
    this.row.x = 0;
    this.row.children.forEach((node, place) => {
      const milestone = this.milestones[place];
      node.active = milestone !== undefined;
      if (milestone) this.showMilestone(node, milestone);
    });
    this.highlightOnly(this.shownReachedCount === undefined ? -1 : 0);
    this.setSliding(false);
  }

  /** True if the highest reached milestone has changed since the last call of `show`. */
  get isOutdated(): boolean {
    return this.dumplings.lastReached?.dumplingNum !== this.shownReachedCount;
  }

  /** Animates the progress bars one after the other. */
  async animateBars(): Promise<void> {
    for (const [place, node] of this.row.children.entries()) {
      const [bar, milestone] = [node.child('speedbg')?.getComponent(ProgressBar), this.milestones[place]];
      const progress = milestone ? this.dumplings.progressTo(milestone, this.dumplings.madeCount).share : 0;
      if (!bar || bar.progress >= progress) continue;
      playSound(AudioPath.PB_PROGRESS);
      await tween(bar).to(FILL_SECONDS, { progress }, { easing: 'circOut' }).finished();
      if (!node.isValid) return;
    }
  }

  /** Highlights the milestone that was reached, and dims the others. */
  async highlightReached(): Promise<void> {
    const node = this.row.children[this.reachedIndex];
    const icon = node?.child('image');
    if (!node || !icon) return;
    this.highlightOnly(this.reachedIndex);
    playSound(AudioPath.PB_GET_BLINK);
    const flash = node.child('bsc');
    if (flash) flash.active = true;
    void flash?.getComponent(Skeleton)?.play('idle');
    const { scaleX: scale } = icon;
    await tween(icon)
      .to(0.231, { scale: 0.75 * scale })
      .to(0.231, { scale: 1.05 * scale })
      .to(0.264, { scale })
      .finished();
  }

  /** Moves the row so that the reached milestone comes first. Does nothing if it is already the first one. */
  async slideToReached(): Promise<void> {
    const [first, second] = this.row.children;
    const step = (second?.x ?? 0) - (first?.x ?? 0);
    if (this.reachedIndex > 0) {
      this.setSliding(true);
      await tween(this.row)
        .to(SLIDE_SECONDS, { x: -step * this.reachedIndex }, { easing: 'circOut' })
        .finished();
    }
  }

  /**
   * Enables the mask only while the row moves, because it makes rendering slower. The last milestone is visible only
   * during this time.
   */
  private setSliding(isSliding: boolean): void {
    const { parent: window, children } = this.row;
    const last = children.at(-1);
    if (last) last.active = isSliding;
    const mask = window?.getComponent(StencilMask);
    if (mask) mask.enabled = isSliding;
  }

  /** Index in `milestones` of the highest one that the player has reached, or -1 if there is none. */
  private get reachedIndex(): number {
    const top = this.dumplings.lastReached?.dumplingNum ?? 0;
    return this.milestones.findLastIndex(({ dumplingNum }) => dumplingNum <= top);
  }

  private showMilestone(node: Node, milestone: DumplingMilestone): void {
    const { share } = this.dumplings.progressTo(milestone, this.dumplings.madeCount);
    setLabelText(node.child('value'), `+${milestone.rewardCount}`);
    setLabelText(node.child('level'), milestone.dumplingNum);
    const bar = node.child('speedbg')?.getComponent(ProgressBar);
    if (bar) bar.progress = share;
    const flash = node.child('bsc');
    if (flash) flash.active = false;
  }

  private highlightOnly(place: number): void {
    this.row.children.forEach((node, each) => {
      const opacity = node.getComponent(Opacity);
      if (opacity) opacity.opacity = place < 0 || each === place ? 255 : DIMMED_OPACITY;
    });
  }
}
