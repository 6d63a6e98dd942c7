import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { color } from '#framework/constants/style';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';
import type { AwardPopouts } from './AwardPopouts';
import { BaseRankAwardItem } from './BaseRankAwardItem';
import { PlayerPicture } from './PlayerPicture';
import { nameOf, type RankedPlayer } from './RankedPlayer';

/** What the rows need from their page. */
export interface RankPage extends BaseView {
  /** Returns a new node for the avatar of a player. */
  dequeueAvatar(): Node | undefined;
  readonly popouts: AwardPopouts | undefined;
}

const CELLS = ['awardItem01', 'awardItem02', 'awardItem03'] as const;
const MEDAL_COUNT = 3;
/** Color of the text below the name in the player's own row. */
const OWN_LINE_COLOR = 0x358f2e;

/**
 * A row with one player: place, avatar, name, score, and a chest if the place gives rewards. The rows are reused for
 * other players when the list scrolls. `rankRow` in content/prefabs/kit/ranks.ts creates their nodes.
 */
export abstract class BaseRankItem extends ChildView {
  data: RankedPlayer | undefined;
  private picture: PlayerPicture | undefined;
  private awards: readonly BaseRankAwardItem[] = [];

  constructor(protected readonly page: RankPage) {
    super(page);
  }

  /** Returns the rewards for a place. The chest is hidden if there are none. */
  protected abstract awardsOf(rank: number): readonly RewardItem[];

  /** Returns the text below the name. */
  protected abstract infoTextOf(player: RankedPlayer, isMe: boolean): string;

  get rankId(): number {
    return this.data?.rankId ?? 0;
  }

  override onInit(): void {
    this.picture = new PlayerPicture(this, this.page);
    this.awards = CELLS.flatMap((name) => this.bindCell(name) ?? []);
    const details = this.getNodeWithName('detail_awards');
    const anchor = this.getNodeWithName('award_root_flag');
    if (!details || !anchor) return;
    this.page.popouts?.pushAwardNode(details);
    this.addClickEventListenerByName('award', () => this.page.popouts?.refreshDetailAwards(details, anchor));
  }

  /** Shows a player. `isMe` marks the player's own row, which has other colors. */
  setData(player: RankedPlayer, isMe = false): void {
    this.data = player;
    const { rankId } = player;
    const isRanked = rankId > 0;
    const hasMedal = isRanked && rankId <= MEDAL_COUNT;
    this.setNodeActive('rank', isRanked);
    this.setNodeActive('norank', !isRanked);
    this.setNodeActive('leadrank', hasMedal);
    this.setNodeActive('normalrank', !hasMedal);
    if (hasMedal) this.setPicture('leadrank', `rank_0${rankId}`);
    this.setText('normalrank', rankId);
    this.setText('name', nameOf(player));
    this.setText('count', player.value);
    this.setText('level', this.infoTextOf(player, isMe));
    const line = this.getComponentWithName('level', Label);
    if (line) line.color = isMe ? OWN_LINE_COLOR : color.ink5;
    this.setPicture('container', isMe ? 'rank_bg03' : 'rank_bg02');
    this.picture?.show(player);
    this.setUpAwards(rankId);
  }

  private setUpAwards(rank: number): void {
    const rewards = rank > 0 ? this.awardsOf(rank) : [];
    this.setNodeActive('award', rewards.length > 0);
    if (!rewards.length) return;
    this.setPicture('award', `rank_box0${Math.min(rank, MEDAL_COUNT + 1)}`);
    this.awards.forEach((cell, i) => {
      cell.initData(rewards[i]);
    });
  }

  private bindCell(name: string): BaseRankAwardItem | undefined {
    const node = this.getNodeWithName(name);
    if (!node) return undefined;
    const cell = new BaseRankAwardItem(this);
    cell.bindNode(node);
    return cell;
  }

  private setPicture(name: string, frame: string): void {
    const sprite = this.getComponentWithName(name, Sprite);
    if (sprite) sprite.spriteFrame = this.getSpriteFrameWithName(frame);
  }
}
