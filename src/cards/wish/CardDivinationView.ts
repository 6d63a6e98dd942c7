import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { delayPromise } from '#framework/GameUtils';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { ports } from '#framework/ports';
import { registerClass } from '#framework/registry';
import { trackEvent } from '#framework/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { ExclusiveRunner } from '#framework/views/ExclusiveRunner';
import { TipsManager } from '#framework/views/TipsManager';
import { waitAtMost } from '#framework/waitAtMost';
import { CardController } from '../CardController';
import type { CardData } from '../records/CardData';
import { breathe, holdBreath } from './breathing';
import type { CardDivinationViewController } from './CardDivinationViewController';
import { LuckMeter } from './LuckMeter';
import { MATERIALS } from './mats/MatChoice';
import { sparesOf } from './mats/spareCards';
import { shake, TableCards } from './TableCards';
import { trackMaterials, trackWish } from './tracking';
import { withWish } from './wishRecords';

const SLOTS = ['mat01', 'mat02', 'mat03'] as const;
const PUTS = ['put01', 'put02', 'put03'] as const;
/** Nodes that are hidden while the player selects the cards for a wish. */
const DECORATION = ['curtain_spine', 'eave', 'title', 'progress', 'sphere', 'mat_content', 'btn', 'go_btn'] as const;
const RAISED = -198;
/** Maximum seconds for the animation of a wish. Then the result appears. */
const PATIENCE = 10;

const targets = () => Entry.getController('CardSelectViewController');
const materials = () => Entry.getController('MatSelectViewController');

@registerClass('CardDivinationView')
export class CardDivinationView extends BaseView<'remote/-card/divination/main/prefab/card_divination_view'> {
  hasFilledMatCard = false;
  /** Stores ids instead of `CardData`, because a login replaces all records of the save. */
  private targetId = '';
  private matIds: readonly string[] = [];
  private table!: TableCards;
  private meter!: LuckMeter;
  private tableRest = 0;
  private readonly steps = new ExclusiveRunner();

  viewPrefabDirectory(): string {
    return 'remote/-card/divination/main/prefab';
  }

  get targetCardData(): CardData | undefined {
    return CardController.instance?.getCardData(this.targetId);
  }

  get matCardDatas(): readonly CardData[] {
    return this.matIds.flatMap((id) => CardController.instance?.getCardData(id) ?? []);
  }

