/*
 * Fills a window with the results of one list, which it gets from the league's page controller by
 * the type passed at opening. The list goes two ways: `tiersOf` cuts it into tiers, each of which
 * becomes a row created from a prefab, while its first three players go to the podium once the
 * entry animation has ended. Rows and podium share one helper that creates an avatar and fits it
 * into its frame. Without a list, just the title picture is set.
 */
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { shortenName } from '#framework/texts/shortenName';
import { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { Avatar } from '#framework/widgets/Avatar';
import { nameOf, pictureOf, type RankedPlayer } from '#rank/common/RankedPlayer';
import { EnRankType as List } from '#schema/pb';
import { shortStars } from './grades';
import { type Tier, tiersOf } from './tiers';

const PODIUM = [1, 2, 3] as const;

/** Shows the results of last week: the first three players on a podium, then ranges of places, such as 4 to 50. */
@registerClass('TabPastRankView')
export class TabPastRankView extends BaseView<'remote/-tabrank/main/prefab/pastrank/tab_past_rank_view'> {
  override onInit(): void {
    for (const name of ['btn_close', 'screen'] as const) {
      this.addClickEventListenerByName(name, () => this.viewController?.hideView());
    }
  }

  override onOpen(type: List): void {
    const list = Entry.getController('TabRankViewController')?.getRankData(type, -1);
    const title = this.getComponentWithName('rank_title', Sprite);
    const frame = type === List.RANK_TYPE_TOTAL ? 'rank_title02' : 'rank_title03';
    if (title) title.spriteFrame = this.getSpriteFrameWithName(frame);
    if (!list) return;
    for (const tier of tiersOf(type, list)) this.showTier(tier);
    void this.showPodium(list.rankList);
  }

  /**
   * Creates one row per call and appends it, so the rows stand in the order in which `tiersOf`
   * returns the tiers. If the prefab or the root is missing, the tier is skipped.
   */
  private showTier(tier: Tier): void {
    const prefab = this.getPrefabWithName('level_RankContent');
    const root = this.getNodeWithName('RankContentRoot');
    if (!prefab || !root) return;
    const node = instantiate(prefab);
    root.addChild(node);
    const row = new LevelRankContent(this);
    row.bindNode(node);
    row.setData(tier);
  }

  /**
   * Empties the three podium places, waits for the animation, then fills them. With two players,
   * `players[2]` is undefined, so the third place stays hidden.
   */
  private async showPodium(players: readonly RankedPlayer[]): Promise<void> {
    for (const place of PODIUM) this.showWinner(place, undefined);
    await this.getComponentWithName('top_spine', Skeleton)?.playInto('in', 'idle');
    // The view can be closed while the animation plays, and its nodes must not be touched after
    // that.
    if (!this.isValid()) return;
    for (const place of PODIUM) this.showWinner(place, players[place - 1]);
  }

  /**
   * Shows or hides the nodes of one place. Without a player it stops after hiding them, so the
   * texts keep their previous values.
   */
  private showWinner(place: (typeof PODIUM)[number], player: RankedPlayer | undefined): void {
    for (const name of [`head0${place}`, `name0${place}`, `star0${place}`] as const) {
      this.setNodeActive(name, player !== undefined);
    }
    if (!player) return;
    this.setText(`name0${place}`, shortenName(nameOf(player), 7));
    this.setText(`num0${place}`, shortStars(player.value));
    showHead(this, this.getNodeWithName(`head0${place}`), player);
  }
}

/** Shows one tier, such as the places 4 to 50, with the avatars of its first players. */
@registerClass('LevelRankContent')
export class LevelRankContent extends ChildView<'remote/-tabrank/main/prefab/pastrank/level_RankContent'> {
  setData({ levelListRange, levelStarNum, levelUserInfos }: Tier): void {
    this.setText('listRangeLabel', levelListRange);
    this.setText('starNumLabel', shortStars(levelStarNum));
    for (const player of levelUserInfos) showHead(this, this.addAvatarNode(), player);
    // Adds a picture that stands for further players.
    const others = this.addAvatarNode()?.addComponent(Sprite);
    if (others) others.spriteFrame = this.getSpriteFrameWithName('head_1');
  }

  /**
   * Returns the node inside the new cell that holds the picture, or undefined if something is
   * missing. Callers pass this on or skip it, so a missing node costs one avatar and not the whole
   * row.
   */
  private addAvatarNode(): Node | undefined {
    const prefab = this.getPrefabWithName('level_user');
    const root = this.getNodeWithName('UserInfoRoot');
    if (!prefab || !root) return undefined;
    const node = instantiate(prefab);
    root.addChild(node);
    return node.find('head');
  }
}

function showHead(view: BaseView, avatarRoot: Node | undefined, player: RankedPlayer): void {
  const prefab = view.getPrefabWithName('avatar');
  if (!prefab || !avatarRoot) return;
  const node = instantiate(prefab);
  avatarRoot.addChild(node);
  // Fits the avatar to the width of its frame: a 120 wide avatar in a 60 wide frame gets the scale
  // 0.5.
  node.scale = avatarRoot.width / node.width;
  const avatar = new Avatar(view);
  avatar.bindNode(node);
  avatar.setAvatarData(pictureOf(player));
}
