import { CardBoxModel } from '#config/generated/models';
import { registerClass } from '#framework/classes/registry';
import { DisappearProduceItem } from './DisappearProduceItem';

const DEFAULT_BOX_ID = '1350001';

/** A card box with a card for the permanent albums. */
@registerClass('MainCardBoxProduceItem')
export class MainCardBoxProduceItem extends DisappearProduceItem {
  get boxId(): string {
    return CardBoxModel.modelsArray.find((row) => String(row.itemId) === this.itemId)?.id ?? DEFAULT_BOX_ID;
  }
}
