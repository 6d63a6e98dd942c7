import { registerClass } from '#framework/registry';
import { BaseHistoryViewController } from './BaseHistoryViewController';
import type { CardGroupHistoryView } from './CardGroupHistoryView';

/** The groups of past seasons; opened with their albums. */
@registerClass('CardGroupHistoryViewController')
export class CardGroupHistoryViewController extends BaseHistoryViewController<CardGroupHistoryView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    CardGroupHistoryViewController: CardGroupHistoryViewController;
  }
}
