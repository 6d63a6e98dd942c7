/*
 * Builds the shop window from the offers of its controller. For each offer `onInit` creates a text
 * piece and a box piece, ties them together and keeps both in `pieces`. Offers are read only
 * there; opening the window or a change of the ad status just redraws the existing pieces.
 */
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { BaseView } from '#framework/views/BaseView';
import { ChestItem } from './ChestItem';
import { ChestText } from './ChestText';
import type { VideoChestViewController } from './VideoChestViewController';

/** The shop for card boxes. */
@registerClass('VideoChestView')
export class VideoChestView extends BaseView<'remote/-card/videoChest/video_chest_view'> {
  private pieces: readonly (ChestItem | ChestText)[] = [];

  get chests(): VideoChestViewController {
    return this.viewController as VideoChestViewController;
  }

  override onInit(): void {
    this.pieces = this.chests.updateData().flatMap((offer) => {
      const text = new ChestText(this);
      // A piece needs its node first, because `updateText` and `update` look up their parts by
      // name.
      text.bindNode(this.createPiece('chest_text', 'text'));
      const item = new ChestItem(this);
      item.bindNode(this.createPiece('chest_item', 'item'));
      item.updateText(text);
      text.update(offer);
      item.update(offer);
      return [text, item];
    });
    // Purchases need no listener here, since each piece listens for the change event itself.
    this.addEventListener(EventName.AD_STATUS_CHANGE, () => this.refresh());
  }

  override onOpen(): void {
    this.refresh();
  }

  private refresh(): void {
    for (const piece of this.pieces) piece.refreshView();
  }

  private createPiece(template: 'chest_text' | 'chest_item', container: 'text' | 'item'): Node {
    const prefab = this.getPrefabWithName(template);
    // Stops with a clear message, because the pieces can't be bound without a node.
    if (!prefab) throw new Error(`The shop of card boxes needs a prefab "${template}", but has none.`);
    const node = instantiate(prefab);
    this.getNodeWithName(container)?.addChild(node);
    return node;
  }
}
