import { Component } from '../Component';
import { engine } from '../Engine';
import { component, drawn } from '../metadata';
import { layoutRichText, type RichLayout } from '../text/layoutRichText';
import { affectsLayout, defaultLineHeight, type FontFace, HorizontalAlign, VerticalAlign } from './Label';

/**
 * A text with tags for parts in another style: <color=#9d6045>, <size=28>, <b> and <outline color=#ffffff width=3>,
 * each closed by </...>, and <br/> for a new line.
 * Texts of players are safe: a tag can only change the style or start a new line.
 */
@component('RichText', { single: true })
export class RichText extends Component {
  @drawn horizontalAlign = HorizontalAlign.Left;
  @drawn verticalAlign = VerticalAlign.Top;
  @affectsLayout text = '';
  @affectsLayout font: FontFace = 'body';
  @affectsLayout fontSize = 24;
  /** Height of a line in design units. 0 for 1.4 times the font size. Lines with larger letters are higher. */
  @affectsLayout lineHeight = 0;
  /** Width in design units at which lines break. 0 if they never break. */
  @affectsLayout maxWidth = 0;
  /** Colour of the text outside of <color> tags. */
  @affectsLayout color = 0x4a2a3c;
  private cached: RichLayout | undefined;

  /** The lines and their parts as they are drawn. */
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
