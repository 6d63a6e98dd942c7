import { startGuide } from '#common/guides';
import { TabBarViewController } from '#common/tabs/TabBarViewController';
import { TabStage } from '#common/tabs/TabStage';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { delayPromise, nextFramePromise } from '#framework/utils/GameUtils';
import { blockInput } from '#framework/views/blockInput';
import { CardResourceLoader } from '../art/CardResourceLoader';
import { CardController } from '../CardController';
import { CardHelper } from '../CardHelper';
import type { CardData } from '../records/CardData';
import type { CardGroupData } from '../records/CardGroupData';
import type { CardView } from './CardView';

/** Maximum time to wait for the album page or its buttons before a tutorial. Touches are blocked during this time. */
const TIMEOUT_SECONDS = 5;

const tabs = () => Entry.getManager('TabBarManager')?.currentTabViewController;
const guides = () => Entry.getManager('GuideManager');
const entrances = () => Entry.getController('CardFunctionViewController');

/** Controls the album page and starts its tutorials. */
@registerClass('CardViewController')
export class CardViewController extends TabBarViewController<CardView> {
  /**
   * Groups of the permanent albums. Sorted only when the page opens or the season changes, so that they keep their
   * positions while the player looks at them.
   */
  sortMainGroupDatas: readonly CardGroupData[] = [];
  sortCurMatchGroupDatas: readonly CardGroupData[] = [];
  guideCardId = '';

  get guideCardData(): CardData | undefined {
    return CardController.instance?.getCardData(this.guideCardId);
  }

  onFocus(): void {
    CardResourceLoader.keepsAll = true;
    this.setViewVisible();
    void this.startFirstTutorial();
    this.view?.onViewFocus();
  }

  /** Called when the page loses the focus. Keeps the pictures in memory if another page only covers this one. */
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

  /**
   * If the tutorial about the album tab is due, returns true and unlocks the tab with an animation as soon as the tabs
   * are visible.
   */
  tryStartUnlockGuide(): boolean {
    const begin = (hasUnlocked: boolean): void => {
      if (hasUnlocked) startGuide('checkClickCardTabGuide');
      else if (tabs()?.isCardTabUnlocked) tabs()?.unlockBarItemAtIndex(TabStage.Card);
    };
    return tabs()?.tryExecuteTabUnlockGuide(TabStage.Card, 'ClickCardTabChecker', begin) ?? false;
  }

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
        if ((await Promise.race([focused, delayPromise(TIMEOUT_SECONDS)])) !== this.viewName) return;
      }
      await delayPromise(0.5);
      // During a season, the page opens with the season's album. For a card of a permanent album, the tutorial must
      // first change the tab.
      const isOtherAlbum = this.guideCardData?.isMainCard() && CardController.instance?.cardActivityValid;
      if (startGuide(isOtherAlbum ? 'checkMainCardFirstOpenGuide' : 'checkSeasonCardFirstOpenGuide'))
        await delayPromise(0.3);
    } finally {
      events?.removeListener(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, handle);
    }
  }

  /** Shows the buttons at both sides, and then starts a tutorial if one is due. */
  private async startFirstTutorial(): Promise<void> {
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
      await Promise.race([shown, delayPromise(TIMEOUT_SECONDS)]);
      await nextFramePromise();
      if (this.isFocused && startGuide('checkCardIntroGuide')) await delayPromise(0.1);
    });
  }

  private setVisible(visible: boolean): void {
    const node = this.view?.node;
    if (node?.isValid) node.active = visible;
    if (visible) this.view?.updateIfOutdated();
  }
}
