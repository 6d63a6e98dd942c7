import { ChildView } from '#framework/views/ChildView';
import type { RankPage } from '../common/BaseRankItem';
import { PlayerPicture } from '../common/PlayerPicture';
import { nameOf, type RankedPlayer } from '../common/RankedPlayer';

const PLAYER_NODES = ['head', 'name', 'score'] as const;

/** One of the first three places, on the podium. Without a player, only the medal is visible. */
export class SnowTopRankView extends ChildView {
  private picture: PlayerPicture | undefined;

  constructor(private readonly page: RankPage) {
    super(page);
  }

  override onInit(): void {
    this.picture = new PlayerPicture(this, this.page);
  }

  /** Shows a player. With `showsAvatarFrame`, the player's avatar frame replaces the medal, if the player has one. */
  setData(player: RankedPlayer | undefined, { isByLevel = false, showsAvatarFrame = false } = {}): void {
    for (const name of PLAYER_NODES) this.setNodeActive(name, player !== undefined);
    this.setNodeActive('rank', !(showsAvatarFrame && player?.avatarBox));
    this.setNodeActive('passLevelIcon', isByLevel);
    this.setNodeActive('res_icon', !isByLevel);
    if (!player) return;
    this.setText('name', nameOf(player));
    this.setText('count', player.value);
    this.picture?.show(player, showsAvatarFrame ? player.avatarBox : '');
  }
}
