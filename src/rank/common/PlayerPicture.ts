import type { ChildView } from '#framework/views/ChildView';
import { Avatar } from '#framework/widgets/Avatar';
import type { RankPage } from './BaseRankItem';
import { pictureOf, type RankedPlayer } from './RankedPlayer';

/** The avatar of a player, in the node "head". It is reused for other players. */
export class PlayerPicture {
  private readonly avatar: Avatar | undefined;
  private shown = '';

  constructor(row: ChildView, page: RankPage) {
    const [head, node] = [row.getNodeWithName('head'), page.dequeueAvatar()];
    if (!head || !node) return;
    head.addChild(node);
    this.avatar = new Avatar(row);
    this.avatar.bindNode(node);
  }

  show(player: RankedPlayer, avatarFrameId = player.avatarBox): void {
    const picture = { ...pictureOf(player), avatarFrameId };
    const pictureKey = Object.values(picture).join(' ');
    if (pictureKey === this.shown) return;
    this.shown = pictureKey;
    // Hides the avatar of the previous player while the new one is loading.
    this.avatar?.showDefaultAvatar();
    this.avatar?.setAvatarData(picture);
  }
}
