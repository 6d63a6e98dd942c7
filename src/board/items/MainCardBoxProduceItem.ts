import { CardBoxModel } from '#config/generated/models';
import { registerClass } from '#framework/registry';
import { DisappearProduceItem } from './DisappearProduceItem';

const USUAL_BOX = '1350001';

/** Holds cards of the collection. */
@registerClass('MainCardBoxProduceItem')
export class MainCardBoxProduceItem extends DisappearProduceItem {
  get boxId(): string {
    return CardBoxModel.modelsArray.find((row) => String(row.itemId) === this.itemId)?.id ?? USUAL_BOX;
  }
}
