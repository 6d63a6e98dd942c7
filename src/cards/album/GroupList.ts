/*
 * Draws the groups of the album page as a scrolling list in which every group consists of one view
 * per layer. The array `groups` is what the list is filled from, and a group's index in it leads
 * to its row, its column and its views. `show` exchanges that array at once, while `replaceGroups`
 * first animates the views one by one and then finishes through `show`. `open` and `refresh` leave
 * the array alone and update views in place. Calls that exchange the groups may overlap, and the
 * latest one wins.
 */
import { delayPromise } from '#framework/utils/GameUtils';
import { QXTableView } from '#framework/widgets/QXTableView';
import { AnimFrameTime } from '../CardDefine';
import type { CardGroupData } from '../records/CardGroupData';
import type { CardView } from './CardView';
import { CardGroupContent } from './groups/CardGroupContent';
import { CardGroupTop } from './groups/CardGroupTop';
import { CardGroupDefaultIcon, CardGroupIcon } from './groups/covers';
import { ScrollCardGroupBase } from './groups/ScrollCardGroupBase';
import {
  CardGroupProgressRewardText,
  CardGroupProgressText,
  CardGroupTextBtnRewardCount,
  CardGroupTextName,
  CardGroupUnlockBg,
  CardGroupUnlockText,
} from './groups/texts';
import { COLUMNS, type Layer, LayeredList } from './list/LayeredList';
import type { LayerView } from './list/LayerView';
import { showCover } from './list/showCover';

/** Layers of a group, from back to front. */
export enum CardGroupLayer {
  /**
   * The values are also indexes into `LAYERS` and into the views of a group, so a new layer needs
   * the same place in both lists.
   */
  CONTENT = 0,
  ICON = 1,
  ICON_DEFAULT = 2,
  TOP = 3,
  NAME = 4,
  BTN_REWARD = 5,
  PROGRESS_TEXT = 6,
  PROGRESS_REWARD = 7,
  UNLOCK_BG = 8,
  UNLOCK_TEXT = 9,
}

const { CONTENT, ICON, ICON_DEFAULT, TOP, BTN_REWARD, PROGRESS_TEXT, PROGRESS_REWARD, UNLOCK_BG, UNLOCK_TEXT } =
  CardGroupLayer;

/**
 * The order has to match `CardGroupLayer`: `replaceGroups` compares the index of an entry with
 * `ICON`, and `viewOf` uses the enum value as an index.
 */
const LAYERS: readonly Layer<CardGroupData>[] = [
  { template: 'card_group_content', view: CardGroupContent },
  { template: 'card_group_icon', view: CardGroupIcon },
  { template: 'card_group_icon_default', view: CardGroupDefaultIcon },
  { template: 'card_group_top', view: CardGroupTop },
  { template: 'card_group_name', view: CardGroupTextName },
  { template: 'card_group_btn_reward_count', view: CardGroupTextBtnRewardCount },
  { template: 'card_group_progress_text', view: CardGroupProgressText },
  { template: 'card_group_progress_reward_count', view: CardGroupProgressRewardText },
  { template: 'card_group_unlock_bg', view: CardGroupUnlockBg },
  { template: 'card_group_unlock_text', view: CardGroupUnlockText },
];

/**
 * Layers that can change while a group is visible. The placeholder of the cover is missing, because its `updateView`
 * hides it.
 */
const CHANGING_LAYERS = [TOP, CONTENT, BTN_REWARD, PROGRESS_TEXT, PROGRESS_REWARD, UNLOCK_TEXT, UNLOCK_BG] as const;

const ROW_HEIGHT = 320;

/** The list of groups on the album page. */
export class GroupList {
  private readonly list: LayeredList<CardGroupData>;
  /**
   * Filled row by row: the group in `row` and `column` has the index `row * COLUMNS + column`.
   */
  private groups: readonly CardGroupData[] = [];
  /** Number of calls of `show` and `replaceGroups`. A running `replaceGroups` stops when this number changes. */
  private changeNumber = 0;

  constructor(page: CardView) {
    this.list = new LayeredList(page, {
      table: page.getComponentWithName('group_table_view', QXTableView),
      row: 'card_group_cell',
      height: ROW_HEIGHT,
      layers: LAYERS,
      // A function rather than the array itself, because `show` assigns a new array to `groups`.
      items: () => this.groups,
      onScrollEnd: () => this.showCovers(),
    });
  }

  /**
   * The new number stops a running `replaceGroups`, which would otherwise put its own groups over
   * these. `groups` must be set before `reload`, which reads it through `items`.
   */
  show(groups: readonly CardGroupData[]): void {
    this.changeNumber++;
    this.groups = groups;
    this.list.reload();
    this.showCovers();
  }

