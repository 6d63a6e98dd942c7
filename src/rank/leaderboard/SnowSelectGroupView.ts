/*
 * Builds three garden cards, fills them after the window opens, and turns the player's choice into
 * a membership that the server has accepted. The first load, the random replacement and the
 * confirmation share one runner, so a button press during one of them is ignored. Selecting a card
 * does not use the runner. The cards must exist before the first load, because that load only
 * updates them. After a confirmation, the chosen card moves to the middle and the buttons give way
 * to the result.
 */
import { PlayerManager } from '#data/PlayerManager';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { ExclusiveRunner } from '#framework/views/ExclusiveRunner';
import { showLoadingDuring } from '#framework/views/showLoadingDuring';
import { TipsManager } from '#framework/views/TipsManager';
import { GardenPool } from './GardenPool';
import { tierOf } from './gardens';
import { PassRankGroupCard } from './PassRankGroupCard';
import type { SnowSelectGroupViewController } from './SnowSelectGroupViewController';

const CARD_POSITIONS = [-240, 0, 240] as const;
const CARD_SCALE = 0.9;
const MIDDLE_CARD = 1;
const MOVE_SECONDS = 1.5;

/** Lets the player choose one of three gardens. A button replaces all three at random. */
@registerClass('SnowSelectGroupView')
export class SnowSelectGroupView extends BaseView<'remote/-passCard/-mainPassCard/groupSelect/prefab/snow_select_group_view'> {
  private readonly pool = new GardenPool();
  /**
   * Without player data, level 1 is used, which gives the lowest tier.
   */
  private readonly tier = tierOf(PlayerManager.instance?.userData.playerData.level ?? 1);
  private cards: readonly PassRankGroupCard[] = [];
  private selected = MIDDLE_CARD;
  /** Runs one action at a time. Ignores other actions until the running one has ended. */
  private readonly actions = new ExclusiveRunner();

  override onInit(): void {
    // If the prefab is missing, `addCard` returns undefined, and the empty array makes `flatMap`
    // leave that card out.
    this.cards = CARD_POSITIONS.flatMap((x, i) => this.addCard(x, i) ?? []);
    this.addClickEventListenerByName('change_btn', () => void this.actions.run(() => this.showOtherGardens()));
    this.addClickEventListenerByName('sure_btn', () => void this.actions.run(() => this.confirm()));
  }

  override onOpen(): void {
    void this.actions.run(() => this.showFirstGardens());
  }

  private get page(): SnowSelectGroupViewController {
    return this.viewController as SnowSelectGroupViewController;
  }

  private addCard(x: number, index: number): PassRankGroupCard | undefined {
    const prefab = this.getPrefabWithName('rank_group_card');
    if (!prefab) return undefined;
    const node = instantiate(prefab);
    node.position = { x, y: -8 };
    node.scale = CARD_SCALE;
    this.getNodeWithName('group_container')?.addChild(node);
    const card = new PassRankGroupCard(this, this.page.leaderboard?.skin?.settings.subGroupPre ?? '');
    card.bindNode(node);
    card.onClick = () => this.select(index);
    return card;
  }

  private async showFirstGardens(): Promise<void> {
    const proposed = await showLoadingDuring(this.page.requestRankGroup());
    // The window may have closed during the request, and then its cards must not be changed.
    if (!this.isValid()) return;
    const [left = 1, right = 1] = this.pool.draw(2, proposed);
    // The proposed garden goes to the middle card, which is selected next. With 5 proposed and 2
    // and 9 drawn, the cards show 2, 5, 9.
    [left, proposed, right].forEach((garden, i) => {
      this.cards[i]?.updateView(this.tier, garden);
    });
    this.select(MIDDLE_CARD);
  }

  private select(index: number): void {
    this.selected = index;
    this.cards.forEach((card, i) => {
      card.setSelected(i === index);
    });
    this.cards[index]?.boundNode.moveToEnd();
  }

  private async showOtherGardens(): Promise<void> {
    const gardens = this.pool.draw(this.cards.length);
    // Waits for the slowest card, so both buttons stay blocked until every flip has ended.
    await Promise.all(this.cards.map((card, i) => card.playFlipAnim(this.tier, gardens[i] ?? 1)));
  }

  /**
   * A player who already has a garden keeps it: the selected card switches to that garden, and no
   * request is sent. Otherwise the server must accept the choice before it is stored.
   */
  private async confirm(): Promise<void> {
    const { leaderboard } = this.page;
    const joined = leaderboard?.rankGroupData.totalRankSubgroup ?? 0;
    const hasJoined = joined > 0;
    const card = this.cards[this.selected];
    if (hasJoined) card?.updateView(this.tier, joined);
    const garden = card?.subGroup ?? 1;
    if (!hasJoined && !(await showLoadingDuring(this.page.requestSelectGroup(garden)))) {
      TipsManager.instance?.show('UI_internet_error');
      const { curOpenActivityType: type } = leaderboard ?? {};
      // Loads the stored groups again without waiting for them. The window stays open, so the
      // player can confirm once more.
      if (type !== undefined) void leaderboard?.requestRankGroup(type);
      return;
    }
    // The garden is stored even if the window has closed meanwhile. Only the animation needs a
    // valid view.
    if (!hasJoined) leaderboard?.setGarden({ totalRankGroup: this.tier, totalRankSubgroup: garden });
    if (this.isValid()) await this.showResult();
  }

  private async showResult(): Promise<void> {
    const chosen = this.cards[this.selected];
    for (const card of this.cards) {
      card.hideClickBtn();
      if (card !== chosen) card.hide();
    }
    this.setNodeActive('btn_container', false);
    this.setNodeActive('group_rule_text', false);
    if (chosen)
      await tween(chosen.boundNode).to(MOVE_SECONDS, { x: 0, y: 0, scale: 1 }, { easing: 'sineOut' }).finished();
    this.setNodeActive('result_text', true);
    this.setNodeActive('close_btn', true);
  }
}
