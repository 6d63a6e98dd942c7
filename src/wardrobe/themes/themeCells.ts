/*
 * Draws table rows of up to three themes, split into layers with one cell class for each. The base
 * class instantiates the template, keeps the themes of the row and calls the subclass's show for
 * each slot whose node exists. Selection, frames and the atlas belong to the page and are read
 * again at each redraw, so a change there becomes visible only after another redraw. Taps take the
 * opposite way, from the background layer to the page.
 */
import type { BoardThemeModel } from '#config/generated/models';
import type { Prefab } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { Entry } from '#framework/Entry';
import { NodeHolder } from '#framework/views/NodeHolder';
import { Clock } from '#framework/widgets/Clock';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { TableViewCell } from '#framework/widgets/TableViewCell';
import { ThemeType } from '#rooms/theme/ThemeType';
import type { ThemeChildView } from './ThemeChildView';

const SLOTS = [1, 2, 3] as const;
const CHOSEN_COLOR = 0x029680;
const DEFAULT_COLOR = 0xded4c3;
/** Picture for themes that are not available yet. */
const PLACEHOLDER_PICTURE = 'theme0';

export type ThemeCellClass = new (template: Prefab, page: ThemeChildView) => ThemeViewCell;

/**
 * A missing theme and one with a themeOpen of 0 both count as not available. As a type guard it
 * also lets callers use the theme without another check for undefined.
 */
const isAvailable = (theme: BoardThemeModel | undefined): theme is BoardThemeModel =>
  theme !== undefined && theme.themeOpen > 0;

/**
 * One layer of a table row, such as the names of its themes. The table renders all cells of a layer together, which is
 * faster.
 */
export abstract class ThemeViewCell extends TableViewCell {
  protected themes: readonly BoardThemeModel[] = [];
  /**
   * Undefined if the root of the template has no NodeHolder. nodeOf then finds nothing, and redraw
   * skips each slot.
   */
  private readonly holder: NodeHolder | undefined;

  constructor(
    template: Prefab,
    protected readonly page: ThemeChildView,
  ) {
    super();
    const node = instantiate(template);
    this.holder = node.getComponent(NodeHolder);
    this.addContent(node);
  }

  setThemeDatas(themes: readonly BoardThemeModel[]): void {
    this.themes = themes;
    this.redraw();
  }

  redraw(): void {
    // A row can be shorter than three. With two themes, slot 3 reads themes[2], which is
    // undefined, and show still runs so that it can hide what an earlier row left there.
    for (const slot of SLOTS) {
      const node = this.nodeOf(slot);
      if (node) this.show(node, this.themes[slot - 1], slot);
    }
  }

  /** Returns the node of one theme in this layer. `slot` is from 1 to 3. */
  nodeOf(slot: number): Node | undefined {
    return this.holder?.getNodeWithName(`${this.stem}${slot}`);
  }

  /**
   * First part of the node names: 'bg' and slot 2 give 'bg2'. Subclasses set it as a field, which
   * happens after the base constructor has returned, so nodeOf must not be called in that
   * constructor.
   */
  protected abstract readonly stem: string;
  /**
   * Must set the node's state in both directions, because the same node shows one row after
   * another.
   */
  protected abstract show(node: Node, theme: BoardThemeModel | undefined, slot: number): void;
}

export class ThemeBackgroudCell extends ThemeViewCell {
  protected readonly stem = 'bg';

  constructor(template: Prefab, page: ThemeChildView) {
    super(template, page);
    for (const slot of SLOTS) {
      // The listener is added once, but the row changes. It therefore looks up the theme at the
      // time of the tap and ignores an empty slot.
      page.addClickEventListener(this.nodeOf(slot), () => {
        const theme = this.themes[slot - 1];
        if (theme) page.choose(theme);
      });
    }
  }

  protected show(node: Node, theme: BoardThemeModel | undefined): void {
    node.active = theme !== undefined;
    const sprite = node.getComponent(Sprite);
    if (sprite) sprite.color = isAvailable(theme) && this.page.isSelected(theme) ? CHOSEN_COLOR : DEFAULT_COLOR;
  }
}

