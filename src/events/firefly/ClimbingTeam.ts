import { engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import type { BaseView } from '#framework/views/BaseView';
import type { RankEntry } from '#schema/pb';
import { BottlesItems, LANTERN_COUNT, lanternOf } from './BottlesItems';
import { FireFlyItem } from './FireFlyItem';

const LANTERN_SECONDS = 0.8;
const PAUSE_SECONDS = 0.3;
const TREASURE_SECONDS = 1;

/**
 * The lanterns and fireflies of one team, on its side of the tree. The fireflies fly together from lantern to lantern.
 */
export class ClimbingTeam {
  private readonly lanterns: readonly BottlesItems[];
  private readonly members: readonly FireFlyItem[];
  /** Number of the current animation. An older animation stops when this number has changed. */
  private animationNumber = 0;

  constructor(
    private readonly page: BaseView,
    private readonly lanternNodes: readonly Node[],
    private readonly fireflies: Node,
  ) {
    this.lanterns = lanternNodes.slice(0, LANTERN_COUNT).map((hook) => {
      const lantern = new BottlesItems(page);
      lantern.bindNode(hook);
      return lantern;
    });
    this.members = fireflies.children.map((node) => {
      const member = new FireFlyItem(page);
      member.bindNode(node);
      return member;
    });
  }

  showNames(players: readonly RankEntry[]): void {
    this.members.forEach((member, i) => {
      const player = players[i];
      if (player) member.upData(player);
    });
  }

  show(goal: number, total: number): void {
    this.animationNumber++;
    engine.tweens.stopAllByTarget(this.fireflies);
    const now = lanternOf(goal, total);
    this.lanterns.forEach((lantern, i) => {
      if (i < now) lantern.setFall();
      else if (i === now) lantern.setNow(total, false);
      else lantern.setBase();
    });
    const hook = this.lanternNodes[now];
    if (hook) this.fireflies.position = hook.position;
  }

  /**
   * Animates a change of the team's total from `from` to `to`: the fireflies move from lantern to lantern, and then to
   * `treasure` if it is given.
   */
  async climb(goal: number, from: number, to: number, treasure?: Node): Promise<void> {
    const animationNumber = ++this.animationNumber;
    const isCurrent = () => animationNumber === this.animationNumber && this.page.isActive();
    const [start, end] = [lanternOf(goal, from), lanternOf(goal, to)];
    if (start >= end) this.lanterns[end]?.setNow(to, true);
    for (let place = start + 1; place <= end && isCurrent(); place++) {
      playSound(AudioPath.FIREFLY_FLY);
      this.lanterns[place - 1]?.setFall();
      await this.fly(this.lanternNodes[place], LANTERN_SECONDS);
      if (!isCurrent()) return;
      this.lanterns[place]?.setNow(to, true);
      playSound(AudioPath.FIREFLY_LIGHT);
      await delayPromise(PAUSE_SECONDS);
    }
    if (!treasure || !isCurrent()) return;
    this.lanterns[LANTERN_COUNT - 1]?.setFall();
    await this.fly(treasure, TREASURE_SECONDS);
  }

  /** World bounds of the lantern that the team is filling at this total. */
  rectOf(goal: number, total: number): Rect | undefined {
    return this.lanternNodes[lanternOf(goal, total)]?.child('base_bottle')?.worldBounds;
  }

  private async fly(to: Node | undefined, seconds: number): Promise<void> {
    if (to) await tween(this.fireflies).to(seconds, { x: to.x, y: to.y }, { easing: 'sineInOut' }).finished();
  }
}
