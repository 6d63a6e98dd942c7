/*
 * Draws a house from the state of `CandyTown` and lets the player exchange candies for its big
 * reward in two steps. A touch on the reward only marks it; `go_btn` then sends the request, or
 * just closes the window if nothing is marked. The result goes back through `hasExchanged` on the
 * controller, which `popRewardPanelByRoomId()` reads after the window has closed. The free reward
 * needs no request: `forward()` has already granted it, and `justReached` in the town tells
 * whether its animation is still due.
 */
import { startGuide } from '#common/guides';
import { amountText } from '#common/rewards/amountText';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { isMe } from '#data/isMe';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import type { Rect } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { TipsManager } from '#framework/views/TipsManager';
import { RewardManager } from '#shell/rewards/RewardManager';
import { LAST_BUILDING } from './CandyMatchData';
import type { CandyPopRewardViewController } from './CandyPopRewardViewController';
import type { CandyTown } from './CandyTown';
import { nodeIn, writeIn } from './nodes';
import { shortNameOf } from './players';
import type { Building } from './shownTownStore';

const PLACES = [1, 2, 3, 4] as const;
const HOUSES = [1, 2, 3, 4, 5, 6, 7] as const;

/**
 * Shows a house of the town with its free and its big reward. For the last house, shows the rewards for the four places
 * in the match instead.
 */
@registerClass('CandyPopRewardView')
export class CandyPopRewardView extends BaseView<'remote/-candy/popupreward/prefab/candy_pop_reward_view'> {
  /**
   * Read once when the window opens. The town replaces its list of buildings when something
   * changes, so `occupyUser` can be out of date here. The outcome of `occupyRoom()` decides who
   * gets the reward.
   */
  private house: Building | undefined;
  /**
   * Set by a touch on the big reward and cleared at each opening. `confirm()` sends no request
   * without it.
   */
  private isChosen = false;

  override onInit(): void {
    this.addClickEventListenerByName('freeItem', () => this.showFreeGiftMessage());
    this.addClickEventListenerByName('expensiveItem', () => this.choose());
    this.addClickEventListenerByName('go_btn', () => void this.confirm());
  }

  override onOpen(roomId = 0): void {
    // Must be set before the rest of this method, because `isHouseAhead` and the methods that draw
    // the rewards read it.
    this.house = this.town?.building(roomId);
    this.isChosen = false;
    this.setText('title_label', i18nManager.getLabel(`candy_house_${roomId}`));
    for (const each of HOUSES) this.setNodeActive(`house_${each}`, each === roomId);
    this.setText('detail_label', Entry.getController('CandyController')?.candies ?? 0);
    const isLast = roomId >= LAST_BUILDING;
    this.setNodeActive('gifts_layer', !isLast);
    this.setNodeActive('end_point', isLast);
    // The confetti is hidden if the player has not reached the house yet.
    this.setNodeActive('paper', !this.isHouseAhead);
    if (isLast) this.showPlaces();
    else this.showGifts();
    this.showChoice();
    if (this.isHouseAhead) TipsManager.instance?.show('no_arrive_target');
  }

  override onOpenAnimationComplete(): void {
    // `justReached` matches only until the free reward has been shown, so a later visit to the
    // same house skips the animation.
    if (this.town && this.house && this.town.justReached === this.house.roomId && this.house.freeReward)
      void this.showArrival();
  }

  /** World bounds of a reward, for the tutorial. */
  rectOf(name: 'freeItem' | 'expensiveItem'): Rect | undefined {
    return this.getNodeWithName(name)?.visibleWorldBounds;
  }

