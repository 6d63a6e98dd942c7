import { Sprite } from '#engine/components/Sprite';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { Clock } from '#framework/widgets/Clock';
import { loadItemSprite } from '../items/itemPictures';
import type { SandClockOptions } from './ClickSandClockViewController';

/** Explains the first sand clock, later it shows how long the running one lasts. */
@registerClass('ClickSandClockView')
export class ClickSandClockView extends BaseView {
  private clock: Clock | undefined;
  private onCloseCallback: (() => void) | undefined;

  viewPrefabDirectory(): string {
    return 'remote/-views/sandclock/prefab';
  }

  override onInit(): void {
    this.addClickEventListenerByName('ok_btn', () => this.viewController?.hideView());
    const time = this.getNodeWithName('time');
    if (!time) return;
    this.clock = new Clock(this);
    this.clock.bindNode(time);
  }

  override onOpen({ first = false, itemId, leftTime = 0, onCloseCallback }: SandClockOptions = {}): void {
    this.onCloseCallback = onCloseCallback;
    this.setNodeActive('first', first);
    this.setNodeActive('second', !first);
    if (first && itemId) void this.showItem(itemId);
    else this.clock?.setTimeOut(leftTime, false);
  }

  override onClose(): void {
    const { onCloseCallback } = this;
    this.onCloseCallback = undefined;
    this.clock?.hideTimeOut();
    onCloseCallback?.();
  }

  private async showItem(itemId: string): Promise<void> {
    try {
      const frame = await loadItemSprite(itemId);
      const icon = this.getComponentWithName('icon_sandclock', Sprite);
      if (icon?.isValid) icon.spriteFrame = frame;
    } catch (error) {
      Logger.info('The picture of the sand clock did not come.', error);
    }
  }
}
