/*
 * Fills the lower panel of the candy page from two lists, the players and the gifts. The panel
 * keeps no state except the view, and `show` sets each seat and gift cell again on every call.
 * Leftovers of longer lists therefore disappear.
 */
import { amountText } from '#common/rewards/amountText';
import { isMe } from '#data/isMe';
import { SpriteAtlas } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import type { BaseView } from '#framework/views/BaseView';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { LAST_BUILDING } from './CandyMatchData';
import { nodeIn, offsetFromCenter, writeIn } from './nodes';
import { nameColorOf, shortNameOf } from './players';
import type { TownPlayer } from './shownTownStore';

const PLAYER_ROWS = [1, 2, 3, 4] as const;
const GIFTS = [0, 1, 2, 3, 4, 5] as const;
const [GIFT_DISTANCE_X, GIFT_DISTANCE_Y] = [58, 52];

/**
 * The panel below the town. It shows the four players, ordered by place, and the big rewards that the player has
 * exchanged candies for.
 */
export class PlayersPanel {
  constructor(private readonly view: BaseView<'remote/-candy/adventure/prefab/candy_view'>) {}

  show(players: readonly TownPlayer[], gifts: readonly RewardItem[]): void {
    // `toSorted` returns a new array, so the caller's list keeps its order. The lowest `rankId`
    // goes to seat 1.
    const order = players.toSorted((a, b) => a.rankId - b.rankId);
    this.view.setNodeActive('free_seats', players.length === 0);
    // With three players, `order[3]` is undefined, and `showPlayer` hides the fourth row.
    for (const seat of PLAYER_ROWS) this.showPlayer(seat, order[seat - 1]);
    this.view.setNodeActive('not_change_node', gifts.length === 0);
    // There are six cells, so a seventh gift would not be drawn. Cells without a gift are hidden.
    for (const i of GIFTS) {
      const gift = gifts[i];
      this.view.setNodeActive(`reward_${i}`, gift !== undefined);
      const cell = this.view.getNodeWithName(`reward_${i}`);
      const { x, y } = offsetFromCenter(i, gifts.length);
      if (cell) cell.position = { x: x * GIFT_DISTANCE_X, y: y * GIFT_DISTANCE_Y };
      RewardManager.showReward(this.view.getComponentWithName(`reward_icon_${i}`, Sprite), gift);
      this.view.setText(`reward_icon_${i}_num`, amountText(gift));
    }
  }

  private showPlayer(seat: (typeof PLAYER_ROWS)[number], player: TownPlayer | undefined): void {
    const row = this.view.getNodeWithName(`player_info${seat}`);
    if (!row) return;
    // This has to come before the early return. Otherwise a row would keep showing a player who is
    // no longer in the list.
    row.active = player !== undefined;
    if (!player) return;
    // `||` also replaces an empty name, which `??` would let through.
    writeIn(row, 'name', shortNameOf(player, '...') || '...');
    writeIn(row, 'flag_num', `×${player.flag}`);
    for (const name of ['name', 'flag_num']) {
      const label = nodeIn(row, name)?.getComponent(Label);
      if (label) label.color = nameColorOf(player);
    }
    const flag = nodeIn(row, 'flag')?.getComponent(Sprite);
    const atlas = this.view.getAssetWithName('town', SpriteAtlas);
    if (flag) flag.spriteFrame = atlas?.getSpriteFrame(`flag_${player.color}`);
    const [own, finish] = [nodeIn(row, 'ranking_bg'), nodeIn(row, 'finish')];
    if (own) own.active = isMe(player);
    // `value` is the building that the player has reached, so the finish mark appears from
    // `LAST_BUILDING` on.
    if (finish) finish.active = player.value >= LAST_BUILDING;
  }
}
