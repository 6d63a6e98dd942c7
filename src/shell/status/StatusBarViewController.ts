import { PlayerManager } from '#data/PlayerManager';
import type { SpriteFrame } from '#engine/assets/assets';
import { inspection } from '#engine/inspection';
import { type Point, Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';
import type { StatusBarView } from './StatusBarView';
import type { LabelAnimationModel, ResAnimationModel, UpResModel } from './UpResModel';

const INSPECTED_RESOURCES = {
  exp: ResourceType.Exp,
  energy: ResourceType.Power,
  stars: ResourceType.Star,
  diamonds: ResourceType.Diamond,
};

type Positions = ReadonlyMap<string, Point>;

/** Controller of the counters at the top of the screen. */
@registerClass('StatusBarViewController')
export class StatusBarViewController extends BaseViewController<StatusBarView> {
  /** True as soon as the counters have been visible once. */
  isShowed = false;

  override onInit(): void {
    inspection.provide('level', () => PlayerManager.instance?.userData.level);
    for (const [name, type] of Object.entries(INSPECTED_RESOURCES))
      inspection.provide(name, () => this.getResDataByType(type));
  }

  /** Animates the gain of a resource, even if `isNotShowAnimation` is true. */
  showResAnimation(info: UpResModel, onDone?: () => void, checkLevelUp = true): ResAnimationModel | undefined {
    return this.showResAnimationGetEveryCall(info, onDone, undefined, checkLevelUp);
  }

  /**
   * Does the same as `showResAnimation`, and calls `onEachIcon` for each icon that arrives. If the counters are not
   * loaded, only `onDone` is called, at once.
   */
  showResAnimationGetEveryCall(
    info: UpResModel,
    onDone?: () => void,
    onEachIcon?: (count?: number) => void,
    checkLevelUp = true,
  ): ResAnimationModel | undefined {
    if (this.view?.isValid()) return this.view.counterAnimations.playGain(info, onDone, onEachIcon, checkLevelUp);
    onDone?.();
    return undefined;
  }

  /** Animates resources that the player has spent. */
  showUseResAnimation(spend: {
    readonly upResModel: UpResModel;
    readonly call?: (() => void) | undefined;
    readonly everyCall?: (() => void) | undefined;
  }): ResAnimationModel | undefined {
    if (this.view?.isValid())
      return this.view.counterAnimations.playSpending(spend.upResModel, spend.call, spend.everyCall);
    spend.call?.();
    return undefined;
  }

  /** Animates icons that show the picture `frame`. */
  playCustomizeResourceAmination(
    info: UpResModel,
    frame: SpriteFrame | undefined,
    _flag?: boolean,
    onDone?: () => void,
    onEachIcon?: (count?: number) => void,
  ): void {
    if (this.view?.isValid()) this.view.counterAnimations.playWithFrame(info, frame, onDone, onEachIcon);
    else onDone?.();
  }

  getTargetWorldPointByResType(type: ResourceType): Point {
    return this.view?.counterAnimations.targetOf(type) ?? { x: 0, y: 0 };
  }

  /** Moves items. `from` and `to` contain world positions by item ID. `onDone` is called for each item. */
  showAddProp(from: Positions, to: Positions, onDone?: () => void, flightTime?: number): void {
    this.animateItems(from, to, onDone, 0, flightTime);
  }

  showAddPro2(from: Positions, to: Positions, onDone?: () => void, delay = 0): void {
    this.animateItems(from, to, onDone, delay, 0.6);
  }

  /**
   * Raises the level if the player has enough experience. `callback` gets true when the celebration has closed, or
   * false if there is no new level.
   */
  checkUpLevel(callback?: (gained: boolean) => void): void {
    if (this.view?.isValid()) this.view.checkUpLevel(callback);
    else callback?.(false);
  }

  showStateUI(animated = false): void {
    this.view?.showStateUI(animated);
  }

  hideStateUI(animated = false): void {
    this.view?.hideStateUI(animated);
  }

  showMask(): void {
    this.view?.setNodeActive('topMask', true);
  }

  hideMask(): void {
    this.view?.setNodeActive('topMask', false);
  }

  moveToTopLayer(): void {
    this.viewManager?.reorderViewLayer(this, ViewLayer.Top);
    this.view?.setLifted(true);
  }

  moveback(): void {
    this.viewManager?.resetViewLayer(this, 0);
    this.view?.setLifted(false);
  }

  showAnimationNode(node: Node): void {
    if (this.view?.isValid()) this.view.getNodeWithName('animation_layer')?.addChild(node);
  }

  /**
   * Moves the counters directly above a view of the same layer. Windows above this view then also cover the counters.
   */
  moveAbove(screen: Node): void {
    this.moveback();
    const bar = this.view?.node;
    if (!bar || bar.parent !== screen.parent) return;
    bar.siblingIndex = screen.siblingIndex;
    this.view?.setLifted(true);
  }

  refreshCurrentBuildStarUI(): void {
    this.invokeViewMethod('refreshCurrentBuildStarUI');
  }

  setInChapterActivityStatusbarView(): void {
    this.refreshCurrentBuildStarUI();
  }

  upResNoAnimationByType(type: ResourceType): void {
    this.invokeViewMethod('upResNoAnimationByType', type);
  }

  labelAnimation(info: UpResModel, delayed = false): void {
    this.invokeViewMethod('labelAnimation', info, delayed);
  }

  playLabelScaleAnimation(model: LabelAnimationModel): void {
    this.invokeViewMethod('playLabelScaleAnimation', model);
  }

  playLabelNormalAnimation(model: LabelAnimationModel): void {
    this.invokeViewMethod('playLabelNormalAnimation', model);
  }

  guideEntryRect(index: number): Rect {
    return this.invokeViewMethod('guideEntryRect', index) ?? new Rect(0, 0, 0, 0);
  }

  getActResourceLayerRect(): Rect {
    return this.invokeViewMethod('getActResourceLayerRect') ?? new Rect(0, 0, 0, 0);
  }

  setRedDotNodeActive(on: boolean): void {
    const shown = on && PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.QQ;
    this.invokeViewMethod('setNodeActive', 'red_dot', shown);
  }

  getResDataByType(type: ResourceType): number {
    return PlayerManager.instance?.userResData.getResourceByType(type) ?? 0;
  }

  setTest(on: boolean): void {
    this.view?.setTest(on);
  }

  private animateItems(
    from: Positions,
    to: Positions,
    onDone: (() => void) | undefined,
    delay: number,
    time?: number,
  ): void {
    if (this.view?.isValid()) this.view.counterAnimations.animateItems(from, to, onDone, delay, time);
    else for (const _item of from) onDone?.();
  }
}

export const statusBar = () => Entry.getController('StatusBarViewController');
