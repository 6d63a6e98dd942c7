/*
 * Runs the wish page: the player picks a target card, puts spare cards on the table and makes the
 * wish. Target and materials are kept as ids and resolved through CardController on each read. The
 * three steps go through one ExclusiveRunner, and the two selection windows supply the choices. A
 * wish is checked, sent, recorded, animated and shown in the reward window, after which the page
 * is reset for the next one.
 */
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { waitAtMost } from '#framework/async/waitAtMost';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { trackEvent } from '#framework/hooks/trackEvent';
import { ports } from '#framework/host/ports';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { ExclusiveRunner } from '#framework/views/ExclusiveRunner';
import { TipsManager } from '#framework/views/TipsManager';
import { CardController } from '../CardController';
import type { CardData } from '../records/CardData';
import type { CardDivinationViewController } from './CardDivinationViewController';
import { LuckMeter } from './LuckMeter';
import { MATERIAL_COUNT } from './mats/MatChoice';
import { countSpares } from './mats/spareCards';
import { startPulse, stopPulse } from './pulse';
import { shake, TableCards } from './TableCards';
import { trackMaterials, trackWish } from './tracking';
import { addWish } from './wishRecords';

const SLOT_NODES = ['mat01', 'mat02', 'mat03'] as const;
const SLOT_BUTTONS = ['put01', 'put02', 'put03'] as const;
/** Nodes that are hidden while the player selects the cards to give for a wish. */
const HIDDEN_WHILE_SELECTING = [
  'curtain_spine',
  'eave',
  'title',
  'progress',
  'sphere',
  'mat_content',
  'btn',
  'go_btn',
] as const;
const RAISED_TABLE_Y = -198;
/** Maximum seconds for the animation of a wish. Then the result appears. */
const ANIMATION_TIMEOUT_SECONDS = 10;

const targetSelection = () => Entry.getController('CardSelectViewController');
const materialSelection = () => Entry.getController('MatSelectViewController');

@registerClass('CardDivinationView')
export class CardDivinationView extends BaseView<'remote/-card/divination/main/prefab/card_divination_view'> {
  hasFilledMatCard = false;
  /** Id of the card to wish for. The page stores ids, because a login can replace the `CardData` objects. */
  private targetId = '';
  /**
   * An id appears once for each copy given, so the same id can occur several times.
   */
  private matIds: readonly string[] = [];
  private table!: TableCards;
  private meter!: LuckMeter;
  /**
   * Resting height of the table, read before the first movement so that lowerTable can return to
   * it.
   */
  private tableY = 0;
  private readonly steps = new ExclusiveRunner();

  get targetCardData(): CardData | undefined {
    return CardController.instance?.getCardData(this.targetId);
  }

  get matCardDatas(): readonly CardData[] {
    // Ids that no longer lead to a card are dropped. The list can then be shorter than
    // MATERIAL_COUNT, which makes a wish fail its check.
    return this.matIds.flatMap((id) => CardController.instance?.getCardData(id) ?? []);
  }

