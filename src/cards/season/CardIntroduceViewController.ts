import { goToBoard } from '#activity/kit/board/goToBoard';
import { GetType } from '#data/enums/GetType';
import { waitAtMost } from '#framework/async/waitAtMost';
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { LoadingManager } from '#framework/views/LoadingManager';
import { showAndWait } from '#framework/views/showAndWait';
import { captureTouch } from '#framework/views/WindowRequests';
import { make } from '#schema/codec';
import { NcCardMatchSattleSchema, NsCardMatchSattleSchema } from '#schema/pb';
import { CardController } from '../CardController';
import { CardGroupSelectType } from '../CardDefine';
import { CardHelper } from '../CardHelper';
import { claimAlbumReward } from '../cardRequests';
import type { CardMatchData } from '../records/CardMatchData';
import type { CardIntroduceView } from './CardIntroduceView';

/** What the window shows: an album to introduce, or a past season to settle. */
export interface IntroductionOpening {
  readonly type: CardGroupSelectType;
  readonly matchId: string;
  /**
   * The album to settle. Needed if the same season has started again, because then `matchId` stands for the new album.
   */
  readonly due?: CardMatchData | undefined;
}

/** Maximum time to wait for the season's pictures. Afterwards the window opens without them. */
const PICTURES_TIMEOUT_SECONDS = 6;

/** Opens the window that introduces an album or shows the result of a past season. */
@viewController('CardIntroduceViewController')
export class CardIntroduceViewController extends BaseViewController<CardIntroduceView> {
  /**
   * Called once when the window has closed or could not open. `opensBoard` is true if the player left for the board.
   */
  onCloseHandle: ((opensBoard: boolean) => void) | undefined;
  private opensBoard = false;
  private isBusy = false;

  /** Opens the window for an album. Does nothing if the window is already open. */
  async showViewWithData(opening: IntroductionOpening): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    this.opensBoard = false;
    const continueTouch = captureTouch();
    try {
      if (opening.type === CardGroupSelectType.MATCH) await loadPictures(opening.matchId);
      await continueTouch(() => showAndWait(this, opening));
    } finally {
      this.isBusy = false;
      CardHelper.releaseMatchIntroAtlas();
      const { onCloseHandle } = this;
      this.onCloseHandle = undefined;
      onCloseHandle?.(this.opensBoard);
    }
  }

  /**
   * Asks the server to settle a season, and marks its album as settled. Resolves with the id of the season, or with
   * undefined if it is not settled.
   */
  async requestCardSeasonSettle(matchId: string): Promise<string | undefined> {
    const message = make(NcCardMatchSattleSchema, { matchIds: [matchId] });
    const album = CardController.instance?.getMatchData(matchId);
    return claimAlbumReward(message, NsCardMatchSattleSchema, GetType.CardMatchOver, {
      id: matchId,
      idIn: ({ matchIds }) => matchIds[0],
      mark: () => album?.setSettled(),
    });
  }

  /** Closes the window and opens the board. */
  collect(): void {
    this.opensBoard = true;
    this.hideView(goToBoard);
  }
}

async function loadPictures(seasonId: string): Promise<void> {
  const spinner = LoadingManager.instance?.showLoading();
  try {
    await waitAtMost(
      PICTURES_TIMEOUT_SECONDS,
      `The pictures of the season "${seasonId}"`,
      CardHelper.loadMatchIntroAtlas(seasonId),
    );
  } finally {
    LoadingManager.instance?.hideLoading(spinner);
  }
}
