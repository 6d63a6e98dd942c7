/*
 * Shows the flat picture, title and red dot of an entrance, and forwards taps to its data.
 * `updateView` reads everything from the data again, so it can run any number of times. The
 * private fields remember the dot and the pulse already applied, which keeps repeated updates from
 * restarting them.
 */
import { RedDot } from '#common/redDots/RedDot';
import { RedDotType } from '#common/redDots/RedDotType';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { BaseButtonView } from './BaseButtonView';
import { areFiguresEnabled } from './ButtonOtherView';

/** Seconds in which the pulsing picture grows or shrinks once. */
const PULSE_STEP_SECONDS = 0.25;
const PULSE_PAUSE_SECONDS = 3;

/** Picture, title and red dot of an entrance. This part receives the taps. */
@registerClass('ButtonContentView')
export class ButtonContentView extends BaseButtonView {
  private dotType = RedDotType.None;
  private isPulsing = false;

  override onInit(): void {
    this.addClickEventListener(this.boundNode, () => this.data?.onClickHandle());
  }

  /** Also updates the red dot when the entrance appears again. */
  override show(): void {
    // Read before `super.show()`, which may change it. The column calls `show` on visible
    // entrances too, and those skip the reset.
    const isBack = this.node?.active === false;
    super.show();
    if (isBack) this.getComponentWithName('red_dot', RedDot)?.resetShow();
  }

  override updateView(): void {
    const { data } = this;
    if (!data) return;
    const hasFigure = data.getSpineData() !== undefined;
    // A remote picture covers the flat one even where skeletons are disabled.
    const isCovered = (hasFigure && areFiguresEnabled()) || data.getRemoteIconPath() !== '';
    this.setPicture('image', isCovered ? '' : data.getIconName());
    this.setPicture('tittle', data.getTitleName());
    this.updateDot(data.redDotType);
    // Without the flag, an update in mid-pulse would take the enlarged scale as the resting one.
    if (data.needBreathAnim() && !this.isPulsing) this.startPulse();
  }

  private updateDot(type: RedDotType): void {
    const dot = this.getComponentWithName('red_dot', RedDot);
    if (!dot || type === this.dotType) return;
    this.dotType = type;
    dot.clear();
    if (type !== RedDotType.None) dot.add(type);
  }

  private startPulse(): void {
    const icon = this.getNodeWithName('image');
    if (!icon) return;
    this.isPulsing = true;
    engine.tweens.stopAllByTarget(icon);
    const { scale, y } = icon;
    // With scale 1 and a centred anchor, a picture 80 high grows to 100 while `y` changes by 10,
    // so one horizontal edge stays in place.
    const full = { scale: scale * 1.25, y: y + icon.height * 0.125 };
    const rest = { scale, y };
    tween(icon)
      .to(PULSE_STEP_SECONDS, full)
      .to(PULSE_STEP_SECONDS, rest)
      .to(PULSE_STEP_SECONDS, full)
      .to(PULSE_STEP_SECONDS, rest)
      .delay(PULSE_PAUSE_SECONDS)
      .repeatForever()
      .start();
  }
}
