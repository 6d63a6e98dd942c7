/*
 * Fills one cell of a match with a player or with a placeholder. `showPlayerInfo` and
 * `showWaiting` both switch the picture and placeholder nodes, so the same cell can change between
 * the two. The cell remembers whose avatar it loaded and reads the previous score back from its
 * label to decide whether to play the hit animation.
 */
import { isMe } from '#data/isMe';
import type { SpriteFrame } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { i18nManager } from '#framework/texts/i18nManager';
import { ChildView } from '#framework/views/ChildView';
import { Avatar } from '#framework/widgets/Avatar';
import { nameOf, ownPlayer, pictureOf } from '#rank/common/RankedPlayer';
import type { RankEntry } from '#schema/pb';

const MEDAL_COUNT = 3;

/** A player of the match, with name, avatar and number of hits. */
@registerClass('HalloweenPlayerView')
export class HalloweenPlayerView extends ChildView {
  private avatar: Avatar | undefined;
  private shownUserId = '';

  override onInit(): void {
    const node = this.getNodeWithName('avatar');
    if (!node) return;
    this.avatar = new Avatar(this);
    this.avatar.bindNode(node);
  }

  /** Shows a player. With `ghost`, shows this picture and no name, for a simulated player. */
  showPlayerInfo(player: RankEntry, ghost?: SpriteFrame): void {
    const isOwn = isMe(player);
    this.showPerson(isOwn ? ownPlayer(player.rankId, player.value) : player, ghost);
    this.setNodeActive('self', isOwn);
    // A medal needs at least one hit: rank 2 with 4 hits shows it, rank 1 with 0 hits does not.
    this.setNodeActive('rank', player.value > 0 && player.rankId <= MEDAL_COUNT);
    this.setText('rank_label', player.rankId);
    this.setText('name', isOwn ? i18nManager.getLabel('UI_me') : ghost ? '' : nameOf(player));
    const score = this.getComponentWithName('score', Label);
    // The label still holds the previous score, so this check must run before the text is set
    // below. A change from 2 to 3 animates, but one from 0 does not, which also covers the first
    // player after `showWaiting`.
    if (score && score.text !== '0' && score.text !== String(player.value)) this.animateHit();
    this.setText('score', player.value);
  }

  /** Shows a placeholder instead of a player. */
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
    // A ghost returns before `shownUserId` changes, so the ID still matches the picture in the
    // hidden avatar.
    if (ghost || this.shownUserId === player.userId) return;
    this.shownUserId = player.userId;
    this.avatar?.setAvatarData(pictureOf(player));
  }

  /** Briefly enlarges the cell. */
  private animateHit(): void {
    // Quick hits would otherwise run several tweens on one scale.
    engine.tweens.stopAllByTarget(this.boundNode);
    tween(this.boundNode)
      .to(0.12, { scale: 1.1 }, { easing: 'quadOut' })
      .to(0.2, { scale: 1 }, { easing: 'backOut' })
      .start();
  }
}
