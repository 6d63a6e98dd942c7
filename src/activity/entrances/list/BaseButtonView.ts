import { Sprite } from '#engine/components/Sprite';
import { ChildView } from '#framework/views/ChildView';
import { showLate, showNothing } from '#shell/rewards/latePicture';
import type { BaseEntranceBtnData } from '../BaseEntranceBtnData';
import type { EntranceResourceLoader } from './EntranceResourceLoader';

/** One of the four layers of an entrance: plate, figure, picture, time. */
export abstract class BaseButtonView extends ChildView {
  loader: EntranceResourceLoader | undefined;
  protected data: BaseEntranceBtnData | undefined;

  abstract updateView(): void;

  setData(data: BaseEntranceBtnData): void {
    this.data = data;
    this.updateView();
  }

  /** A picture of the entrances' atlas on a node, which hides without one. */
  protected paint(nodeName: string, picture: string): void {
    const node = this.getNodeWithName(nodeName);
    const sprite = node?.getComponent(Sprite);
    if (!node || !sprite) return;
    node.active = picture !== '';
    if (picture && this.loader) void showLate(sprite, this.loader.loadButtonIconSprite(picture));
    else showNothing(sprite);
  }
}
