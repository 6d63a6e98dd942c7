import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { DisappearProduceItem } from './DisappearProduceItem';

/** A box with a card of the current card season. */
@registerClass('MatchCardBoxProduceItem')
export class MatchCardBoxProduceItem extends DisappearProduceItem {
  get boxId(): string {
    return Entry.getController('CardController')?.getCurMatchBoxId(this.itemId ?? '') ?? '';
  }
}
