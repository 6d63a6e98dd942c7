/*
 * Starts the animations that carry resources and items to or from the status bar, and cleans up
 * after them. For resources, `start` instantiates the icon prefab, builds a model with world
 * positions and callbacks, adds the node to the animation layer and begins the flight in a
 * microtask. The model's `call` destroys that node at the end, so the children of the layer show
 * whether anything is running. Items take a separate path: each gets its own node under the root
 * of the bar and a single curved flight.
 */
import { GetPropAnimation } from '#common/rewards/GetPropAnimation';
import { TabStage } from '#common/tabs/TabStage';
import type { SpriteFrame } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import type { BaseView } from '#framework/views/BaseView';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import { AddResAnimation } from './AddResAnimation';
import { counterNodes } from './counters';
import type { ResAnimationModel, UpResModel } from './UpResModel';

/** Updates the counters during an animation. */
export interface CounterView {
  labelAnimation(info: UpResModel, delayed: boolean): void;
  fillExperience(checkLevelUp: boolean): void;
}

type Positions = ReadonlyMap<string, Point>;

/**
 * Units per second, used to derive the flight time of an item when the caller gives none.
 */
const ITEM_SPEED = 1695;
/** Height of the curve's control point above the higher end of the curve. */
const ITEM_CURVE_HEIGHT = 300;
/** Resources that have no counter in the status bar. A short effect is still shown where they arrive. */
const BURST_WITHOUT_COUNTER = [ResourceType.Rose, ResourceType.PetPassValue];

/** Animations to and from the counters of the status bar. */
export class CounterAnimations {
  constructor(
    private readonly bar: BaseView,
    private readonly counters: CounterView,
  ) {}

  /**
   * Counts the nodes in the animation layer. Items moved by `animateItems` are attached to the
   * root of the bar and don't count. Without a layer the result is false.
   */
  get isAnyRunning(): boolean {
    return (this.layer?.children.length ?? 0) > 0;
  }

  /** True if a gain of this resource is animated by the status bar. */
  handles({ resourceType, targetWorldPoint }: UpResModel): boolean {
    return (
      counterNodes.has(resourceType) || BURST_WITHOUT_COUNTER.includes(resourceType) || targetWorldPoint !== undefined
    );
  }

  /**
   * Starts the icons and updates the label of the counter in the same call. Both happen before the
   * flight itself begins, since `start` defers it.
   */
  playGain(
    info: UpResModel,
    onDone: (() => void) | undefined,
    everyCall: ((count?: number) => void) | undefined,
    checkLevelUp: boolean,
  ): ResAnimationModel {
    // With a target of its own, the gain doesn't fly to the counter, so the counter's icon isn't
    // enlarged.
    const counter = info.targetWorldPoint ? undefined : this.iconOf(info.resourceType);
    const onIconArrived = (count?: number) => {
      // The icon may have been destroyed while the resource was on its way.
      if (counter?.isValid) enlargeBriefly(counter);
      everyCall?.(count);
    };
    const model = this.start(info, onDone, onIconArrived, (flight, made) => flight.playResAnimation(made));
    this.counters.labelAnimation(info, true);
    if (info.resourceType === ResourceType.Exp) this.counters.fillExperience(checkLevelUp);
    return model;
  }

  /**
   * Passes on `everyCall` without a count and leaves the counters alone, so updating the label is
   * up to the caller.
   */
  playSpending(
    info: UpResModel,
    onDone: (() => void) | undefined,
    everyCall: (() => void) | undefined,
  ): ResAnimationModel {
    return this.start(info, onDone, everyCall, (flight, made) => flight.playUseRes(made));
  }

  playWithFrame(
    info: UpResModel,
    frame: SpriteFrame | undefined,
    onDone: (() => void) | undefined,
    everyCall: ((count?: number) => void) | undefined,
  ): void {
    this.start(info, onDone, everyCall, (flight, made) => flight.playCustomizeResourceAmination(made, frame));
  }

  /** World position where a resource arrives. */
  targetOf(type: ResourceType): Point {
    const row = this.bar.getNodeWithName('top_layout');
    const layer = this.layer;
    // Without the row or the layer there is nothing to measure, and the world origin is returned.
    if (!row || !layer) return { x: 0, y: 0 };
    const icon = this.iconOf(type);
    // Takes the top edge of the row as the height. With a height of 100 and an anchor of 0.5, the
    // local y is 50.
    const { y } = row.toWorld({ x: 0, y: row.height * (1 - row.anchorY) });
    // A resource without a counter icon arrives at the x position of the animation layer.
    return { x: icon ? icon.worldPosition.x : layer.worldPosition.x, y };
  }

  /** Moves items. `from` and `to` contain world positions by item ID. */
  animateItems(from: Positions, to: Positions, onDone: (() => void) | undefined, delay: number, time?: number): void {
    for (const [id, start] of from) {
      // Items fly independently, and `onDone` runs once for each of them, even if its animation
      // fails. An empty map doesn't call it at all. An item without a target rises and returns to
      // its start.
      void this.animateItem(id, start, to.get(id) ?? start, delay, time).finally(() => onDone?.());
    }
  }

