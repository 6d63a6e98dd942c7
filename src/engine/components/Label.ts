import type { BitmapFont } from '../assets/assets';
import { Component } from '../Component';
import { engine } from '../Engine';
import { component, drawn, storedWithReaction } from '../metadata';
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
  /** The node gets the size of the text. */
  None = 0,
  /** A text that is too wide is scaled down, but not below 85 %. If it is still too wide, it ends with "…". */
  Shrink = 1,
  /** Lines break at the node's width. The node gets the height of the text. */
  Grow = 2,
  /** Lines break at the node's width. The node keeps its height. */
  Wrap = 3,
}

/**
 * Fonts: `title` for titles, names and buttons, `digits` for numbers, `body` for other texts. `system` is the device's
 * font, for names that players have chosen.
 */
export type FontFace = 'title' | 'body' | 'digits' | 'system';

/** Decorator for fields that change the layout of a text. A new value calculates the layout again. */
export const affectsLayout = storedWithReaction((text: { layOutAgain(): void }) => text.layOutAgain());

/** Returns the line height that is used if `lineHeight` is 0, in design units. */
export const defaultLineHeight = (fontSize: number): number => Math.round(fontSize * 1.4);

/**
 * Shows a text in one style. It calculates the lines itself, so that the size of the text is known without a renderer.
 */
@component('Label')
export class Label extends Component {
  @drawn color = 0x4a2a3c;
  @drawn horizontalAlign = HorizontalAlign.Center;
  @drawn verticalAlign = VerticalAlign.Center;
  /**
   * Must be declared before `text`, because prefabs and copies set the fields in this order. Until `overflow` is set, a
   * new text changes the size of the node.
   */
  @affectsLayout overflow = Overflow.None;
  @affectsLayout text = '';
  @affectsLayout font: FontFace = 'body';
  @affectsLayout fontSize = 24;
  /** Height of a line in design units. 0 for 1.4 times the font size. */
  @affectsLayout lineHeight = 0;
  @affectsLayout letterSpacing = 0;
  /** Font whose letters are pictures. It replaces `font`. */
  @affectsLayout bitmapFont: BitmapFont | undefined = undefined;
  private cached: TextLayout | undefined;

  /** The lines as they are drawn. */
  get layout(): TextLayout {
    const { font, fontSize, letterSpacing, overflow, bitmapFont } = this;
    this.cached ??= layoutText(this.text, {
      font,
      fontSize,
      letterSpacing,
      overflow,
      bitmapFont,
      lineHeight: this.lineHeight || defaultLineHeight(fontSize),
      width: this.node.width,
      measurer: engine.host.measurer,
    });
    return this.cached;
  }

  override onLoad(): void {
    this.node.on(NodeEvent.Size, this.resized, this);
    this.resizeNode();
  }

  layOutAgain(): void {
    this.cached = undefined;
    this.redraw();
    if (this.node) this.resizeNode();
  }

  private resized(): void {
    if (this.overflow !== Overflow.None) this.layOutAgain();
  }

  private resizeNode(): void {
    if (this.overflow !== Overflow.None && this.overflow !== Overflow.Grow) return;
    const { width, height } = this.layout;
    if (this.overflow === Overflow.None) this.node.width = width;
    this.node.height = height;
  }
}
