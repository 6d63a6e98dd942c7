import { Component } from '#engine/Component';
import type { Sprite } from '#engine/components/Sprite';
import { component, stored } from '#engine/metadata';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Logger } from '#framework/host/Logger';
import { loadItemPicture } from './itemPicture';

/** Icon in an animation of the status bar: an item moves to its target, such as the received items button. */
@component('GetPropAnimation')
export class GetPropAnimation extends Component {
  @stored icon: Sprite | undefined = undefined;
  /** Called when the icon has its picture. */
  canShowCall: (() => void) | undefined;

  override onLoad(): void {
    if (this.icon) this.icon.node.active = false;
  }

  /** Shows the picture of an item. If `id` is a resource type, the icon keeps the picture of its prefab. */
  async upImg(id: string): Promise<void> {
    if (ResourceType[Number.parseInt(id, 10)] !== undefined) {
      this.canShowCall?.();
      if (this.icon) this.icon.node.active = true;
      return;
    }
    try {
      const frame = await loadItemPicture.ask(id);
      if (!this.isValid || !this.icon?.isValid) return;
      this.icon.spriteFrame = frame;
      this.icon.node.active = true;
      this.canShowCall?.();
    } catch (error) {
      Logger.error(`The picture of item ${id} could not be loaded.`, error);
    }
  }
}
