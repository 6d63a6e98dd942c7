/*
 * Draws one card box with its buy button, and passes clicks to the controller of the shop.
 * `update` stores the offer and draws what stays the same for it, such as picture and name;
 * `refreshView` draws what depends on the purchases left today, and runs again on each change
 * event. The texts on the button come from a `ChestText`, whose nodes `updateText` moves over.
 */
import { ItemHelper } from '#board/items/ItemHelper';
import { MergeItemModel } from '#config/generated/models';
import { SpriteAtlas } from '#engine/assets/assets';
import { Button } from '#engine/components/Button';
import { Sprite } from '#engine/components/Sprite';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { i18nManager } from '#framework/texts/i18nManager';
import { ChildView } from '#framework/views/ChildView';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { paintButton } from '#framework/widgets/paintButton';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';
import type { ChestText } from './ChestText';
import type { VideoChestView } from './VideoChestView';
import type { ChestOffer } from './VideoChestViewController';

/**
 * Item ids of the boxes. `update` compares them with the first reward of an offer to decide
 * whether the video label is shown.
 */
export enum ChestId {
  /** Box with cards of the permanent albums. */
  cardChest_1 = '10245',
  /** Box with cards of the season. */
  cardChest_2 = '10248',
}

/** Positions of the texts on the buy button. */
const TEXT_POSITIONS = { free: [20, 3], value_number: [20, 3], sold_out: [0, 2] } as const;

/** A card box with its buy button. */
export class ChestItem extends ChildView<'remote/-card/videoChest/chest_item'> {
  /**
   * Undefined until `update` has run. Before that, clicks and refreshes do nothing.
   */
  private offer: ChestOffer | undefined;

  constructor(private readonly page: VideoChestView) {
    super(page);
  }

  override onInit(): void {
    this.addEventListener(EventName.CARD_VIDEO_CHEST_CHANGE, () => this.refreshView());
    this.addClickEventListenerByName('buy_btn', () => {
      if (this.offer) this.page.chests.buy(this.offer);
    });
  }

  update(offer: ChestOffer): void {
    this.offer = offer;
    // Picture and name follow the first reward only; further rewards of the offer are not shown
    // here.
    const itemId = offer.rewards[0]?.itemId ?? '';
    const icon = this.getComponentWithName('icon', Sprite);
    // Not awaited: name, label and button are drawn at once, and the picture follows when it has
    // loaded.
    if (icon) void showPictureWhenLoaded(icon, () => ItemHelper.loadItemSprite(itemId));
    this.setText('chest_name', i18nManager.getLabel(MergeItemModel.getModelById(itemId)?.name ?? ''));
    // For other items the label stays as the prefab has it.
    if (itemId === ChestId.cardChest_1) this.setNodeActive('video_label', false);
    if (itemId === ChestId.cardChest_2) this.setNodeActive('video_label', true);
    this.refreshView();
  }

  /** Moves the texts that belong on the buy button from `text` into the button. */
  updateText(text: ChestText): void {
    const button = this.getNodeWithName('buy_btn');
    // "free" and "value_number" can share one position because `ChestText` never shows both. Their
    // x of 20 differs from the 0 of "sold_out", which appears when `refreshView` hides the price
    // icon.
    for (const [name, [x, y]] of Object.entries(TEXT_POSITIONS)) {
      const textNode = text.getNodeWithName(name as keyof typeof TEXT_POSITIONS);
      if (!button || !textNode) continue;
      button.addChild(textNode);
      // Set after the move, since the position is relative to the new parent, the button.
      textNode.position = { x, y };
    }
  }

  refreshView(): void {
    const { offer } = this;
    if (!offer) return;
    const isLeft = this.page.chests.countLeftToday(offer) > 0;
    const button = this.getComponentWithName('buy_btn', Button);
    // This only blocks the click. The controller checks the limit again in `buy`.
    if (button) button.interactable = isLeft;
    paintButton(button?.node, isLeft ? 'green' : 'grey');
    this.setNodeActive('expend_icon', isLeft);
    const icon = this.getComponentWithName('expend_icon', Sprite);
    const frame = this.page.getAssetWithName('common', SpriteAtlas)?.getSpriteFrame(priceIconName(offer));
    // If the atlas or the frame can't be found, the icon keeps the picture it has.
    if (icon && frame) icon.spriteFrame = frame;
  }
}

/**
 * Returns the name of a frame in the `common` atlas. Offers for diamonds have one icon on all
 * platforms; for videos, ByteDance has its own, and an unknown platform gets the general one.
 */
function priceIconName({ expendType }: ChestOffer): string {
  if (expendType === ResourceType.Diamond) return 'res_2';
  const isDouyin = PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.BYTEDANCE;
  return isDouyin ? 'icon_video_tt' : 'icon_video';
}
