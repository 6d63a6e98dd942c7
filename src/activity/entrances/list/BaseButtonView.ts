import { Sprite } from '#engine/components/Sprite';
import { ChildView } from '#framework/views/ChildView';
import { clearPicture, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import type { BaseEntranceBtnData } from '../BaseEntranceBtnData';
import type { EntranceResourceLoader } from './EntranceResourceLoader';

/** Base class for the four parts of an entrance: background, skeleton, picture and time. */
export abstract class BaseButtonView extends ChildView {
  loader: EntranceResourceLoader | undefined;
  protected data: BaseEntranceBtnData | undefined;

  /** Resolves when all promises that were passed to `trackLoading` have resolved. */
  private loading: Promise<unknown> = Promise.resolve();

  abstract updateView(): void;

  /** Resolves when the pictures of this part are loaded. Waits for a skeleton, too, but only until a timeout. */
  async whenLoaded(): Promise<void> {
    await Promise.all([this.loading, this.loader?.whenLoaded()]);
  }

  protected trackLoading(picture: Promise<unknown>): void {
    this.loading = Promise.all([this.loading, picture]);
  }

  setData(data: BaseEntranceBtnData): void {
    this.data = data;
    this.updateView();
  }

  /** Shows a picture of the entrances' atlas on a node. An empty name hides the node. */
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
