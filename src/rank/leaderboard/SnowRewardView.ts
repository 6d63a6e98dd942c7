import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';

/** Its template says it all. */
@registerClass('SnowRewardView')
export class SnowRewardView extends BaseView {
  viewPrefabDirectory(): string {
    return 'remote/-passCard/-mainPassCard/rank/prefab';
  }
}
