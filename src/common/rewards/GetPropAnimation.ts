import { Component } from '#engine/Component';
import type { Sprite } from '#engine/components/Sprite';
import { component, stored } from '#engine/metadata';
import { Logger } from '#framework/Logger';
import { ResourceType } from '#framework/ResourceDefine';
import { loadItemPicture } from './itemPicture';

/** The icon that the status bar lets fly for a won item. */
@component('GetPropAnimation')
export class GetPropAnimation extends Component {
  @stored icon: Sprite | undefined = undefined;
  /** The icon is ready to fly. */
  canShowCall: (() => void) | undefined;

  override onLoad(): void {
    if (this.icon) this.icon.node.active = false;
  }

  /** A resource keeps the template's own picture. */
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
