/*
 * Lets the player select zodiac signs and exchange them for rewards. A tap on a sign toggles it,
 * then the exchange button and the reward preview are updated to match. The exchange button passes
 * the selected IDs to the rules; once the exchange is granted, the page animates a completed
 * group, clears the selection and shows the gifts. The selection is stored only in the sign
 * widgets, so the IDs are derived from them whenever they are needed.
 */
import { countDown } from '#activity/kit/widgets/countDown';
import { giveWithGuide, startGuide } from '#common/guides';
import { showRewards } from '#common/rewards/showRewards';
import type { ZodiacGroupModel } from '#config/generated/models';
import { ZodiacModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { Skeleton } from '#engine/components/Skeleton';
import type { Rect } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { playSkippable } from '#framework/views/playSkippable';
import { TipsManager } from '#framework/views/TipsManager';
import { paintButton } from '#framework/widgets/paintButton';
import { PrayZodiac } from './PrayZodiac';
import { ReelScroll } from './ReelScroll';
import { RewardPreview } from './RewardPreview';
import type { YearsEveController } from './YearsEveController';
import { giftsFor, groupOf, isFull, NOW_YEAR_ID } from './zodiacGroups';

/** IDs of the two zodiac signs that the player gets and exchanges in the tutorial. */
export const TUTORIAL_SIGNS = ['2110001', '2110009'] as const;
/**
 * The values are node names: `showTip` finds the message node by them.
 */
type Tip = 'tip_collect' | 'tip_up_level';

/** The page on which zodiac signs are exchanged for rewards. A complete group of signs gives a better reward. */
@registerClass('YearsEvePrayView')
export class YearsEvePrayView extends BaseView<'remote/-activity/-yearseve/exchange/years_eve_pray_view'> {
  private zodiacArray: readonly PrayZodiac[] = [];
  private preview: RewardPreview | undefined;
  private reelScroll: ReelScroll | undefined;
  /**
   * True during the whole exchange, from the prompt to the display of the rewards. Meanwhile, taps
   * on signs and on the exchange button do nothing.
   */
  private isPraying = false;
  private tip: Tip | undefined;

  override onInit(): void {
    countDown(this, this.rules?.activity);
    this.preview = new RewardPreview(this);
    this.reelScroll = new ReelScroll(this);
    // The position in the config decides the node: the first model uses `zodiac1`, the second
    // `zodiac2`. A model without a node is left out, so the array holds only bound signs.
    this.zodiacArray = ZodiacModel.modelsArray.flatMap(({ id }, i) => {
      const node = this.getNodeWithName(`zodiac${i + 1}` as 'zodiac1');
      return node ? [this.createSign(id, node)] : [];
    });
    this.addClickEventListenerByName('close_btn2', () => this.viewController?.hideView());
    this.addClickEventListenerByName('rule_btn', () => Entry.getController('ZodiacRuleViewController')?.showView());
    this.addClickEventListenerByName('exchange_btn', () => void this.exchangeRewards());
    this.addClickEventListenerByName('dragon_gift_btn', () =>
      Entry.getController('DragonLuckyGiftViewController')?.showGiftPanel(),
    );
    this.addEventListener(EventName.UP_ZODIAC, () => this.refreshSigns());
    // Repeats the check, so that the button follows an offer that begins or ends while the page is
    // open.
    this.loopCall(1, 1, () => this.showGift());
  }

  override onOpen(): void {
    this.refreshSigns();
    this.selectChange();
    this.showGift();
  }

  override onOpenAnimationComplete(): void {
    if (!startGuide('checkCombineZodiac')) return;
    giveWithGuide(() => {
      for (const id of TUTORIAL_SIGNS) this.rules?.addZodiacById(id);
    });
  }

  override onClose(): void {
    PlayerManager.sync();
  }

  // World bounds of a node that a tutorial points at.

  rectOf(name: 'exchange_btn' | 'zodiac1' | 'zodiac9' | 'offered'): Rect | undefined {
    return this.getNodeWithName(name)?.visibleWorldBounds;
  }

  /**
   * Needs at least one of each sign. Without the rules, the counts fall back to 0 and the result
   * is false.
   */
  get hasTutorialSigns(): boolean {
    return TUTORIAL_SIGNS.every((id) => (this.rules?.getZodiacCountById(id) ?? 0) > 0);
  }

  selectTutorialSigns(): void {
    for (const sign of this.zodiacArray) sign.setSelect(TUTORIAL_SIGNS.some((id) => id === sign.modelId));
    this.selectChange();
  }

  async exchangeRewards(): Promise<void> {
    const { selected } = this;
    if (this.isPraying) return;
    if (!selected.length) {
      this.showTip('tip_collect');
      return;
    }
    // Set before the first `await`, so that a second tap already finds it. The `finally` block
    // resets it even if a step throws; otherwise the signs and the button would stop responding.
    this.isPraying = true;
    try {
      await this.pray(selected);
    } finally {
      this.isPraying = false;
    }
  }

  private get rules(): YearsEveController | undefined {
    return Entry.getController('YearsEveController');
  }

  /** IDs of the selected signs, in the order of the zodiac. */
  private get selected(): readonly string[] {
    return this.zodiacArray.filter(({ select }) => select).map(({ modelId }) => modelId);
  }

  private createSign(id: string, node: Parameters<PrayZodiac['bindNode']>[0]): PrayZodiac {
    const sign = new PrayZodiac(this);
    sign.bindNode(node);
    sign.upData(id);
    // A tap toggles the sign, so it adds at most one ID to the selection, however many the player
    // owns.
    sign.clickFunction = () => {
      if (this.isPraying) return;
      if (!this.rules?.getZodiacCountById(id)) {
        this.showTip('tip_collect');
        return;
      }
      sign.setSelect(!sign.select);
      this.selectChange();
    };
    return sign;
  }

  private async pray(signs: readonly string[]): Promise<void> {
    const { rules } = this;
    const group = groupOf(signs);
    // The prompt appears only if the sign of the current year would be used without a group. If
    // there is no controller to ask, the result is undefined, which counts as "no".
    if (!group && signs.includes(NOW_YEAR_ID) && !(await Entry.getController('ZodiacTipsViewController')?.confirm())) {
      this.clearSelection();
      return;
    }
    // Read before the request, because a granted exchange can unlock the group, and a new group
    // would then look known and not be revealed.
    const isKnown = !group || rules?.getIsUnlockByGroupId(group.id);
    // A group is sent by its ID alone, other signs as a list. For the two tutorial signs, the
    // arguments are '2120002' and an empty list.
    const outcome = await rules?.exchangeRewardByGroup(group?.id ?? '', group ? [] : signs);
    // Returns with the selection intact, so that the player can try again at once.
    if (outcome !== 'granted') {
      TipsManager.instance?.show(outcome === 'refused' ? 'zodiac_refused' : 'UI_wlyc');
      return;
    }
    const gifts = giftsFor(signs);
    if (group) await this.animateGroup(group, isKnown ?? false);
    // The page may have been closed during the animation. The rewards are shown even then, because
    // the exchange has already been granted.
    if (this.isValid()) this.clearSelection();
    await showRewards(gifts);
  }

  /**
   * Animates the exchange of a group of signs. If the group is new to the player, also reveals it in the list. A tap
   * skips the animations.
   */
  private async animateGroup(group: ZodiacGroupModel, isKnown: boolean): Promise<void> {
    const isWhole = isFull(group);
    const steps = [
      () => (isWhole ? this.flyDragon() : this.showPraise()),
      () => (isKnown ? undefined : this.reelScroll?.openAnimation(true)),
      () => (isKnown ? undefined : this.reelScroll?.fanzhuanAnimation(group.id)),
    ];
    // Sets the final state, also after a skip: without it, a tap before the flip would leave the
    // new group hidden in the list.
    await playSkippable(this, steps, () => {
      this.setNodeActive('dragon_big', false);
      this.reelScroll?.revealGroup(group.id);
    });
  }

  private async showPraise(): Promise<void> {
    playSound(AudioPath.GOODMERGE);
    await this.showTip('tip_up_level');
  }

  private async flyDragon(): Promise<void> {
    playSound(AudioPath.DARGONFLY);
    // Nothing here hides the dragon again; the last callback in `animateGroup` does.
    this.setNodeActive('dragon_big', true);
    await this.getComponentWithName('dragon_big', Skeleton)?.play('fly');
  }

  private clearSelection(): void {
    for (const sign of this.zodiacArray) sign.setSelect(false);
    this.selectChange();
  }

  private refreshSigns(): void {
    for (const sign of this.zodiacArray) sign.refreshUI();
  }

  private selectChange(): void {
    const { selected } = this;
    paintButton(this.getNodeWithName('exchange_btn'), selected.length ? 'green' : 'grey');
    this.preview?.show(selected);
  }

  private showGift(): void {
    const isOffered = Entry.getController('DragonLuckyGiftController')?.isShowingGift() ?? false;
    this.setNodeActive('dragon_gift_btn', isOffered);
  }

  /** Shows a short message instead of the previous one. */
  private async showTip(tip: Tip): Promise<void> {
    if (this.tip) this.setNodeActive(this.tip, false);
    this.tip = tip;
    const node = this.getNodeWithName(tip);
    if (!node) return;
    node.active = true;
    node.scale = 0;
    const isRead = await tween(node)
      .to(0.2, { scale: 1 }, { easing: 'backOut' })
      .delay(1)
      .to(0.1, { scale: 0 })
      .finished();
    // If the tween is cut short, the node is left as it is.
    if (isRead === 'finished') node.active = false;
  }
}
