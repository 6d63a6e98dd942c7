import type { BitmapFont } from '../assets/assets';
import { Component } from '../Component';
import { engine } from '../Engine';
import { component, drawn, stored } from '../metadata';
import { NodeEvent } from '../Node';
import { layoutText, type TextLayout } from '../text/layoutText';

export enum HorizontalAlign {
  Left = 0,
  Center = 1,
  Right = 2,
}

export enum VerticalAlign {
  Top = 0,
  Center = 1,
  Bottom = 2,
}

export enum Overflow {
  /** The node takes the size of the text. */
  None = 0,
  /** One line: smaller down to 85 %, then cut with "…". */
  Shrink = 1,
  /** Lines break at the node's width, and its height follows. */
  Grow = 2,
  /** Lines break at the node's width; the node keeps its size. */
  Wrap = 3,
}

/**
 * Heavy titles, names and buttons; bold body; round digits and signs only; the device's own letters for names that
 * players made.
 */
export type FontFace = 'title' | 'body' | 'digits' | 'system';

/** A text in one style. The lines are laid out here, so that its size is known without a renderer. */
@component('Label')
export class Label extends Component {
  @drawn color = 0x4a2a3c;
  private content = '';
  private style = {
    font: 'body' as FontFace,
    fontSize: 24,
    lineHeight: 0,
    letterSpacing: 0,
    overflow: Overflow.None,
    bitmapFont: undefined as BitmapFont | undefined,
  };
  @drawn horizontalAlign = HorizontalAlign.Center;
  @drawn verticalAlign = VerticalAlign.Center;

  private cached: TextLayout | undefined;

  /** Stored before the rest: a text that is set first would already have changed the node's size. */
  @stored
  get overflow(): Overflow {
    return this.style.overflow;
  }

  set overflow(overflow: Overflow) {
    this.restyle('overflow', overflow);
  }

  @stored
  get text(): string {
    return this.content;
  }

  set text(text: string) {
    if (this.content === text) return;
    this.content = text;
    this.changed();
  }

  @stored
  get font(): FontFace {
    return this.style.font;
  }

  set font(font: FontFace) {
    this.restyle('font', font);
  }

  @stored
  get fontSize(): number {
    return this.style.fontSize;
  }

  set fontSize(size: number) {
    this.restyle('fontSize', size);
  }

  /** 0 is 1.4 times the font size. */
  @stored
  get lineHeight(): number {
    return this.style.lineHeight || Math.round(this.style.fontSize * 1.4);
  }

  set lineHeight(height: number) {
    this.restyle('lineHeight', height);
  }

  @stored
  get letterSpacing(): number {
    return this.style.letterSpacing;
  }

  set letterSpacing(spacing: number) {
    this.restyle('letterSpacing', spacing);
  }

  /** Drawn letters instead of a font, for digits and texts that change often. */
  @stored
  get bitmapFont(): BitmapFont | undefined {
    return this.style.bitmapFont;
  }

  set bitmapFont(font: BitmapFont | undefined) {
    this.restyle('bitmapFont', font);
  }

  /** Where each line stands; the renderer draws exactly this. */
  get layout(): TextLayout {
    this.cached ??= layoutText(this.content, {
      ...this.style,
      lineHeight: this.lineHeight,
      width: this.node.width,
      measurer: engine.host.measurer,
    });
    return this.cached;
  }

  override onLoad(): void {
    this.node.on(NodeEvent.Size, this.resized, this);
    this.fit();
  }

  private restyle<K extends keyof Label['style']>(key: K, value: Label['style'][K]): void {
    if (this.style[key] === value) return;
    this.style[key] = value;
    this.changed();
  }

  private changed(): void {
    this.cached = undefined;
    this.redraw();
    if (this.node) this.fit();
  }

  private resized(): void {
    if (this.overflow === Overflow.None) return;
    this.cached = undefined;
    this.redraw();
    this.fit();
  }

  private fit(): void {
    if (this.overflow !== Overflow.None && this.overflow !== Overflow.Grow) return;
    const { width, height } = this.layout;
    if (this.overflow === Overflow.None) this.node.width = width;
    this.node.height = height;
  }
}
