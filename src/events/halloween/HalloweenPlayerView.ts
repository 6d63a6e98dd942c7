import { isMe } from '#data/isMe';
import type { SpriteFrame } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { i18nManager } from '#framework/i18nManager';
import { registerClass } from '#framework/registry';
import { ChildView } from '#framework/views/ChildView';
import { Avatar } from '#framework/widgets/Avatar';
import { nameOf, ownPlayer, pictureOf } from '#rank/common/RankedPlayer';
import type { RankEntry } from '#schema/pb';

/** Places with a medal. */
const MEDALS = 3;

/** One of the four around the pot, on a drum. */
@registerClass('HalloweenPlayerView')
export class HalloweenPlayerView extends ChildView {
  private avatar: Avatar | undefined;
  private shown = '';

  override onInit(): void {
    const node = this.getNodeWithName('avatar');
    if (!node) return;
    this.avatar = new Avatar(this);
    this.avatar.bindNode(node);
  }

  /** `ghost` is the picture of somebody without a name. */
  showPlayerInfo(player: RankEntry, ghost?: SpriteFrame): void {
    const own = isMe(player);
    this.showPerson(own ? ownPlayer(player.rankId, player.value) : player, ghost);
    this.setNodeActive('self', own);
    this.setNodeActive('rank', player.value > 0 && player.rankId <= MEDALS);
    this.setText('rank_label', player.rankId);
    this.setText('name', own ? i18nManager.getLabel('UI_me') : ghost ? '' : nameOf(player));
    const score = this.getComponentWithName('score', Label);
    if (score && score.text !== '0' && score.text !== String(player.value)) this.beat();
    this.setText('score', player.value);
  }

  /** Nobody sits there yet. */
  showWaiting(): void {
    for (const name of ['self', 'rank', 'portrait', 'avatar']) this.setNodeActive(name, false);
    this.setNodeActive('unknown', true);
    this.setText('name', '');
    this.setText('score', 0);
  }

  private showPerson(player: Parameters<typeof pictureOf>[0], ghost: SpriteFrame | undefined): void {
    const icon = this.getComponentWithName('icon', Sprite);
    if (icon && ghost) icon.spriteFrame = ghost;
    this.setNodeActive('portrait', ghost !== undefined);
    this.setNodeActive('avatar', ghost === undefined);
    this.setNodeActive('unknown', false);
    if (ghost || this.shown === player.userId) return;
    this.shown = player.userId;
    this.avatar?.setAvatarData(pictureOf(player));
  }

  /** He has hit: his drum sounds, so to speak. */
  private beat(): void {
    engine.tweens.stopAllByTarget(this.boundNode);
    tween(this.boundNode)
      .to(0.12, { scale: 1.1 }, { easing: 'quadOut' })
      .to(0.2, { scale: 1 }, { easing: 'backOut' })
      .start();
  }
}
