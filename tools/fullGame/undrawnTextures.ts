/* Replaces src/hosts/web/textures.ts in tests that draw nothing, so that they need no browser. */

export async function pageFromImage(load: () => Promise<{ readonly image: HTMLImageElement }>) {
  const { width, height } = (await load()).image;
  return { width, height, image: {} };
}

export function freePage(): void {}
