/*
 * Handles the warehouse button on the board. On creation it registers itself with the controller,
 * which then uses its position and bounds and calls `playAddItemAnim` after storing an item.
 */
import { engine } from '#engine/Engine';
import { type Point, Rect, ZERO } from '#engine/math';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { ChildView } from '#framework/views/ChildView';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';

/**
 * The button of the warehouse. A tap opens the warehouse. The player can also drop items on the button to store them.
 */
export class WareHouseEntryView extends ChildView {
  private orgPoint: Point = ZERO;

  override onInit(): void {
    const warehouse = Entry.getController('WareHouseViewController');
    if (warehouse) warehouse.wareHouseEntry = this;
    // The resting position is kept now, because the icon's own position changes during the
    // animation.
    this.orgPoint = this.getNodeWithName('warehouse_icon')?.position ?? ZERO;
    this.addClickEventListener(this.boundNode, () => {
      PlatformManager.instance.platform?.vibrate(VibrateType.Light);
      Entry.getController('WareHouseViewController')?.showView();
    });
  }

  get worldPosition(): Point {
    return this.node?.worldPosition ?? ZERO;
  }

  get worldRect(): Rect {
    return this.node?.worldBounds ?? new Rect(0, 0, 0, 0);
  }

  playAddItemAnim(): void {
    const icon = this.getNodeWithName('warehouse_icon');
    if (!icon) return;
    const { x, y } = this.orgPoint;
    // A second item may arrive in mid-jump. Stopping and resetting the icon keeps it from drifting
    // or staying squashed.
    engine.tweens.stopAllByTarget(icon);
    icon.scale = 1;
    icon.position = this.orgPoint;
    // Squash 0.2, rise by 5 in 0.2, fall and squash 0.3, recover 0.1: about 0.8 seconds
    // altogether.
    tween(icon)
      .to(0.2, { scaleX: 1.3, scaleY: 0.7 })
      .parallel(
        tween(icon).to(0.2, { x, y: y + 5 }, { easing: 'circOut' }),
        tween(icon).to(0.1, { scaleX: 0.7, scaleY: 1.3 }),
      )
      .parallel(
        tween(icon).to(0.15, { x, y }, { easing: 'circIn' }),
        tween(icon).delay(0.15).to(0.15, { scaleX: 1.3, scaleY: 0.7 }, { easing: 'backOut' }),
      )
      .to(0.1, { scale: 1 }, { easing: 'backOut' })
      .start();
  }
}
