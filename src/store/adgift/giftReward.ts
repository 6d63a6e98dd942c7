/*
 * Fills and animates the reward prefab, both for an opened box and for the totals in the window.
 */
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';

/** Shows the picture and the amount of a reward in the prefab "reward". */
export function showGiftReward(node: Node, reward: RewardItem): void {
  RewardManager.showReward(node.find('icon')?.getComponent(Sprite), reward);
  const value = node.find('value');
  const label = value?.getComponent(Label);
  if (!value || !label) return;
  label.text = `×${reward.amount}`;
  // A single item shows no number: 1 is hidden, 2 appears as ×2.
  value.active = reward.amount > 1;
}

/**
 * Adds a full turn every ten seconds without end, so call it once per node.
 */
export function turnGlow(node: Node): void {
  const glow = node.find('guang');
  if (glow) tween(glow).by(10, { angle: 360 }).repeatForever().start();
}
