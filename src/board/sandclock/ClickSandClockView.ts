/*
 * Fills the window from the options that its controller passes to `showView`: either the picture
 * of the first sand clock or a countdown of the seconds left. It does not start a sand clock
 * itself. For the first one, the controller passes a callback that does so, and closing the window
 * runs it.
 */
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { Clock } from '#framework/widgets/Clock';
import { loadItemSprite } from '../items/itemPictures';
import type { SandClockOptions } from './ClickSandClockViewController';

/**
 * The window about sand clocks. It explains the player's first sand clock. Later, it shows the remaining time of the
 * running sand clock.
 */
@registerClass('ClickSandClockView')
export class ClickSandClockView extends BaseView {
  private clock: Clock | undefined;
  private onCloseCallback: (() => void) | undefined;

  override viewPrefabDirectory(): string {
    return 'remote/-views/sandclock/prefab';
  }

  override onInit(): void {
    this.addClickEventListenerByName('ok_btn', () => this.viewController?.hideView());
    const time = this.getNodeWithName('time');
    if (!time) return;
    // Stays undefined if the prefab has no time node; the window then opens without a countdown.
    this.clock = new Clock(this);
    this.clock.bindNode(time);
  }

  override onOpen({ first = false, itemId, leftTime = 0, onCloseCallback }: SandClockOptions = {}): void {
    this.onCloseCallback = onCloseCallback;
    this.setNodeActive('first', first);
    this.setNodeActive('second', !first);
    const icon = this.getComponentWithName('icon_sandclock', Sprite);
    if (first && itemId && icon) void showPictureWhenLoaded(icon, () => loadItemSprite(itemId));
    else this.clock?.setTimeOut(leftTime, false);
  }

  override onClose(): void {
    // The callback is cleared before it runs, so closing again cannot run it twice, and a callback
    // set while it runs is kept.
    const { onCloseCallback } = this;
    this.onCloseCallback = undefined;
    this.clock?.hideTimeOut();
    onCloseCallback?.();
  }
}
