/*
 * Fills one row of the gift lists from a `CardExchangeRecord`. The table sets the list type with
 * `refreshlistType` and the gift with `setData`, which hides the state nodes, draws the card and
 * then shows the nodes that match the state of the gift. The row keeps its current gift and card,
 * because the share button reads them only when it is tapped.
 */
import { Label } from '#engine/components/Label';
import type { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { ChildView } from '#framework/views/ChildView';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { TableViewCell } from '#framework/widgets/TableViewCell';
import { type CardExchangeRecord, EnJigsawExchangeType as List } from '#schema/pb';
import { oneLine } from '#social/plainText';
import { CardController } from '../CardController';
import type { CardData } from '../records/CardData';
import { SingleCardView } from '../singlecard/SingleCardView';
import type { GiftList } from './ChangeListViewController';
import { isAccepted, isAvailable } from './giftRecords';
import type { ListChildView } from './ListChildView';

const STATE_NODES = [
  'player_layout',
  'mask',
  'sended',
  'received_text',
  'received',
  'send_text',
  'no_received',
  'give_btn',
  'match_over',
] as const;
type StateNode = (typeof STATE_NODES)[number];

/**
 * Covers accepted gifts only. For the others, `visibleNodesFor` picks the nodes in the same way
 * for both lists.
 */
const NODES_OF_ACCEPTED_GIFT: Readonly<Record<GiftList, readonly StateNode[]>> = {
  [List.JIGSAW_EXCHANGE_GIVE]: ['player_layout', 'mask', 'sended', 'received_text'],
  [List.JIGSAW_EXCHANGE_RECEIVE]: ['player_layout', 'mask', 'received', 'send_text'],
};

class GiftRow extends ChildView<'remote/-card/list/list_tag'> {}

/**
 * A row in the list of gifts. It shows the card, and whether the gift was accepted. If a given card can still be
 * accepted, a button shares its link again.
 */
export class ChangeCell extends TableViewCell {
  private listType: GiftList = List.JIGSAW_EXCHANGE_GIVE;
  private gift: CardExchangeRecord | undefined;
  /**
   * The card drawn last. `showCard` compares it with the next one, and the share button passes it
   * to `shareJigsaw`.
   */
  private cardData: CardData | undefined;
  private readonly row: GiftRow;
  private readonly card: SingleCardView;

  constructor(list: ListChildView, node: Node) {
    super();
    this.row = new GiftRow(list);
    this.row.bindNode(node);
    this.addContent(node);
    this.card = new SingleCardView(this.row);
    const place = this.row.getNodeWithName('single_card_view');
    if (place) this.card.bindNode(place);
    this.card.doNotShowTags();
    // Reads the fields at the time of the tap, so a row that was filled again shares its present
    // gift and not the first one.
    this.row.addClickEventListenerByName('give_btn', () => {
      if (this.gift) Entry.getController('CardGiveController')?.shareJigsaw(this.gift.recordId, this.cardData);
    });
  }

  /**
   * Draws nothing itself. Call it before `setData`, which reads the type to choose the nodes of an
   * accepted gift.
   */
  refreshlistType(type: GiftList): void {
    this.listType = type;
  }

  resetView(): void {
    for (const name of STATE_NODES) this.row.setNodeActive(name, false);
  }

  setData(gift: CardExchangeRecord): void {
    this.gift = gift;
    // Must run before the nodes are switched on below. Without it, a row that showed an accepted
    // gift would keep `mask` for the next one.
    this.resetView();
    this.showCard(CardController.instance?.getCardData(gift.cardId));
    this.row.setText('level', gift.level);
    // The level is 0 if the account of the other player was deleted. Then it stays hidden.
    for (const name of ['level', 'level_ground'] as const) this.row.setNodeActive(name, gift.level > 0);
    const name = this.row.getNodeWithName('player_layout')?.find('name')?.getComponent(Label);
    if (name) name.text = oneLine(gift.nickName);
    for (const piece of this.visibleNodesFor(gift)) this.row.setNodeActive(piece, true);
  }

  /**
   * For example, an accepted gift in the list of given cards shows `player_layout`, `mask`,
   * `sended` and `received_text`. One that isn't accepted but is still available shows
   * `no_received` and `give_btn`.
   */
  private visibleNodesFor(gift: CardExchangeRecord): readonly StateNode[] {
    if (isAccepted(gift)) return NODES_OF_ACCEPTED_GIFT[this.listType];
    return ['no_received', isAvailable(gift) ? 'give_btn' : 'match_over'];
  }

  /**
   * An unknown card or group gives an empty title. With a `showId` of 12, the title is "[12]"
   * followed by the group's label. A card without a season is marked with `main`.
   */
  private showCard(card: CardData | undefined): void {
    const group = CardController.instance?.getGroupData(card?.groupId ?? '');
    const season = CardController.instance?.getMatchData(group?.matchId ?? '');
    const title = card && group ? `[${card.configData?.showId ?? ''}]${i18nManager.getLabel(group.name)}` : '';
    this.row.setText('card_name', title);
    this.row.setNodeActive('match', season !== undefined);
    this.row.setNodeActive('main', card !== undefined && !season);
    const name = this.row.getComponentWithName('match_name', i18nLabel);
    if (name && season) name.string = `season_name_${season.matchId}`;
    // The same card object needs no new icon. An undefined card does not stop here, so the card of
    // an earlier gift is replaced.
    if (card === this.cardData && card) return;
    this.cardData = card;
    this.card.setData(card);
    void this.card.updateCardIconBySelf();
  }
}
