/*
 * Adds one saved flag to a producer, which tells a stock that was never filled from one that is
 * used up.
 */
import { registerClass } from '#framework/classes/registry';
import type * as pb from '#schema/pb';
import type { Operator } from '../producers/Operator';
import { RecoverProduceOperator } from '../producers/RecoverProduceOperator';
import { ProduceItem } from './ProduceItem';

/** A producer that fills its stock only once, and disappears when the stock is empty. */
@registerClass('DisappearProduceItem')
export class DisappearProduceItem extends ProduceItem {
  hasRecovered = false;

  get shouldDisappear(): boolean {
    return this.produceCount <= 0 && this.hasRecovered;
  }

  override fillOneRoundStore(): void {
    // Set before the base method dispatches `ItemFillStoreEvent`, so the flag is already true when
    // the event goes out.
    if (this.isValid) this.hasRecovered = true;
    super.fillOneRoundStore();
  }

  override serialization(): pb.BoardItem | undefined {
    const record = super.serialization();
    if (record) record.hasRecovered = this.hasRecovered;
    return record;
  }

  protected override createOperator(): Operator {
    // The base constructor calls this before `hasRecovered` is initialized, so the condition is a
    // function that reads the fields when it is asked.
    return new RecoverProduceOperator(this, () => this.produceCount <= 0 && !this.hasRecovered);
  }

  protected override read(record: pb.BoardItem): void {
    super.read(record);
    this.hasRecovered = record.hasRecovered ?? false;
  }
}
