import { ProgressBar } from '#engine/components/ProgressBar';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';

const BAR_SECONDS = 0.5;

/** Row with all items of the event's item line. It highlights the items up to a level. */
export class ItemLevelRow {
  constructor(
    private readonly bar: Node | undefined,
    private readonly lights: readonly Node[],
  ) {}

  show(level: number): void {
    this.updateLights(level);
    const bar = this.bar?.getComponent(ProgressBar);
    if (bar) bar.progress = this.progressOf(level);
  }

  /** Animates the progress bar to the level of a new item, then highlights the item. */
  async animateTo(level: number): Promise<void> {
    const bar = this.bar?.getComponent(ProgressBar);
    if (bar) {
      await tween(bar)
        .to(BAR_SECONDS, { progress: this.progressOf(level) })
        .finished();
    }
    this.updateLights(level);
    playSound(AudioPath.BUFF_CLAIM);
    const light = this.lights[level - 1];
    if (light) tween(light).to(0.2, { scale: 1.4 }, { easing: 'quadOut' }).to(0.2, { scale: 1 }).start();
  }

  private updateLights(level: number): void {
    this.lights.forEach((light, place) => {
      const [lit, dark] = [light.child('lit'), light.child('dark')];
      if (lit) lit.active = place < level;
      if (dark) dark.active = place >= level;
    });
  }

  private progressOf(level: number): number {
    return level === 1 ? 0.02 : Math.max(0, (level - 1) / Math.max(1, this.lights.length - 1));
  }
}
