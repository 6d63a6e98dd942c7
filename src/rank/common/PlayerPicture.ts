import type { ChildView } from '#framework/views/ChildView';
import { Avatar } from '#framework/widgets/Avatar';
import type { RankPage } from './BaseRankItem';
import { pictureOf, type RankedPlayer } from './RankedPlayer';

/** The picture of a player in the node "head" of his row; it serves one after another. */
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
    const wanted = Object.values(picture).join(' ');
    if (wanted === this.shown) return;
    this.shown = wanted;
    // Else the one before would stay until this one's has come.
    this.avatar?.showDefaultAvatar();
    this.avatar?.setAvatarData(picture);
  }
}
