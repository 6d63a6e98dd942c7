/*
 * Shows one cell of the collection book and pays its reward. The owner sets `id`, then calls
 * `updateState`, which switches between the parcel, the diamond and the item's picture. The
 * picture is loaded asynchronously, so `showItem` compares the cell with its state at the request
 * before it shows anything. `remove` detaches the cell but keeps its nodes, so the owner can place
 * it again for another item.
 */
import { ItemHelper } from '#board/items/ItemHelper';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { SpriteFrame } from '#engine/assets/assets';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import { Node } from '#engine/Node';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Logger } from '#framework/host/Logger';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { AtlasState, RewardCountKey } from './AtlasDefine';

const REWARD_ICON_SIZE = 92;

/**
 * An item in the collection book. It is shown as a parcel until it is discovered, then as a diamond until its reward is
 * claimed.
 */
export class ItemAtlasView extends ChildView<'remote/-views/atlas/atlas_item'> {
  id = '';
  state = AtlasState.INIT;
  /** `itemIcon` and `rewardIcon` are in separate layers, so that the pictures in each layer are drawn together. */
  readonly itemIcon = spriteNode('thing', SpriteSize.Raw);
  readonly rewardIcon = spriteNode('prize', SpriteSize.Custom);

  constructor(
    book: BaseView,
    private readonly rewardFrame: SpriteFrame | undefined,
    private readonly onClick: (cell: ItemAtlasView) => void,
  ) {
    super(book);
    this.rewardIcon.size = { width: REWARD_ICON_SIZE, height: REWARD_ICON_SIZE };
  }

  override onInit(): void {
    // Only the cell's own node listens for clicks. The owner decides from `state` what a click
    // does.
    this.addClickEventListener(this.boundNode, () => this.onClick(this));
  }

  /**
   * Both points mean the same place: `position` is relative to the cell's parent,
   * `positionInLayer` to the layers of the icons.
   */
  moveTo(position: Point, positionInLayer: Point): void {
    this.boundNode.position = position;
    this.itemIcon.position = positionInLayer;
    this.rewardIcon.position = positionInLayer;
  }

  updateState(state: AtlasState): void {
    this.state = state;
    this.setNodeActive('lock', state === AtlasState.INIT);
    this.rewardIcon.active = state === AtlasState.UNLOCK;
    // The picture stays hidden until `showItem` has loaded it. Otherwise a reused cell would show
    // the picture of its previous item for a moment.
    this.itemIcon.active = false;
    const rewardSprite = this.rewardIcon.getComponent(Sprite);
    if (rewardSprite) rewardSprite.spriteFrame = this.rewardFrame;
    if (state !== AtlasState.REWARD) return;
    this.showItem(this.id).catch((error: unknown) =>
      Logger.warn(`The picture of item ${this.id} could not be loaded for the collection book.`, error),
    );
  }

  showDiection(isShown: boolean): void {
    this.setNodeActive('direction', isShown);
  }

  /** Gives the player the diamonds, and animates them from this item to their counter. */
  takeReward(): void {
    // The amount is the same for each item.
    const diamonds = packNumber(RewardCountKey.ITEM_REWARD_KEY);
    PlayerManager.instance?.userData.resData.addResource(ResourceType.Diamond, diamonds, {
      getType: GetType.Atlas,
      price: diamonds,
      isNotShowAnimation: false,
      isRealNumber: true,
      startWorldPoint: this.boundNode.worldPosition,
    });
  }

  remove(): void {
    // Without an id, a picture that is still loading no longer matches this cell, and `showItem`
    // drops it.
    this.id = '';
    for (const node of [this.boundNode, this.itemIcon, this.rewardIcon]) node.removeFromParent();
  }

  private async showItem(id: string): Promise<void> {
    const frame = await ItemHelper.loadItemSprite(id);
    const sprite = this.itemIcon.getComponent(Sprite);
    // During the loading, the cell may have been removed, reused for another item or given another
    // state. The picture is then out of date and must not be shown.
    if (!sprite?.isValid || this.id !== id || this.state !== AtlasState.REWARD) return;
    sprite.spriteFrame = frame;
    this.itemIcon.active = true;
  }
}

function spriteNode(name: string, mode: SpriteSize): Node {
  const node = new Node(name);
  node.addComponent(Sprite).sizeMode = mode;
  return node;
}
