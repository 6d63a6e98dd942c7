import { PlayerManager } from '#data/PlayerManager';
import { Component } from '#engine/Component';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { component } from '#engine/metadata';
import { i18nManager } from '#framework/texts/i18nManager';

/**
 * Component for a sprite or label on a screen that all cups share. The sprite shows the picture of the current cup's
 * points, the label shows the cup's name.
 */
@component('OfCup', { single: true })
export class OfCup extends Component {
  override onEnable(): void {
    const cup = PlayerManager.instance?.userData.cupData?.currentCupData;
    if (!cup) return;
    const sprite = this.getComponent(Sprite);
    const frame = sprite?.atlas?.getSpriteFrame(`cup_pass_${cup.cupId}`);
    if (sprite && frame) sprite.spriteFrame = frame;
    const label = this.getComponent(Label);
    if (label) label.text = i18nManager.getLabel(cup.config.name);
  }
}
