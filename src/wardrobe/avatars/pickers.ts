/*
 * Adapts the common selection view to avatars, frames and cards. Each class names its type, cell
 * prefab, save button and number of columns, makes and fills its cells, and draws the current
 * choice on the shared card in `preview`. The id "" stands for the default throughout. Ownership
 * and saved choices are read from `ownedDecorations`, so expired items count as not owned.
 */
import { PlayerManager } from '#data/PlayerManager';
import { EnDecorateType as Kind } from '#schema/pb';
import { BaseDecorateSelectView } from './BaseDecorateSelectView';
import { DecorateAvatarView } from './DecorateAvatarView';
import { DecorateCardView } from './DecorateCardView';
import { DecorateController } from './DecorateController';
import { getSavedId, isOwned } from './ownedDecorations';

/** Width and height of the ring around an avatar frame, before the cell is scaled. */
const RING_SIZE = 200;
const FRAME_SCALE = 0.75;
const EMPTY_SCALE = 0.9;

export class AvatarSelectView extends BaseDecorateSelectView {
  protected readonly type = Kind.DECORATE_TYPE_AVATAR;
  protected readonly template = 'decorate_avatar';
  protected readonly saveButton = 'avatar_save_btn';
  protected readonly columns = 4;
  protected override readonly alwaysShowsList = true;

  protected makeCell(): DecorateAvatarView {
    return new DecorateAvatarView(this);
  }

  /**
   * Adds the ids of `npcAvatarIds` behind the owned ones. An id that is in both lists appears
   * once, at its owned position.
   */
  protected override candidates(): readonly string[] {
    const owned = super.candidates();
    return [...owned, ...DecorateController.npcAvatarIds.filter((id) => !owned.includes(id))];
  }

  protected showCell(cell: DecorateAvatarView, id: string): void {
    cell.setAvatarId(id, isOwned(this.type, id));
  }

  protected override pick(id: string): void {
    // The list can contain avatars that the player does not have. A tap on one of them is ignored
    // and the selection stays as it was.
    if (isOwned(this.type, id)) super.pick(id);
  }

  protected preview(id: string): void {
    const { avatar } = this.decorateCard;
    avatar.setAvatarId(id);
    // Sets the saved frame again, so a frame that was only tried out in the other tab disappears
    // from the card.
    avatar.setAvatarFrameId(getSavedId(Kind.DECORATE_TYPE_AVATAR_BOX));
  }
}

export class AvatarFrameSelectView extends BaseDecorateSelectView {
  protected readonly type = Kind.DECORATE_TYPE_AVATAR_BOX;
  protected readonly template = 'decorate_avatar';
  protected readonly saveButton = 'avatar_frame_save_btn';
  protected readonly columns = 3;

  protected makeCell(): DecorateAvatarView {
    return new DecorateAvatarView(this);
  }

  protected showCell(cell: DecorateAvatarView, id: string): void {
    const avatarUrl = PlayerManager.instance?.userData.playerData.avatarUrl ?? '';
    cell.avatar.setAvatarData({ avatarUrl });
    // Only the default cell keeps the player's avatar. The other cells show the bare frame.
    if (id) cell.avatar.hideAvatar();
    cell.setAvatarFrameId(id);
    cell.updateDefaultPromptVisible(!id);
    const scale = id ? FRAME_SCALE : EMPTY_SCALE;
    cell.boundNode.scale = scale;
    // The ring is a child of the cell and shrinks with it, so its size is divided by the scale. A
    // frame gives 150 / 0.75 = 200, the default 150 / 0.9, about 167. Both rings end up 150 wide
    // on the screen.
    const side = (RING_SIZE * FRAME_SCALE) / scale;
    const ring = cell.getSelectNode();
    if (ring) ring.size = { width: side, height: side };
  }

  protected preview(id: string): void {
    // Changes the frame alone. The avatar on the card stays as it is.
    this.decorateCard.avatar.setAvatarFrameId(id);
  }
}

export class UserCardSelectView extends BaseDecorateSelectView {
  protected readonly type = Kind.DECORATE_TYPE_BUSINESS_CARD;
  protected readonly template = 'decorate_card';
  protected readonly saveButton = 'user_card_save_btn';
  protected readonly columns = 1;
  protected override readonly rowGap = 20;

  protected makeCell(): DecorateCardView {
    return new DecorateCardView(this);
  }

  protected showCell(cell: DecorateCardView, id: string): void {
    cell.setUserCardId(id);
    cell.updateDefaultPromptVisible(!id);
  }

  protected preview(id: string): void {
    this.decorateCard.setUserCardId(id);
  }
}
