import { Component } from '#engine/Component';
import { Sprite } from '#engine/components/Sprite';
import { component, stored } from '#engine/metadata';
import { i18nManager, type Translated } from '../texts/i18nManager';

/** Shows a picture in the player's language, by its name. */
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
      // The name may have changed while the picture was being loaded.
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
