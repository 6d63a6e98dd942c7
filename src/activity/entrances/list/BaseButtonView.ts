import { Sprite } from '#engine/components/Sprite';
import { ChildView } from '#framework/views/ChildView';
import { clearPicture, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import type { BaseEntranceBtnData } from '../BaseEntranceBtnData';
import type { EntranceResourceLoader } from './EntranceResourceLoader';

/** One of the four layers of an entrance: plate, figure, picture, time. */
export abstract class BaseButtonView extends ChildView {
  loader: EntranceResourceLoader | undefined;
  protected data: BaseEntranceBtnData | undefined;

  /** What is on its way to this layer. */
  private late: Promise<unknown> = Promise.resolve();

  abstract updateView(): void;

  /** All that it shows is there; a figure of its own may not come. */
  async whenLoaded(): Promise<void> {
    await Promise.all([this.late, this.loader?.whenLoaded()]);
  }

  protected trackLoading(picture: Promise<unknown>): void {
    this.late = Promise.all([this.late, picture]);
  }

  setData(data: BaseEntranceBtnData): void {
    this.data = data;
    this.updateView();
  }

  /** A picture of the entrances' atlas on a node, which hides without one. */
  protected setPicture(nodeName: string, picture: string): void {
    const node = this.getNodeWithName(nodeName);
    const sprite = node?.getComponent(Sprite);
    const { loader } = this;
    if (!node || !sprite) return;
    node.active = picture !== '';
    if (picture && loader) this.trackLoading(showPictureWhenLoaded(sprite, () => loader.loadButtonIconSprite(picture)));
    else clearPicture(sprite);
  }
}
