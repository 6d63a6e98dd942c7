/*
 * Provides the choices of the sort menu for spare cards and draws one entry of that menu. The sign
 * of `type` holds the direction, so reversing a sort changes only that field, and the arrow is
 * derived from it.
 */
import { component } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { i18nManager } from '#framework/texts/i18nManager';
import { setLabelText } from '#framework/views/setLabelText';
import type { QXDropDown } from '#framework/widgets/QXDropDown';
import { QXDropDownItem } from '#framework/widgets/QXDropDownItem';
import { MatSortType } from './spareCards';

/** A way to sort the list. `type` changes when the player reverses the order. */
export interface MatSort {
  type: MatSortType;
  /** Key of the displayed text. */
  readonly name: string;
}

/**
 * Creates new objects on every call, because `type` is mutable and a reversed order would
 * otherwise stay in a shared list.
 */
export const createSortings = (): readonly MatSort[] => [
  { type: MatSortType.DEFAULT, name: 'card_sort_default' },
  { type: MatSortType.NUMDOWNUP, name: 'card_sort_count' },
  { type: MatSortType.QUALITYDOWNUP, name: 'card_sort_quality' },
  { type: MatSortType.MAINFIRST, name: 'card_album_main' },
  { type: MatSortType.MATCHFIRST, name: 'card_album_season' },
];

const REVERSIBLE: readonly MatSortType[] = [MatSortType.NUMDOWNUP, MatSortType.QUALITYDOWNUP];
const isAscending = (type: MatSortType): boolean => type >= 0;
/**
 * A negative type is complemented before the lookup: -3 becomes 2, which is in `REVERSIBLE`.
 * `DEFAULT` is 0 and is not in it, so its arrow is hidden.
 */
export const isReversible = ({ type }: MatSort): boolean => REVERSIBLE.includes(isAscending(type) ? type : ~type);

export function pointArrow(arrow: Node | undefined, up: boolean): void {
  if (arrow) arrow.angle = up ? 90 : -90;
}

export function showDirection(arrow: Node | undefined, sort: MatSort): void {
  if (!arrow) return;
  arrow.active = isReversible(sort);
  pointArrow(arrow, isAscending(sort.type));
}

@component('MatSortTypeDropItem')
export class MatSortTypeDropItem extends QXDropDownItem {
  override setData(sort: MatSort, dropDown: QXDropDown): void {
    super.setData(sort, dropDown);
    setLabelText(this.node.find('descLabel'), i18nManager.getLabel(sort.name));
    showDirection(this.node.find('helpArrow'), sort);
  }
}
