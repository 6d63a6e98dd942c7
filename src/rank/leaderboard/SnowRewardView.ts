import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';

/** The rewards for each place in a garden. The prefab has all of the content. */
@registerClass('SnowRewardView')
export class SnowRewardView extends BaseView {
  viewPrefabDirectory(): string {
    return 'remote/-passCard/-mainPassCard/rank/prefab';
  }
}
