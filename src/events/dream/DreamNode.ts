/*
 * Builds the display of one gift on the path and switches its parts by state. The base goes into
 * the gift's slot, while the other parts go into containers shared with the other gifts, at the
 * slot's position. The page calls show() when it refreshes and when the horse reaches a small
 * gift.
 */
import type { DreamModel } from '#config/generated/models';
import { Sprite } from '#engine/components/Sprite';
import type { Point, Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { QXButton } from '#framework/widgets/QXButton';
import { EnRewardType, type RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { isLargeGift } from './DreamActivityController';
import type { DreamActivityView } from './DreamActivityView';

export type DreamNodeState = 'locked' | 'reached' | 'taken';

/** Each part of a gift has its own container on the page, so that all lights are rendered first, then all pictures. */
const LAYERS = ['light', 'icon', 'item', 'click_btn'] as const;
type Layer = (typeof LAYERS)[number];
const LARGE_GIFT_SCALE = 1.4;

/** A gift on the path. */
export class DreamNode {
  private readonly base: Node | undefined;
  private readonly layers: Partial<Record<Layer, Node>> = {};
  state: DreamNodeState = 'locked';

  constructor(
    page: DreamActivityView,
    readonly row: DreamModel,
    readonly slot: Node,
    readonly reward: RewardItem | undefined,
    onTap: (node: DreamNode) => void,
  ) {
    this.base = page.addInstance('dream_node_base', slot);
    for (const layer of LAYERS) {
      const node = page.addInstance(`dream_node_${layer}`, page.getNodeWithName(`node_${layer}_container`));
      // A missing prefab or container leaves the layer out, which is why later code checks each
      // layer before using it.
      if (!node) continue;
      node.name = `node_${row.type}_${row.index}`;
      node.position = slot.position;
      this.layers[layer] = node;
    }
    const button = this.layers.click_btn?.getComponent(QXButton);
    page.addClickEventListener(button, () => onTap(this));
    const picture = this.layers[this.isItem ? 'item' : 'icon']?.child('picture');
    const sprite = picture?.getComponent(Sprite);
    if (picture && isLargeGift(row)) picture.scale = LARGE_GIFT_SCALE;
    if (sprite && reward) void RewardManager.loadRewardSprite(reward.type, reward.itemId, sprite);
  }

  get position(): Point {
    return this.slot.position;
  }

  get height(): number {
    return this.base?.height ?? 0;
  }

  /** World bounds of the button on the gift. */
  get buttonBounds(): Rect | undefined {
    return this.layers.click_btn?.worldBounds;
  }

  /**
   * A locked large gift shows its base, picture and button. Once it is reached, the light replaces
   * the button. Once it is taken, only the base is left, and that is hidden while the horse stands
   * there. A small gift shows neither base nor button.
   */
  show(state: DreamNodeState, hasHorse: boolean): void {
    this.state = state;
    const { light, icon, item, click_btn: button } = this.layers;
    if (this.base) this.base.active = isLargeGift(this.row) && !hasHorse;
    if (light) light.active = state === 'reached';
    if (icon) icon.active = state !== 'taken' && !this.isItem;
    if (item) item.active = state !== 'taken' && this.isItem;
    if (button) button.active = state === 'locked' && isLargeGift(this.row);
  }

  private get isItem(): boolean {
    // Without a reward this is false, so the gift uses the icon layer.
    return this.reward?.type === EnRewardType.REWARD_TYPE_MERGE_ITEM;
  }
}
