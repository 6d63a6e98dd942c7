import { PlayerManager } from '#data/PlayerManager';
import { Avatar } from '#framework/widgets/Avatar';
import { DecorateCell } from './DecorateCell';

/** A cell with an avatar or a frame. */
export class DecorateAvatarView extends DecorateCell {
  protected readonly pulseScale = 0.9;
  readonly avatar = new Avatar(this);
  avatarId = '';
  avatarFrameId = '';

  override onInit(): void {
    super.onInit();
    const picture = this.getNodeWithName('avatar');
    if (picture) this.avatar.bindNode(picture);
    this.addClickEventListener(picture, () => this.onClick?.());
  }

  /** Shows an avatar. If the player does not have it, shows a question mark instead. */
  setAvatarId(id: string, unlocked = true): void {
    this.avatarId = id;
    this.setNodeActive('wen_hao', !unlocked);
    const avatarUrl = PlayerManager.instance?.userData.playerData.avatarUrl ?? '';
    this.avatar.setAvatarData(unlocked ? { avatarUrl, sysAvatarId: id } : {});
    if (!unlocked) this.avatar.hideAvatar();
  }

  setAvatarFrameId(id: string): void {
    this.avatarFrameId = id;
    this.avatar.setAvatarFrameId(id);
  }

  updateFrameStatus(owned: boolean): void {
    const frame = this.avatar.getAvatarFrame();
    if (frame) frame.grey = !owned;
  }
}
