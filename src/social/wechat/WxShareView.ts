/*
 * Shows one QR code page at a time and switches pages with the tabs. `onInit()` binds a page to
 * each node that it finds, then `onOpen()` selects the starting tab, the group by default. Later
 * tab changes go through `turnTo()`, which is the one place that shows and hides pages.
 */
import { Layout } from '#engine/components/Layout';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { PlatformManager } from '#platform/PlatformManager';
import { WxRemoteSpriteChildView } from '../WxRemoteSpriteChildView';
import type { WxShareViewController } from './WxShareViewController';

/**
 * The values are used as tab indexes and as positions in `PAGES`, so the order must be the same in
 * all three.
 */
export enum WxShareStage {
  Group = 0,
  Vip = 1,
  /** Official account of the game on WeChat. */
  GZH = 2,
}

/** Name of the node and of the QR code for each tab. */
const PAGES = [
  ['wjq', 'group'],
  ['vip', 'vip'],
  ['gzh', 'gzh'],
] as const;

/** Shows QR codes, one in each tab. */
@registerClass('WxShareView')
export class WxShareView extends BaseView<'remote/-views/share/prefab/wx_share_view'> {
  private pages: readonly WxRemoteSpriteChildView[] = [];

  override onInit(): void {
    const controller = this.viewController as WxShareViewController;
    this.setNodeActive('vip_select', controller.isVip);
    // Runs after the VIP tab is switched on or off, so that the layout fits the tabs that are
    // left.
    this.getComponentWithName('layout', Layout)?.updateLayout();
    this.pages = PAGES.flatMap(([name, code]) => {
      const node = this.getNodeWithName(name);
      if (!node) return [];
      const page = new WxRemoteSpriteChildView(this, PlatformManager.instance.platform?.qrCodePicture(code));
      page.bindNode(node);
      return [page];
    });
    if (this.tabs) this.tabs.selectIndexChanged = (_, stage) => this.turnTo(stage);
  }

  override onOpen(stage: WxShareStage = WxShareStage.Group): void {
    if (this.tabs) this.tabs.selectedIndex = stage;
    // Called directly too, so the right page appears even without a tab component. For stage 1,
    // the page at index 1 is shown and the others are hidden.
    this.turnTo(stage);
  }

  private get tabs(): SelectGroup | undefined {
    return this.getComponentWithName('layout', SelectGroup);
  }

  private turnTo(stage: WxShareStage): void {
    this.pages.forEach((page, i) => {
      if (i === stage) page.show();
      else page.hide();
    });
  }
}
