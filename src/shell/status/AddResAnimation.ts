/*
 * Moves a small pool of icon sprites from one world point to another and tells the caller as they
 * land. A play method converts both points to local coordinates, picks its icons, gives them a
 * picture and a position, and starts one tween per icon, delayed according to its index. Each
 * landing goes through `onIconArrived`, which runs the model's callbacks and, at the last icon,
 * switches the node off. The sprites belong to the instance, so a new animation on it takes over
 * icons that are still moving. The time of the last landing sound is shared between instances.
 */
import type { Prefab, SpriteFrame } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { clamp, type Point } from '#engine/math';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { type Tween, tween } from '#engine/Tween';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { AudioPath } from '#framework/generated/AudioPath';
import { risingPitch } from '#framework/sound/pitch';
import { playSound } from '#framework/sound/playSound';
import { GameUtils } from '#framework/utils/GameUtils';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import { ButterFlyAnimation } from './ButterFlyAnimation';
import type { ResAnimationModel } from './UpResModel';

const BUTTERFLY = 'bf_animation';
/**
 * Time an icon takes to spread out. With the default timings, the fifth icon of a gain lands after
 * 4 * 0.05 + 0.67 + 0.67 = 1.54 seconds.
 */
const BURST_SECONDS = 0.67;
const MIN_ICONS = 3;
const MAX_ICONS = 10;

/** Shortest time between two sounds, in seconds. Icons that arrive together make only one sound. */
const MIN_SOUND_INTERVAL = 0.03;
/**
 * Starts below zero so that a landing at engine time 0 still makes a sound: the difference is 1,
 * well above the interval.
 */
let lastSoundTime = -1;

/**
 * Skips the sound if another one started less than the interval ago, whichever instance played it.
 * The absolute difference keeps sounds working if the engine time is ever lower than the stored
 * time.
 */
function playLandingSound(sound: string, rate: number): void {
  if (Math.abs(engine.time - lastSoundTime) < MIN_SOUND_INTERVAL) return;
  lastSoundTime = engine.time;
  playSound(sound, rate);
}

const radians = (degrees: number): number => (degrees * Math.PI) / 180;
/**
 * Number of icons for a gain. With both `arc` and a real number, the value counts exactly up to
 * the maximum, and a missing or zero value gives one icon. With just one of them, the value is
 * kept between 3 and 10, so a value of 1 gives three icons. With neither, the value is ignored and
 * the result is 10. Star types count as real numbers.
 */
export function gainIconCount({ resType, value, isRealNumber, arc }: ResAnimationModel): number {
  const real = isRealNumber || resType === ResourceType.Star || resType === ResourceType.CupStar;
  if (arc && real) return Math.min(value || 1, MAX_ICONS);
  return arc || real ? clamp(value ?? MIN_ICONS, MIN_ICONS, MAX_ICONS) : MAX_ICONS;
}

/** Animates icons of a resource, such as from a reward to its counter. */
@component('AddResAnimation', { single: true })
export class AddResAnimation extends Component {
  /** Pictures named "res_" and the number of the resource. */
  @stored resSpriteFrames: readonly SpriteFrame[] = [];
  /**
   * The pool of icons. It limits how many can move at once, because `selectIcons` can't return
   * more than there are here.
   */
  @stored resSprites: readonly Sprite[] = [];
  /** The first prefab is the butterfly, which can replace the icons. */
  @stored customizeResAnimations: readonly Prefab[] = [];

