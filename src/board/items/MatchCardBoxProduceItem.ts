import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { DisappearProduceItem } from './DisappearProduceItem';

/** A card box with a card for the album of the current season. */
@registerClass('MatchCardBoxProduceItem')
export class MatchCardBoxProduceItem extends DisappearProduceItem {
  get boxId(): string {
    return Entry.getController('CardController')?.getCurMatchBoxId(this.itemId ?? '') ?? '';
  }
}
