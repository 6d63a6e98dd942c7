/* Replaces src/hosts/web/textures.ts in tests that draw nothing, so that they need no browser. */

export async function pageFromImage(load: () => Promise<{ readonly width: number; readonly height: number }>) {
  const { width, height } = await load();
  return { width, height, image: {} };
}

export function freePage(): void {}
