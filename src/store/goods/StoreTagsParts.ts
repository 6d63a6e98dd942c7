import type { ShopModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';
import { ResourceType, UseType } from '#framework/ResourceDefine';
import { trackEvent } from '#framework/trackEvent';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { TipsManager } from '#framework/views/TipsManager';
import { RefreshType } from './refreshTimes';

/* The heading of a shelf. Its first goods speaks for all. */

abstract class StoreTagsPart<
  Template extends 'store_tags_bg' | 'store_tags_label' | 'store_tags_btn',
> extends ChildView<`remote/-views/store/parts/${Template}`> {
  protected model: ShopModel | undefined;

  constructor(parent: BaseView, node: Node) {
    super(parent);
    this.bindNode(node);
  }

  upModel(row: ShopModel): void {
    this.model = row;
    this.resetShow();
  }

  protected abstract resetShow(): void;
}

export class StoreTagsBg extends StoreTagsPart<'store_tags_bg'> {
  protected resetShow(): void {
    this.getComponentWithName('title', Sprite)?.setFrameByName(`UI_shop_title_text_${this.model?.type}`);
  }
}

/** The clock until new goods come. */
export class StoreTagsLabel extends StoreTagsPart<'store_tags_label'> {
  upTime(): void {
    const store = Entry.getController('StoreViewController');
    const hour = this.model?.RefreshType ? (store?.getRefreshTimeByModel(this.model) ?? -1) : -1;
    if (store && hour > 0) this.setText('countTime', store.getResetTimeToString(hour));
  }

  protected resetShow(): void {
    this.setNodeActive('countTimeNode', (this.model?.RefreshType ?? RefreshType.NONE) !== RefreshType.NONE);
    this.upTime();
  }
}

/** New goods at once, for diamonds. */
export class StoreTagsBtn extends StoreTagsPart<'store_tags_btn'> {
  clickEvent: (() => void) | undefined;

  override onInit(): void {
    this.addClickEventListener(this.boundNode, () => this.refresh());
  }

  get canShow(): boolean {
    return this.model?.RefreshType === RefreshType.Manual;
  }

  protected resetShow(): void {
    this.boundNode.active = this.canShow;
    this.setText('diamondCount', this.cost);
  }

  private get cost(): number {
    return packNumber('30014', 20);
  }

  private refresh(): void {
    const { cost } = this;
    if (!PlayerManager.instance?.userResData.minusResource(ResourceType.Diamond, cost, UseType.StoreRefresh)) {
      TipsManager.instance?.show('tishi_nodiamond');
      return;
    }
    this.clickEvent?.();
    PlayerManager.sync();
    trackEvent('StoreRefresh', { cost });
  }
}
