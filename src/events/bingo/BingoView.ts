/*
 * Presents the bingo shop, while `BingoController` decides and saves each draw. `onInit()` builds
 * the rows and connects the buttons, and `onOpen()` shows the saved state. A tap, a scratch or a
 * confirmed purchase of ten cards leads through `drawOne()` or `drawMany()` to `show()`, which
 * reports the draws, plays the cards, shows the rewards and then displays the record again.
 * `isBusy` is shared by these paths and keeps a second draw from starting during the animation.
 */
import { eventPack } from '#activity/kit/eventPack';
import { countDown } from '#activity/kit/widgets/countDown';
import { guideManager, startGuide } from '#common/guides';
import { showRewards } from '#common/rewards/showRewards';
import { PlayerManager } from '#data/PlayerManager';
import { SpriteAtlas, type SpriteFrame } from '#engine/assets/assets';
import type { Rect } from '#engine/math';
import { TouchEvent } from '#engine/Touches';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { playSkippable } from '#framework/views/playSkippable';
import { TipsManager } from '#framework/views/TipsManager';
import { paintButton } from '#framework/widgets/paintButton';
import { EnActivityType } from '#schema/pb';
import type { BingoController, Draw } from './BingoController';
import type { BingoViewController } from './BingoViewController';
import { ScratchAnimation } from './ScratchAnimation';
import { SymbolRow } from './SymbolRow';

const EVENT = EnActivityType.ACTIVITY_TYPE_BINGO;

/**
 * The page of the bingo shop. The result of a card is saved before its animation starts, so the page can close at any
 * moment. A touch skips the animation.
 */
@registerClass('BingoView')
export class BingoView extends BaseView<'remote/-activity/-bingo/main/prefab/bingo_view'> {
  private rows: readonly SymbolRow[] = [];
  /**
   * The callbacks read `this.rows` only when they are called, so this object can be created before
   * `onInit()` fills the rows.
   */
  private readonly cards = new ScratchAnimation(
    this,
    (symbol) => this.rows.find(({ settings }) => settings.symbol === symbol),
    (name) => this.pictureOf(name),
  );
  /**
   * True while the cards are animated. It is false again while the reward window is open, so
   * `show()` checks it once more at its end.
   */
  private isBusy = false;

  override onInit(): void {
    const { rules } = this;
    const slots = this.getNodeWithName('exchange_layout')?.children ?? [];
    // Slots and rows are matched by index. With five slots and four rows, the fifth slot gets no
    // `SymbolRow`.
    this.rows = slots.flatMap((node, i) => {
      const row = rules?.rows[i];
      if (!row) return [];
      const template = this.getPrefabWithName('bingo_res_items');
      const rewards = rules?.rewardsOf(row.rewards) ?? [];
      const pictureOf = (name: string) => this.pictureOf(name);
      return new SymbolRow(node, { symbol: row.type, symbolCount: row.exchangeNum, rewards, template, pictureOf });
    });
    countDown(this, rules?.activity);
    // These two events update only the coins and the buttons. The rows wait for
    // `showSavedState()`, because during an animation the record already holds the new counts.
    this.addEventListener(EventName.UP_RES, () => this.showCoins());
    this.addEventListener(EventName.USER_DATA_UPDATE, () => this.showCoins());
    this.addClickEventListenerByName('scratch_btn_1', () => void this.drawOne());
    this.addScratchListeners();
    this.addClickEventListenerByName('scratch_btn_10', () => this.confirmAndDrawMany());
    this.addClickEventListenerByName('go_btn', () => this.page?.goToBoard());
    this.addClickEventListenerByName('close_btn2', () => this.page?.hideView());
    this.addClickEventListenerByName('add_btn', () => eventPack.open(EVENT));
    this.addClickEventListenerByName('rule_btn', () => Entry.getController('BingoRuleViewController')?.showView());
    this.addClickEventListenerByName('passcard_btn', () =>
      Entry.getController('BingoPassCardViewController')?.showView(),
    );
    this.addClickEventListenerByName('reward_list', () =>
      Entry.getController('BingoAwardRecordViewController')?.showView(),
    );
  }

  override onOpen(): void {
    // `onOpen()` is also called when the page is requested again while it is open.
    if (!this.isOpening) return;
    this.setNodeActive('add_btn', eventPack.isOnSale(EVENT));
    this.showSavedState();
  }

  override onOpenAnimationComplete(): void {
    // The tutorial and the rules window do not start together: the rules wait for an opening after
    // the tutorial was done.
    const isNew = !guideManager()?.isGuideCheckerExecuted('GuideBingoChecker');
    if (isNew) startGuide('GuideBingoChecker');
    else this.page?.showRulesOnce();
  }

  override onClose(): void {
    this.cards.reset();
    PlayerManager.sync();
  }

  /** Scratches one card and shows the result. */
  async drawOne(): Promise<void> {
    // This check must come before `draw()`, which takes the price at once. With 7 coins and a
    // price of 8, `draw()` returns undefined and takes nothing, so only the tip appears.
    if (this.isBusy) return;
    const drawn = this.rules?.draw();
    if (drawn) await this.show([drawn]);
    else TipsManager.instance?.show('UI_BINGO_COIN_LACK');
  }

