import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { trackEvent } from '#framework/hooks/trackEvent';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { payments } from '#platform/pay/payments';
import type { StoreHotSaleController } from './StoreHotSaleController';

/**
 * Shows a special card of the store with its price. Used on the store page, which has several cards, and alone in a
 * window.
 */
export abstract class CardPage<Template extends keyof PrefabNodes = never> extends ChildView<Template> {
  constructor(parent: BaseView, node: Node) {
    super(parent);
    this.bindNode(node);
  }

  /** Id of the shown card in the table "hotsells". */
  abstract hotsellId(): string;
  protected abstract refresh(): void;

  override onInit(): void {
    for (const event of [EventName.HOT_SALE_UPDATE, EventName.CONFIG_DATA_UPDATE] as const)
      this.addEventListener(event, () => this.refresh());
    this.refresh();
  }

  onViewOpen(): void {
    this.refresh();
  }

  protected get cards(): StoreHotSaleController {
    const cards = Entry.getController('StoreHotSaleController');
    if (!cards) throw new Error('A card page needs the StoreHotSaleController, but it does not exist.');
    return cards;
  }

  /** Runs the purchase. Does nothing if it is already running. */
  protected async sell(buy: () => Promise<unknown>): Promise<void> {
    if (payments.isBuying(this.hotsellId())) return;
    trackEvent('GiftClickBtn', { gift_id: this.hotsellId() });
    await buy();
  }
}

/** Creates a card page from a prefab. `place` must add the node of the page to a parent. */
export function cardPage<Page extends CardPage>(
  parentView: BaseView,
  template: string,
  Page: new (parentView: BaseView, node: Node) => Page,
  place: (node: Node) => void,
): Page {
  const prefab = parentView.getPrefabWithName(template);
  if (!prefab) throw new Error(`${parentView.viewClassName} has no prefab "${template}".`);
  const node = instantiate(prefab);
  place(node);
  return new Page(parentView, node);
}
