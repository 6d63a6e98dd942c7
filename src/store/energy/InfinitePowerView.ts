/*
 * Keeps the seconds passed to `onOpen` until `onClose` hands them to the player's resource data.
 */
import { PlayerManager } from '#data/PlayerManager';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';

const DEFAULT_SECONDS = 5;

/** A window that gives unlimited energy for a limited time. The time starts when the window is closed. */
@registerClass('InfinitePowerView')
export class InfinitePowerView extends BaseView<'gameassets/-views/power/infinite_power_view'> {
  private seconds = 0;

  override onInit(): void {
    this.addClickEventListenerByName('ok_btn', () => this.viewController?.hideView());
  }

  override onOpen(seconds = DEFAULT_SECONDS): void {
    this.seconds = seconds;
    // Shown in minutes with one decimal: 90 seconds give "1.5".
    this.setText('time', seconds > 0 ? (seconds / 60).toFixed(1) : '0');
    const light = this.getNodeWithName('guang');
    if (!light) return;
    // The rotation never ends by itself, so without this each opening would add another one to the
    // same node.
    engine.tweens.stopAllByTarget(light);
    tween(light).by(5, { angle: -180 }).repeatForever().start();
  }

  override onClose(): void {
    const { seconds } = this;
    // Cleared first, so that the same time can't be granted twice.
    this.seconds = 0;
    if (seconds > 0) PlayerManager.instance?.userResData.triggerInfinitePower(seconds);
  }
}
