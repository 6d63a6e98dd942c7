import { packNumber } from '#config/packNumber';
import { Label } from '#engine/components/Label';
import { Layout } from '#engine/components/Layout';
import { Sprite } from '#engine/components/Sprite';
import { i18nManager } from '#framework/texts/i18nManager';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { isTapMeant } from '#framework/views/MaskManager';
import { RecentChange } from '#framework/views/RecentChange';
import { paintButton } from '#framework/widgets/paintButton';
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
  /** True if the player watches a video instead of paying. */
  readonly canAdOpr?: boolean;
  /** A price in diamonds, the minutes of a sand clock, or the stars for a sale. */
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

/** Total space to the left and right of the text. */
const SIDE_PADDING = 28;
const HALF_HOUR_TEXT = 'UI_item_half_hour';

/** True if the button offers a video that saves a full half hour. The button then shows this time. */
const isHalfHour = ({ oprType, canAdOpr, cdTime = 0 }: OprBtnData): boolean =>
  oprType === OprType.SPEED_UP && canAdOpr === true && cdTime >= packNumber('videoSpeedup');

/** True if the action is free, so that its button is green. Selling and discarding do not count as free. */
const isFreeStep = ({ oprType, isFree, canAdOpr }: OprBtnData): boolean =>
  canAdOpr === true || isFree === true || oprType === OprType.CONSUME || oprType === OprType.ACTIVITY_RES;

const costsDiamonds = ({ oprType, isFree, canAdOpr }: OprBtnData): boolean =>
  (oprType === OprType.UNLOCK || oprType === OprType.SPEED_UP) && !isFree && !canAdOpr;

/** Identifies what a tap does. Selling and discarding have the same key, because both remove the item. */
const getActionKey = ({ oprType, canAdOpr = false, isFree = false }: OprBtnData): string =>
  `${oprType === OprType.DROP ? OprType.SALE : oprType} ${canAdOpr} ${isFree}`;

/** Formats seconds as "1h30m". Parts that are 0 are left out. */
export function getTimeStr(seconds: number): string {
  const parts: readonly (readonly [number, string])[] = [
    [Math.floor(seconds / 3600), 'h'],
    [Math.floor((seconds % 3600) / 60), 'm'],
    [Math.floor(seconds % 60), 's'],
  ];
  return parts.flatMap(([value, unit]) => (value > 0 ? `${value}${unit}` : [])).join('');
}

/** A button of the information bar. It shows one action for the selected item, with its price or gain. */
export class GameItemOperateButton extends ChildView {
  oprBtnData = NO_OPERATION;
  /** Key of the action that the button showed last; "" if it has shown none yet. */
  private lastActionKey = '';
  /** The item whose price in diamonds the button shows; undefined if the button shows no such price. */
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

  updateView(data: OprBtnData, item?: BaseItem): void {
    this.oprBtnData = data;
    this.recordChange(data, item);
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

  /** Makes the text smaller if it is too wide for the button. */
  fitText(): void {
    const content = this.boundNode.child('content');
    if (!content) return;
    content.getComponent(Layout)?.updateLayout();
    content.scale = Math.min(1, (this.width - SIDE_PADDING) / Math.max(1, content.width));
  }

  /** Ignores taps for a moment after the button has changed to another action or another item's price. */
  private recordChange(data: OprBtnData, item: BaseItem | undefined): void {
    const actionKey = getActionKey(data);
    const pricedItem = costsDiamonds(data) ? item : undefined;
    const hasNewPrice = pricedItem !== undefined && pricedItem !== this.pricedItem;
    if (hasNewPrice || (this.lastActionKey && actionKey !== this.lastActionKey)) this.recentChange.record();
    this.lastActionKey = actionKey;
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