  async drawMany(): Promise<void> {
    // Checked again here, because the confirmation window lies between `confirmAndDrawMany()` and
    // this call. The rules also check the coins again and return an empty list if there are too
    // few.
    if (this.isBusy) return;
    const drawn = this.rules?.drawMany() ?? [];
    if (drawn.length) await this.show(drawn);
    else TipsManager.instance?.show('UI_BINGO_COIN_LACK');
  }

  /** World bounds of the button for one card. */
  buttonRect(): Rect | undefined {
    return this.getNodeWithName('scratch_btn_1')?.visibleWorldBounds;
  }

  /** World bounds of the card. */
  cardRect(): Rect | undefined {
    return this.getNodeWithName('view')?.visibleWorldBounds;
  }

  private get page(): BingoViewController | undefined {
    return Entry.getController('BingoViewController');
  }

  private get rules(): BingoController | undefined {
    return Entry.getController('BingoController');
  }

  private pictureOf(name: string): SpriteFrame | undefined {
    return this.getAssetWithName('texture', SpriteAtlas)?.getSpriteFrame(name);
  }

  /** Scratches a card when the player touches it: at the first movement, or when the touch ends. */
  private addScratchListeners(): void {
    const card = this.getNodeWithName('view');
    // Shared by the listeners below, so that one touch scratches at most one card. The sequence
    // Start, Move, Move, End calls `drawOne()` at the first Move, and the later events find false.
    // A touch during an animation is used up in the same way, without a draw.
    let isNew = false;
    const scratch = () => {
      if (isNew) void this.drawOne();
      isNew = false;
    };
    card?.on(TouchEvent.Start, () => {
      isNew = true;
    });
    for (const event of [TouchEvent.Move, TouchEvent.End]) card?.on(event, scratch);
  }

  private confirmAndDrawMany(): void {
    if (this.isBusy) return;
    // Ten cards cost 80 coins. With 79, the tip appears and the player is not asked to confirm.
    if (this.rules?.canDrawMany) this.page?.confirmMany(() => void this.drawMany());
    else TipsManager.instance?.show('UI_BINGO_COIN_LACK');
  }

  private async show(draws: readonly Draw[]): Promise<void> {
    // Set before the first `await`. As nothing is awaited between the check in `drawOne()` or
    // `drawMany()` and this line, two quick touches can't both pay.
    this.isBusy = true;
    this.report(draws);
    // Joins the rewards of all rows filled by these draws, in the order of the draws, so that one
    // window shows them together.
    const rewards = draws.flatMap(({ rewardBundle }) =>
      rewardBundle ? (this.rules?.rewardsOf(rewardBundle) ?? []) : [],
    );
    await playSkippable(this, this.cards.steps(draws), () => this.cards.reset());
    this.isBusy = false;
    // The page may have closed during the animation. The rewards are already in the save, so only
    // their display is skipped.
    if (!this.isActive()) return;
    if (rewards.length) await showRewards(rewards);
    // A new draw can start while the rewards are shown. Its cards must not be reset here, and its
    // own `show()` displays the saved state later.
    if (this.isActive() && !this.isBusy) this.showSavedState();
  }

  private report(draws: readonly Draw[]): void {
    const { rules } = this;
    const isMany = draws.length > 1;
    const rewardBundles = draws.flatMap(({ rewardBundle }) => rewardBundle ?? []);
    const reportRewards = () => trackEvent('rich_award_gain', { prop_ids: rewardBundles });
    // For ten cards, the prizes are reported before the cards, and also if there are none.
    if (isMany) reportRewards();
    // The counts and the coins are those after the draws. If a row needs 3 symbols and had 2, a
    // third one fills it and the reported value is 0, not 3.
    trackEvent('rich_scratch', {
      scratch_type: isMany ? 1 : 0,
      bingo_group: draws.map(({ symbol }) => symbol),
      award_group: (rules?.rows ?? []).map(({ type }) => ({ type, value: rules?.record?.countOf(type) ?? 0 })),
      coin_num: rules?.coins ?? 0,
    });
    // For one card, the prize is reported after the card, and only if there is one.
    if (!isMany && rewardBundles.length) reportRewards();
  }

  private showSavedState(): void {
    this.cards.reset();
    for (const row of this.rows) {
      // Stopped before the count is set, so that a running animation can't change the row
      // afterwards. A symbol without an entry in the record shows 0.
      row.stopAnimations();
      row.show(this.rules?.record?.countOf(row.settings.symbol) ?? 0);
    }
    this.showCoins();
  }

  private showCoins(): void {
    const { coins = 0, drawPrice = 0, canDrawMany = false } = this.rules ?? {};
    // With a price of 8, both draw buttons are grey up to 7 coins. From 8 to 79 only the button
    // for one card is coloured, and from 80 both are.
    const hasTooFewCoins = coins < drawPrice;
    this.setText('coin_value', coins);
    paintButton(this.getNodeWithName('scratch_btn_1'), hasTooFewCoins ? 'grey' : 'green');
    paintButton(this.getNodeWithName('scratch_btn_10'), canDrawMany ? 'blue' : 'grey');
    // While the event can be played, a player with too few coins for a card sees a button to the board instead of the
    // button for ten cards.
    const isBoardButtonVisible = hasTooFewCoins && this.rules?.isPlayable === true;
    this.setNodeActive('go_btn', isBoardButtonVisible);
    this.setNodeActive('scratch_btn_10', !isBoardButtonVisible);
  }
}
