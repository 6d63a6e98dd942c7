import { Entry } from '#framework/Entry';
import { runForPage } from '#framework/views/WindowRequests';
import { CardController } from '../CardController';
import { CardGroupSelectType } from '../CardDefine';
import type { CardMatchData } from '../records/CardMatchData';

/**
 * Pays out seasons that have ended, one after another, then shows what the new one brings. False when the player has gone
 * to the board from there.
 */
export async function introduceSeasons(): Promise<boolean> {
  const cards = CardController.instance;
  if (!cards || cards.hadCardGuide() || !Entry.getController('CardIntroduceViewController')) return true;
  for (let due = cards.getNeedSettleMatchData(); due; due = cards.getNeedSettleMatchData()) {
    if (!due.getCollectedCardCount()) {
      // Three zeros are no farewell.
      due.setSettled();
      continue;
    }
    const { matchId, activityId } = due;
    await introduce(matchId, due);
    const next = cards.getNeedSettleMatchData();
    // Closed without an answer of the server: it comes back with the next visit.
    if (next?.matchId === matchId && next.activityId === activityId) return true;
  }
  const save = cards.userCardData;
  if (!save || !cards.cardActivityValid || save.cardCollect > 0) return true;
  return !(await introduce(cards.curMatchId));
}

/** True when the player left for the board. */
function introduce(matchId: string, due?: CardMatchData): Promise<boolean> {
  return new Promise((closed) => {
    const window = Entry.getController('CardIntroduceViewController');
    if (!window) return closed(false);
    window.onCloseHandle = closed;
    runForPage(() => window.showViewWithData({ type: CardGroupSelectType.MATCH, matchId, due }));
  });
}
