import type { SpriteFrame } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { Sprite } from '#engine/components/Sprite';
import { component } from '#engine/metadata';
import type { SharedAtlas } from './SharedAtlas';

/**
 * Shows a picture of an atlas in the sprite of its node as soon as the atlas is loaded.
 * If another picture is requested in the meantime, only the newest request counts, because list rows reuse their
 * sprites.
 */
@component('LatePicture', { single: true })
export class LatePicture extends Component {
  private atlas: SharedAtlas | undefined;
  private latestRequest = {};

  static of({ node }: Sprite): LatePicture {
    return node.getComponent(LatePicture) ?? node.addComponent(LatePicture);
  }

  /** Resolves with true when the picture is visible, or with false if it was not shown. */
  async show(atlas: SharedAtlas, frame: string): Promise<boolean> {
    const request = {};
    this.latestRequest = request;
    // Requests the new atlas before releasing the old one, because both can use the same file.
    const loading = atlas.load(this);
    if (this.atlas !== atlas) this.releaseAtlas();
    this.atlas = atlas;
    const picture = (await loading)?.getSpriteFrame(frame);
    if (request !== this.latestRequest || !this.isValid) return false;
    this.setFrame(picture);
    return picture !== undefined;
  }

  clear(): void {
    this.latestRequest = {};
    this.releaseAtlas();
  }

  override afterDestroy(): void {
    this.clear();
  }

  private releaseAtlas(): void {
    this.setFrame(undefined);
    this.atlas?.release(this);
    this.atlas = undefined;
  }

  private setFrame(picture: SpriteFrame | undefined): void {
    if (!this.isValid) return;
    const sprite = this.node.getComponent(Sprite);
    if (sprite) sprite.spriteFrame = picture;
  }
}