  override onInit(): void {
    // Table and meter must exist before clearTable and show use them.
    this.table = new TableCards(this);
    this.meter = new LuckMeter(this);
    this.tableY = this.getNodeWithName('table')?.y ?? 0;
    this.clearTable();
    this.meter.show(this.luck, false);
    this.addClickEventListenerByName('return_btn', () => this.page.leave());
    this.addClickEventListenerByName('rule', () => {
      trackEvent('tap_explanation');
      Entry.getController('CardDivinationRuleViewController')?.showView();
    });
    this.addClickEventListenerByName('record_btn', () => Entry.getController('MergeRecordViewController')?.showView());
    this.addClickEventListenerByName('select_card', () => void this.steps.run(() => this.chooseTarget()));
    for (const name of SLOT_BUTTONS) {
      this.addClickEventListenerByName(name, () => void this.steps.run(() => this.chooseMaterials()));
    }
    this.addClickEventListenerByName('go_btn', () => void this.steps.run(() => this.makeWish()));
    this.addEventListener(EventName.USER_DATA_UPDATE, () => {
      // A wish changes the luck before its animation has played. While a step is running the meter
      // waits, and makeWish updates it afterwards.
      if (!this.steps.isBusy) this.showLuck();
    });
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, (change) => {
      if (change?.type === CardController.instance?.activityType) this.onSeasonChange();
    });
  }

  override onOpen(): void {
    trackEvent('wishcard_ui_open');
    // Copies may have been spent since the page was last open. An empty selection counts as spare
    // and is left alone.
    if (!this.areSpare(this.matCardDatas)) this.clearTable();
    this.showLuck();
    this.showTarget();
    if (!this.matIds.length)
      for (const name of SLOT_NODES) startPulse(this.getNodeWithName(name), { ...PULSE, scale: 1.03 });
  }

  private async chooseTarget(): Promise<void> {
    // A failed selection is treated like a cancelled one: the earlier target stays.
    const card = await targetSelection()
      ?.trySelectTargetCard()
      .catch(() => undefined);
    if (!card) return;
    trackEvent('select_wish_card', { wish_card_level: card.level, wish_card_id: card.id });
    this.showTarget();
  }

  /**
   * Shows the rarity of the selected card, not its picture. Clears the selection if the player can't wish for the card
   * any more.
   */
  private showTarget(): void {
    // The selection window's controller holds the choice; this id is only a copy and is refreshed
    // here.
    this.targetId = targetSelection()?.localWishCard ?? '';
    const { targetCardData: card } = this;
    const body = this.getComponentWithName('card_body', Sprite);
    if (body) body.spriteFrame = card && this.getSpriteFrameWithName(`card_common_${card.cardType}`);
    this.setNodeActive('card_body', card !== undefined);
    this.setNodeActive('select_label', !card);
    const button = this.getComponentWithName('select_card', Sprite);
    // With a card selected, card_body takes the place of the button's own picture.
    if (button) button.spriteFrame = card ? undefined : this.getSpriteFrameWithName('button02');
    const root = this.getNodeWithName('card');
    if (card) {
      stopPulse(root);
      void this.crystalBall?.play('CardIn', true);
    } else {
      startPulse(root, { ...PULSE, scale: 1.05 });
      this.crystalBall?.clearTrack();
      this.crystalBall?.setToSetupPose();
    }
  }

  private onSeasonChange(): void {
    this.showTarget();
    // Hidden windows are destroyed so that they are built anew with the cards of the current
    // season. One that the player is looking at stays open.
    for (const panel of [targetSelection(), materialSelection()]) if (!panel?.isViewVisible) panel?.destroyView();
  }

  /**
   * Raises the table, waits for the choice, lowers the table and only then moves the cards into
   * the slots. Cancelling also empties slots that were filled before.
   */
  private async chooseMaterials(): Promise<void> {
    await this.raiseTable();
    const chosen = await materialSelection()
      ?.trySelectMatCard()
      .catch(() => undefined);
    for (const name of SLOT_NODES) stopPulse(this.getNodeWithName(name));
    // The cards are filled in while raiseTable keeps them invisible. They appear once the table is
    // down again.
    if (chosen) this.table.showCards(chosen);
    this.matIds = chosen?.map(({ id }) => id) ?? [];
    await this.lowerTable();
    if (!chosen) return this.clearTable();
    this.hasFilledMatCard = true;
    this.table.areVisible = true;
    await blockInput(() => this.table.moveToTable());
  }

  private raiseTable(): Promise<unknown> {
    this.table.areVisible = false;
    this.showDecoration(false);
    return this.moveTable(RAISED_TABLE_Y);
  }

  private async lowerTable(): Promise<void> {
    // Input is blocked for about a second: half a second of waiting, then half a second of
    // movement.
    await blockInput(async () => {
      await delayPromise(0.5);
      await this.moveTable(this.tableY);
    });
    this.showDecoration(true);
  }

  private async moveTable(y: number): Promise<unknown> {
    const table = this.getNodeWithName('table');
    return blockInput(async () => table && tween(table).to(0.5, { y }, { easing: 'backOut' }).start().finished());
  }

  private showDecoration(isShown: boolean): void {
    for (const name of HIDDEN_WHILE_SELECTING) this.setNodeActive(name, isShown);
  }

  private clearTable(): void {
    this.matIds = [];
    this.hasFilledMatCard = false;
    this.table.reset();
    this.table.areVisible = false;
  }

  private areSpare(cards: readonly CardData[]): boolean {
    // Compares the copies used of each card with its spares. Two of card A and one of card B need
    // at least two spares of A and one of B.
    return cards.every((card) => cards.filter(({ id }) => id === card.id).length <= countSpares(card));
  }

  /**
   * Returns the key of the first reason that applies, or undefined if the wish is allowed. A
   * missing target and one that is already unlocked give the same reason.
   */
  private findReasonAgainstWish(target: CardData | undefined, cards: readonly CardData[]): string | undefined {
    const hasSeason = Boolean(CardController.instance?.curMatchId);
    if (!target?.isLocked()) return 'select_luck_card';
    if (cards.length < MATERIAL_COUNT) return 'select_mat_card';
    // Season cards can be neither given nor wished for while no season is running.
    if (!hasSeason && cards.some((card) => card.isMatchCard())) return 'no_match_mat';
    if (!hasSeason && target.isMatchCard()) return 'no_match_wish';
    return this.areSpare(cards) ? undefined : 'no_leftCard';
  }

  private async makeWish(): Promise<void> {
    const { targetCardData: target, matCardDatas: materials } = this;
    const refusal = this.findReasonAgainstWish(target, materials);
    // A missing target already has a refusal; testing it again only tells the compiler that it is
    // defined below.
    if (refusal || !target) {
      TipsManager.instance?.show(refusal ?? '');
      // The player has obtained the card since choosing it, so the display is refreshed.
      if (target && !target.isLocked()) this.showTarget();
      return;
    }
    const cardId = await this.page.wishCard(target, materials);
    if (!cardId) {
      // If the response was lost, the server may have taken the cards. Another tap must not offer more of them.
      this.resetPage();
      return;
    }
    // A wish can yield a different card than the target.
    const isGranted = cardId === target.id;
    // Saved before the animation, so the record exists even if a later step fails.
    this.saveRecord(materials, cardId, isGranted);
    // Must run before resetPage, which destroys the window that supplies the inventory.
    trackMaterials(materials, materialSelection()?.getInventoryCards() ?? []);
    // The page is reset even if the animation or the reward window throws; the error still reaches
    // the caller.
    try {
      await blockInput(() =>
        waitAtMost(ANIMATION_TIMEOUT_SECONDS, 'The animation of a wish', this.playWishAnimation()),
      );
      this.showLuck();
      // Stays undefined for an unknown card. The reward window accepts that, while the tracking
      // below is skipped.
      const card = CardController.instance?.getCardData(cardId);
      await Entry.getController('CardDivinationRewardViewController')?.popUpReward(card, isGranted);
      const isComplete = CardController.instance?.checkGroupCardAllGet(cardId) ?? false;
      if (card) trackWish(card, { isGranted, isComplete });
    } finally {
      this.resetPage();
    }
  }

  private saveRecord(materials: readonly CardData[], cardId: string, isGranted: boolean): void {
    const save = CardController.instance?.userCardData;
    if (!save) return;
    // Whole seconds from milliseconds: 1999 becomes 1.
    const time = Math.floor(ports.clock.now() / 1000);
    save.mergeRecords = addWish(save.mergeRecords, {
      materials: materials.map(({ id }) => id),
      isGranted,
      cardId,
      time,
    });
  }

  private async playWishAnimation(): Promise<void> {
    const root = this.getNodeWithName('card');
    await this.table.moveIntoBall(root);
    playSound(AudioPath.MERGE);
    if (root) {
      await shake(root, 18, 0).start().finished();
      // Puts the card upright for the next wish, whatever tilt the shaking ended with.
      root.angle = 0;
    }
    await this.crystalBall?.play('Synthesis');
    const flash = this.getComponentWithName('shining', Opacity);
    if (flash) {
      // Flashes up within 0.1 seconds and fades for 0.4, ending invisible and ready for the next
      // wish.
      const light = tween(flash).to(0.1, { opacity: 255 }, { easing: 'quadOut' });
      await light.to(0.4, { opacity: 0 }, { easing: 'circIn' }).start().finished();
    }
    playSound(AudioPath.RECEIVE);
  }

  /** Prepares the page for the next wish. Destroys both selection windows, because their lists are outdated. */
  private resetPage(): void {
    for (const panel of [targetSelection(), materialSelection()]) panel?.destroyView();
    // The selection windows are separate from this page, so they are destroyed even if it is
    // already gone. The remaining steps need its nodes.
    if (!this.isValid()) return;
    this.clearTable();
    this.showTarget();
    for (const name of SLOT_NODES) startPulse(this.getNodeWithName(name), { ...PULSE, scale: 1.03 });
  }

  private showLuck(): void {
    // Skips the redraw when the number is unchanged, as most save updates do not concern the luck.
    if (this.luck !== this.meter.progressNum) this.meter.show(this.luck);
  }

  private get luck(): number {
    return CardController.instance?.userCardData?.luckNumber ?? 0;
  }

  private get crystalBall(): Skeleton | undefined {
    return this.getComponentWithName('circle_spine', Skeleton);
  }

  private get page(): CardDivinationViewController {
    return this.viewController as CardDivinationViewController;
  }
}

/**
 * Declared below the class, but read only inside methods, which run after the module has loaded. A
 * static initialiser of the class could not use it.
 */
const PULSE = { time: 0.7, delay: 0.3 } as const;
