import { Component } from '../Component';
import { component, stored } from '../metadata';
import { type ButtonLike, type Touch, TouchEvent } from '../Touches';
import { callHandlers, type EventHandler } from './EventHandler';

export const CLICK = 'click';

/**
 * Sends "click" on its node if a touch starts and ends there. Nodes below the button do not get its touches, except in
 * the capture phase.
 * Subclasses can override the `when...` methods, which are called before the click.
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
    // A touch that has started before this change must not click the button, because the button may do something else
    // now.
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

  /** Clicks the button if it is interactable and `isMeant` is true. Does not call the `when...` methods. */
  tap(): void {
    if (this.isValid && this.canBePressed && this.isMeant) this.click();
  }

  /** Clicks the button, even if a tap would be ignored. */
  click(): void {
    this.onClick();
    callHandlers(this.clickEvents, this);
    if (this.node.isValid) this.node.emit(CLICK, this);
  }

  /** True during a touch that can click the button. */
  protected get isPressed(): boolean {
    return this.pressed;
  }

  /**
   * True if the button accepts a touch that starts or ends now. Subclasses can return false, for example directly after
   * a price has changed.
   */
  protected get isMeant(): boolean {
    return true;
  }

  // The `when...` methods are called even if the button is not interactable.
  protected whenTouched(_touch: Touch): void {}
  protected whenMoved(_touch: Touch): void {}
  protected whenReleased(_touch: Touch): void {}
  protected whenCancelled(_touch: Touch): void {}
  /** Called at a click, before the listeners. */
  protected onClick(): void {}
  /** Called when `interactable` has changed. */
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
