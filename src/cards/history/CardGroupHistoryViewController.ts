import { registerClass } from '#framework/classes/registry';
import { BaseHistoryViewController } from './BaseHistoryViewController';
import type { CardGroupHistoryView } from './CardGroupHistoryView';

/** Opens the history page with the groups of past seasons. The argument of `showView` is the list of their albums. */
@registerClass('CardGroupHistoryViewController')
export class CardGroupHistoryViewController extends BaseHistoryViewController<CardGroupHistoryView> {}
