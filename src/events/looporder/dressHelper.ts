import type { Skeleton } from '#engine/components/Skeleton';

const SKINS = ['A', 'B', 'C', 'D', 'E', 'F'];

/** Another of the workshop's helpers takes the place of this one, or whoever belongs there. */
export function dressHelper(helper: Skeleton, host?: string): void {
  const others = SKINS.filter((skin) => skin !== helper.skin);
  helper.skin = host ?? others[Math.floor(Math.random() * others.length)] ?? helper.skin;
}
