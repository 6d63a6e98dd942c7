import { startGuide } from '#common/guides';
import { TabBarViewController } from '#common/tabs/TabBarViewController';
import { TabStage } from '#common/tabs/TabStage';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { delayPromise, nextFramePromise } from '#framework/GameUtils';
import { registerClass } from '#framework/registry';
import { blockInput } from '#framework/views/blockInput';
import { CardResourceLoader } from '../art/CardResourceLoader';
import { CardController } from '../CardController';
import { CardHelper } from '../CardHelper';
import type { CardData } from '../records/CardData';
import type { CardGroupData } from '../records/CardGroupData';
import type { CardView } from './CardView';

/** Seconds that fingers are kept off at most while a guide finds its place. */
const PATIENCE = 5;

const tabs = () => Entry.getManager('TabBarManager')?.currentTabViewController;
const guides = () => Entry.getManager('GuideManager');
const entrances = () => Entry.getController('CardFunctionViewController');

/** The card tab: two albums, and the way to everything else of the collection. */
@registerClass('CardViewController')
export class CardViewController extends TabBarViewController<CardView> {
  /** Their order stays while the page is open. */
  sortMainGroupDatas: readonly CardGroupData[] = [];
  sortCurMatchGroupDatas: readonly CardGroupData[] = [];
  guideCardId = '';

  get guideCardData(): CardData | undefined {
    return CardController.instance?.getCardData(this.guideCardId);
  }

  onFocus(): void {
    CardResourceLoader.keepsAll = true;
    this.setViewVisible();
    void this.greet();
    this.view?.onViewFocus();
  }

  /** A page that lies over the album leaves its pictures there. */
  onResign(): void {
    this.setViewInvisible();
    entrances()?.hideView();
    CardResourceLoader.keepsAll = false;
    if (this.isInTabBarStackTop()) return;
    this.view?.cleanAllIconSpriteFrame();
    CardResourceLoader.destroy();
  }

  setupSortGroupDatas(): void {
    const cards = CardController.instance;
    this.sortMainGroupDatas = cards?.sortGroupDatas(cards.getMainGroupDatas()) ?? [];
    this.sortCurMatchGroupDatas = cards?.sortGroupDatas(cards.curMatchData?.groupDatas ?? []) ?? [];
  }

  setViewVisible(): void {
    this.setVisible(true);
  }

  setViewInvisible(): void {
    this.setVisible(false);
  }

  async loadMatchAtlasPromise(seasonId: string): Promise<void> {
    await CardHelper.loadMatchRecordAtlas(seasonId);
  }

  isInTabBarStackTop(): boolean {
    return tabs()?.topViewController === this;
  }

  /** The tab unlocks before the player's eyes, once; true when it does so now. */
  tryStartUnlockGuide(): boolean {
    const begin = (hasUnlocked: boolean): void => {
      if (hasUnlocked) startGuide('checkClickCardTabGuide');
      else if (tabs()?.isCardTabUnlocked) tabs()?.unlockBarItemAtIndex(TabStage.Card);
    };
    return tabs()?.tryExecuteTabUnlockGuide(TabStage.Card, 'ClickCardTabChecker', begin) ?? false;
  }

  /** Leads from a new card to the energy that it brings. */
  tryStartCardEnergyGuide(): void {
    const isDue = ['MainCardFirstOpenChecker', 'SeasonCardFirstOpenChecker'].some((name) =>
      guides()?.isCheckerSatisfied(name),
    );
    if (isDue) void blockInput(() => this.showGuideCard());
  }

  async scrollToGuideGroup(): Promise<void> {
    await this.view?.scrollToGuideGroup();
  }

  private async showGuideCard(): Promise<void> {
    const events = EventManager.instance;
    let handle = 0;
    const focused = new Promise<unknown>((done) => {
      handle = events?.addListener(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, done) ?? 0;
    });
    try {
      if (!this.isFocused) {
        if (!tabs()?.showViewController(TabStage.Card)) return;
        if ((await Promise.race([focused, delayPromise(PATIENCE)])) !== this.viewName) return;
      }
      await delayPromise(0.5);
      // The tab opens on the season's album.
      const isOtherAlbum = this.guideCardData?.isMainCard() && CardController.instance?.cardActivityValid;
      if (startGuide(isOtherAlbum ? 'checkMainCardFirstOpenGuide' : 'checkSeasonCardFirstOpenGuide'))
        await delayPromise(0.3);
    } finally {
      events?.removeListener(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, handle);
    }
  }

  /** Brings the entrances at both sides, which the first guides point at. */
  private async greet(): Promise<void> {
    const shown = new Promise<void>((done) => {
      const panel = entrances();
      if (panel) panel.showView(undefined, () => done());
      else done();
    });
    if (!guides()?.isCheckerSatisfied('CardIntroChecker')) {
      await shown;
      if (this.isFocused) startGuide('checkCardDivinationGuide');
      return;
    }
    await blockInput(async () => {
      await Promise.race([shown, delayPromise(PATIENCE)]);
      await nextFramePromise();
      if (this.isFocused && startGuide('checkCardIntroGuide')) await delayPromise(0.1);
    });
  }

  private setVisible(visible: boolean): void {
    const node = this.view?.node;
    if (node?.isValid) node.active = visible;
    if (visible) this.view?.catchUp();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CardViewController: CardViewController;
  }
}
