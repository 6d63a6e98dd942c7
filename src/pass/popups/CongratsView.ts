/*
 * Plays a winning sound and a light vibration when the window opens, while a light behind the
 * character turns and has its lower corners masked off.
 */
import { StencilMask } from '#engine/components/StencilMask';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';

@registerClass('CongratsView')
export class CongratsView extends BaseView<'remote/-passcard/passunlock/congrats_view'> {
  override onInit(): void {
    const light = this.getNodeWithName('juhuaguang');
    // Each step turns the light by a further -180 degrees in 5 seconds, so a full turn takes 10
    // seconds and the repetition has no jump.
    if (light) tween(light).by(5, { angle: -180 }).repeatForever().start();
  }

  override onOpen(): void {
    playSound(AudioPath.SFX_WINNING);
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    this.cutLight();
  }

  /** Cuts off the lower part of the light behind the character. */
  private cutLight(): void {
    const mask = this.getComponentWithName('lightMask', StencilMask);
    if (!mask) return;
    const { width, height } = mask.node;
    // The mask is centred on x = 0. With a width of 750, `side` is 375: the outline reaches y = 0
    // only between -188 and 188, and rises to 60 at the left edge and 55 at the right.
    const side = width / 2;
    const edge = [
      [-side, height],
      [-side, 60],
      [-188, 0],
      [188, 0],
      [side, 55],
      [side, height],
    ];
    mask.shapes = [{ kind: 'polygon', points: edge.map(([x = 0, y = 0]) => ({ x, y })) }];
  }
}
