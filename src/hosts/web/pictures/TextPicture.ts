import type { Container } from 'pixi.js';
import type { Label } from '#engine/components/Label';
import { DigitsPicture } from './DigitsPicture';
import { LabelPicture } from './LabelPicture';
import type { Picture, PictureContext } from './Picture';

/** Draws a label with a normal font or with a bitmap font. The label may switch from one to the other at any time. */
export class TextPicture implements Picture {
  private picture: LabelPicture | DigitsPicture;

  constructor(
    private readonly label: Label,
    private readonly pictureContext: PictureContext,
  ) {
    this.picture = this.make();
  }

  get view(): Container {
    return this.picture.view;
  }

  update(): void {
    if (this.picture instanceof DigitsPicture !== Boolean(this.label.bitmapFont)) {
      this.picture.destroy();
      this.picture = this.make();
    }
    this.picture.update();
  }

  destroy(): void {
    this.picture.destroy();
  }

  private make(): LabelPicture | DigitsPicture {
    return this.label.bitmapFont ? new DigitsPicture(this.label) : new LabelPicture(this.label, this.pictureContext);
  }
}
