import { Skeleton } from '#engine/components/Skeleton';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { ChildView } from '#framework/views/ChildView';
import { EnRankTitle as Title } from '#schema/pb';
import type { HonorItem } from './TabRankRewardViewController';

/** Shows a title that the player has won: the list, and the player's place in it. */
@registerClass('TabHonorRewardView')
export class TabHonorRewardView extends ChildView<'remote/-tabrank/main/prefab/reward/tab_honor_reward_view'> {
  /** Shows a title with an animation. Resolves when the animation has ended. */
  async showHonor({ titleType, rankID, id }: HonorItem): Promise<void> {
    const isPeak = titleType === Title.RANK_TITLE_PEAK;
    const regions = Entry.getController('TabRankViewController')?.regions;
    const isCity = titleType === Title.RANK_TITLE_REGION_CITY;
    this.setText('rank_tag_name', i18nManager.getLabel(isPeak ? 'league_peak' : 'league_regions'));
    this.setText(isPeak ? 'peak_num' : 'region_num', `No.${rankID}`);
    this.setText('prev_name', (isCity ? regions?.nameOfCity(id) : regions?.nameOfProvince(id)) ?? '');
    this.setNodeActive('peak_rank', false);
    this.setNodeActive('region_rank', false);
    await this.getComponentWithName('bg', Skeleton)?.playInto('in', 'idle');
    if (!this.isValid()) return;
    this.setNodeActive('peak_rank', isPeak);
    this.setNodeActive('region_rank', !isPeak);
  }
}