  /** Replaces the visible groups one after another by those of the other album. */
  async replaceGroups(groups: readonly CardGroupData[]): Promise<void> {
    this.changeNumber++;
    const { changeNumber } = this;
    // The new groups are assigned from the first row on, so the list goes to the top first. The
    // wait of 8 frames outlasts the scrolling of 3 frames, so that the rows are collected after
    // it.
    this.list.table.scrollToIndex(0, 3 * AnimFrameTime);
    await delayPromise(8 * AnimFrameTime);
    if (changeNumber !== this.changeNumber) return;
    const turns = LAYERS.flatMap((_, layer) =>
      this.list.rowsIn(layer).flatMap(({ repsentedIndex: row, views }) =>
        views.map(async (view, column) => {
          // Delays the views in a wave from the top left. Row 1, column 1 starts after 6 + 2 = 8
          // frames. The layer does not count, so all layers of a group start together.
          await delayPromise((6 * row + 2 * column) * AnimFrameTime);
          // Checked again after the delay, since another change may have begun or the view may
          // have been destroyed in the meantime.
          if (changeNumber !== this.changeNumber || !(view instanceof ScrollCardGroupBase) || !view.isValid()) return;
          await view.playCardScaleAnimation(() => {
            // If the new album has fewer groups than there are views, the index lies past the end
            // and the view receives undefined.
            view.setData(groups[row * COLUMNS + column]);
            // Only the icon layer starts loading a cover. It is paired with the placeholder in the
            // same row and column.
            if (layer === ICON) void showCover(view, this.list.rowsIn(ICON_DEFAULT)[row]?.views[column]);
          });
        }),
      ),
    );
    await Promise.all(turns);
    // Until here `groups` still holds the previous album. `show` makes the array and the list
    // agree with what the animation has put on screen.
    if (changeNumber === this.changeNumber) this.show(groups);
  }

  /** Animates the locks of groups that have just been unlocked. */
  async open(opened: readonly CardGroupData[]): Promise<void> {
    const views = opened.flatMap((group) => this.viewsOf(group));
    // Only the content layer returns a promise to wait for. The background and text of the lock
    // are updated at once, while its animation starts.
    const locks = views.map((view) => {
      if (view instanceof CardGroupContent) return view.showUnLockAmination();
      if (view instanceof CardGroupUnlockBg || view instanceof CardGroupUnlockText) view.updateView();
      return undefined;
    });
    await Promise.all(locks);
    // Follows the animation, so that progress and reward button change only after the lock has
    // opened.
    this.list.update(CONTENT, BTN_REWARD, PROGRESS_TEXT, PROGRESS_REWARD);
  }

  /** Updates `group`, or all visible groups if `group` is undefined. */
  refresh(group?: CardGroupData): void {
    // A group without a view at the moment is skipped.
    if (group) for (const layer of CHANGING_LAYERS) this.viewOf(group, layer)?.updateView();
    else this.list.update(...CHANGING_LAYERS);
  }

  clearCovers(): void {
    for (const layer of [ICON, ICON_DEFAULT]) {
      for (const view of this.list.viewsIn(layer)) {
        if (view instanceof CardGroupIcon || view instanceof CardGroupDefaultIcon) view.clear();
      }
    }
  }

  /**
   * Returns false if the group is not in the list. The positions 0 to `COLUMNS - 1` all lead to
   * row 0.
   */
  scrollTo(group: CardGroupData, seconds: number): boolean {
    const position = this.positionOf(group);
    if (position < 0) return false;
    this.list.table.scrollToIndex(Math.floor(position / COLUMNS), seconds);
    return true;
  }

  viewOf(group: CardGroupData, layer: CardGroupLayer): LayerView<CardGroupData> | undefined {
    return this.viewsOf(group)[layer];
  }

  private viewsOf(group: CardGroupData): readonly LayerView<CardGroupData>[] {
    return this.list.viewsAt(this.positionOf(group));
  }

  /**
   * Compares with `equal` instead of by identity, so another object for the same group is found
   * too. Returns -1 if there is none.
   */
  private positionOf(group: CardGroupData): number {
    return this.groups.findIndex((each) => each.equal(group));
  }

  /**
   * Pairs covers and placeholders by index, which requires that `viewsIn` returns both layers in
   * the same order. Loading is not awaited.
   */
  private showCovers(): void {
    const placeholders = this.list.viewsIn(ICON_DEFAULT);
    for (const [i, view] of this.list.viewsIn(ICON).entries()) void showCover(view, placeholders[i]);
  }
}
