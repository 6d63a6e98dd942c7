import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';

/** What each place of the week wins, and where it leads. */
@registerClass('TabRankRuleView')
export class TabRankRuleView extends BaseView<'remote/-tabrank/main/prefab/rule/tab_rank_rule_view'> {
  viewPrefabDirectory(): string {
    return 'remote/-tabrank/main/prefab/rule';
  }

  override onInit(): void {
    this.addClickEventListenerByName('btn_close', () => this.viewController?.hideView());
  }
}
