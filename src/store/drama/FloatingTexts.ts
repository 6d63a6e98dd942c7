import type { Prefab, SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { randomElement } from '#framework/lists';

const LANE = 24;
/** Maximum time in seconds in which a comment crosses the picture. */
const WAY = 10;

export interface Marks {
  /** Start position of comments in the highest row. */
  readonly start: Node;
  readonly lowest: Node;
  readonly end: Node;
}

/** Comments of viewers that move across the picture. Each row contains one comment at a time. */
export class FloatingTexts {
  private readonly busy = new Set<number>();
  private readonly moving = new Set<Node>();
  private readonly resting: Node[] = [];

  constructor(
    private readonly template: Prefab,
    private readonly pictures: readonly SpriteFrame[],
    private readonly marks: Marks,
  ) {}

  /** Starts another comment in a random row, unless this row is in use. */
  send(): void {
    const { start, lowest, end } = this.marks;
    const lanes = Math.floor((start.y - lowest.y) / LANE);
    const lane = Math.floor(Math.random() * lanes);
    const picture = randomElement(this.pictures);
    if (this.busy.has(lane) || !picture) return;
    this.busy.add(lane);
    const text = this.resting.pop() ?? instantiate(this.template);
    const sprite = text.getComponent(Sprite);
    if (sprite) sprite.spriteFrame = picture;
    start.parent?.addChild(text);
    text.position = { x: start.x, y: start.y - lane * LANE };
    this.moving.add(text);
    tween(text)
      .to(WAY / (1 + Math.random()), { x: end.x })
      .call(() => {
        this.busy.delete(lane);
        this.rest(text);
      })
      .start();
  }

  stop(): void {
    this.busy.clear();
    for (const text of [...this.moving]) this.rest(text);
  }

  destroy(): void {
    this.stop();
    for (const text of this.resting) text.destroy();
    this.resting.length = 0;
  }

  private rest(text: Node): void {
    engine.tweens.stopAllByTarget(text);
    this.moving.delete(text);
    text.removeFromParent();
    this.resting.push(text);
  }
}
