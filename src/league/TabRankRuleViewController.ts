import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';

/** Opens the window with the rewards of the weekly list. */
@registerClass('TabRankRuleViewController')
export class TabRankRuleViewController extends BaseViewController {}

declare module '#framework/Controllers' {
  interface Controllers {
    TabRankRuleViewController: TabRankRuleViewController;
  }
}
