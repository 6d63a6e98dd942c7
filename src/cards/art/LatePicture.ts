import type { SpriteFrame } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { Sprite } from '#engine/components/Sprite';
import { component } from '#engine/metadata';
import type { SharedAtlas } from './SharedAtlas';

/**
 * Fills the sprite of its node from an atlas that has yet to come. Only the newest wish shows, so a row that is used again
 * never wears the picture of the one before.
 */
@component('LatePicture', { single: true })
export class LatePicture extends Component {
  private atlas: SharedAtlas | undefined;
  private wish = {};

  static of({ node }: Sprite): LatePicture {
    return node.getComponent(LatePicture) ?? node.addComponent(LatePicture);
  }

  /** True when it shows. Until then the sprite is empty. */
  async show(atlas: SharedAtlas, frame: string): Promise<boolean> {
    const wish = {};
    this.wish = wish;
    // Taken first: pictures of the same atlas follow each other without a gap.
    const loading = atlas.load(this);
    if (this.atlas !== atlas) this.letGo();
    this.atlas = atlas;
    const picture = (await loading)?.getSpriteFrame(frame);
    if (wish !== this.wish || !this.isValid) return false;
    this.put(picture);
    return picture !== undefined;
  }

  clear(): void {
    this.wish = {};
    this.letGo();
  }

  override onGone(): void {
    this.clear();
  }

  private letGo(): void {
    this.put(undefined);
    this.atlas?.letGo(this);
    this.atlas = undefined;
  }

  private put(picture: SpriteFrame | undefined): void {
    if (!this.isValid) return;
    const sprite = this.node.getComponent(Sprite);
    if (sprite) sprite.spriteFrame = picture;
  }
}