  /** Shows the free reward, which is already in the save. */
  async showFreeGift(): Promise<void> {
    const { town, house } = this;
    if (!town || !house) return;
    // Cleared before the first wait. If the window closes during the animation and opens again,
    // the reward is drawn as taken and the animation does not repeat.
    town.justReached = 0;
    const gift = this.getNodeWithName('freeItem');
    await blockInput(async () => {
      if (!gift) return;
      await tween(gift)
        .delay(0.1)
        .to(0.4, { scale: 0.9 }, { easing: 'quintIn' })
        .to(0.4, { scale: 1 }, { easing: 'backInOut' })
        .finished();
      this.showAsTaken('freeItem', true);
      await tween(gift).delay(0.1).finished();
    });
    await showRewards(FunctionsUtils.convertConfigPropsToPbDatas(house.freeReward));
  }

  private get town(): CandyTown | undefined {
    return Entry.getController('CandyController')?.town;
  }

  private get controller(): CandyPopRewardViewController | undefined {
    return Entry.getController('CandyPopRewardViewController');
  }

  /**
   * Also false when the match is over or still being searched for, even if the building number
   * matches.
   */
  private get isPlayerAtHouse(): boolean {
    return this.house !== undefined && this.town?.isPlaying === true && this.town.currentBuilding === this.house.roomId;
  }

  /**
   * With the player at building 3, house 5 is ahead, but house 3 is not. An unknown house counts
   * as 0 and so is never ahead.
   */
  private get isHouseAhead(): boolean {
    return (this.house?.roomId ?? 0) > (this.town?.currentBuilding ?? 0);
  }

  private showGifts(): void {
    const { house, town } = this;
    if (!house || !town) return;
    this.showGift('freeItem', house.freeReward);
    this.showGift('expensiveItem', house.bigReward);
    this.setText('cost_num', house.occupyCost);
    // `forward()` records the free reward on arrival, so `hasFreeGift()` is already true here. The
    // reward is still drawn as available, so that `showFreeGift()` can mark it as taken in front
    // of the player.
    const isJustReached = town.justReached === house.roomId;
    this.showAsTaken('freeItem', !isJustReached && town.hasFreeGift(house.roomId));
    this.showAsTaken('expensiveItem', house.occupyUser !== '');
    this.setText(
      'hasReceived1',
      i18nManager.getLabel(isMe({ userId: house.occupyUser }) ? 'candy_prize_yours' : 'candy_prize_taken'),
    );
    this.setText('tip', this.hintText(house));
  }

  /**
   * The order of the cases matters: once somebody has the reward, distance and price no longer
   * count. The holder can be absent from the list of players, and then gets a general name. For
   * the current house, a cost of 30 with 12 candies reports 18 missing, and with 30 candies the
   * price is shown.
   */
  private hintText({ occupyUser, occupyCost }: Building): string {
    const holder = this.town?.matchRoomData.rankList.find(({ userId }) => userId === occupyUser);
    if (occupyUser && isMe({ userId: occupyUser })) return i18nManager.getLabel('candy_prize_at_castle');
    if (occupyUser)
      return i18nManager.getLabel('candy_prize_gone', [
        holder ? shortNameOf(holder) : i18nManager.getLabel('candy_somebody'),
      ]);
    if (this.isHouseAhead) return i18nManager.getLabel('candy_prize_ahead');
    if (!this.isPlayerAtHouse) return i18nManager.getLabel('candy_house_passed');
    const missing = occupyCost - (Entry.getController('CandyController')?.candies ?? 0);
    return missing > 0
      ? i18nManager.getLabel('candy_prize_missing', [missing])
      : i18nManager.getLabel('candy_prize_price', [occupyCost]);
  }

  private showGift(name: 'freeItem' | 'expensiveItem', bundle: string): void {
    const [gift] = FunctionsUtils.convertConfigPropsToPbDatas(bundle);
    RewardManager.showReward(this.getComponentWithName(`${name}_icon`, Sprite), gift);
    this.setText(`${name}_icon_num`, amountText(gift));
  }

