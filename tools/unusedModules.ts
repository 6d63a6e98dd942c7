import type { Plugin } from 'vite';

/**
 * Modules of libraries that the game never runs, with the names that they export. The bundler can't find them by itself,
 * because classes that the game uses have methods that need them.
 */
const UNUSED_MODULES: Readonly<Record<string, readonly string[]>> = {
  // They load files. The game's host does this instead.
  'pixi.js/lib/assets/Assets.mjs': ['Assets', 'AssetsClass'],
  'pixi.js/lib/spritesheet/init.mjs': [],
  'spine-pixi-v8/dist/assets/AtlasLoader.js': [],
  'spine-pixi-v8/dist/assets/SkeletonLoader.js': [],
  // It reads binary skeletons. The game's skeletons are JSON files.
  'spine-core/dist/SkeletonBinary.js': ['BinaryInput', 'SkeletonBinary'],
  // They read drawings in the SVG format.
  'pixi.js/lib/scene/graphics/shared/svg/SVGParser.mjs': ['SVGParser'],
  'pixi.js/lib/scene/graphics/shared/svg/parseSVGPath.mjs': ['parseSVGPath'],
  // It draws skeletons without WebGL.
  'spine-canvas/dist/SkeletonRenderer.js': ['SkeletonRenderer'],
  // PixiJS loads them only without the option `skipExtensionImports`.
  'pixi.js/lib/environment-browser/browserAll.mjs': [],
  'pixi.js/lib/environment-webworker/webworkerAll.mjs': [],
};

/** Vite plugin: leaves `UNUSED_MODULES` out of the build. In their place, their names are undefined. */
export function unusedModules(): Plugin {
  const missing = new Set(Object.keys(UNUSED_MODULES));
  return {
    name: 'unused-modules',
    apply: 'build',
    load(id) {
      const path = Object.keys(UNUSED_MODULES).find((each) => id.endsWith(`/${each}`));
      if (!path) return undefined;
      missing.delete(path);
      const exported = UNUSED_MODULES[path]?.map((name) => `export const ${name} = undefined;`) ?? [];
      return ['export {};', ...exported].join('\n');
    },
    buildEnd(error) {
      if (missing.size && !error) this.error(`No library needs these modules any more: ${[...missing].join(', ')}`);
    },
  };
}
