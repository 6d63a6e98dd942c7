import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';

/** Opens the prizes of the week. */
@registerClass('TabRankRuleViewController')
export class TabRankRuleViewController extends BaseViewController {}

declare module '#framework/Controllers' {
  interface Controllers {
    TabRankRuleViewController: TabRankRuleViewController;
  }
}
