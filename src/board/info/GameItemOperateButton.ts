import { packNumber } from '#config/packNumber';
import { Label } from '#engine/components/Label';
import { Layout } from '#engine/components/Layout';
import { Sprite } from '#engine/components/Sprite';
import { i18nManager } from '#framework/i18nManager';
import { paintButton } from '#framework/paintButton';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { isTapMeant } from '#framework/views/MaskManager';
import { RecentChange } from '#framework/views/RecentChange';
import { QXButton } from '#framework/widgets/QXButton';
import type { BaseItem } from '../items/BaseItem';
import { BoardController } from '../registry/BoardController';

export enum OprType {
  NONE = 0,
  SALE = 1,
  UNLOCK = 2,
  SPEED_UP = 3,
  DROP = 4,
  CONSUME = 5,
  ACTIVITY_RES = 6,
}

export interface OprBtnData {
  readonly oprType: OprType;
  readonly isFree?: boolean;
  /** A video pays. */
  readonly canAdOpr?: boolean;
  /** A price, minutes, or what a sale brings. */
  readonly oprValue?: number;
  readonly cdTime?: number;
}

const NO_OPERATION: OprBtnData = { oprType: OprType.NONE };
const TITLES = [
  '',
  'UI_item_sell',
  'UI_item_unlock',
  'UI_item_speedup',
  'UI_item_discard',
  'UI_item_use',
  'UI_item_use',
];

/** Left and right of the words. */
const SIDE_PADDING = 28;
const HALF_HOUR_TEXT = 'UI_item_half_hour';

/** A video that will not end the whole wait says how much it takes off. */
const isHalfHour = ({ oprType, canAdOpr, cdTime = 0 }: OprBtnData): boolean =>
  oprType === OprType.SPEED_UP && canAdOpr === true && cdTime >= packNumber('videoSpeedup');

/** It moves the player on and costs him nothing he would miss; giving things away and paying are quieter. */
const isFreeStep = ({ oprType, isFree, canAdOpr }: OprBtnData): boolean =>
  canAdOpr === true || isFree === true || oprType === OprType.CONSUME || oprType === OprType.ACTIVITY_RES;

const costsDiamonds = ({ oprType, isFree, canAdOpr }: OprBtnData): boolean =>
  (oprType === OprType.UNLOCK || oprType === OprType.SPEED_UP) && !isFree && !canAdOpr;

/** Selling and discarding count as the same: both clear the item away. */
const getActionKey = ({ oprType, canAdOpr = false, isFree = false }: OprBtnData): string =>
  `${oprType === OprType.DROP ? OprType.SALE : oprType} ${canAdOpr} ${isFree}`;

/** "1h30m"; parts that are 0 are left out. */
export function getTimeStr(seconds: number): string {
  const parts: readonly (readonly [number, string])[] = [
    [Math.floor(seconds / 3600), 'h'],
    [Math.floor((seconds % 3600) / 60), 'm'],
    [Math.floor(seconds % 60), 's'],
  ];
  return parts.flatMap(([value, unit]) => (value > 0 ? `${value}${unit}` : [])).join('');
}

/** One thing to do with the selected item: its name, and what it costs or brings. */
export class GameItemOperateButton extends ChildView {
  oprBtnData = NO_OPERATION;
  /** What a tap did when the button was last shown; "" before that. */
  private lastActionKey = '';
  /** The item whose price the button shows. */
  private pricedItem: BaseItem | undefined;
  private readonly recentChange = new RecentChange();

  constructor(
    parentView: BaseView,
    private readonly onClick: (button: GameItemOperateButton) => void,
  ) {
    super(parentView);
  }

  override onInit(): void {
    const button = this.boundNode.getComponent(QXButton);
    if (button) button.acceptsTap = () => this.recentChange.isSeen && isTapMeant();
    this.addClickEventListener(button, () => this.onClick(this));
    this.resetOprBtn();
  }

  resetOprBtn(): void {
    this.oprBtnData = NO_OPERATION;
    this.pricedItem = undefined;
    this.hide();
  }

  updateView(data: OprBtnData, thing?: BaseItem): void {
    this.oprBtnData = data;
    this.recordChange(data, thing);
    const { oprType } = data;
    const node = this.boundNode;
    const [icon, cost] = this.priceOf(data);
    const title = node.find('title')?.getComponent(Label);
    const label = node.find('cost')?.getComponent(Label);
    const sprite = node.find('prop_icon')?.getComponent(Sprite);
    if (title) title.text = i18nManager.getLabel(isHalfHour(data) ? HALF_HOUR_TEXT : (TITLES[oprType] ?? ''));
    if (label) label.text = cost;
    if (label) label.node.active = cost !== '';
    if (sprite) sprite.node.active = icon !== '';
    if (icon) sprite?.setFrameByName(icon);
    paintButton(node, isFreeStep(data) ? 'green' : 'blue');
    this.show();
    this.fitText();
  }

  /** Long times get smaller letters. */
  fitText(): void {
    const content = this.boundNode.child('content');
    if (!content) return;
    content.getComponent(Layout)?.updateLayout();
    content.scale = Math.min(1, (this.width - SIDE_PADDING) / Math.max(1, content.width));
  }

  /** Ignores taps right after a new price or another function has appeared: they were meant for the former one. */
  private recordChange(data: OprBtnData, item: BaseItem | undefined): void {
    const deed = getActionKey(data);
    const pricedItem = costsDiamonds(data) ? item : undefined;
    const hasNewPrice = pricedItem !== undefined && pricedItem !== this.pricedItem;
    if (hasNewPrice || (this.lastActionKey && deed !== this.lastActionKey)) this.recentChange.record();
    this.lastActionKey = deed;
    this.pricedItem = pricedItem;
  }

  private priceOf(data: OprBtnData): readonly [icon: string, cost: string] {
    const { oprType, isFree, canAdOpr, oprValue = 0, cdTime = 0 } = data;
    if (canAdOpr) return ['icon_video', ''];
    if (oprType === OprType.SALE) return [`res_${BoardController.currentStarResourceType}`, String(oprValue)];
    if (oprType === OprType.CONSUME) return ['clock', `${oprValue}m`];
    if (oprType === OprType.UNLOCK && isFree) return cdTime > 0 ? ['clock', getTimeStr(cdTime)] : ['', ''];
    if (costsDiamonds(data)) return ['res_2', String(oprValue)];
    return oprType === OprType.DROP ? ['trash', ''] : ['', ''];
  }
}
