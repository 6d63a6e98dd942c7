import { goToBoard } from '#activity/kit/goToBoard';
import { GetType } from '#data/GetType';
import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { LoadingManager } from '#framework/views/LoadingManager';
import { showAndWait } from '#framework/views/showAndWait';
import { captureTouch } from '#framework/views/WindowRequests';
import { waitAtMost } from '#framework/waitAtMost';
import { make } from '#schema/codec';
import { NcCardMatchSattleSchema, NsCardMatchSattleSchema } from '#schema/pb';
import { CardGroupSelectType } from '../CardDefine';
import { CardHelper } from '../CardHelper';
import { sendCardRequest } from '../cardRequests';
import type { CardMatchData } from '../records/CardMatchData';
import type { CardIntroduceView } from './CardIntroduceView';

/** An album of the main line, or a season: running, or over and to be paid out. */
export interface Introduced {
  readonly type: CardGroupSelectType;
  readonly matchId: string;
  /** The album to be paid out, where the season may be running once more. */
  readonly due?: CardMatchData | undefined;
}

/** Seconds for pictures that the page can do without. */
const PATIENCE = 6;

/** What an album is about, and how a season went. The card tab opens it, by itself and by its buttons. */
@viewController('CardIntroduceViewController')
export class CardIntroduceViewController extends BaseViewController<CardIntroduceView> {
  /** Told once when the page has gone, or did not come; true when the player goes to the board from there. */
  onCloseHandle: ((toBoard: boolean) => void) | undefined;
  private toBoard = false;
  private isBusy = false;

  /** Resolves when the page has gone. */
  async showViewWithData(about: Introduced): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    this.toBoard = false;
    const goOn = captureTouch();
    try {
      if (about.type === CardGroupSelectType.MATCH) await loadPictures(about.matchId);
      await goOn(() => showAndWait(this, about));
    } finally {
      this.isBusy = false;
      CardHelper.releaseMatchIntroAtlas();
      const { onCloseHandle } = this;
      this.onCloseHandle = undefined;
      onCloseHandle?.(this.toBoard);
    }
  }

  /** The id of the season when it was paid, "" when it had been before; else the player knows that it was not. */
  async requestCardSeasonSettle(matchId: string): Promise<string | undefined> {
    const message = make(NcCardMatchSattleSchema, { matchIds: [matchId] });
    const answer = await sendCardRequest(message, NsCardMatchSattleSchema, GetType.CardMatchOver);
    return answer && (answer.matchIds[0] ?? '');
  }

  /** To where card boxes are found. */
  collect(): void {
    this.toBoard = true;
    this.hideView(goToBoard);
  }
}

async function loadPictures(seasonId: string): Promise<void> {
  const spinner = LoadingManager.instance?.showLoading();
  try {
    await waitAtMost(PATIENCE, `The pictures of the season "${seasonId}"`, CardHelper.loadMatchIntroAtlas(seasonId));
  } finally {
    LoadingManager.instance?.hideLoading(spinner);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CardIntroduceViewController: CardIntroduceViewController;
  }
}
