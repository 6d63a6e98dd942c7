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

/** A field on which the places of the letters depend. */
export const affectsLayout = storedWithReaction((text: { layOutAgain(): void }) => text.layOutAgain());

/** From one line to the next, where nothing else is wished for. */
export const defaultLineHeight = (fontSize: number): number => Math.round(fontSize * 1.4);

/** A text in one style. The lines are laid out here, so that its size is known without a renderer. */
@component('Label')
export class Label extends Component {
  @drawn color = 0x4a2a3c;
  @drawn horizontalAlign = HorizontalAlign.Center;
  @drawn verticalAlign = VerticalAlign.Center;
  /** Stored before the text, which would already change the node's size. */
  @affectsLayout overflow = Overflow.None;
  @affectsLayout text = '';
  @affectsLayout font: FontFace = 'body';
  @affectsLayout fontSize = 24;
  /** 0 is the usual one. */
  @affectsLayout lineHeight = 0;
  @affectsLayout letterSpacing = 0;
  /** Drawn letters instead of a font, for digits and texts that change often. */
  @affectsLayout bitmapFont: BitmapFont | undefined = undefined;
  private cached: TextLayout | undefined;

  /** Where each line stands; the renderer draws exactly this. */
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