  /** Animates a gain: icons spread out from `starPoint`, then move to `endPoint`. */
  playResAnimation(model: ResAnimationModel, iconsSet = false): void {
    // The defaults also apply when the caller passes these fields as undefined.
    const { everyDelay = 0.05, bezerTime = 0.67, prefabName, animClear } = model;
    const isStar = model.resType === ResourceType.Star || model.resType === ResourceType.CupStar;
    // Written back to the model because the fan shape below reads this flag and not the resource
    // type.
    if (isStar) model.isRealNumber = true;
    const [start, end] = this.findEnds(model);
    const icons = this.selectIcons(gainIconCount(model));
    // Skipped if the caller has already set its own picture, which this would replace.
    if (!iconsSet) this.setIcon(start, icons.length, model.resType);
    // Preparing the icons made them active. They are hidden again so that each one appears only
    // when its own delay has passed.
    this.hideAll();
    // Has to come after `setIcon`, which would put the resource picture back on the icons.
    if (prefabName === BUTTERFLY) this.addButterflies(icons, model.butterFlyType === 1);
    playSound(AudioPath.WHEEL_CUP_SHOW);
    const sound = prefabName === BUTTERFLY || prefabName === 'balloon' ? AudioPath.BUTTERFLY_ADD : AudioPath.SFX_BINGO;
    const isFanShaped = model.isRealNumber && animClear;
    // Uses `icons.length` from here on, not the requested count, so that the last index is correct
    // even if the pool is smaller.
    icons.forEach((icon, index) => {
      const from = isFanShaped
        ? start
        : { x: start.x - GameUtils.randomInt(0, 40), y: start.y - GameUtils.randomInt(0, 40) };
      // In a fan, icons leave at fixed steps of 40 degrees: the first goes straight left, and nine
      // of them fill the circle. Otherwise the angle is random within a quarter circle, towards
      // lower x and y.
      const angle = radians(isFanShaped ? 40 * index : Math.random() * 90);
      const reach = isFanShaped ? 100 : GameUtils.randomInt(60, 100);
      const burst = { x: from.x - reach * Math.cos(angle), y: from.y - reach * Math.sin(angle) };
      // The curve gets the burst point as its start, because the icon isn't there yet when this
      // tween is built.
      const travel = model.arc
        ? TweenUtils.bezierTo(icon, bezerTime, burst, curvePoint(start, end), end)
        : tween(icon).to(bezerTime, { x: end.x, y: end.y, scaleX: 0.5, scaleY: 0.5 }, { easing: 'sineIn' });
      this.spreadOut(icon, index * everyDelay, from, burst, 1)
        .sequence(travel)
        .call(() => {
          icon.active = false;
          playLandingSound(sound, risingPitch(index, icons.length));
          this.onIconArrived(model, index, icons.length, icons.length);
        })
        .start();
    });
  }

  /** Animates spent resources: icons move from `starPoint` to `endPoint`. */
  playUseRes(model: ResAnimationModel): void {
    // Spending takes its count from the value alone, between 3 and 10: 1 gives three icons and 50
    // gives ten.
    const { everyDelay = 0.05, bezerTime = 0.3, value = MIN_ICONS } = model;
    const [start, end] = this.findEnds(model);
    const icons = this.selectIcons(clamp(value, MIN_ICONS, MAX_ICONS));
    this.setIcon(start, icons.length, model.resType);
    this.hideAll();
    playSound(AudioPath.WHEEL_CUP_SHOW);
    icons.forEach((icon, index) => {
      // Spent icons scatter in all directions, with a start up to 10 units from the centre and a
      // burst 30 units further out.
      const angle = radians(Math.random() * 360);
      const [across, up] = [Math.cos(angle), Math.sin(angle)];
      const from = { x: start.x - 10 * across * Math.random(), y: start.y - 10 * up * Math.random() };
      this.spreadOut(icon, index * everyDelay, from, { x: from.x - 30 * across, y: from.y - 30 * up }, 0.8)
        .to(bezerTime, { x: end.x, y: end.y, scaleX: 0.5, scaleY: 0.5 }, { easing: 'sineIn' })
        .call(() => {
          playLandingSound(AudioPath.SFX_DINGDONG, risingPitch(index, icons.length));
          // Has to start before `onIconArrived`, which stops the tweens on all icons when the last
          // one lands.
          this.playIconScaleAnimation(icon, model);
          this.onIconArrived(model, index, icons.length);
        })
        .start();
    });
  }

  /** Moves the icons along a curve, without spreading them out first. */
  moveAlongCurve(model: ResAnimationModel, iconsSet = false): void {
    // Unlike the other two animations, this one doesn't hide the icons again after preparing them,
    // so they are active at the start point while they wait for their turn.
    const { everyDelay = 0.1, bezerTime = 0.4, animScale = 1.3 } = model;
    const [start, end] = this.findEnds(model);
    const icons = this.selectIcons(this.countOf(model));
    if (!iconsSet) this.setIcon(start, icons.length, model.resType);
    icons.forEach((icon, index) => {
      tween(icon)
        .delay(index * everyDelay)
        .parallel(
          tween(icon).to(0.33, { scaleX: animScale, scaleY: animScale }),
          TweenUtils.bezierTo(icon, bezerTime, icon.position, curvePoint(start, end), end),
        )
        .call(() => {
          icon.active = false;
          this.onIconArrived(model, index, icons.length, icons.length);
        })
        .start();
    });
  }

  /** Animates icons with a picture from the caller. */
  playCustomizeResourceAmination(model: ResAnimationModel, frame: SpriteFrame | undefined, useCurve = false): void {
    // The count must match the one the chosen play method will work out, or some moving icons
    // would be left unprepared. Passing true then keeps that method from replacing the picture.
    const [start] = this.findEnds(model);
    this.setCustomizeIcon(start, useCurve ? this.countOf(model) : gainIconCount(model), frame);
    if (useCurve) this.moveAlongCurve(model, true);
    else this.playResAnimation(model, true);
  }

  /**
   * Prepares icons at full size with the picture of the resource.
   */
  setIcon(position: Point, count: number, resType: ResourceType): void {
    const frame = this.findResSpriteFrame(resType);
    this.prepare(position, count, 1, frame);
  }

