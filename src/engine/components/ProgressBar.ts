import { Component } from '../Component';
import { clamp } from '../math';
import { component, stored } from '../metadata';
import type { Sprite } from './Sprite';

/** Shows a value from 0 to 1 as the length of a bar. */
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

  /** Length of the full bar in design units. If it is 0, the bar's length in the prefab is used. */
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

  /** True to cut off a part of the bar's picture. False to resize the bar. */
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
