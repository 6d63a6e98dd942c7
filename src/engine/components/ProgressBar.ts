import { Component } from '../Component';
import { clamp } from '../math';
import { component, stored } from '../metadata';
import type { Sprite } from './Sprite';

/** Shows a share from 0 to 1 by the length of a bar. */
@component('ProgressBar')
export class ProgressBar extends Component {
  private share = 0;
  private bar: Sprite | undefined;
  private fullLength = 0;
  private isVertical = false;
  private isFilled = false;

  @stored
  get barSprite(): Sprite | undefined {
    return this.bar;
  }

  set barSprite(bar: Sprite | undefined) {
    this.bar = bar;
    this.updateBar();
  }

  /** How long the full bar is; 0 takes the length that the bar has at first. */
  @stored
  get totalLength(): number {
    return this.fullLength;
  }

  set totalLength(length: number) {
    this.fullLength = length;
    this.updateBar();
  }

  @stored
  get vertical(): boolean {
    return this.isVertical;
  }

  set vertical(vertical: boolean) {
    this.isVertical = vertical;
    this.updateBar();
  }

  /** The bar keeps its size and shows a part of its picture, instead of being shortened. */
  @stored
  get filled(): boolean {
    return this.isFilled;
  }

  set filled(filled: boolean) {
    this.isFilled = filled;
    this.updateBar();
  }

  @stored
  get progress(): number {
    return this.share;
  }

  set progress(progress: number) {
    const share = clamp(progress, 0, 1);
    if (share === this.share) return;
    this.share = share;
    this.updateBar();
  }

  override onLoad(): void {
    const node = this.bar?.node;
    if (node && this.fullLength === 0 && !this.isFilled) this.fullLength = this.isVertical ? node.height : node.width;
    this.updateBar();
  }

  private updateBar(): void {
    const { bar, share, isVertical } = this;
    if (!bar) return;
    if (this.isFilled) {
      bar[isVertical ? 'fillY' : 'fillX'] = share;
    } else if (this.fullLength > 0) {
      bar.node[isVertical ? 'height' : 'width'] = this.fullLength * share;
    }
  }
}
