/*
 * Presents a stage's planet from the "travel" atlas, either directly on the map button or first as
 * a large picture that flies there. Both functions find their nodes by name on the given page and
 * keep no state between calls.
 */
import { SpriteAtlas } from '#engine/assets/assets';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';
import { playSkippable } from '#framework/views/playSkippable';
import { stageNumber } from '../racing/RaceController';

/** Shows the number and the planet of a stage on the button that opens the map. */
export function showStage(page: BaseView, stageId: string): void {
  const stage = stageNumber(stageId);
  const atlas = page.getAssetWithName('travel', SpriteAtlas);
  const icon = page.getComponentWithName('travel_icon', Sprite);
  // Atlas frames are named from 0 and stages count from 1, so stage 3 uses frame "2".
  if (icon) icon.spriteFrame = atlas?.getSpriteFrame(String(stage - 1));
  page.setText('travel_label', stage);
}

/** Shows the planet of the next stage in the middle of the page, then moves it to the button that opens the map. */
export async function showNewPlanet(page: BaseView, stageId: string): Promise<void> {
  const [panel, planet, button] = ['page_complete', 'space', 'travel_button'].map((name) => page.getNodeWithName(name));
  const sprite = planet?.getComponent(Sprite);
  const opacity = panel?.getComponent(Opacity);
  // Leaves before anything is changed, so a page without one of these parts never shows a
  // half-prepared panel.
  if (!panel || !planet || !button || !sprite || !opacity) return;
  sprite.spriteFrame = page.getAssetWithName('travel', SpriteAtlas)?.getSpriteFrame(String(stageNumber(stageId) - 1));
  Object.assign(planet, { position: { x: 0, y: 40 }, scale: 0 });
  Object.assign(panel, { active: true });
  opacity.opacity = 0;
  playSound(AudioPath.REWARD_OPEN);
  // Functions, not running tweens, so that each step begins only when its turn comes. Unskipped,
  // they take about 0.45 + 0.9 + 0.7 = 2.05 seconds.
  const steps = [
    () => Promise.all([fadeTo(opacity, 255, 0.25), scaleUp(planet)]),
    () => tween(planet).delay(0.9).finished(),
    () => {
      playSound(AudioPath.ITEM_FLY);
      // The button has another parent, so its world position is converted to the panel's
      // coordinates for the planet's tween.
      const { x, y } = panel.toLocal(button.worldPosition);
      return Promise.all([
        fadeTo(opacity, 0, 0.6),
        tween(planet).to(0.7, { x, y, scale: 0.5 }, { easing: 'quadIn' }).finished(),
      ]);
    },
  ];
  await playSkippable(page, steps, () => page.setNodeActive(panel, false));
}

/**
 * The easing overshoots 2 briefly before it settles.
 */
const scaleUp = (node: Node) => tween(node).to(0.45, { scale: 2 }, { easing: 'backOut' }).finished();
const fadeTo = (on: Opacity, opacity: number, seconds: number) => tween(on).to(seconds, { opacity }).finished();
