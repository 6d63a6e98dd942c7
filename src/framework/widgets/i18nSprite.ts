import { Component } from '#engine/Component';
import { Sprite } from '#engine/components/Sprite';
import { component, stored } from '#engine/metadata';
import { i18nManager, type Translated } from '../i18nManager';

/** Keeps the sprite of its node showing the picture of a name, in the language of the player. */
@component('i18nSprite', { single: true, requires: [Sprite] })
export class i18nSprite extends Component implements Translated {
  @stored i18nkey = '';

  get string(): string {
    return this.i18nkey;
  }

  set string(name: string) {
    this.i18nkey = name;
    i18nManager.getSprite(name, (frame) => {
      const sprite = this.getComponent(Sprite);
      // A later name may have overtaken this one.
      if (sprite?.isValid && this.i18nkey === name) sprite.spriteFrame = frame;
    });
  }

  resetValue(): void {
    this.string = this.i18nkey;
  }

  override onEnable(): void {
    i18nManager.addOrDelSprite(this, true);
    this.resetValue();
  }

  override onDisable(): void {
    i18nManager.addOrDelSprite(this, false);
  }
}
