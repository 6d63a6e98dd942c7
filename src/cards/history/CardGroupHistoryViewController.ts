import { registerClass } from '#framework/registry';
import { BaseHistoryViewController } from './BaseHistoryViewController';
import type { CardGroupHistoryView } from './CardGroupHistoryView';

/** Opens the history page with the groups of a season. Its argument is the list of albums. */
@registerClass('CardGroupHistoryViewController')
export class CardGroupHistoryViewController extends BaseHistoryViewController<CardGroupHistoryView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    CardGroupHistoryViewController: CardGroupHistoryViewController;
  }
}
