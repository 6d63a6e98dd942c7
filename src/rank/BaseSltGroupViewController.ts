import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { LoadingManager } from '#framework/views/LoadingManager';
import { showAndWait } from '#framework/views/showAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import { BaseRankViewController } from './BaseRankViewController';
import type { BaseSltGroupView } from './BaseSltGroupView';
import type { Ranking } from './rankings';

/** Opens the window in which the player chooses another group of a ranking. */
export abstract class BaseSltGroupViewController extends BaseViewController<BaseSltGroupView> {
  abstract readonly family: Ranking;
  private hasChosen = false;
  private isRequesting = false;

  get curMaxGroup(): number {
    return this.rules?.groupMax ?? 0;
  }

  /** Opens the window. Resolves to true if the server has accepted the player's choice. */
  async popUpGroupSltPanel(): Promise<boolean> {
    this.hasChosen = false;
    await showAndWait(this);
    return this.hasChosen;
  }

  /** Sends the chosen group to the server. If the server does not accept it, the window stays open. */
  async handleConfirm(group: number): Promise<void> {
    if (this.isRequesting) return;
    this.isRequesting = true;
    const spinner = LoadingManager.instance?.showLoading();
    const isAccepted = await this.rules?.requestChangeGroup(group);
    LoadingManager.instance?.hideLoading(spinner);
    this.isRequesting = false;
    TipsManager.instance?.show(isAccepted ? 'Rank_groupchange' : 'UI_internet_error');
    if (!isAccepted) return;
    this.hasChosen = true;
    this.hideView();
  }

  private get rules(): BaseRankViewController | undefined {
    return Entry.getControllerByName(`${this.family}RankViewController`, BaseRankViewController);
  }
}
