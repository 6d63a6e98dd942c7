import { Component } from '../Component';
import { engine } from '../Engine';
import { component, stored } from '../metadata';
import { type Touch, TouchEvent } from '../Touches';
import type { Label } from './Label';

/** Events of a text input, sent on its node. The argument is the `TextInput`. */
export const TextInputEvent = {
  Began: 'editing-did-began',
  Changed: 'text-changed',
  Ended: 'editing-did-ended',
  /** The player has pressed Enter. */
  Entered: 'editing-return',
} as const;

/** A text field with one line. A tap opens the device's own text field, in which the player types. */
@component('TextInput', { single: true })
export class TextInput extends Component {
  /** Maximum number of characters that the player can enter. 0 for no limit. */
  @stored maxLength = 0;
  private content = '';
  private placeholderText = '';
  private label: Label | undefined;
  private hintLabel: Label | undefined;
  private close: (() => void) | undefined;

  @stored
  get text(): string {
    return this.content;
  }

  set text(text: string) {
    this.content = text;
    this.updateLabels();
  }

  @stored
  get placeholder(): string {
    return this.placeholderText;
  }

  set placeholder(placeholder: string) {
    this.placeholderText = placeholder;
    this.updateLabels();
  }

  @stored
  get textLabel(): Label | undefined {
    return this.label;
  }

  set textLabel(label: Label | undefined) {
    this.label = label;
    this.updateLabels();
  }

  /** Label for `placeholder`. Visible while the text is empty and is not being edited. */
  @stored
  get placeholderLabel(): Label | undefined {
    return this.hintLabel;
  }

  set placeholderLabel(label: Label | undefined) {
    this.hintLabel = label;
    this.updateLabels();
  }

  get isEditing(): boolean {
    return this.close !== undefined;
  }

  override onEnable(): void {
    this.node.on(TouchEvent.Start, this.keepTouch, this);
    this.node.on(TouchEvent.End, this.onTap, this);
  }

  override onDisable(): void {
    this.node.off(TouchEvent.Start, this.keepTouch, this);
    this.node.off(TouchEvent.End, this.onTap, this);
    this.blur();
  }

  focus(): void {
    const field = engine.host.textField;
    if (this.close || !field) return;
    this.node.emit(TextInputEvent.Began, this);
    this.close = field.open({
      node: this.node,
      text: this.content,
      maxLength: this.maxLength,
      onChange: (text) => this.write(text),
      onClose: () => this.onClosed(),
      onEnter: () => this.node.emit(TextInputEvent.Entered, this),
    });
    this.updateLabels();
  }

  /** Closes the device's text field. The text stays. */
  blur(): void {
    this.close?.();
    this.onClosed();
  }

  private write(text: string): void {
    const line = text.replace(/[\r\n]+/g, ' ');
    const cut = this.maxLength > 0 ? [...line].slice(0, this.maxLength).join('') : line;
    if (cut === this.content) return;
    this.text = cut;
    this.node.emit(TextInputEvent.Changed, this);
  }

  private onClosed(): void {
    if (!this.close) return;
    this.close = undefined;
    this.updateLabels();
    this.node.emit(TextInputEvent.Ended, this);
  }

  private keepTouch(touch: Touch): void {
    touch.stopPropagation();
  }

  private onTap(touch: Touch): void {
    touch.stopPropagation();
    this.focus();
  }

  /** Updates the labels. They are hidden while the device's text field is open, because that shows the text. */
  private updateLabels(): void {
    const { label, hintLabel, content } = this;
    if (label) {
      label.text = content;
      label.enabled = !this.isEditing;
    }
    if (hintLabel) {
      hintLabel.text = this.placeholderText;
      hintLabel.enabled = !this.isEditing && content === '';
    }
  }
}
