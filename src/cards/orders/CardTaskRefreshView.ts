/*
 * Asks for a confirmation and runs the callback given to `onOpen` only if the player presses
 * `refresh_btn`. Pressing `cancel_btn` just closes the window.
 */
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';

@registerClass('CardTaskRefreshView')
export class CardTaskRefreshView extends BaseView<'remote/-card/taskrefresh/card_task_refresh_view'> {
  private refresh: (() => void) | undefined;

  override onInit(): void {
    this.addClickEventListenerByName('refresh_btn', () => {
      const { refresh } = this;
      this.viewController?.hideView();
      refresh?.();
    });
    this.addClickEventListenerByName('cancel_btn', () => this.viewController?.hideView());
    if (PlatformManager.instance.platform?.platformType() !== PLATFORM_TYPE.BYTEDANCE) return;
    this.getComponentWithName('icon_ad', Sprite)?.setFrameByName('icon_video_tt');
  }

  override onOpen(refresh?: () => void): void {
    // Replaces the callback at each opening, even with undefined, so that a view that is opened
    // again can't run the one from an earlier order.
    this.refresh = refresh;
  }
}
