import { Component } from '#engine/Component';
import type { Label } from '#engine/components/Label';
import { component, stored } from '#engine/metadata';

/** The words of a toast. */
@component('Tips', { single: true })
export class Tips extends Component {
  @stored hintLabel: Label | undefined = undefined;

  setHintText(text: string): void {
    if (this.hintLabel) this.hintLabel.text = text;
  }

  playDisplayAnim(): void {}
}
