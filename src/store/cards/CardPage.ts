import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { trackEvent } from '#framework/trackEvent';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import type { StoreHotSaleController } from './StoreHotSaleController';

/** One card with its price. The store shows all of them side by side, a window of their own one. */
export abstract class CardPage<Template extends keyof PrefabNodes = never> extends ChildView<Template> {
  private isPaying = false;

  constructor(parent: BaseView, node: Node) {
    super(parent);
    this.bindNode(node);
  }

  /** The row of what can be bought here now. */
  abstract hotsellId(): string;
  protected abstract refresh(): void;

  override onInit(): void {
    this.addEventListener(EventName.HOT_SALE_UPDATE, () => this.refresh());
    this.refresh();
  }

  onViewOpen(): void {
    this.refresh();
  }

  protected get cards(): StoreHotSaleController {
    const cards = Entry.getController('StoreHotSaleController');
    if (!cards) throw new Error('The pages of cards are shown without the cards.');
    return cards;
  }

  protected async sell(buy: () => Promise<unknown>): Promise<void> {
    if (!this.isPaying) trackEvent('GiftClickBtn', { gift_id: this.hotsellId() });
    await this.pay(buy);
  }

  /** The card comes with the delivery, which refreshes the page. */
  protected async pay(buy: () => Promise<unknown>): Promise<void> {
    if (this.isPaying) return;
    this.isPaying = true;
    await buy();
    this.isPaying = false;
  }
}

/** Makes a page from a template of its host; `place` puts it there. */
export function cardPage<Page extends CardPage>(
  host: BaseView,
  template: string,
  Page: new (host: BaseView, node: Node) => Page,
  place: (node: Node) => void,
): Page {
  const prefab = host.getPrefabWithName(template);
  if (!prefab) throw new Error(`${host.viewClassName} does not hold the template "${template}".`);
  const node = instantiate(prefab);
  place(node);
  return new Page(host, node);
}
