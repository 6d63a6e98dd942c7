import { Component } from '../Component';
import { clamp } from '../math';
import { component, stored } from '../metadata';
import type { Sprite } from './Sprite';

/** Shows a share from 0 to 1 by the length of a bar. */
@component('ProgressBar')
export class ProgressBar extends Component {
  private share = 0;
  private bar: Sprite | undefined;
  private full = 0;
  private upright = false;
  private cut = false;

  @stored
  get barSprite(): Sprite | undefined {
    return this.bar;
  }

  set barSprite(bar: Sprite | undefined) {
    this.bar = bar;
    this.show();
  }

  /** How long the full bar is; 0 takes the length that the bar has at first. */
  @stored
  get totalLength(): number {
    return this.full;
  }

  set totalLength(length: number) {
    this.full = length;
    this.show();
  }

  @stored
  get vertical(): boolean {
    return this.upright;
  }

  set vertical(vertical: boolean) {
    this.upright = vertical;
    this.show();
  }

  /** The bar keeps its size and shows a part of its picture, instead of being shortened. */
  @stored
  get filled(): boolean {
    return this.cut;
  }

  set filled(filled: boolean) {
    this.cut = filled;
    this.show();
  }

  @stored
  get progress(): number {
    return this.share;
  }

  set progress(progress: number) {
    const share = clamp(progress, 0, 1);
    if (share === this.share) return;
    this.share = share;
    this.show();
  }

  override onLoad(): void {
    const node = this.bar?.node;
    if (node && this.full === 0 && !this.cut) this.full = this.upright ? node.height : node.width;
    this.show();
  }

  private show(): void {
    const { bar, share, upright } = this;
    if (!bar) return;
    if (this.cut) {
      bar[upright ? 'fillY' : 'fillX'] = share;
    } else if (this.full > 0) {
      bar.node[upright ? 'height' : 'width'] = this.full * share;
    }
  }
}
