import type { Skeleton } from '#engine/components/Skeleton';

const SKINS = ['A', 'B', 'C', 'D', 'E', 'F'];

/** Another of the workshop's helpers takes the place of this one. */
export function dressHelper(helper: Skeleton): void {
  const others = SKINS.filter((skin) => skin !== helper.skin);
  helper.skin = others[Math.floor(Math.random() * others.length)] ?? helper.skin;
}
