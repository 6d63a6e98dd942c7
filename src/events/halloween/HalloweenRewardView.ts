/*
 * Builds the result window of a pot from a `Settlement`. `onOpen` pairs the rows of the prefab
 * with the players and numbers the simulated ones. A `PlayerRow` then fills its row with name,
 * hits, picture and the rewards from `rewardsOf`. Both reward lists of a row use cells cloned from
 * a single template cell.
 */
import { isMe } from '#data/isMe';
import { SpriteAtlas } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { cloneNode } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { i18nManager } from '#framework/texts/i18nManager';
import { shortenName } from '#framework/texts/shortenName';
import { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { setLabelText } from '#framework/views/setLabelText';
import { Avatar } from '#framework/widgets/Avatar';
import { nameOf, ownPlayer, pictureOf } from '#rank/common/RankedPlayer';
import type { RankEntry, RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { rewardsOf, type Settlement } from './HalloweenController';

/**
 * Applies to real names only; the names of ghosts are shown in full.
 */
const MAX_NAME_LENGTH = 5;
/** Text keys for the names of the simulated players of the tutorial pot. */
const GHOST_NAMES = ['ai_ghost_1', 'ai_ghost_2', 'ai_ghost_3'];

/** Shows the hits and the rewards of all players after a pot is broken. */
@registerClass('HalloweenRewardView')
export class HalloweenRewardView extends BaseView<'remote/-activity/-halloween/rank_reward/prefab/halloween_reward_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('continue', () => this.viewController?.hideView());
  }

  override onOpen(settlement?: Settlement): void {
    const rows = this.getNodeWithName('places')?.children ?? [];
    let ghosts = 0;
    for (const [i, row] of rows.entries()) {
      const player = settlement?.players[i];
      // Rows and players are matched by index. With 3 rows and 2 players, the third row is hidden;
      // a player without a row is not shown.
      row.active = player !== undefined;
      if (!player || !settlement) continue;
      const isGhost = settlement.round === 0 && !isMe(player);
      // Only ghosts are counted, so the player's own position leaves no gap: ghost, own player,
      // ghost are passed on as 1, 0, 2.
      if (isGhost) ghosts++;
      new PlayerRow(this, row).showPlayer(player, settlement, isGhost ? ghosts : 0);
    }
  }
}

class PlayerRow extends ChildView {
  constructor(page: BaseView, node: Node) {
    super(page);
    this.bindNode(node);
  }

  /** `ghost` is the number of a simulated player of the tutorial pot, from 1. It is 0 for all other players. */
  showPlayer(player: RankEntry, settlement: Settlement, ghost: number): void {
    const own = isMe(player);
    this.setNodeActive('self', own);
    this.setText(
      'name',
      ghost ? i18nManager.getLabel(GHOST_NAMES[ghost - 1] ?? '') : shortenName(nameOf(player), MAX_NAME_LENGTH),
    );
    this.setText('hits', player.value);
    this.setNodeActive('avatar', !ghost);
    this.setNodeActive('portrait', ghost > 0);
    if (ghost) this.showGhost(ghost);
    else this.showAvatar(own ? ownPlayer(player.rankId, player.value) : player);
    const { normal, lastHit } = rewardsOf(player, settlement);
    // The first cell under `prizes` is the template for the last-hit reward too. Without it, the
    // row shows no rewards and `last` keeps its state.
    const rewardTemplate = this.getNodeWithName('prizes')?.children[0];
    if (!rewardTemplate) return;
    this.showRewards(this.getNodeWithName('prizes'), normal, rewardTemplate);
    // Only the first last-hit reward is shown, even if the list holds more.
    const [last] = lastHit;
    this.setNodeActive('last', last !== undefined);
    if (last) this.showRewards(this.getNodeWithName('last_prizes'), [last], rewardTemplate);
  }

  private showGhost(ghost: number): void {
    const icon = this.getComponentWithName('icon', Sprite);
    const atlas = this.parentView?.getAssetWithName('halloween_activity', SpriteAtlas);
    if (icon) icon.spriteFrame = atlas?.getSpriteFrame(`portrait_${ghost}`);
  }

  private showAvatar(player: Parameters<typeof pictureOf>[0]): void {
    const node = this.getNodeWithName('avatar');
    if (!node) return;
    const avatar = new Avatar(this);
    avatar.bindNode(node);
    avatar.setAvatarData(pictureOf(player));
  }

  private showRewards(row: Node | undefined, rewards: readonly RewardItem[], rewardTemplate: Node): void {
    // Existing cells are reused and clones fill the gap: 1 cell and 3 rewards add 2 clones.
    // Surplus cells are deactivated below, not removed.
    while (row && row.children.length < rewards.length) row.addChild(cloneNode(rewardTemplate));
    for (const [i, cell] of (row?.children ?? []).entries()) {
      const reward = rewards[i];
      // The template may already be filled or inactive when it is cloned, so the active state,
      // picture and count are set again for each cell in use.
      cell.active = reward !== undefined;
      if (!reward) continue;
      RewardManager.showReward(cell.child('thing')?.getComponent(Sprite), reward);
      setLabelText(cell.child('count'), `x${reward.amount}`);
    }
  }
}
