/*
 * Works out the colour of a text outline from three stored settings. The setters of `colorType`
 * and `colorIndex` both lead to `refreshColor`, which picks a hex string from `ButtonColor`. That
 * colour is painted at once, or kept in `sourceColor` while the outline is grey, and the
 * `grayscale` setter paints it when the grey ends.
 */
import { LabelOutline } from '#engine/components/LabelOutline';
import { component, stored } from '#engine/metadata';

export enum LabelOutlineExColorType {
  None = 0,
  ButtonColor = 1,
}

export enum ButtonColorType {
  None = 0,
  Red = 1,
  Green = 2,
  Blue = 3,
  Orange = 4,
  Gray = 5,
}

export const ButtonColor: Readonly<Record<ButtonColorType, string>> = {
  [ButtonColorType.None]: 'FFFFFF',
  [ButtonColorType.Red]: '941814',
  [ButtonColorType.Green]: '2A6901',
  [ButtonColorType.Blue]: '154872',
  [ButtonColorType.Orange]: 'BE620A',
  [ButtonColorType.Gray]: '7B7B7B',
};

const GREY = '7b7b7b';

/** The outline around the text of a button: white, grey, or a dark shade of the button's colour. */
@component('ButtonLabelOutlineEx', { single: true })
export class ButtonLabelOutlineEx extends LabelOutline {
  private type = LabelOutlineExColorType.None;
  private preset = ButtonColorType.None;
  private grey = false;
  /** The colour that the outline gets when it is no longer grey. undefined if it is not grey. */
  private sourceColor: string | undefined;

  @stored
  get colorType(): LabelOutlineExColorType {
    return this.type;
  }

  set colorType(type: LabelOutlineExColorType) {
    this.type = type;
    this.refreshColor();
  }

  @stored
  get colorIndex(): ButtonColorType {
    return this.preset;
  }

  set colorIndex(preset: ButtonColorType) {
    this.preset = preset;
    this.refreshColor();
  }

  @stored
  get grayscale(): boolean {
    return this.grey;
  }

  set grayscale(grey: boolean) {
    this.grey = grey;
    if (grey) {
      this.sourceColor ??= ButtonColor[ButtonColorType.None];
      this.paint(GREY);
      return;
    }
    // `sourceColor` is undefined if the outline was not grey, so setting false again leaves the
    // colour as it is.
    if (this.sourceColor) this.paint(this.sourceColor);
    this.sourceColor = undefined;
  }

  private refreshColor(): void {
    // The preset counts only for the type `ButtonColor`: with type `None` and preset `Red`, the
    // outline gets 'FFFFFF'.
    const preset = this.type === LabelOutlineExColorType.ButtonColor ? this.preset : ButtonColorType.None;
    // A number outside the enum, such as 9, has no entry and gives white.
    const target = ButtonColor[preset] ?? ButtonColor[ButtonColorType.None];
    if (this.grey) this.sourceColor = target;
    else this.paint(target);
  }

  private paint(hex: string): void {
    this.color = Number.parseInt(hex, 16);
  }
}
