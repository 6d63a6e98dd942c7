import { engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { delayPromise } from '#framework/GameUtils';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import type { BaseView } from '#framework/views/BaseView';
import type { RankEntry } from '#schema/pb';
import { BottlesItems, lanternOf, ROW } from './BottlesItems';
import { FireFlyItem } from './FireFlyItem';

const STEP = 0.8;
const RESTS = 0.3;
const HOME = 1;

/**
 * The lanterns and fireflies of one team, on its side of the tree. The fireflies fly together from lantern to lantern.
 */
export class ClimbingTeam {
  private readonly lanterns: readonly BottlesItems[];
  private readonly members: readonly FireFlyItem[];
  /** Number of the current animation. An older animation stops when it sees a new number. */
  private flight = 0;

  constructor(
    private readonly page: BaseView,
    private readonly hooks: readonly Node[],
    private readonly fliers: Node,
  ) {
    this.lanterns = hooks.slice(0, ROW).map((hook) => {
      const lantern = new BottlesItems(page);
      lantern.bindNode(hook);
      return lantern;
    });
    this.members = fliers.children.map((node) => {
      const member = new FireFlyItem(page);
      member.bindNode(node);
      return member;
    });
  }

  name(players: readonly RankEntry[]): void {
    this.members.forEach((member, i) => {
      const player = players[i];
      if (player) member.upData(player);
    });
  }

  draw(goal: number, total: number): void {
    this.flight++;
    engine.tweens.stopAllByTarget(this.fliers);
    const now = lanternOf(goal, total);
    this.lanterns.forEach((lantern, i) => {
      if (i < now) lantern.setFall();
      else if (i === now) lantern.setNow(total, false);
      else lantern.setBase();
    });
    const hook = this.hooks[now];
    if (hook) this.fliers.position = hook.position;
  }

  /** Animates the fireflies to the lantern for the new total `to`. The winning team also flies to the treasure. */
  async climb(goal: number, from: number, to: number, treasure?: Node): Promise<void> {
    const flight = ++this.flight;
    const goesOn = () => flight === this.flight && this.page.isActive();
    const [start, end] = [lanternOf(goal, from), lanternOf(goal, to)];
    if (start >= end) this.lanterns[end]?.setNow(to, true);
    for (let place = start + 1; place <= end && goesOn(); place++) {
      playSound(AudioPath.FIREFLY_FLY);
      this.lanterns[place - 1]?.setFall();
      await this.fly(this.hooks[place], STEP);
      if (!goesOn()) return;
      this.lanterns[place]?.setNow(to, true);
      playSound(AudioPath.FIREFLY_LIGHT);
      await delayPromise(RESTS);
    }
    if (!treasure || !goesOn()) return;
    this.lanterns[ROW - 1]?.setFall();
    await this.fly(treasure, HOME);
  }

  /** World bounds of the lantern that the team is filling at this total. */
  rectOf(goal: number, total: number): Rect | undefined {
    return this.hooks[lanternOf(goal, total)]?.child('base_bottle')?.worldBounds;
  }

  private async fly(to: Node | undefined, seconds: number): Promise<void> {
    if (to) await tween(this.fliers).to(seconds, { x: to.x, y: to.y }, { easing: 'sineInOut' }).finished();
  }
}