/** Shows the pictures of characters, also of those that are not available yet. */
export class ThemeNPCIconCell extends ThemeViewCell {
  protected readonly stem = 'icon';

  /**
   * Lets a subclass replace the picture while show stays the same.
   */
  protected pictureOf(theme: BoardThemeModel): string {
    return theme.themePicture;
  }

  protected show(node: Node, theme: BoardThemeModel | undefined): void {
    const sprite = node.getComponent(Sprite);
    const { atlas } = this.page;
    // The icon stays hidden as long as the page has no atlas, and needs a redraw once there is
    // one.
    node.active = theme !== undefined && atlas !== undefined;
    if (theme && sprite && atlas) sprite.spriteFrame = atlas.getSpriteFrame(this.pictureOf(theme));
  }
}

/**
 * Unlike its base class, it hides the look of themes that are not available behind one common
 * picture.
 */
export class ThemeBoardIconCell extends ThemeNPCIconCell {
  protected override pictureOf(theme: BoardThemeModel): string {
    return isAvailable(theme) ? theme.themePicture : PLACEHOLDER_PICTURE;
  }
}

export class ThemeCoverCell extends ThemeViewCell {
  protected readonly stem = 'container';

  protected show(node: Node, theme: BoardThemeModel | undefined, slot: number): void {
    node.active = theme !== undefined;
    const lock = node.child(`mask${slot}`);
    if (!lock) return;
    const isBoard = isAvailable(theme) && theme.themeType === ThemeType.Board;
    // The comparison with false matters: without a ThemeController the result is undefined, and no
    // lock is shown. Themes of other types and those that are not available have no lock either.
    lock.active = isBoard && Entry.getController('ThemeController')?.isBoardThemeUnlocked(theme.id) === false;
  }
}

/**
 * Uses the same node names as ThemeChosenCell. The two differ in what they ask the page: hasFrame
 * here, isSelected there.
 */
export class ThemeSelectCell extends ThemeViewCell {
  protected readonly stem = 'sel';

  protected show(node: Node, theme: BoardThemeModel | undefined): void {
    node.active = isAvailable(theme) && this.page.hasFrame(theme);
  }
}

export class ThemeChosenCell extends ThemeViewCell {
  protected readonly stem = 'sel';

  protected show(node: Node, theme: BoardThemeModel | undefined): void {
    node.active = isAvailable(theme) && this.page.isSelected(theme);
  }
}

export class ThemeNameCell extends ThemeViewCell {
  protected readonly stem = 'name';

  protected show(node: Node, theme: BoardThemeModel | undefined): void {
    node.active = theme !== undefined;
    const label = node.getComponent(i18nLabel);
    if (theme && label) label.string = theme.themeName;
  }
}

/** Shows the remaining time of the event to which a theme belongs. */
export class ThemeClockCell extends ThemeViewCell {
  protected readonly stem = 'clock';
  private readonly clocks: readonly Clock[];

  constructor(template: Prefab, page: ThemeChildView) {
    super(template, page);
    // Each slot gets a clock even if its node is missing, so that clocks[slot - 1] always belongs
    // to the slot. This has to follow super(), which creates the nodes.
    this.clocks = SLOTS.map((slot) => {
      const clock = new Clock(page);
      const node = this.nodeOf(slot);
      if (node) clock.bindNode(node);
      return clock;
    });
  }

  protected show(node: Node, theme: BoardThemeModel | undefined, slot: number): void {
    const clock = this.clocks[slot - 1];
    // Ends the countdown of the previous theme first, because the new one may have no event and
    // would then never replace it.
    clock?.hideTimeOut();
    const event = theme?.timeLimitTheme
      ? Entry.getManager('ActivityManager')?.getActivityByType(theme.timeLimitTheme)
      : undefined;
    node.active = event?.isOpenCanPlay() ?? false;
    if (event && node.active) clock?.setTimeOut(event.intervalToClose());
  }

  /**
   * Stops the countdowns of a row that is no longer shown.
   */
  protected override onRecycle(): void {
    for (const clock of this.clocks) clock.hideTimeOut();
  }
}
