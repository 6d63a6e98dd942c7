import type { SpriteAtlas, SpriteFrame } from '../assets/assets';
import { Component } from '../Component';
import { component, drawn, stored } from '../metadata';

export enum SpriteSize {
  /** The node keeps its size, whatever the size of the picture. */
  Custom = 0,
  /** The node gets the size of the whole picture, including transparent borders. */
  Raw = 1,
  /** The node gets the size of the picture without its transparent borders. */
  Trimmed = 2,
}

/** Shows a picture in the rectangle of its node. */
@component('Sprite')
export class Sprite extends Component {
  @drawn color = 0xffffff;
  @drawn grey = false;
  /** True to add the colours of the picture to those below it, for light effects. */
  @drawn additive = false;
  /** True to repeat the picture instead of stretching it. */
  @drawn tiled = false;
  /** Visible part of the picture from 0 to 1, starting at the left edge. */
  @drawn fillX = 1;
  /** Visible part of the picture from 0 to 1, starting at the bottom edge. */
  @drawn fillY = 1;
  /**
   * Visible part of the picture from 0 to 1, clockwise from the top. Below 1, the picture is distorted if its
   * transparent borders were removed.
   */
  @drawn fillRound = 1;
  /** Atlas whose frames can be shown by name. */
  @stored atlas: SpriteAtlas | undefined = undefined;

  private frame: SpriteFrame | undefined;
  private mode = SpriteSize.Custom;

  @stored
  get sizeMode(): SpriteSize {
    return this.mode;
  }

  set sizeMode(mode: SpriteSize) {
    this.mode = mode;
    this.resizeNode();
  }

  @stored
  get spriteFrame(): SpriteFrame | undefined {
    return this.frame;
  }

  set spriteFrame(frame: SpriteFrame | undefined) {
    if (this.frame === frame) return;
    this.frame = frame;
    this.resizeNode();
    this.redraw();
  }

  /** Shows a frame of `atlas`. Returns false and shows nothing if the atlas has no such frame. */
  setFrameByName(name: string): boolean {
    this.spriteFrame = this.atlas?.getSpriteFrame(name);
    return this.spriteFrame !== undefined;
  }

  private resizeNode(): void {
    const frame = this.frame;
    if (!frame || !this.node || this.mode === SpriteSize.Custom) return;
    const { width, height, resolution } = frame.shape;
    this.node.size =
      this.mode === SpriteSize.Raw
        ? { width: frame.width, height: frame.height }
        : { width: width / resolution, height: height / resolution };
  }
}
