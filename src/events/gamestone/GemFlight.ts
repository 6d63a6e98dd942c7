import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';

/** Seconds before the gem starts to move. In this time the pickaxe hits, and the gem becomes visible. */
const REVEAL_SECONDS = 2;

/** Plays the animation of the node `name` once. If `at` is given, moves the node to the position of `at` first. */
export function playOnce(page: BaseView, name: string, at?: Node): void {
  const node = page.getNodeWithName(name);
  if (!node) return;
  node.active = true;
  if (at) node.worldPosition = at.worldPosition;
  void node
    .getComponent(Skeleton)
    ?.play('idle')
    .then(() => {
      if (node.isValid) node.active = false;
    });
}

/**
 * Shows a free gem in the center, and then moves it to its slot in the crown. Returns false if the animation was
 * interrupted.
 */
export async function flyToCrown(page: BaseView, gem: Node, slot: Node): Promise<boolean> {
  const layer = page.getNodeWithName('stone_animation_layer');
  if (!layer) return false;
  const holder = new Node('holder');
  layer.addChild(holder);
  holder.worldPosition = gem.worldPosition;
  // Small maps are enlarged, so the gem needs the same scale.
  holder.scale = page.getNodeWithName('di_bs')?.scale ?? 1;
  const { width, height } = gem;
  const end = layer.toLocal(slot.toWorld({ x: 0, y: slot.height / 2 }));
  const scale = slot.height / Math.max(1, width, height);
  const flight = tween(holder)
    .delay(REVEAL_SECONDS / 2)
    .call(() => playOnce(page, 'kcl2', gem))
    .delay(REVEAL_SECONDS / 2)
    .call(() => showLightBehind(page, gem, holder))
    .to(0.5, { x: 0, y: 0, scale: 2 }, { easing: 'quadOut' })
    .call(() => playSound(AudioPath.GEM_SHINE))
    .delay(0.5)
    .to(0.33, { scale: 2.2 }, { easing: 'sineInOut' })
    .call(() => playOnce(page, 'bksyx'))
    .to(0.6, { x: end.x, y: end.y, scale }, { easing: 'quadIn' });
  const hasArrived = (await flight.finished()) === 'finished';
  // Stops here if the page was destroyed during the animation.
  if (!holder.isValid) return false;
  // Moves the light out of `holder` before `holder` is destroyed, because the next gem uses the light again.
  const light = holder.child('light');
  if (light) {
    layer.addChild(light);
    light.active = false;
  }
  holder.destroy();
  if (hasArrived) PlatformManager.instance.platform?.vibrate(VibrateType.Light);
  return hasArrived;
}

export function endFlight(page: BaseView): void {
  const holder = page.getNodeWithName('stone_animation_layer')?.child('holder');
  if (holder) engine.tweens.stopAllByTarget(holder);
}

function showLightBehind(page: BaseView, gem: Node, holder: Node): void {
  const light = page.getNodeWithName('light');
  if (light) {
    holder.addChild(light);
    light.position = { x: 0, y: 0 };
    light.active = true;
    light.scale = 0;
    light.getComponent(Skeleton)?.setAnimation('Hit3', true);
    tween(light)
      .to(0.5, { scale: 1.2 })
      .delay(0.5)
      .to(0.33, { scale: 0 })
      .call(() => {
        light.active = false;
      })
      .start();
  }
  holder.addChild(gem);
  gem.position = { x: 0, y: 0 };
  tween(gem).to(0.5, { angle: 0 }).start();
}
