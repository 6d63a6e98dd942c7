import type { SpriteFrame } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { component, stored } from '#engine/metadata';
import { Node } from '#engine/Node';
import { tween } from '#engine/Tween';

/** Returns a random whole number from `least` to `most`, both included. */
const randomWholeNumber = (least: number, most: number): number =>
  least + Math.floor(Math.random() * (most - least + 1));

/** Lets small pictures, such as petals, fall without end. Their nodes are used again after each fall. */
@component('snowVfx')
export class snowVfx extends Component {
  @stored spriteFrames: SpriteFrame[] = [];
  @stored isRandomScale = true;
  private readonly childNodes: Node[] = [];

  setSpriteFrames(frames: readonly SpriteFrame[]): void {
    this.spriteFrames.push(...frames);
  }

  override start(): void {
    this.dropFlakes();
    this.schedule(1 + Math.random(), () => this.dropFlakes());
  }

  private dropFlakes(): void {
    for (let dropped = 0; dropped < randomWholeNumber(3, 6); dropped++)
      this.fall(this.childNodes.pop() ?? this.makeFlake());
  }

  private makeFlake(): Node {
    const flake = new Node('childSnow');
    const sprite = flake.addComponent(Sprite);
    sprite.sizeMode = SpriteSize.Raw;
    sprite.spriteFrame = this.spriteFrames[randomWholeNumber(0, this.spriteFrames.length - 1)];
    this.node.addChild(flake);
    return flake;
  }

  private fall(flake: Node): void {
    const seconds = 1.5 * randomWholeNumber(2, 6);
    const turn = (1600 / seconds) * (Math.random() < 0.5 ? -1 : 1);
    flake.scale = this.isRandomScale ? 0.45 + 0.45 * Math.random() : 1;
    flake.position = { x: 20 * randomWholeNumber(-25, 25), y: 50 };
    const fall = tween(flake)
      .by(seconds, { y: -1600, angle: turn })
      .call(() => this.childNodes.push(flake));
    // A new fall always follows, so all of them together count as an endless animation.
    fall.endless = true;
    fall.start();
  }
}
