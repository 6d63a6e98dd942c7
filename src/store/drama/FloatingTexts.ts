import type { Prefab, SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { randomElement } from '#framework/utils/lists';

const ROW_HEIGHT = 24;
/** Maximum time in seconds in which a text crosses the picture. */
const MAX_SECONDS = 10;

export interface TextArea {
  /** Start position of texts in the highest row. */
  readonly start: Node;
  readonly lowest: Node;
  readonly end: Node;
}

/** Lines of the characters that move across the cover. Each row contains at most one text at a time. */
export class FloatingTexts {
  private readonly usedRows = new Set<number>();
  private readonly moving = new Set<Node>();
  private readonly unusedTexts: Node[] = [];

  constructor(
    private readonly template: Prefab,
    private readonly pictures: readonly SpriteFrame[],
    private readonly area: TextArea,
  ) {}

  /** Starts another text in a random row. Does nothing if this row is in use. */
  addText(): void {
    const { start, lowest, end } = this.area;
    const rowCount = Math.floor((start.y - lowest.y) / ROW_HEIGHT);
    const row = Math.floor(Math.random() * rowCount);
    const picture = randomElement(this.pictures);
    if (this.usedRows.has(row) || !picture) return;
    this.usedRows.add(row);
    const text = this.unusedTexts.pop() ?? instantiate(this.template);
    const sprite = text.getComponent(Sprite);
    if (sprite) sprite.spriteFrame = picture;
    start.parent?.addChild(text);
    text.position = { x: start.x, y: start.y - row * ROW_HEIGHT };
    this.moving.add(text);
    tween(text)
      .to(MAX_SECONDS / (1 + Math.random()), { x: end.x })
      .call(() => {
        this.usedRows.delete(row);
        this.remove(text);
      })
      .start();
  }

  stop(): void {
    this.usedRows.clear();
    for (const text of [...this.moving]) this.remove(text);
  }

  destroy(): void {
    this.stop();
    for (const text of this.unusedTexts) text.destroy();
    this.unusedTexts.length = 0;
  }

  private remove(text: Node): void {
    engine.tweens.stopAllByTarget(text);
    this.moving.delete(text);
    text.removeFromParent();
    this.unusedTexts.push(text);
  }
}
