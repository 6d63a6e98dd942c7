import { Component } from '#engine/Component';
import { type Label, Overflow } from '#engine/components/Label';
import { component, stored } from '#engine/metadata';

const MAX_LINE_WIDTH = 560;
const PADDING_TOP = 22;
const PADDING_BOTTOM = 23;

/** The text of a toast, which is a short message above most windows. */
@component('Tips', { single: true })
export class Tips extends Component {
  @stored hintLabel: Label | undefined = undefined;

  /** Shows the text in one line, or in several lines of similar length if it is too wide. */
  setHintText(text: string): void {
    const label = this.hintLabel;
    if (!label) return;
    label.overflow = Overflow.None;
    label.text = text;
    const wraps = label.node.width > MAX_LINE_WIDTH;
    if (wraps) {
      label.node.width = Math.ceil(label.node.width / Math.ceil(label.node.width / MAX_LINE_WIDTH)) + label.fontSize;
      label.overflow = Overflow.Grow;
    }
    this.node.height = label.node.height + PADDING_TOP + PADDING_BOTTOM;
  }

  playDisplayAnim(): void {}
}
