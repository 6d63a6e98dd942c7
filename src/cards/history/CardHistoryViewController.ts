import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { LoadingManager } from '#framework/views/LoadingManager';
import { captureTouch } from '#framework/views/WindowRequests';
import { askServer } from '#net/askServer';
import { make } from '#schema/codec';
import { NcGetCardMatchSchema, NsGetCardMatchSchema } from '#schema/pb';
import { CardController } from '../CardController';
import type { CardMatchData } from '../records/CardMatchData';
import { BaseHistoryViewController } from './BaseHistoryViewController';
import type { CardHistoryView } from './CardHistoryView';

/** Number of seasons in one row, and of covers in one atlas. */
export const SEASONS_IN_ROW = 3;

/** Opens the history page with all past seasons. */
@registerClass('CardHistoryViewController')
export class CardHistoryViewController extends BaseHistoryViewController<CardHistoryView> {
  /** Ids of the seasons in the last successful request. */
  private loadedSeasonIds: readonly string[] = [];

  /** Albums of past seasons, the highest id first. */
  get historyMatchDatas(): readonly CardMatchData[] {
    const albums = CardController.instance?.getHistoryDatas() ?? [];
    return [...albums].sort((a, b) => (a.matchId < b.matchId ? 1 : -1));
  }

  /**
   * Updates the albums of past seasons from the server, unless the same seasons were already updated. If the request
   * fails, the albums stay as they are in the save.
   */
  async requestCardHistoryDatas(): Promise<void> {
    const cards = CardController.instance;
    const ids = [...(cards?.getHistoryMatchIdList() ?? [])].sort().reverse();
    if (ids.join() === this.loadedSeasonIds.join()) return;
    const spinner = LoadingManager.instance?.showLoading();
    try {
      // The response replaces the albums, so the server must know the latest save.
      if (!(await PlayerManager.upload())) return;
      const message = make(NcGetCardMatchSchema, { matchId: ids });
      const { list } = await askServer(message, NsGetCardMatchSchema);
      for (const album of list) cards?.getMatchData(album.matchId ?? '')?.deserialization(album);
      this.loadedSeasonIds = ids;
    } catch (error) {
      Logger.warn("Can't load the albums of past seasons from the server.", error);
    } finally {
      LoadingManager.instance?.hideLoading(spinner);
    }
  }

  async showViewWithRequestData(): Promise<void> {
    const continueTouch = captureTouch();
    await this.requestCardHistoryDatas();
    continueTouch(() => this.showView());
  }

  cellMatchDatas(row: number): readonly CardMatchData[] {
    return this.historyMatchDatas.slice(row * SEASONS_IN_ROW, (row + 1) * SEASONS_IN_ROW);
  }

  /**
   * Returns the index of the atlas with the season's cover. Atlas 0 has the covers of the seasons with the lowest ids.
   */
  getMatchCellIndex({ matchId }: CardMatchData): number | undefined {
    const seasons = CardController.instance?.userCardData?.matchDatas.map((album) => album.matchId).sort() ?? [];
    const index = seasons.indexOf(matchId);
    return index < 0 ? undefined : Math.floor(index / SEASONS_IN_ROW);
  }
}
