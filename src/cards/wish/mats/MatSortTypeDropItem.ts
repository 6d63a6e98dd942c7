import { component } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { write } from '#framework/views/write';
import type { QXDropDown } from '#framework/widgets/QXDropDown';
import { QXDropDownItem } from '#framework/widgets/QXDropDownItem';
import { MatSortType } from './spareCards';

/** A way to sort; `type` changes when its direction turns. */
export interface MatSort {
  type: MatSortType;
  readonly words: string;
}

export const newSorts = (): readonly MatSort[] => [
  { type: MatSortType.DEFAULT, words: '默认' },
  { type: MatSortType.NUMDOWNUP, words: '数量' },
  { type: MatSortType.QUALITYDOWNUP, words: '品质' },
  { type: MatSortType.MAINFIRST, words: '主线' },
  { type: MatSortType.MATCHFIRST, words: '赛季' },
];

const TURNING: readonly MatSortType[] = [MatSortType.NUMDOWNUP, MatSortType.QUALITYDOWNUP];
const isRising = (type: MatSortType): boolean => type >= 0;
/** It has a direction. */
export const canTurn = ({ type }: MatSort): boolean => TURNING.includes(isRising(type) ? type : ~type);

export function pointArrow(arrow: Node | undefined, up: boolean): void {
  if (arrow) arrow.angle = up ? 90 : -90;
}

export function showDirection(arrow: Node | undefined, sort: MatSort): void {
  if (!arrow) return;
  arrow.active = canTurn(sort);
  pointArrow(arrow, isRising(sort.type));
}

@component('MatSortTypeDropItem')
export class MatSortTypeDropItem extends QXDropDownItem {
  override setData(sort: MatSort, dropDown: QXDropDown): void {
    super.setData(sort, dropDown);
    write(this.node.find('descLabel'), sort.words);
    showDirection(this.node.find('helpArrow'), sort);
  }
}
