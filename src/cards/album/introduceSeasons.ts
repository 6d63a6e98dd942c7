import { Entry } from '#framework/Entry';
import { runForPage } from '#framework/views/WindowRequests';
import { CardController } from '../CardController';
import { CardGroupSelectType } from '../CardDefine';
import type { CardMatchData } from '../records/CardMatchData';

/**
 * Opens the summaries of past seasons that are not settled yet, one after another. Then introduces the current season
 * if the player has not seen its introduction. Resolves with false if the player has left for the board.
 */
export async function introduceSeasons(): Promise<boolean> {
  const cards = CardController.instance;
  if (!cards || cards.hadCardGuide() || !Entry.getController('CardIntroduceViewController')) return true;
  for (let album = cards.getNeedSettleMatchData(); album; album = cards.getNeedSettleMatchData()) {
    if (!album.getCollectedCardCount()) {
      // Settles a season without cards silently, because its summary would show only zeros.
      album.setSettled();
      continue;
    }
    const { matchId } = album;
    await introduce(matchId, album);
    // Stops if the season is still not settled. The window opens again at the next visit.
    if (cards.getNeedSettleMatchData()?.matchId === matchId) return true;
  }
  const save = cards.userCardData;
  if (!save || !cards.cardActivityValid || save.cardCollect > 0) return true;
  return !(await introduce(cards.curMatchId));
}

/**
 * Opens the window about a season and waits until it has closed. Resolves with true if the player has left for the
 * board.
 */
function introduce(matchId: string, album?: CardMatchData): Promise<boolean> {
  return new Promise((closed) => {
    const window = Entry.getController('CardIntroduceViewController');
    if (!window) return closed(false);
    window.onCloseHandle = closed;
    runForPage(() => window.showViewWithData({ type: CardGroupSelectType.MATCH, matchId, due: album }));
  });
}
