import type { SpriteFrame } from '#engine/assets/assets';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { Node } from '#engine/Node';

/** The stars of a card, one for each level. Star nodes are created when needed, and hidden when a card has fewer. */
export class Moons {
  private readonly sprites: Sprite[];

  constructor(private readonly container: Node) {
    this.sprites = container.children.flatMap((node) => node.getComponent(Sprite) ?? []);
  }

  get visibleStars(): readonly Node[] {
    return this.sprites.flatMap(({ node }) => (node.active ? node : []));
  }

  show(level: number, frame: SpriteFrame | undefined): void {
    while (this.sprites.length < level) this.sprites.push(this.createMoon());
    for (const [i, moon] of this.sprites.entries()) {
      moon.node.active = i < level;
      moon.spriteFrame = frame;
    }
  }

  private createMoon(): Sprite {
    const node = new Node('moon');
    this.container.addChild(node);
    const moon = node.addComponent(Sprite);
    moon.sizeMode = SpriteSize.Raw;
    return moon;
  }
}
