import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import type { CardDivinationView } from './CardDivinationView';
import { startPulse, stopPulse } from './pulse';

/** With this luck, the player gets the card that they wish for. */
const MAX_LUCK = 100;

/** Shows the luck for the next wish in percent. The server calculates it. */
export class LuckMeter {
  progressNum = 0;

  constructor(private readonly page: CardDivinationView) {}

  show(luck: number, animated = true): void {
    this.progressNum = luck;
    this.page.setText('luck_num', `${luck}%`);
    const label = this.page.getNodeWithName('luck_num');
    if (luck < MAX_LUCK) stopPulse(label);
    const fill = this.page.getComponentWithName('real_progress', Sprite);
    if (!fill) return;
    engine.tweens.stopAllByTarget(fill);
    const pulseIfFull = () => luck >= MAX_LUCK && startPulse(label, { scale: 1.03, time: 0.7, delay: 0.3 });
    if (luck > 0 && animated) {
      tween(fill)
        .to(0.4, { fillX: luck / MAX_LUCK }, { easing: 'quartInOut' })
        .call(pulseIfFull)
        .start();
    } else {
      fill.fillX = luck / MAX_LUCK;
      pulseIfFull();
    }
  }
}
