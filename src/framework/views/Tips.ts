import { Component } from '#engine/Component';
import { type Label, Overflow } from '#engine/components/Label';
import { component, stored } from '#engine/metadata';

/** Of a line. */
const WIDEST = 560;
const ABOVE = 22;
const BELOW = 23;

/** The words of a toast. */
@component('Tips', { single: true })
export class Tips extends Component {
  @stored hintLabel: Label | undefined = undefined;

  /** One line; two or more when it would not fit between the edges of the screen. */
  setHintText(text: string): void {
    const label = this.hintLabel;
    if (!label) return;
    label.overflow = Overflow.None;
    label.text = text;
    const wraps = label.node.width > WIDEST;
    if (wraps) {
      label.node.width = Math.ceil(label.node.width / Math.ceil(label.node.width / WIDEST)) + label.fontSize;
      label.overflow = Overflow.Grow;
    }
    this.node.height = label.node.height + ABOVE + BELOW;
  }

  playDisplayAnim(): void {}
}
