/*
 * Fills a profile card in two ways: a list cell gets only an id, while the player's own card also
 * gets avatar, name and level from the save. Both ways end in `setUserCardId`, which stores the
 * id, shows the `bg` node and starts loading the picture. `cardId` is what a finished load
 * compares with its own id to find out whether its picture is still wanted.
 */
import { PlayerManager } from '#data/PlayerManager';
import { Button } from '#engine/components/Button';
import { Sprite } from '#engine/components/Sprite';
import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { EnDecorateType } from '#schema/pb';
import { DecorateAvatarView } from './DecorateAvatarView';
import { DecorateCell } from './DecorateCell';
import { DecorateController } from './DecorateController';
import { getSavedId } from './ownedDecorations';

/**
 * A profile card, the background of a player's name. It is used as a cell in the list of cards, and as the player's own
 * card with avatar, name and level.
 */
export class DecorateCardView extends DecorateCell {
  protected readonly pulseScale = 0.95;
  readonly avatar = new DecorateAvatarView(this);
  cardId = '';

  override onInit(): void {
    super.onInit();
    this.setNodeActive('user_info', false);
    const face = this.getNodeWithName('decorate_avatar');
    if (face) this.avatar.bindNode(face);
    // The avatar and the card around it share one handler. It is read at the moment of the tap, so
    // `onClick` can be set or replaced after `onInit`.
    this.avatar.onClick = () => this.onClick?.();
    this.addClickEventListener(this.boundNode, () => this.onClick?.());
  }

  setUserCardId(id: string): void {
    this.cardId = id;
    this.showPicture(false);
    // "" stands for the default card: nothing is loaded and `bg` stays visible.
    if (id) void this.loadPicture(id);
  }

  /** Shows the player's own card. Its buttons are disabled. */
  showUserInfoView(): void {
    const save = PlayerManager.instance?.userData;
    this.setNodeActive('user_info', true);
    for (const button of this.boundNode.getComponentsInChildren(Button)) button.interactable = false;
    this.avatar.avatar.setAvatarData(save?.getAvatarData() ?? {});
    // An expired card comes back as "", so the own card falls back to `bg`.
    this.setUserCardId(getSavedId(EnDecorateType.DECORATE_TYPE_BUSINESS_CARD));
    this.setText('name', save?.playerData.nickName ?? '');
    this.getComponentWithName('level', i18nLabel)?.setParams(save?.level ?? 1);
  }

  updateFrameStatus(owned: boolean): void {
    const card = this.getComponentWithName('card', Sprite);
    if (card) card.grey = !owned;
  }

  private async loadPicture(id: string): Promise<void> {
    const card = this.getComponentWithName('card', Sprite);
    // If the id changes from A to B while A is loading, `cardId` no longer equals A, and the late
    // picture of A cannot replace that of B.
    const isWanted = () => this.cardId === id && card?.isValid === true;
    const load = () => DecorateController.loadDecorateSprite(EnDecorateType.DECORATE_TYPE_BUSINESS_CARD, id);
    const frame = await retryUntilLoaded(`The picture of the card ${id}`, load, isWanted);
    if (!card || !frame || !isWanted()) return;
    card.spriteFrame = frame;
    this.showPicture(true);
  }

  private showPicture(on: boolean): void {
    this.setNodeActive('bg', !on);
    this.setNodeActive('card', on);
  }
}
