/*
 * Draws one row from a record string that `readWish` takes apart. `setData` fills in the time and
 * the given cards at once, but the received card has to wait for its prefab. The row can get
 * another record in the meantime, so the late step reads the card from a field.
 */
import { Sprite } from '#engine/components/Sprite';
import { instantiate } from '#engine/prefab/instantiate';
import { i18nManager } from '#framework/texts/i18nManager';
import { ChineseTimeZone } from '#framework/time/GameDate';
import { TickManager } from '#framework/time/TickManager';
import { ChildView } from '#framework/views/ChildView';
import { CardController } from '../CardController';
import { CardHelper } from '../CardHelper';
import type { CardData } from '../records/CardData';
import { SingleCardView } from '../singlecard/SingleCardView';
import { readWish } from './wishRecords';

const RECEIVED_CARD_SCALE = 0.4;
/**
 * Node names count from 1 and the materials from 0, so `materials[0]` goes to `matBack1`.
 */
const SLOT_NUMBERS = [1, 2, 3] as const;

/** A past wish: its time, the three given cards, and the card that the player got. */
export class MergeRecordItem extends ChildView<'remote/-card/divination/mergerecord/prefab/record_item'> {
  private receivedCard: SingleCardView | undefined;
  private card: CardData | undefined;

  setData(record: string): void {
    const { materials, isGranted, cardId, time } = readWish(record);
    const cards = CardController.instance;
    this.setText('timeLabel', timeText(time));
    this.setNodeActive('successNode', isGranted);
    for (const [i, slot] of SLOT_NUMBERS.entries()) this.showMaterial(slot, cards?.getCardData(materials[i] ?? ''));
    this.card = cards?.getCardData(cardId);
    void this.showReceivedCard();
  }

  /**
   * Shows one of the given cards in its slot. The slot stays empty if this version of the game does not know the card.
   */
  private showMaterial(slot: (typeof SLOT_NUMBERS)[number], card: CardData | undefined): void {
    const back = this.getComponentWithName(`matBack${slot}`, Sprite);
    // An unknown card sets the frame to undefined, which removes the picture left by the row's
    // previous record.
    if (back) back.spriteFrame = card && this.getSpriteFrameWithName(`card_common_${card.cardType}`);
    // Replaces the first colon only, so "3:5" becomes "3-5".
    this.setText(`matIndex${slot}`, card?.displayInfo.replace(':', '-') ?? '');
    this.setText(`matName${slot}`, card ? i18nManager.getLabel(card.name) : '');
  }

  private async showReceivedCard(): Promise<void> {
    const template = await CardHelper.loadSingleCardPrefab();
    const root = this.getNodeWithName('targetRoot');
    // Checked after the wait, because the row may have gone while the prefab was loading.
    if (!template || !root || !this.isValid()) return;
    // Nothing is awaited between this check and the assignment, so overlapping calls share one
    // card view instead of adding a second.
    if (!this.receivedCard) {
      this.receivedCard = new SingleCardView(this);
      this.receivedCard.bindNode(instantiate(template));
      this.receivedCard.boundNode.scale = RECEIVED_CARD_SCALE;
      root.addChild(this.receivedCard.boundNode);
    }
    this.receivedCard.setData(this.card);
    this.receivedCard.hideInfoForMergeRecord();
    await this.receivedCard.updateCardIconBySelf();
  }
}

function timeText(seconds: number): string {
  const { year, month, day, hours, minutes, seconds: rest } = TickManager.getLocalTimeDate(ChineseTimeZone, seconds);
  // Months count from 0, hence the 1 added. Numbers are not padded: five minutes and three seconds
  // past nine gives "9:5:3".
  return `${year}-${month + 1}-${day} ${hours}:${minutes}:${rest}`;
}
