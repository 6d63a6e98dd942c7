import { Component } from '../Component';
import { engine } from '../Engine';
import { component, drawn } from '../metadata';
import { layoutRichText, type RichLayout } from '../text/layoutRichText';
import { affectsLayout, defaultLineHeight, type FontFace, HorizontalAlign, VerticalAlign } from './Label';

/**
 * A text with marks: <color=#9d6045>, <size=28>, <b>, <outline color=#ffffff width=3>, each closed by </...>, and
 * <br/>. Marks only style what stands between them; nothing of the text is ever run or handed to a page.
 */
@component('RichText', { single: true })
export class RichText extends Component {
  @drawn horizontalAlign = HorizontalAlign.Left;
  @drawn verticalAlign = VerticalAlign.Top;
  @affectsLayout text = '';
  @affectsLayout font: FontFace = 'body';
  @affectsLayout fontSize = 24;
  /** 0 is the usual one; lines with larger letters are higher. */
  @affectsLayout lineHeight = 0;
  /** Lines break here; 0 never breaks them. */
  @affectsLayout maxWidth = 0;
  /** Where no mark says otherwise. */
  @affectsLayout color = 0x4a2a3c;
  private cached: RichLayout | undefined;

  /** Where each piece stands; the renderer draws exactly this. */
  get layout(): RichLayout {
    const { font, fontSize, maxWidth, color } = this;
    this.cached ??= layoutRichText(this.text, {
      font,
      fontSize,
      maxWidth,
      color,
      lineHeight: this.lineHeight || defaultLineHeight(fontSize),
      measurer: engine.host.measurer,
    });
    return this.cached;
  }

  override onLoad(): void {
    this.resizeNode();
  }

  layOutAgain(): void {
    this.cached = undefined;
    this.redraw();
    if (this.node) this.resizeNode();
  }

  private resizeNode(): void {
    const { width, height } = this.layout;
    this.node.size = { width: this.maxWidth || width, height };
  }
}