  override onInit(): void {
    this.table = new TableCards(this);
    this.meter = new LuckMeter(this);
    this.tableRest = this.getNodeWithName('table')?.y ?? 0;
    this.clearTable();
    this.meter.show(this.luck, false);
    this.addClickEventListenerByName('return_btn', () => this.tent.leave());
    this.addClickEventListenerByName('rule', () => {
      trackEvent('tap_explanation');
      Entry.getController('CardDivinationRuleViewController')?.showView();
    });
    this.addClickEventListenerByName('record_btn', () => Entry.getController('MergeRecordViewController')?.showView());
    this.addClickEventListenerByName('select_card', () => void this.steps.run(() => this.chooseTarget()));
    for (const name of PUTS) {
      this.addClickEventListenerByName(name, () => void this.steps.run(() => this.chooseMaterials()));
    }
    this.addClickEventListenerByName('go_btn', () => void this.steps.run(() => this.wish()));
    this.addEventListener(EventName.USER_DATA_UPDATE, () => {
      if (!this.steps.isBusy) this.showLuck();
    });
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, (change) => {
      if (change?.type === CardController.instance?.activityType) this.onSeasonChange();
    });
  }

  override onOpen(): void {
    trackEvent('wishcard_ui_open');
    if (!this.areSpare(this.matCardDatas)) this.clearTable();
    this.showLuck();
    this.showTarget();
    if (!this.matIds.length) for (const name of SLOTS) breathe(this.getNodeWithName(name), { ...BREATH, scale: 1.03 });
  }

  // The card to wish for

  private async chooseTarget(): Promise<void> {
    const card = await targets()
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
    this.targetId = targets()?.localWishCard ?? '';
    const { targetCardData: card } = this;
    const body = this.getComponentWithName('card_body', Sprite);
    if (body) body.spriteFrame = card && this.getSpriteFrameWithName(`card_common_${card.cardType}`);
    this.setNodeActive('card_body', card !== undefined);
    this.setNodeActive('select_label', !card);
    const button = this.getComponentWithName('select_card', Sprite);
    if (button) button.spriteFrame = card ? undefined : this.getSpriteFrameWithName('button02');
    const root = this.getNodeWithName('card');
    if (card) {
      holdBreath(root);
      void this.ball?.play('CardIn', true);
    } else {
      breathe(root, { ...BREATH, scale: 1.05 });
      this.ball?.clearTrack();
      this.ball?.setToSetupPose();
    }
  }

  private onSeasonChange(): void {
    this.showTarget();
    for (const panel of [targets(), materials()]) if (!panel?.isViewVisible) panel?.destroyView();
  }

  // The three cards to give

  private async chooseMaterials(): Promise<void> {
    await this.raiseTable();
    const chosen = await materials()
      ?.trySelectMatCard()
      .catch(() => undefined);
    for (const name of SLOTS) holdBreath(this.getNodeWithName(name));
    if (chosen) this.table.dress(chosen);
    this.matIds = chosen?.map(({ id }) => id) ?? [];
    await this.lowerTable();
    if (!chosen) return this.clearTable();
    this.hasFilledMatCard = true;
    this.table.areShown = true;
    await blockInput(() => this.table.layDown());
  }

  private raiseTable(): Promise<unknown> {
    this.table.areShown = false;
    this.showDecoration(false);
    return this.moveTable(RAISED);
  }

  private async lowerTable(): Promise<void> {
    await blockInput(async () => {
      await delayPromise(0.5);
      await this.moveTable(this.tableRest);
    });
    this.showDecoration(true);
  }

  private async moveTable(y: number): Promise<unknown> {
    const table = this.getNodeWithName('table');
    return blockInput(async () => table && tween(table).to(0.5, { y }, { easing: 'backOut' }).start().finished());
  }

  private showDecoration(isShown: boolean): void {
    for (const name of DECORATION) this.setNodeActive(name, isShown);
  }

  private clearTable(): void {
    this.matIds = [];
    this.hasFilledMatCard = false;
    this.table.reset();
    this.table.areShown = false;
  }

  private areSpare(cards: readonly CardData[]): boolean {
    return cards.every((card) => cards.filter(({ id }) => id === card.id).length <= sparesOf(card));
  }

  // Making the wish

  private refusal(target: CardData | undefined, cards: readonly CardData[]): string | undefined {
    const hasSeason = Boolean(CardController.instance?.curMatchId);
    if (!target?.isLocked()) return 'select_luck_card';
    if (cards.length < MATERIALS) return 'select_mat_card';
    if (!hasSeason && cards.some((card) => card.isMatchCard())) return 'no_match_mat';
    if (!hasSeason && target.isMatchCard()) return 'no_match_wish';
    return this.areSpare(cards) ? undefined : 'no_leftCard';
  }

  private async wish(): Promise<void> {
    const { targetCardData: target, matCardDatas: given } = this;
    const refusal = this.refusal(target, given);
    if (refusal || !target) {
      TipsManager.instance?.show(refusal ?? '');
      if (target && !target.isLocked()) this.showTarget();
      return;
    }
    const cardId = await this.tent.wishCard(target, given);
    if (!cardId) return;
    const isGranted = cardId === target.id;
    this.remember(given, cardId, isGranted);
    trackMaterials(given, materials()?.getInventoryCards() ?? []);
    try {
      await blockInput(() => waitAtMost(PATIENCE, 'The ceremony of a wish', this.celebrate()));
      this.showLuck();
      const card = CardController.instance?.getCardData(cardId);
      await Entry.getController('CardDivinationRewardViewController')?.popUpReward(card, isGranted);
      const isComplete = CardController.instance?.checkGroupCardAllGet(cardId) ?? false;
      if (card) trackWish(card, { isGranted, isComplete });
    } finally {
      this.startAnew();
    }
  }

  private remember(given: readonly CardData[], cardId: string, isGranted: boolean): void {
    const save = CardController.instance?.userCardData;
    if (!save) return;
    const time = Math.floor(ports.clock.now() / 1000);
    save.mergeRecords = withWish(save.mergeRecords, { materials: given.map(({ id }) => id), isGranted, cardId, time });
  }

  private async celebrate(): Promise<void> {
    const root = this.getNodeWithName('card');
    await this.table.flyInto(root);
    playSound(AudioPath.MERGE);
    if (root) {
      await shake(root, 18, 0).start().finished();
      root.angle = 0;
    }
    await this.ball?.play('Synthesis');
    const flash = this.getComponentWithName('shining', Opacity);
    if (flash) {
      const light = tween(flash).to(0.1, { opacity: 255 }, { easing: 'quadOut' });
      await light.to(0.4, { opacity: 0 }, { easing: 'circIn' }).start().finished();
    }
    playSound(AudioPath.RECEIVE);
  }

  /** Prepares the page for the next wish. Destroys both selection windows, because their lists are outdated. */
  private startAnew(): void {
    for (const panel of [targets(), materials()]) panel?.destroyView();
    if (!this.isValid()) return;
    this.clearTable();
    this.showTarget();
    for (const name of SLOTS) breathe(this.getNodeWithName(name), { ...BREATH, scale: 1.03 });
  }

  private showLuck(): void {
    if (this.luck !== this.meter.progressNum) this.meter.show(this.luck);
  }

  private get luck(): number {
    return CardController.instance?.userCardData?.luckNumber ?? 0;
  }

  private get ball(): Skeleton | undefined {
    return this.getComponentWithName('circle_spine', Skeleton);
  }

  private get tent(): CardDivinationViewController {
    return this.viewController as CardDivinationViewController;
  }
}

const BREATH = { time: 0.7, rest: 0.3 } as const;
