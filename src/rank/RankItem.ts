/*
 * Takes the rewards and the info text of a row from the ranking page it was created for.
 */
import { i18nManager } from '#framework/texts/i18nManager';
import type { RewardItem } from '#schema/pb';
import type { BaseRankView } from './BaseRankView';
import { BaseRankItem } from './common/BaseRankItem';
import type { RankedPlayer } from './common/RankedPlayer';

/** A row with one player in the ranking of an event. */
export class RankItem extends BaseRankItem {
  constructor(private readonly ranking: BaseRankView) {
    super(ranking);
  }

  protected awardsOf(rank: number): readonly RewardItem[] {
    return this.ranking.awardsOf(rank);
  }

  protected infoTextOf(player: RankedPlayer, isMe: boolean): string {
    // Only the player's own row can show the goal. If that text is empty, it shows the level too.
    return (isMe && this.ranking.goalOf(player)) || i18nManager.getLabel('xinxilan_dengji', [player.level]);
  }
}
