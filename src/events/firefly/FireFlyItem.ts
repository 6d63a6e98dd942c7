import { PlayerManager } from '#data/PlayerManager';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { pick } from '#framework/lists';
import { ChildView } from '#framework/views/ChildView';
import { nameOf } from '#rank/common/RankedPlayer';
import type { RankEntry } from '#schema/pb';

const LONGEST = 4;
const FLOATS = 20;
const EASINGS = ['quadIn', 'quadOut', 'sineIn', 'sineOut', 'linear', 'linear'] as const;

/** As much of a name as fits below a firefly, in whole signs. */
export function shortName(name: string): string {
  const signs = Array.from(name);
  return signs.length > LONGEST ? `${signs.slice(0, LONGEST).join('')}...` : name;
}

/** Somebody of a team: a firefly with a name. */
export class FireFlyItem extends ChildView {
  override onInit(): void {
    const figure = this.getNodeWithName('spine');
    if (figure) this.float(figure.y);
  }

  override onDestroy(): void {
    const figure = this.getNodeWithName('spine');
    if (figure) engine.tweens.stopAllByTarget(figure);
  }

  upData(entry: RankEntry): void {
    const isMe = entry.userId === PlayerManager.instance?.userData.userId;
    this.setText('name_label', isMe ? '我' : shortName(nameOf(entry)) || '...');
  }

  private float(rest: number): void {
    const figure = this.getNodeWithName('spine');
    if (!figure || !this.isValid()) return;
    const time = 1.5 + Math.random() / 2;
    const [down = 'linear', up = 'linear'] = pick(EASINGS, 2);
    tween(figure)
      .to(time, { y: rest - FLOATS / 2 }, { easing: down })
      .to(time, { y: rest + FLOATS / 2 }, { easing: up })
      .call(() => this.float(rest))
      .start();
  }
}
