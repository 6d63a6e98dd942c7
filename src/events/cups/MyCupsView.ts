/*
 * Fills a cabinet of eight shelves, won trophies first from the bottom and then the bases of cups
 * still to be won. When it is opened for a new trophy, that shelf stays empty and its position is
 * published for the celebration, which flies the trophy there and then calls back to fill the
 * shelf. Scrolling moves the title away, and pulling past the upper end shows a text for a moment.
 */
import { LevelChallengePassModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { Prefab } from '#engine/assets/assets';
import { Layout } from '#engine/components/Layout';
import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import type { Point } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { MyCupsItems } from './MyCupsItems';
import type { MyCupsViewController } from './MyCupsViewController';

/** Which ornament stands on each shelf, from the lowest shelf to the highest: 1, 2 or 3, or 0 for none. */
const ORNAMENTS = [1, 0, 2, 0, 3, 0, 1, 0];
const PLAYABLE = 1;
const TITLE_HIDDEN_OFFSET = 500;
/** If the player pulls the list this far beyond its upper end, a text appears. */
const TIP_PULL_DISTANCE = 100;

@registerClass('MyCupsView')
export class MyCupsView extends BaseView<'remote/-cup/mycups/my_cups_view'> {
  /**
   * World position of the new trophy's place. It stays undefined unless the view was opened with a
   * `cupId` that is among the shown trophies.
   */
  animationPoint: Point | undefined;
  /**
   * Resting height of the title, taken before the entry animation shifts it. Later moves are
   * measured from this value, so repeated scrolling does not push the title further each time.
   */
  private titleY = 0;
  private isTipShown = false;

  override onInit(): void {
    this.addClickEventListenerByName('close_btn', () => {
      // Hides the button at once, so that a second tap cannot call `leave()` again during the
      // transition.
      this.setNodeActive('close_btn', false);
      (this.viewController as MyCupsViewController).leave();
    });
    const { list } = this;
    list?.node.on(ScrollEvent.Began, () => this.moveTitle(TITLE_HIDDEN_OFFSET, 0.3), this);
    list?.node.on(ScrollEvent.Scrolling, () => this.showTipOnPull(), this);
  }

  override onOpen({ cupId = '' }: { readonly cupId?: string } = {}): void {
    const taken = PlayerManager.instance?.userData.cupData?.takenCupIds ?? [];
    trackEvent('mycup_open', { current_cup_num: taken.length });
    const shelves = this.createShelves();
    const open = LevelChallengePassModel.modelsArray.filter(({ condition }) => condition === PLAYABLE);
    // The shelves after the won trophies show the bases of the trophies that the player can still win.
    const waiting = open.filter(({ id }) => !taken.includes(id));
    // With two won trophies, shelves 0 and 1 show them, and shelf 2 takes `waiting[0]`, shelf 3
    // `waiting[1]` and so on. Shelves beyond both lists get no base. A ninth trophy would have no
    // shelf, because the number of shelves is the length of `ORNAMENTS`.
    shelves.forEach((shelf, i) => {
      const ornament = ORNAMENTS[i] ?? 0;
      const own = taken[i] ?? '';
      const plinth = own || waiting[i - taken.length]?.id;
      if (plinth) shelf.showDiZuo(plinth);
      if (cupId && own === cupId) this.showTrophyAfterCelebration(shelf, own, ornament);
      else shelf.upDate(own, ornament);
    });
    this.titleY = this.getNodeWithName('title')?.y ?? 0;
    const title = this.getNodeWithName('title');
    if (title)
      tween(title)
        .set({ y: this.titleY + TITLE_HIDDEN_OFFSET })
        .to(0.8, { y: this.titleY }, { easing: 'backOut' })
        .start();
  }

  /** Creates the shelves, and returns them from the lowest to the highest. */
  private createShelves(): readonly MyCupsItems[] {
    const content = this.list?.content;
    const template = this.getAssetWithName('cups_item', Prefab);
    if (!content || !template) return [];
    // Nodes are added from top to bottom, and the reversal makes index 0 the lowest shelf. The
    // sides alternate: the topmost node has i = 0 and goes right, the lowest has i = 7 and goes
    // left.
    const shelves = ORNAMENTS.map((_, i) => {
      const shelf = new MyCupsItems(this);
      const node = instantiate(template);
      content.addChild(node);
      shelf.bindNode(node);
      shelf.setSide(i % 2 === 1);
      return shelf;
    }).reverse();
    this.getNodeWithName('cat_layer')?.moveToEnd();
    // The layout is updated before scrolling because `maxOffset` depends on the height of the
    // content. The shelf positions read later for `animationPoint` need it too.
    content.getComponent(Layout)?.updateLayout();
    void this.list?.scrollTo({ y: this.list.maxOffset.y });
    return shelves;
  }

  private showTrophyAfterCelebration(shelf: MyCupsItems, cupId: string, ornament: number): void {
    shelf.upTage(cupId, ornament);
    const celebration = Entry.getController('GetCupViewController');
    // While the celebration is visible, the shelf waits for `end()` and then plays its arrival
    // animation. Otherwise nothing would trigger the callback, so the trophy is shown directly.
    if (celebration?.isViewVisible) celebration.showEndCall = () => shelf.upDate(cupId, ornament, true);
    else shelf.upDate(cupId, ornament);
    this.animationPoint = shelf.getCupPoint();
  }

  private moveTitle(up: number, seconds: number): void {
    const title = this.getNodeWithName('title');
    if (title)
      tween(title)
        .to(seconds, { y: this.titleY + up }, { easing: 'quadIn' })
        .start();
  }

  private showTipOnPull(): void {
    // The offset is negative above the upper end: at -60 nothing happens, at -100 the text
    // appears. The flag keeps further scroll events from restarting the animation while it runs.
    if (this.isTipShown || (this.list?.offset.y ?? 0) > -TIP_PULL_DISTANCE) return;
    const tip = this.getNodeWithName('tips_txt');
    if (!tip) return;
    this.isTipShown = true;
    tip.active = true;
    tween(tip)
      .set({ scale: 0 })
      .to(0.3, { scale: 1 }, { easing: 'backOut' })
      .delay(1)
      .call(() => {
        tip.active = false;
        this.isTipShown = false;
      })
      .start();
  }

  private get list(): ScrollView | undefined {
    return this.getComponentWithName('scroll', ScrollView);
  }
}
