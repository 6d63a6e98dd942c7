import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { DisappearProduceItem } from './DisappearProduceItem';

/** Holds cards of the running card season. */
@registerClass('MatchCardBoxProduceItem')
export class MatchCardBoxProduceItem extends DisappearProduceItem {
  get boxId(): string {
    return Entry.getController('CardController')?.getCurMatchBoxId(this.itemId ?? '') ?? '';
  }
}
