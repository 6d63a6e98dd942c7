import { Component } from '../Component';
import { engine } from '../Engine';
import { component, drawn, stored } from '../metadata';
import { layoutRichText, type RichLayout } from '../text/layoutRichText';
import { type FontFace, HorizontalAlign, VerticalAlign } from './Label';

/**
 * A text with marks: <color=#9d6045>, <size=28>, <b>, <outline color=#ffffff width=3>, each closed by </...>, and
 * <br/>. Marks only style what stands between them; nothing of the text is ever run or handed to a page.
 */
@component('RichText', { single: true })
export class RichText extends Component {
  @drawn horizontalAlign = HorizontalAlign.Left;
  @drawn verticalAlign = VerticalAlign.Top;
  private content = '';
  private style = { font: 'body' as FontFace, fontSize: 24, lineHeight: 0, maxWidth: 0, color: 0x4a2a3c };
  private cached: RichLayout | undefined;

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

  /** 0 is 1.4 times the font size; lines with larger letters are higher. */
  @stored
  get lineHeight(): number {
    return this.style.lineHeight || Math.round(this.style.fontSize * 1.4);
  }

  set lineHeight(height: number) {
    this.restyle('lineHeight', height);
  }

  /** Lines break here; 0 never breaks them. */
  @stored
  get maxWidth(): number {
    return this.style.maxWidth;
  }

  set maxWidth(width: number) {
    this.restyle('maxWidth', width);
  }

  /** Where no mark says otherwise. */
  @stored
  get color(): number {
    return this.style.color;
  }

  set color(color: number) {
    this.restyle('color', color);
  }

  /** Where each piece stands; the renderer draws exactly this. */
  get layout(): RichLayout {
    this.cached ??= layoutRichText(this.content, {
      ...this.style,
      lineHeight: this.lineHeight,
      measurer: engine.host.measurer,
    });
    return this.cached;
  }

  override onLoad(): void {
    this.fit();
  }

  private restyle<K extends keyof RichText['style']>(key: K, value: RichText['style'][K]): void {
    if (this.style[key] === value) return;
    this.style[key] = value;
    this.changed();
  }

  private changed(): void {
    this.cached = undefined;
    if (!this.node) return;
    this.redraw();
    this.fit();
  }

  private fit(): void {
    const { width, height } = this.layout;
    this.node.size = { width: this.style.maxWidth || width, height };
  }
}
