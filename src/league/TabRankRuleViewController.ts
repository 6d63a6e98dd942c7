import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';

/** Opens the window with the rewards of the weekly list. */
@registerClass('TabRankRuleViewController')
export class TabRankRuleViewController extends BaseViewController {}
