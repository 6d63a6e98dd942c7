/*
 * Keeps an on/off state and draws the matching picture on the sprite of its node. Taps go through
 * `flip`, which uses the `switchOn` setter and then tells the listener.
 */
import type { SpriteFrame } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { Button, CLICK } from '#engine/components/Button';
import { Sprite } from '#engine/components/Sprite';
import { component, stored } from '#engine/metadata';

/**
 * A button that is on or off, with a picture for each. `onSwitchStateChanged` is called only after taps, not when code
 * changes `switchOn`.
 */
@component('Switch', { single: true, requires: [Sprite, Button] })
export class Switch extends Component {
  @stored on: SpriteFrame | undefined = undefined;
  @stored off: SpriteFrame | undefined = undefined;
  onSwitchStateChanged: ((isOn: boolean) => void) | undefined;
  private isSwitchOn = false;

  get switchOn(): boolean {
    return this.isSwitchOn;
  }

  set switchOn(on: boolean) {
    // Anything other than exactly true counts as off.
    this.isSwitchOn = on === true;
    this.refresh();
  }

  override onLoad(): void {
    this.node.on(CLICK, this.flip, this);
  }

  override onEnable(): void {
    this.refresh();
  }

  private flip(): void {
    this.switchOn = !this.isSwitchOn;
    // Called after the change, so the handler already reads the new state from `switchOn`.
    this.onSwitchStateChanged?.(this.isSwitchOn);
  }

  private refresh(): void {
    // Without a node or sprite only the state is kept, and `onEnable` draws it later.
    const sprite = this.node?.getComponent(Sprite);
    if (sprite) sprite.spriteFrame = this.isSwitchOn ? this.on : this.off;
  }
}
