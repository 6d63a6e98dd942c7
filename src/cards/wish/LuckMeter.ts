import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { breathe, holdBreath } from './breathing';
import type { CardDivinationView } from './CardDivinationView';

/** With this luck, the player gets the card that they wish for. */
const FULL = 100;

/** Shows the luck for the next wish in percent. The server calculates it. */
export class LuckMeter {
  progressNum = 0;

  constructor(private readonly tent: CardDivinationView) {}

  show(luck: number, animated = true): void {
    this.progressNum = luck;
    this.tent.setText('luck_num', `${luck}%`);
    const label = this.tent.getNodeWithName('luck_num');
    if (luck < FULL) holdBreath(label);
    const fill = this.tent.getComponentWithName('real_progress', Sprite);
    if (!fill) return;
    engine.tweens.stopAllByTarget(fill);
    const reached = () => luck >= FULL && breathe(label, { scale: 1.03, time: 0.7, rest: 0.3 });
    if (luck > 0 && animated) {
      tween(fill)
        .to(0.4, { fillX: luck / FULL }, { easing: 'quartInOut' })
        .call(reached)
        .start();
    } else {
      fill.fillX = luck / FULL;
      reached();
    }
  }
}
