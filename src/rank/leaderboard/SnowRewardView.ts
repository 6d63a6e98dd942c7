import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';

/** Shows the rewards for the places of the leaderboard. All of its content is in the prefab. */
@registerClass('SnowRewardView')
export class SnowRewardView extends BaseView {
  override viewPrefabDirectory(): string {
    return 'remote/-passCard/-mainPassCard/rank/prefab';
  }
}
