import { Opacity } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { StencilMask } from '#engine/components/StencilMask';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { setLabelText } from '#framework/views/setLabelText';
import type { Ladder, Rung } from './ladder';

const FILLS = 1.2;
const SLIDES = 1.2;
const DIM = 165;

/** The next rungs of the ladder side by side. It shows what was reached until it is told to go on. */
export class RungRow {
  private rungs: readonly Rung[] = [];
  private top: number | undefined;

  constructor(
    private readonly row: Node,
    private readonly ladder: Ladder,
  ) {}

  /** As the save has it. */
  show(): void {
    this.rungs = this.ladder.row;
    this.top = this.ladder.top?.dumplingNum;
    this.row.x = 0;
    this.row.children.forEach((node, place) => {
      const rung = this.rungs[place];
      node.active = rung !== undefined;
      if (rung) this.draw(node, rung);
    });
    this.dimAllBut(this.top === undefined ? -1 : 0);
    this.openWindow(false);
  }

  /** A higher rung is reached than the one that shows. */
  get isBehind(): boolean {
    return this.ladder.top?.dumplingNum !== this.top;
  }

  /** The bars follow what was handed in, one after another. */
  async fill(): Promise<void> {
    for (const [place, node] of this.row.children.entries()) {
      const [bar, rung] = [node.child('speedbg')?.getComponent(ProgressBar), this.rungs[place]];
      const progress = rung ? this.ladder.progressTo(rung, this.ladder.made).share : 0;
      if (!bar || bar.progress >= progress) continue;
      playSound(AudioPath.PB_PROGRESS);
      await tween(bar).to(FILLS, { progress }, { easing: 'circOut' }).finished();
      if (!node.isValid) return;
    }
  }

  /** The rung that was reached shines, the others step back. */
  async light(): Promise<void> {
    const node = this.row.children[this.reached];
    const icon = node?.child('image');
    if (!node || !icon) return;
    this.dimAllBut(this.reached);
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

  /** It comes to the first place; the very first rung stands there already. */
  async slide(): Promise<void> {
    const [first, second] = this.row.children;
    const step = (second?.x ?? 0) - (first?.x ?? 0);
    if (this.reached > 0) {
      this.openWindow(true);
      await tween(this.row)
        .to(SLIDES, { x: -step * this.reached }, { easing: 'circOut' })
        .finished();
    }
  }

  /** Only a row that slides has to be cut at its edges, which costs some drawing; the last rung waits outside. */
  private openWindow(isSliding: boolean): void {
    const { parent: window, children } = this.row;
    const last = children.at(-1);
    if (last) last.active = isSliding;
    const mask = window?.getComponent(StencilMask);
    if (mask) mask.enabled = isSliding;
  }

  /** The place of the highest rung that is reached; it may have gone beyond the row. */
  private get reached(): number {
    const top = this.ladder.top?.dumplingNum ?? 0;
    return this.rungs.findLastIndex(({ dumplingNum }) => dumplingNum <= top);
  }

  private draw(node: Node, rung: Rung): void {
    const { share } = this.ladder.progressTo(rung, this.ladder.made);
    setLabelText(node.child('value'), `+${rung.rewardCount}`);
    setLabelText(node.child('level'), rung.dumplingNum);
    const bar = node.child('speedbg')?.getComponent(ProgressBar);
    if (bar) bar.progress = share;
    const flash = node.child('bsc');
    if (flash) flash.active = false;
  }

  private dimAllBut(place: number): void {
    this.row.children.forEach((node, each) => {
      const opacity = node.getComponent(Opacity);
      if (opacity) opacity.opacity = place < 0 || each === place ? 255 : DIM;
    });
  }
}
