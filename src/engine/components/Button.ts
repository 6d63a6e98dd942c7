import { Component } from '../Component';
import { component, stored } from '../metadata';
import { type ButtonLike, type Touch, TouchEvent } from '../Touches';
import { callHandlers, type EventHandler } from './EventHandler';

export const CLICK = 'click';

/**
 * Sends "click" (with itself) on its node for a touch that began and ended on it, and takes touches away from all
 * that lies around it. Subclasses follow a press in the `when...` methods, which run before the click.
 */
@component('Button')
export class Button extends Component implements ButtonLike {
  readonly isPressable = true;
  @stored clickEvents: readonly EventHandler[] = [];
  private canBePressed = true;
  private pressed = false;

  @stored
  get interactable(): boolean {
    return this.canBePressed;
  }

  set interactable(interactable: boolean) {
    if (this.canBePressed === interactable) return;
    this.canBePressed = interactable;
    // Whatever it does when it can be pressed again, a finger that rests on it has not pressed that.
    this.pressed = false;
    this.onInteractable();
  }

  override onEnable(): void {
    const { node } = this;
    node.on(TouchEvent.Start, this.touchStarted, this);
    node.on(TouchEvent.Move, this.touchMoved, this);
    node.on(TouchEvent.End, this.touchEnded, this);
    node.on(TouchEvent.Cancel, this.touchCancelled, this);
  }

  override onDisable(): void {
    const { node } = this;
    node.off(TouchEvent.Start, this.touchStarted, this);
    node.off(TouchEvent.Move, this.touchMoved, this);
    node.off(TouchEvent.End, this.touchEnded, this);
    node.off(TouchEvent.Cancel, this.touchCancelled, this);
    this.pressed = false;
  }

  /** A finger has tapped it, though something lay between them. */
  tap(): void {
    if (this.isValid && this.canBePressed && this.isMeant) this.click();
  }

  /** What a tap does, whether or not a finger could. */
  click(): void {
    this.onClick();
    callHandlers(this.clickEvents, this);
    if (this.node.isValid) this.node.emit(CLICK, this);
  }

  /** A finger holds it down, and its end will be a click. */
  protected get isPressed(): boolean {
    return this.pressed;
  }

  /** A finger that lands or lifts now has seen what it presses. */
  protected get isMeant(): boolean {
    return true;
  }

  // Each runs whether or not the button is interactable.
  protected whenTouched(_touch: Touch): void {}
  protected whenMoved(_touch: Touch): void {}
  protected whenReleased(_touch: Touch): void {}
  protected whenCancelled(_touch: Touch): void {}
  /** A click, before anyone else hears of it. */
  protected onClick(): void {}
  /** `interactable` changed. */
  protected onInteractable(): void {}

  private touchStarted(touch: Touch): void {
    touch.stopPropagation();
    const { isMeant } = this;
    this.pressed = this.canBePressed && isMeant;
    if (isMeant) this.whenTouched(touch);
  }

  private touchMoved(touch: Touch): void {
    touch.stopPropagation();
    this.whenMoved(touch);
  }

  private touchEnded(touch: Touch): void {
    touch.stopPropagation();
    this.pressed &&= this.isMeant;
    const clicked = this.pressed;
    this.whenReleased(touch);
    this.pressed = false;
    if (clicked && this.canBePressed && this.isValid) this.click();
  }

  private touchCancelled(touch: Touch): void {
    touch.stopPropagation();
    this.pressed = false;
    this.whenCancelled(touch);
  }
}
