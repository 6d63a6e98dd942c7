import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { CardController } from '../CardController';
import type { CardGroupData } from '../records/CardGroupData';
import type { GroupDetailView } from './GroupDetailView';

export interface GroupPages {
  /** The groups, one for each page. */
  readonly groupDatas: readonly CardGroupData[];
  readonly index: number;
}

const OPEN_TIMEOUT_SECONDS = 5;

/** Opens the page of a group. From there the player can turn to other groups. */
@registerClass('GroupDetailViewController')
export class GroupDetailViewController extends BaseViewController<GroupDetailView> {
  showViewWithLoadCardAtlas(group: CardGroupData, callback?: () => void): void {
    const groupDatas = this.pagesOf(group);
    if (!groupDatas) {
      Logger.error('GroupDetailView show view data is null!!');
      return;
    }
    this.showView({ groupDatas, index: groupDatas.findIndex((each) => each.equal(group)) }, callback);
  }

  /**
   * Opens the page and resolves shortly after it has opened. If it does not open in time, resolves anyway, so that the
   * tutorial continues.
   */
  async openAndWait(group: CardGroupData): Promise<void> {
    const shown = new Promise<void>((done) => this.showViewWithLoadCardAtlas(group, done));
    await Promise.race([shown, delayPromise(OPEN_TIMEOUT_SECONDS)]);
    await delayPromise(0.2);
  }

  /** Hides the album page, which this page covers. */
  override viewDidAppear(): void {
    Entry.getController('CardViewController')?.setViewInvisible();
    Entry.getController('CardFunctionViewController')?.hideView();
    if (this.view?.isActive()) Entry.getController('StatusBarViewController')?.moveAbove(this.view.boundNode);
  }

  override viewWillDisappear(): void {
    Entry.getController('StatusBarViewController')?.moveback();
    const album = Entry.getController('CardViewController');
    if (!album?.isFocused) return;
    album.setViewVisible();
    Entry.getController('CardFunctionViewController')?.showView();
  }

  /**
   * Returns the groups between which the player can turn the pages: those of the same season, or those of all permanent
   * albums.
   */
  private pagesOf(group: CardGroupData): readonly CardGroupData[] | undefined {
    const cards = CardController.instance;
    const album = cards?.getMatchOrMainData(group.matchId);
    const albumPage = Entry.getController('CardViewController');
    if (!album) return undefined;
    if (group.isMainGroup()) return albumPage?.sortMainGroupDatas;
    return group.matchId === cards?.curMatchId ? albumPage?.sortCurMatchGroupDatas : album.groupDatas;
  }
}
