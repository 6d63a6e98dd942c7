import type { SpriteAtlas, SpriteFrame } from '../assets/assets';
import { Component } from '../Component';
import { component, drawn, stored } from '../metadata';

export enum SpriteSize {
  /** The node keeps its size, the picture is stretched to it (by its borders when it has them). */
  Custom = 0,
  /** The node takes the size of the whole picture. */
  Raw = 1,
  /** The node takes the size of the visible part. */
  Trimmed = 2,
}

/** Shows one picture in the content rectangle of its node. */
@component('Sprite')
export class Sprite extends Component {
  @drawn color = 0xffffff;
  @drawn grey = false;
  /** Adds its light to what lies beneath. */
  @drawn additive = false;
  /** Repeats the picture instead of stretching it. */
  @drawn tiled = false;
  /** The part of the picture that shows, from the left or bottom, for bars: 0..1. */
  @drawn fillX = 1;
  @drawn fillY = 1;
  /** The same for rings, clockwise from the top; for square pictures that are kept whole. */
  @drawn fillRound = 1;
  /** Where further frames are looked up by name. */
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

  /** Shows a frame of the sprite's own atlas; an unknown name shows nothing. */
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