  /**
   * Prepares icons at scale 0, so they stay invisible until a tween enlarges them.
   */
  setCustomizeIcon(position: Point, count: number, frame: SpriteFrame | undefined): void {
    this.prepare(position, count, 0, frame);
  }

  /**
   * The pattern rejects a further digit after the number, so resource 1 finds "res_1" but not
   * "res_12". Returns undefined if no picture matches.
   */
  findResSpriteFrame(resType: ResourceType): SpriteFrame | undefined {
    const name = new RegExp(`res_${resType}(?!\\d)`);
    return this.resSpriteFrames.find((frame) => name.test(frame.name));
  }

  /** Briefly enlarges an icon that has arrived, then hides it. Does nothing for icons of experience. */
  playIconScaleAnimation(icon: Node, { resType }: ResAnimationModel): void {
    if (resType === ResourceType.Exp) return;
    tween(icon)
      .to(0.05, { scaleX: 1, scaleY: 1 })
      .to(0.05, { scaleX: 0.8, scaleY: 0.8 })
      .set({ active: false })
      .start();
  }

  /**
   * Builds a new array on each access, which lets `selectIcons` reverse it in place without
   * changing the order of `resSprites`.
   */
  private get icons(): Node[] {
    return this.resSprites.map((sprite) => sprite.node);
  }

  /** Returns the icons to animate, starting with the topmost one. */
  private selectIcons(count: number): Node[] {
    return this.icons.reverse().slice(0, count);
  }

  /**
   * Uses the value only if it is above zero and the pool is large enough, otherwise 8. With ten
   * sprites, 4 stays 4, while 0 and 12 both become 8.
   */
  private countOf({ value }: ResAnimationModel): number {
    return value && value <= this.resSprites.length ? value : 8;
  }

  /**
   * The icons are positioned in this node's local space, so the node must already have its place
   * in the scene when this runs.
   */
  private findEnds({ starPoint, endPoint }: ResAnimationModel): readonly [start: Point, end: Point] {
    return [this.node.toLocal(starPoint), this.node.toLocal(endPoint)];
  }

  /**
   * Resets the whole pool, then activates the chosen icons at the given position and scale.
   */
  private prepare(position: Point, count: number, scale: number, frame: SpriteFrame | undefined): void {
    this.hideAll();
    for (const icon of this.selectIcons(count)) {
      icon.active = true;
      icon.position = position;
      icon.scale = scale;
    }
    // Without a frame, the sprites keep the pictures they already have.
    for (const sprite of this.resSprites) if (frame) sprite.spriteFrame = frame;
  }

  private hideAll(): void {
    for (const icon of this.icons) icon.active = false;
  }

  /**
   * Returns the tween without starting it, so that the caller can append the flight and its
   * callbacks. The icon becomes visible when the delay ends, at a scale of 0.2.
   */
  private spreadOut(icon: Node, delay: number, from: Point, to: Point, scale: number): Tween<Node> {
    return tween(icon)
      .delay(delay)
      .set({ active: true, position: from, scale: 0.2 })
      .to(BURST_SECONDS, { x: to.x, y: to.y, scaleX: scale, scaleY: scale }, { easing: 'sineOut' });
  }

  /**
   * Relies on icons landing in index order, which holds because the delay grows with the index and
   * the flight time is equal for all. Index 0 triggers `firstCall`, and the last index ends the
   * animation. `reportedCount` is undefined when resources are spent.
   */
  private onIconArrived(model: ResAnimationModel, index: number, count: number, reportedCount?: number): void {
    model.everyCall?.(reportedCount);
    if (index === 0) model.firstCall?.();
    if (index < count - 1) return;
    // Cleanup comes before `call`, because that callback may destroy this node.
    this.node.active = false;
    for (const icon of this.icons) engine.tweens.stopAllByTarget(icon);
    model.call?.();
  }

  /**
   * Attaches a butterfly to each icon, so it moves and scales with it. Without a prefab, the icons
   * keep their own pictures.
   */
  private addButterflies(icons: readonly Node[], colourful: boolean): void {
    const [butterfly] = this.customizeResAnimations;
    if (!butterfly) return;
    for (const icon of icons) {
      const node = instantiate(butterfly);
      icon.addChild(node);
      const own = icon.getComponent(Sprite);
      // Removes the icon's picture so that only the butterfly is visible.
      if (own) own.spriteFrame = undefined;
      const wings = node.getComponent(ButterFlyAnimation);
      if (colourful) wings?.refreshAsColorful();
      else wings?.refreshAsNormal();
    }
  }
}

/** Control point of the curve, below the start and towards the middle of the screen. */
function curvePoint(start: Point, end: Point): Point {
  const drop = Math.round(Math.abs(end.y - start.y) / 2);
  return { x: start.x <= 0 ? start.x + 200 : start.x - 200, y: start.y - drop };
}