  /**
   * Each reward swaps its own pair of nodes, one for the taken state and one for the cost. The
   * picture of a taken reward is drawn at half of the full opacity of 255.
   */
  private showAsTaken(name: 'freeItem' | 'expensiveItem', isTaken: boolean): void {
    const isFree = name === 'freeItem';
    this.setNodeActive(`${name}_tick`, isTaken);
    this.setNodeActive(isFree ? 'hasReceived2' : 'hasReceived1', isTaken);
    this.setNodeActive(isFree ? 'cost2' : 'cost_num_row', !isTaken);
    const picture = this.getComponentWithName(`${name}_icon`, Opacity);
    if (picture) picture.opacity = isTaken ? 127.5 : 255;
  }

  private showChoice(): void {
    this.setNodeActive('expensiveItem_chosen', this.isChosen);
    this.setText('go_label', i18nManager.getLabel(this.isChosen ? 'candy_take_prize' : 'UI_certain'));
  }

  private showPlaces(): void {
    const { town } = this;
    const players = town?.matchRoomData.rankList ?? [];
    for (const place of PLACES) {
      const row = this.getNodeWithName(`place_${place}`);
      // A place gets a name only when its player has reached the last building. A player who is
      // second but still at building 6 leaves row 2 without a name, though its rewards are shown.
      const there = players.find(({ value, rankId }) => value >= LAST_BUILDING && rankId === place);
      const own = nodeIn(row, 'own');
      if (own) own.active = there !== undefined && isMe(there);
      writeIn(row, 'name', there ? shortNameOf(there, '...') : '');
      const rewards = town?.getRankRewards(place) ?? [];
      for (const i of [1, 2]) {
        RewardManager.showReward(nodeIn(row, `reward_${i}`)?.getComponent(Sprite), rewards[i - 1]);
        writeIn(row, `reward_${i}_num`, amountText(rewards[i - 1]));
      }
    }
  }

  private async showArrival(): Promise<void> {
    // If the tutorial starts, one of its steps shows the reward.
    if (!startGuide('checkCandyFirstCheckPointGuide')) await this.showFreeGift();
  }

  private showFreeGiftMessage(): void {
    const isTaken = this.house && this.town?.hasFreeGift(this.house.roomId);
    TipsManager.instance?.show(isTaken ? 'has_received_freeitem' : 'no_arrive_target');
  }

  /**
   * Marks the big reward if nobody has it, the player is at the house and the candies suffice.
   * Otherwise, it stays unmarked.
   */
  private choose(): void {
    const { house } = this;
    if (!house || this.isChosen) return;
    if (house.occupyUser) {
      TipsManager.instance?.show(isMe({ userId: house.occupyUser }) ? 'has_received_expensiveitem' : 'has_occupied');
    } else if (!this.isPlayerAtHouse) {
      // A house that the player has passed gets no message, because `hintText()` already says so
      // in the window.
      if (this.isHouseAhead) TipsManager.instance?.show('no_arrive_target');
    } else if ((Entry.getController('CandyController')?.candies ?? 0) < house.occupyCost) {
      TipsManager.instance?.show('no_enough_candy');
    } else {
      this.isChosen = true;
      this.showChoice();
    }
  }

  private async confirm(): Promise<void> {
    const { controller, house, town } = this;
    if (!this.isChosen || !house || !town) {
      controller?.hideView();
      return;
    }
    // Input is blocked during the request, so a second touch can't send the exchange again.
    const outcome = await blockInput(() => town.occupyRoom(house.roomId));
    // The window stays open with the reward still marked, so another touch on `go_btn` repeats the
    // request.
    if (outcome === 'failed') {
      TipsManager.instance?.show('UI_internet_error');
      return;
    }
    if (outcome === 'taken') TipsManager.instance?.show('has_occupied');
    // Must be set before the window closes, because the waiting caller reads it then. On true,
    // `CandyView` animates the reward to the player's others.
    if (controller) controller.hasExchanged = outcome === 'done';
    controller?.hideView();
  }
}
