import { ActivityManager } from '#activity/ActivityManager';
import { goToBoard } from '#activity/kit/goToBoard';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { LoadingManager } from '#framework/views/LoadingManager';
import { showAndWait } from '#framework/views/showAndWait';
import { atMost } from '#rooms/flows/atMost';
import { make } from '#schema/codec';
import { NcCardMatchSattleSchema, type NsCardMatchSattle } from '#schema/pb';
import { CardController } from '../CardController';
import { CardGroupSelectType } from '../CardDefine';
import { CardHelper } from '../CardHelper';
import { askForCards } from '../cardRequests';
import type { CardIntroduceView } from './CardIntroduceView';

/** An album of the main line, or a season: running, or over and to be paid out. */
export interface Introduced {
  readonly type: CardGroupSelectType;
  readonly matchId: string;
}

/** How the player left the page: just closed it, went to look for card boxes, or had a season paid out. */
export type IntroduceEnd = 'closed' | 'collect' | 'settled';

/** Seconds for pictures that the page can do without. */
const PATIENCE = 6;

/** What an album is about, and how a season went. The card tab opens it, by itself and by its buttons. */
@viewController('CardIntroduceViewController')
export class CardIntroduceViewController extends BaseViewController<CardIntroduceView> {
  private end: IntroduceEnd = 'closed';
  private isBusy = false;

  /**
   * What is new when the player comes to his albums: each season that is over, one after another, then the one that has
   * begun. Who closes a season without having it paid out sees it again at his next visit. False when he has left for
   * the board.
   */
  async showNews(): Promise<boolean> {
    const cards = CardController.instance;
    // Without the list of events a running season looks as if it were over.
    if (!cards || !ActivityManager.data || cards.hadCardGuide()) return true;
    const type = CardGroupSelectType.MATCH;
    for (let over = cards.getNeedSettleMatchData(); over; over = cards.getNeedSettleMatchData()) {
      if ((await this.showViewWithData({ type, matchId: over.matchId })) !== 'settled') return true;
    }
    const save = cards.userCardData;
    if (!save || !cards.cardActivityValid || save.cardCollect > 0) return true;
    save.cardCollect = 1;
    PlayerManager.sync();
    return (await this.showViewWithData({ type, matchId: cards.curMatchId })) !== 'collect';
  }

  /** Resolves when the page has gone. */
  async showViewWithData(about: Introduced): Promise<IntroduceEnd> {
    if (this.isBusy) return 'closed';
    this.isBusy = true;
    this.end = 'closed';
    try {
      if (about.type === CardGroupSelectType.MATCH) await loadPictures(about.matchId);
      await showAndWait(this, about);
      return this.end;
    } finally {
      this.isBusy = false;
      CardHelper.releaseMatchIntroAtlas();
    }
  }

  /** The id of the season when it was paid; else the player knows that it was not. */
  async requestCardSeasonSettle(matchId: string): Promise<string | undefined> {
    const message = make(NcCardMatchSattleSchema, { matchIds: [matchId] });
    return (await askForCards<NsCardMatchSattle>(message, GetType.CardMatchOver))?.matchIds[0];
  }

  leave(end: IntroduceEnd): void {
    this.end = end;
    this.hideView(end === 'collect' ? goToBoard : undefined);
  }
}

async function loadPictures(seasonId: string): Promise<void> {
  const spinner = LoadingManager.instance?.showLoading();
  try {
    await atMost(PATIENCE, `The pictures of the season "${seasonId}"`, CardHelper.loadMatchIntroAtlas(seasonId));
  } finally {
    LoadingManager.instance?.hideLoading(spinner);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CardIntroduceViewController: CardIntroduceViewController;
  }
}
