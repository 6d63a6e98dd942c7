/*
 * Shows the board and customer tabs in one window and creates the page of a tab on first use.
 * Created pages stay in `pages`, and changing tabs only switches their nodes on and off, so an
 * unsaved selection survives the change. The values of `ThemeModule` serve as tab index, as key of
 * `tabs` and as argument of `onOpen`, so the three have to agree.
 */
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { BoardThemeView } from './BoardThemeView';
import { NPCThemeView } from './NPCThemeView';
import type { ThemeChildView } from './ThemeChildView';
import { ThemeModule, type ThemeViewController } from './ThemeViewController';

const tabs = {
  [ThemeModule.Board]: { template: 'theme_board_view', Page: BoardThemeView },
  [ThemeModule.NPC]: { template: 'theme_npc_view', Page: NPCThemeView },
} as const;

/** The theme window. It has a tab for the board and one for the customers. A tab is created when it is first opened. */
@registerClass('ThemeView')
export class ThemeView extends BaseView<'remote/-theme/view/theme_view'> {
  private readonly pages = new Map<ThemeModule, ThemeChildView>();

  override onInit(): void {
    const { group } = this;
    if (group) group.selectIndexChanged = (_, index) => this.select(index);
  }

  override onOpen(module: ThemeModule = ThemeModule.Board): void {
    // Comes before `select`: pages from an earlier opening are brought up to date, while a page
    // created below refreshes itself in its `onInit`.
    for (const page of this.pages.values()) page.refresh();
    if (this.group) this.group.selectedIndex = module;
    this.select(module);
  }

  private get group(): SelectGroup | undefined {
    return this.getComponentWithName('select_group', SelectGroup);
  }

  private select(module: ThemeModule): void {
    // Selecting the same tab twice is harmless, since the second call finds the page in the map.
    if (!this.pages.has(module)) this.makePage(module);
    for (const [each, page] of this.pages) page.boundNode.active = each === module;
  }

  private makePage(module: ThemeModule): void {
    const { template, Page } = tabs[module];
    const prefab = this.getPrefabWithName(template);
    if (!prefab) throw new Error(`The theme window has no prefab "${template}".`);
    const node = instantiate(prefab);
    // The node is put into the window before the page is bound to it.
    this.getNodeWithName('child')?.addChild(node);
    const page = new Page(this, this.viewController as ThemeViewController);
    this.pages.set(module, page);
    page.bindNode(node);
  }
}
