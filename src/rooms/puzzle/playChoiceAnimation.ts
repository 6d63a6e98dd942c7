/*
 * Plays one animation of a puzzle on its target node. `playChoiceAnimation` picks a function from
 * a table by the animation's type, starts the sound on a timer of its own and logs what the
 * function throws. Both kinds of skeleton animation end in `playSkeleton`. A node can be destroyed
 * during a load or a delay, which is what the checks of `isValid` are for.
 */
import type { SpriteFrame } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { TimerManager } from '#framework/time/TimerManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { RoomResourceLoader } from '../RoomResourceLoader';
import { RoomPuzzleAnimationType as Kind, type RoomPuzzleAnimation } from './RoomPuzzleDefines';

const DEFAULT_FRAME_RATE = 10;

type Play = (animation: RoomPuzzleAnimation, target: Node, room: RoomResourceLoader) => Promise<void>;

/**
 * `NONE` has no entry, so it ends in the warning of `playChoiceAnimation`.
 */
const playFunctions: Partial<Readonly<Record<Kind, Play>>> = {
  async [Kind.OBJECT_SPINE](animation, target) {
    const figure = target.getComponent(Skeleton);
    // Without a skeleton on the node, the promise resolves at once, and neither `delay` nor `keep`
    // is waited for.
    if (figure) await playSkeleton(animation, figure);
  },

  async [Kind.SINGLE_SPINE](animation, target, room) {
    const { file } = animation;
    if (!file) return;
    const path = RoomResourceLoader.roomResourcePathWithId(room.roomId, `-spines/${file}/${file}`);
    const data = await room.loadRoomObjectSpine(path);
    if (!target.isValid) return;
    const figure = target.getComponent(Skeleton) ?? target.addComponent(Skeleton);
    // Running tweens and the old skeleton data are removed before the delay, so that the previous
    // figure does not remain while the new one waits.
    engine.tweens.stopAllByTarget(target);
    figure.data = undefined;
    await delayPromise(animation.delay ?? 0);
    if (!figure.isValid) return;
    figure.data = data;
    // The delay is over already. Passing it on would make a delay of 2 seconds last 4.
    await playSkeleton({ ...animation, delay: 0 }, figure);
  },

  async [Kind.SCRIPT_FRAME]({ file, name = '', delay = 0, keep = 0, frameRate, loop = false }, target, room) {
    if (!file) return;
    const atlas = await room.loadPictures(file);
    // Collects the pictures from number 1 up to the first gap. If 1, 2 and 4 exist, two are used.
    const frames: SpriteFrame[] = [];
    for (
      let next = atlas.getSpriteFrame(`${name}1`);
      next;
      next = atlas.getSpriteFrame(`${name}${frames.length + 1}`)
    ) {
      frames.push(next);
    }
    if (!frames.length || !target.isValid) return;
    const sprite = target.getComponent(Sprite) ?? target.addComponent(Sprite);
    sprite.sizeMode = SpriteSize.Raw;
    sprite.spriteFrame = undefined;
    await delayPromise(delay);
    await tween(target)
      .progress(keep, (ratio) => {
        // Index of the picture after `ratio * keep` seconds. With `keep` 2, 10 pictures per second
        // and a ratio of 0.25 it is 5. Of four pictures, a loop then shows index 1, and otherwise
        // the last one, index 3, stays. A `frameRate` of 0 also gives the default.
        const shown = Math.floor(ratio * keep * (frameRate || DEFAULT_FRAME_RATE));
        sprite.spriteFrame = frames[loop ? shown % frames.length : Math.min(shown, frames.length - 1)];
      })
      .finished();
    if (sprite.isValid) sprite.spriteFrame = undefined;
  },

  async [Kind.NODE_VISIBLE]({ nodeVisible = false, delay = 0 }, target) {
    // The node first gets the opposite state, so that the change happens when the delay ends.
    target.active = !nodeVisible;
    if (delay > 0) await delayPromise(delay);
    if (target.isValid) target.active = nodeVisible;
  },
};

/**
 * Plays one animation of a puzzle. Errors are logged, not thrown. The animation can continue after the promise has
 * resolved.
 */
export async function playChoiceAnimation(
  animation: RoomPuzzleAnimation | undefined,
  roomId: string,
  room = RoomResourceLoader.roomLoaderWithId(roomId),
): Promise<void> {
  if (!animation) return;
  const { type = Kind.OBJECT_SPINE, target, sound, soundDelay = 0 } = animation;
  const play = playFunctions[type];
  if (!play) {
    Logger.warn(`[RoomPuzzleView] 暂不支持的动画类型 ${type}`);
    return;
  }
  // The sound is independent of the picture: its delay starts now, not after loading, and it plays
  // even without a target.
  if (sound) Entry.getManager(TimerManager)?.delayCall(soundDelay, () => playSound(sound));
  try {
    // The `await` is needed for the `catch` below to receive errors from loading and playing.
    if (target) await play(animation, target, room);
  } catch (error) {
    Logger.error(`An animation of a puzzle in room ${roomId} failed.`, error);
  }
}

async function playSkeleton({ name = '', delay = 0, keep = 0, loop = false }: RoomPuzzleAnimation, figure: Skeleton) {
  if (delay > 0) await delayPromise(delay);
  if (!figure.isValid) return;
  figure.setAnimation(name, loop);
  // With `keep` 0 the promise resolves as soon as the animation has started.
  if (keep > 0) await delayPromise(keep);
}
