import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { AssetsManager } from '../assets/AssetsManager';
import { retryUntilLoaded } from '../assets/retryUntilLoaded';
import { registerClass } from '../classes/registry';
import { Entry } from '../Entry';
import { ChildView } from '../views/ChildView';
import { RemoteSprite } from './RemoteSprite';

export interface AvatarData {
  readonly avatarUrl?: string;
  readonly sysAvatarId?: string;
  readonly avatarFrameId?: string;
}

const AVATARS = 'remote/decorate/avatar/avatar';
const FRAMES = 'remote/decorate/avatar_frame/avatar_frame';

/**
 * Shows a player's picture with a frame. The picture comes from a URL or from the game. Without either, it is the
 * default picture.
 */
@registerClass('Avatar')
export class Avatar extends ChildView {
  avatarData: AvatarData = {};
  private frameId = '';
  private sysAvatarId = '';

  override onInit(): void {
    this.setNodeActive('avatar_frame', false);
  }

  setAvatarData(data: AvatarData): void {
    this.avatarData = data;
    this.sysAvatarId = '';
    if (data.sysAvatarId) this.setLocalAvatar(data.sysAvatarId);
    else if (data.avatarUrl) this.setRemoteAvatar(data.avatarUrl);
    else this.showDefaultAvatar();
    this.setAvatarFrameId(data.avatarFrameId);
  }

  setLocalAvatar(id: string): void {
    this.sysAvatarId = id;
    const { content } = this;
    content?.stopLoadRemote();
    // Removes the picture of the previous player, because rows of a list are reused.
    if (content) content.placeHolder = undefined;
    this.showPicture(true);
    this.clip(false);
    const isWanted = () => this.sysAvatarId === id && content?.isValid === true;
    void loadFrame(AVATARS, id, isWanted).then((frame) => {
      if (content && isWanted()) content.placeHolder = frame;
    });
  }

  setRemoteAvatar(url: string): void {
    const { content } = this;
    if (content) {
      content.urlPath = '';
      content.urlPath = url;
    }
    this.showPicture(true);
    this.clip(true);
    if (!url) this.clearPicture();
  }

  showDefaultAvatar(): void {
    this.showPicture(false);
    this.clearPicture();
  }

  hideAvatar(): void {
    this.setNodeActive('mask', false);
    this.setNodeActive('default_mask', false);
  }

  setAvatarFrameId(id = ''): void {
    this.frameId = id;
    this.setNodeActive('avatar_frame', false);
    if (!id) return;
    const sprite = this.getAvatarFrame();
    const isWanted = () => this.frameId === id && sprite?.isValid === true;
    void loadFrame(FRAMES, id, isWanted).then((frame) => {
      if (!sprite || !frame || !isWanted()) return;
      sprite.spriteFrame = frame;
      sprite.node.active = true;
    });
  }

  getAvatarFrame(): Sprite | undefined {
    return this.getComponentWithName('avatar_frame', Sprite);
  }

  private get content(): RemoteSprite | undefined {
    return this.getComponentWithName('content', RemoteSprite);
  }

  private showPicture(hasPicture: boolean): void {
    this.setNodeActive('mask', hasPicture);
    this.setNodeActive('default_mask', !hasPicture);
  }

  /**
   * Switches the round mask on or off. The game's own pictures are already round, and each mask costs several draw
   * calls.
   */
  private clip(isOn: boolean): void {
    const mask = this.getComponentWithName('mask', StencilMask);
    if (mask) mask.enabled = isOn;
  }

  private clearPicture(): void {
    const { content } = this;
    content?.stopLoadRemote();
    if (content) content.placeHolder = undefined;
  }
}

/** Loads a picture from an atlas. Repeats failed attempts while `isWanted` returns true. */
async function loadFrame(path: string, name: string, isWanted: () => boolean) {
  const load = async () => Entry.getManager(AssetsManager)?.loadAtlasAsync(path);
  const atlas = await retryUntilLoaded(`"${path}"`, load, isWanted);
  return atlas?.getSpriteFrame(name);
}
