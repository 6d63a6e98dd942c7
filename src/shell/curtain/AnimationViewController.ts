/*
 * Covers the screen before a change of page and uncovers it afterwards, with a cloth or with the
 * skeleton of an event. Each request first fixes the event type, then shows the view and runs its
 * `close` or `open`; `close` asks back through `getNowCurtainSpineData` which of the two covers to
 * use. The skeletons are loaded in the background while their events are online, so a request
 * doesn't wait for them and falls back to the cloth.
 */
import type { SpineData } from '#engine/assets/assets';
import { inspection } from '#engine/inspection';
import type { Point } from '#engine/math';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { BaseViewController } from '#framework/views/BaseViewController';
import { EnActivityType as Event } from '#schema/pb';
import type { AnimationView, Emblem } from './AnimationView';

export interface HitOptions {
  readonly completeFn?: () => void;
}

const SPINE_FOLDER = 'remote/curtainspine/';

/**
 * `ACTIVITY_TYPE_CHEF` is not in `MAIN_EVENTS`, so a request uses its skeleton only if the caller
 * passes this type.
 */
const CurtainSpineInfoMap: ReadonlyMap<Event, string> = new Map([
  [Event.ACTIVITY_TYPE_CHRISTMAS, 'SDQMY-switch'],
  [Event.ACTIVITY_TYPE_CHEF, 'KitchenGodSwitch'],
  [Event.ACTIVITY_TYPE_YEAR_EVE, 'NewYearSwitch'],
]);
/**
 * Events whose transition is used by default while they are online. If several are online, the last one in this list is
 * used.
 */
const MAIN_EVENTS: readonly Event[] = [Event.ACTIVITY_TYPE_CHRISTMAS, Event.ACTIVITY_TYPE_YEAR_EVE];

const isOnline = (type: Event): boolean => Entry.getManager('ActivityManager')?.isActivityOnline(type) ?? false;

/**
 * Controls the transition that covers the screen while the page changes. Also plays a short effect where icons of
 * resources arrive.
 */
@registerClass('AnimationViewController')
export class AnimationViewController extends BaseViewController<AnimationView> {
  curtainActivityType: Event | undefined;
  private readonly curtainSpineMap = new Map<string, SpineData>();

  override onInit(): void {
    this.updateNowActivityType();
    for (const type of CurtainSpineInfoMap.keys()) void this.load(type);
    const events = Entry.getManager(EventManager);
    events?.addListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, (change) => void this.load(change?.type), this);
    events?.addListener(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, (change) => this.release(change?.type), this);
  }

  get isCurtainSke(): boolean {
    return this.getNowCurtainSpineData() !== undefined;
  }

  /**
   * Stays true while the cover stands still, because the view only checks if the cloth or the
   * skeleton is active.
   */
  get curtainAnimating(): boolean {
    return this.view?.curtainAnimating ?? false;
  }

  /**
   * Returns undefined if no event was chosen, the event has no skeleton or the skeleton isn't
   * loaded. The view then uses the cloth.
   */
  getNowCurtainSpineData(): SpineData | undefined {
    return this.curtainSpineMap.get(
      CurtainSpineInfoMap.get(this.curtainActivityType ?? Event.ACTIVITY_TYPE_NONE) ?? '',
    );
  }

  /** Covers the screen, then calls `callback`. Also calls it if the view can't be shown. */
  playCloseCurtainAnimation(callback?: () => void, delay = 0, type?: Event): void {
    this.viewManager?.windowRequests.cancelAll();
    this.play(type, callback, (view, done) => view.close(done, delay));
  }

  /**
   * The type doesn't decide what is removed, because the view remembers what `close` used.
   */
  playOpenCurtainAnimation(callback?: () => void, delay = 0, type?: Event): void {
    this.play(type, callback, (view, done) => view.open(done, delay));
  }

  setEmblem(emblem: Emblem): void {
    this.view?.setEmblem(emblem);
  }

  /**
   * Returns 0 if there is no view. Ids from the view start at 1, so `recycleHitAnimation(0)` finds
   * nothing to remove.
   */
  playHitAnimationAt(position: Point, options: HitOptions = {}): number {
    return this.invokeViewMethod('playHitAnimationAt', position, options) ?? 0;
  }

  recycleHitAnimation(id: number): void {
    this.invokeViewMethod('recycleHitAnimation', id);
  }

  private play(
    type: Event | undefined,
    callback: (() => void) | undefined,
    run: (view: AnimationView, done: () => void) => void,
  ): void {
    // A given type holds for this request; the next one without a type goes back to the default.
    if (type) this.curtainActivityType = type;
    else this.updateNowActivityType();
    const done = () => callback?.();
    this.showView(undefined, () => {
      if (this.view?.isValid()) run(this.view, done);
      else done();
    });
  }

  private updateNowActivityType(): void {
    this.curtainActivityType = MAIN_EVENTS.filter(isOnline).at(-1);
  }

  private async load(type: Event | undefined): Promise<void> {
    const name = type && CurtainSpineInfoMap.get(type);
    if (!name || !isOnline(type) || this.curtainSpineMap.has(name)) return;
    try {
      const data = await Entry.getManager(AssetsManager)?.loadSpineAsync(SPINE_FOLDER + name);
      if (data) this.curtainSpineMap.set(name, data);
    } catch (error) {
      // After a failure the map has no entry, so the cloth is used, and a later change of the open
      // status can try again.
      Logger.warn(`The skeleton "${name}" of a transition could not be loaded.`, error);
    }
  }

  private release(type: Event | undefined): void {
    const name = type && CurtainSpineInfoMap.get(type);
    // `delete` returns true only for a loaded skeleton, so the asset is released once for each
    // entry. A skeleton that covers the screen has its own reference from `close`.
    if (name && this.curtainSpineMap.delete(name))
      Entry.getManager(AssetsManager)?.releaseAsset(SPINE_FOLDER + name, 'spine');
  }
}

inspection.busyWhile(() => Entry.getController('AnimationViewController')?.curtainAnimating ?? false);