  /** Icon of the counter for this resource. */
  private iconOf(type: ResourceType): Node | undefined {
    const place = counterNodes.get(type);
    return place && this.bar.getNodeWithName(place.layer)?.find(place.icon);
  }

  private get layer(): Node | undefined {
    return this.bar.getNodeWithName('animation_layer');
  }

  /**
   * Starts an animation of icons. It begins after the caller's synchronous code, so that the caller can still change
   * the returned model.
   */
  private start(
    info: UpResModel,
    onDone: (() => void) | undefined,
    everyCall: ((count?: number) => void) | undefined,
    play: (flight: AddResAnimation, model: ResAnimationModel) => void,
  ): ResAnimationModel {
    const template = this.bar.getPrefabWithName('add_res_animation');
    const node = template && instantiate(template);
    const model = this.modelOf(info, everyCall);
    const showsBurst = counterNodes.has(info.resourceType) || BURST_WITHOUT_COUNTER.includes(info.resourceType);
    const hits = Entry.getController('AnimationViewController');
    let burst: number | undefined;
    // Reads `endPoint` when the first icon lands, so a change the caller makes to the model before
    // then also moves the burst.
    model.firstCall = () => {
      if (showsBurst) burst = hits?.playHitAnimationAt(model.endPoint);
    };
    // Removes the icons at once, but keeps the burst for another 0.5 seconds in total before
    // recycling it. `onDone` goes to the first of the two delays.
    model.call = async () => {
      node?.destroy();
      await delayPromise(0.3, onDone);
      await delayPromise(0.2);
      if (burst) hits?.recycleHitAnimation(burst);
    };
    const flight = node?.getComponent(AddResAnimation);
    // Without a usable prefab the animation counts as finished straight away, so a caller waiting
    // for `onDone` isn't left hanging. No burst is shown, because `firstCall` doesn't run.
    if (!node || !flight) {
      model.call();
      return model;
    }
    // The node must be in the layer before `play` runs, because the flight converts world points
    // to the node's local space.
    this.layer?.addChild(node);
    void Promise.resolve().then(() => play(flight, model));
    return model;
  }

  /**
   * Timings that are undefined in `info` stay undefined, so that each play method can apply its
   * own defaults.
   */
  private modelOf(info: UpResModel, everyCall: ((count?: number) => void) | undefined): ResAnimationModel {
    const { isRealNumber, bezerTime, everyDelay, prefabName, butterFlyType, arc = false, animClear = false } = info;
    return {
      resType: info.resourceType,
      starPoint: info.animationPoint ?? this.layer?.worldPosition ?? { x: 0, y: 0 },
      endPoint: info.targetWorldPoint ?? this.targetOf(info.resourceType),
      value: Math.abs(info.addValue),
      everyCall,
      ...{ isRealNumber, bezerTime, everyDelay, prefabName, butterFlyType, arc, animClear },
    };
  }

  /** Moves one item along a curve. Also resolves if the item has no picture. */
  private async animateItem(id: string, from: Point, to: Point, delay: number, time?: number): Promise<void> {
    const template = this.bar.getPrefabWithName('get_prop_animation');
    const root = this.bar.node;
    if (!template || !root) return;
    const [start, end] = [root.toLocal(from), root.toLocal(to)];
    const node = instantiate(template);
    root.addChild(node);
    node.position = start;
    const item = node.getComponent(GetPropAnimation);
    let ready = false;
    if (item) {
      // Set before `upImg` is called, so that a call made during loading isn't missed. The item
      // flies only if this has run by the time `upImg` resolves.
      item.canShowCall = () => {
        ready = true;
      };
      await item.upImg(id);
    }
    // The node may have been destroyed while the picture was loading.
    if (ready && node.isValid) {
      const control = { x: (start.x + end.x) / 2, y: Math.max(start.y, end.y) + ITEM_CURVE_HEIGHT };
      // The time grows with the vertical distance and ignores the horizontal one. A difference of
      // 1395 gives (1395 + 300) / 1695 = 1 second.
      const seconds = time ?? (Math.abs(end.y - start.y) + ITEM_CURVE_HEIGHT) / ITEM_SPEED;
      const flight = TweenUtils.bezierTo(node, seconds, start, control, end, { easing: 'circOut' });
      await tween(node).delay(delay).sequence(flight).finished();
      // The heartbeat of the tab waits for the flight to finish, so it coincides with the item's
      // arrival.
      Entry.getManager('TabBarManager')?.currentTabViewController?.playTabBarItemHeartbeatAtIndex(TabStage.Board);
    }
    // Also reached when the item had no picture, so its unused node doesn't stay in the bar.
    node.destroy();
  }
}

/**
 * Icons can land faster than the 0.16 seconds this takes. Stopping the previous tween keeps two of
 * them from changing the scale at once, and each landing starts again from 1.25.
 */
function enlargeBriefly(icon: Node): void {
  engine.tweens.stopAllByTarget(icon);
  icon.scale = 1.25;
  tween(icon).to(0.16, { scaleX: 1, scaleY: 1 }, { easing: 'quadOut' }).start();
}
